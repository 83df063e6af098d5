/*
 * Holds the starting data of the phone book: its categories, their pictures, the link from store
 * categories to phone book categories, and the merchants that have no store. The merchant list is
 * built from these rows and from the city's stores, and both use the same two-digit subcategory
 * numbers.
 */
import { createCategories } from '../city/filters.ts'
import type { Submission } from './submissions.ts'

/**
 * Ids follow from the order: 开锁 is 11 and 水电 is 12, as the first two words after the first main
 * category. Rows and the store table below refer to these numbers, so new words belong at the end
 * of a group.
 */
export const phoneBookCategories = createCategories(
  '家政维修 开锁 水电 搬家 洗衣裁缝 修理',
  '餐饮 小吃 海鲜 茶咖烘焙',
  '购物 书店 鲜花 生鲜',
  '医疗 诊所 药店',
  '教育 学校 培训',
  '玩乐住宿 手作 客栈酒店',
)
/**
 * One picture for each main category, in the same order: category 4 uses the entry at index 3,
 * 'stethoscope'. Adding a category means adding a picture here.
 */
export const categoryPictures = ['toolbox', 'steaming-bowl', 'shopping-bags', 'stethoscope', 'school', 'tent']

/** Stores of all other categories aren't in the phone book. */
export const phoneBookCategoryByStoreCategory: Record<number, number> = {
  101: 21,
  102: 22,
  104: 23,
  105: 23,
  201: 31,
  202: 32,
  203: 33,
  301: 15,
  302: 14,
  304: 13,
  401: 61,
  501: 62,
  502: 62,
}

interface MerchantRow extends Pick<Submission, 'id' | 'state'> {
  /** 0: the merchant has no account. */
  mid: number
  name: string
  /**
   * Subcategory id. Dividing by 10 and rounding down gives the main category, so 41 is in 4.
   */
  trade: number
  /**
   * Street and number give both the map position and the address text.
   */
  street: string
  number: number
  areaid: number
  /**
   * Picture names joined by underscores. The part before the first underscore names the logo, and
   * the whole text names the goods pictures.
   */
  art: string
  /**
   * An empty text also means no goods pictures. A review refuses a text of fewer than two
   * characters, as in row 15014.
   */
  about: string
  mobile?: string
  wechat?: string
  /**
   * `numberPrice`: price for seeing the phone number. `claimPrice`: price for claiming the merchant. Without
   * `claimPrice`, nobody can claim the merchant.
   */
  numberPrice?: number
  /**
   * 0 and a missing value differ: 15005 can be claimed for nothing, 15004 can't be claimed.
   */
  claimPrice?: number
  closed?: true
}

/** Merchants without a store. */
// biome-ignore format: two or three lines for each merchant
export const firstMerchants: MerchantRow[] = [
  { id: 15001, mid: 0, state: 'open', name: '老周开锁配钥匙', trade: 11, areaid: 331302, street: '荷风路', number: 12,
    art: 'locked-with-key_key_old-key', about: '二十四小时上门，公安备案，先报价再动手。', mobile: '13857100110',
    numberPrice: 1, claimPrice: 0 },
  { id: 15002, mid: 1005, state: 'open', name: '顾青 · 夜里也开锁', trade: 11, areaid: 331303, street: '铁锚弄', number: 3,
    art: 'old-key_wrench_locked', about: '白天修东西，夜里开锁。老港区十五分钟到。', mobile: '13800001005',
    wechat: 'qinglan_1005' },
  { id: 15003, mid: 0, state: 'open', name: '陆医生诊所', trade: 41, areaid: 331302, street: '望湖路', number: 20,
    art: 'stethoscope_pill_thermometer', about: '看了三十年感冒咳嗽，周日休息。', mobile: '057186620120',
    wechat: 'dr_lu_wanghu', numberPrice: 2, claimPrice: 9.9 },
  { id: 15004, mid: 0, state: 'open', name: '青澜二小', trade: 51, areaid: 331305, street: '学府路', number: 40,
    art: 'school_backpack_books', about: '招生、转学请在工作日上午来电。', mobile: '057186540040' },
  { id: 15005, mid: 0, state: 'open', name: '湖滨水管急修', trade: 12, areaid: 331302, street: '荷风路', number: 60,
    art: 'potable-water_wrench_nut-and-bolt', about: '', claimPrice: 0 },
  { id: 15011, mid: 1001, state: 'open', name: '林夏画室', trade: 52, areaid: 331302, street: '荷风路', number: 18,
    art: 'artist-palette_crayon_framed-picture', about: '周末教大人画湖。', mobile: '13800001001' },
  { id: 15012, mid: 1001, state: 'unpaid', name: '半亩旧书上门收购', trade: 31, areaid: 331302, street: '荷风路', number: 22,
    art: 'books_bookmark', about: '整箱收旧书。', mobile: '13800001001' },
  { id: 15013, mid: 1001, state: 'checking', name: '湖边速写导览', trade: 52, areaid: 331302, street: '望湖路', number: 66,
    art: 'notebook_pencil', about: '两小时走一圈湖，画三张。', mobile: '13800001001' },
  { id: 15014, mid: 1001, state: 'refused', name: '海报设计', trade: 52, areaid: 331302, street: '荷风路', number: 18,
    art: 'framed-picture_crayon', about: '…', mobile: '13800001001' },
  { id: 15015, mid: 1001, state: 'open', name: '圣诞卡片定制', trade: 31, areaid: 331302, street: '荷风路', number: 18,
    art: 'love-letter_pencil', about: '只在冬天做。', closed: true, mobile: '13800001001' },
]
