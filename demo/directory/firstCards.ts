/*
 * Holds the business cards that a city starts with and the categories they are filed under. Each
 * row points to its member by mid and to its subcategory by the number in `trade`.
 */
import { createCategories } from '../city/filters.ts'
import type { Submission } from './submissions.ts'

/**
 * The order of the words matters: trade 13 is 海鲜, the third word after 餐饮 in the first group. A
 * word put in the middle would move the rows after it to another subcategory.
 */
export const cardCategories = createCategories('餐饮 面馆 茶饮 海鲜 烘焙', '设计 品牌 摄影', '服务 维修 鲜花')

interface CardRow extends Pick<Submission, 'id' | 'mid'>, Partial<Pick<Submission, 'state'>> {
  /** Public contact details: "m": phone number, "w": WeChat, "a": address. */
  shows: string
  /** Id of a subcategory. The first digit is the id of the main category: 21 is in 2. */
  trade: number
  position: string
  company?: string
  branch?: string
}

/**
 * Most rows leave out `state`. Member 1001 has three cards, two of them refused or unpaid, so code
 * that reads these rows can't assume one card for each member.
 */
export const firstCards: CardRow[] = [
  { id: 1, mid: 1001, shows: 'mwa', trade: 21, position: '平面设计师', company: '半亩书店', branch: '设计部' },
  { id: 2, mid: 1002, shows: 'ma', trade: 11, position: '掌勺', company: '周伯面馆' },
  { id: 3, mid: 1003, shows: 'mwa', trade: 12, position: '店主', company: '小满茶事' },
  { id: 4, mid: 1004, shows: 'w', trade: 22, position: '摄影师' },
  { id: 5, mid: 1005, shows: 'ma', trade: 31, position: '修理师傅', company: '顾师傅修理铺' },
  { id: 6, mid: 1006, shows: '', trade: 32, position: '花艺师' },
  { id: 7, mid: 1007, shows: 'm', trade: 13, position: '老板', company: '渔舟海鲜排档' },
  { id: 8, mid: 1008, shows: 'mw', trade: 14, position: '烘焙师', company: '唐果家的烤箱' },
  { id: 12, mid: 1012, shows: 'm', trade: 31, position: '老板', company: '大力家政' },
  { id: 15101, mid: 1001, shows: 'mw', trade: 21, position: '插画师', company: '青澜画会', state: 'refused' },
  { id: 15102, mid: 1001, shows: '', trade: 22, position: '志愿者', company: '湖滨讲解队', state: 'unpaid' },
]
