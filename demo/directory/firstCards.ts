import { createCategories } from '../city/filters.ts'
import type { Submission } from './submissions.ts'

export const cardCategories = createCategories('餐饮 面馆 茶饮 海鲜 烘焙', '设计 品牌 摄影', '服务 维修 鲜花')

interface CardRow extends Pick<Submission, 'id' | 'mid' | 'state'> {
  position: string
  company: string
  branch: string
  /** Id of a subcategory. The first digit is the id of the main category: 21 is in 2. */
  trade: number
  /** Public contact details: "m": phone number, "w": WeChat, "a": address. */
  shows: string
}

const row = (
  id: number,
  mid: number,
  shows: string,
  trade: number,
  who: string,
  state: Submission['state'] = 'open',
): CardRow => {
  const [position, company = '', branch = ''] = who.split(' ')
  return { id, mid, shows, trade, position, company, branch, state }
}

export const firstCards = [
  row(1, 1001, 'mwa', 21, '平面设计师 半亩书店 设计部'),
  row(2, 1002, 'ma', 11, '掌勺 周伯面馆'),
  row(3, 1003, 'mwa', 12, '店主 小满茶事'),
  row(4, 1004, 'w', 22, '摄影师'),
  row(5, 1005, 'ma', 31, '修理师傅 顾师傅修理铺'),
  row(6, 1006, '', 32, '花艺师'),
  row(7, 1007, 'm', 13, '老板 渔舟海鲜排档'),
  row(8, 1008, 'mw', 14, '烘焙师 唐果家的烤箱'),
  row(12, 1012, 'm', 31, '老板 大力家政'),
  row(15101, 1001, 'mw', 21, '插画师 青澜画会', 'refused'),
  row(15102, 1001, '', 22, '志愿者 湖滨讲解队', 'unpaid'),
]
