import { perCity } from '../city/records.ts'
import type { Form } from '../platform/formRecords.ts'

/** Extra fields and discounts at the checkout, for some goods. */
export interface CheckoutTerms {
  /** The buyer chooses between shipping and use at the store. */
  either?: true
  freight?: number
  /** The discount for points on each piece, in yuan. */
  pointsOff?: number
  /** The discount for a buyer who starts a group. */
  leaderOff?: number
  form?: Pick<Form, 'id' | 'base' | 'list'>
  /** The fields of a top-up. */
  topUp?: { type: 'input' | 'select'; txt: string; tips: string; selectData?: { label: string; value: string }[] }[]
  /**
   * A ticket for one day, which the buyer chooses among the next `days`. `names`: the supplier needs no name, one name,
   * or the names of all visitors.
   */
  ticket?: { names: 'none' | 'one' | 'each'; days: number }
}

const question = (id: string, key: string, title: string, data: object = {}) => ({ id, key, data: { title, ...data } })

/** By id of the goods. */
const firstTerms: Record<number, CheckoutTerms> = {
  102: { pointsOff: 5 },
  201: { pointsOff: 10 },
  203: { either: true, freight: 8, pointsOff: 3 },
  301: { pointsOff: 2, leaderOff: 1 },
  302: { leaderOff: 3 },
  305: { freight: 6, pointsOff: 10 },
  306: {
    freight: 5,
    form: {
      id: '24001',
      base: {},
      list: [
        question('text', 'words', '三个词', { is_required: 1, placeholder: '例如：雨天、外婆、远方', length: 30 }),
        question('select', 'reader', '读书的人', { options: ['自己看', '送给朋友', '和孩子一起看'] }),
        question('img', 'shelf', '您的书架', { number: 2, tipdetail: '拍一张，免得挑到您已经有的书' }),
      ],
    },
  },
  502: {
    form: {
      id: '16001',
      base: {},
      list: [
        question('select', 'grade', '给谁用', { is_required: 1, options: ['小学生', '中学生', '还在学习的大人'] }),
        question('text', 'wish', '最想买的一样文具', { placeholder: '例如：不断芯的铅笔', length: 20 }),
      ],
    },
  },
  806: { freight: 6 },
  24001: {
    topUp: [
      { type: 'input', txt: '手机号', tips: '请输入充值手机号' },
      {
        type: 'select',
        txt: '运营商',
        tips: '请选择运营商',
        selectData: ['中国移动', '中国联通', '中国电信', '中国广电'].map((label, at) => ({
          label,
          value: String(at + 1),
        })),
      },
    ],
  },
  24002: { ticket: { names: 'each', days: 30 } },
}

export const checkoutTerms = perCity(() => structuredClone(firstTerms))

/** Discounts on a whole bill, by store. Highest tier first. They also apply when a customer pays at the store. */
export const spendingDiscounts: Record<number, { title: string; tiers: [from: number, off: number][] }> = {
  3: {
    title: '小满茶事满减',
    tiers: [
      [200, 20],
      [100, 8],
    ],
  },
  6: {
    title: '渔舟满减',
    tiers: [
      [300, 40],
      [150, 15],
    ],
  },
  10: {
    title: '连住满减',
    tiers: [
      [1000, 80],
      [500, 30],
    ],
  },
  20: {
    title: '果铺满减',
    tiers: [
      [100, 12],
      [48, 5],
    ],
  },
}

export const serializeSpendingDiscount = (store: number) => {
  const reduction = spendingDiscounts[store]
  return (
    reduction && {
      title: reduction.title,
      list: reduction.tiers.map(([from, off]) => ({ full_money: String(from), cut_money: String(off) })),
    }
  )
}
