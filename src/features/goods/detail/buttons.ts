import { isOne, lookUp, same } from '@/app/values'
import type { GoodsRecord } from '../goodsRecord'

export interface BuyButton {
  text: string
  /** Stands above the text. */
  price?: GoodsRecord['price']
  /** What a tap leads to; nothing without. */
  does?: 'buy' | 'buyAlone' | 'buyInGroup' | 'claim' | 'bargain'
  /** It looks as if it led nowhere: a tap says why, or what there is instead. */
  off?: boolean
  /** The second choice. */
  quiet?: boolean
}

interface Moment {
  /** The notice lies open that has to be agreed to. */
  agreeing?: boolean
  phase?: 'before' | 'on' | 'over'
  /** With the notice open, the way that was chosen before. */
  way?: 'alone' | 'group'
}

type Rule = (goods: GoodsRecord, moment: Moment) => BuyButton[]

const soldOut = ({ stk }: GoodsRecord) => same(stk, 0)
const isOn = ({ sales_status }: GoodsRecord) => same(sales_status, 2)
const endings: Record<string, string> = { 1: '未开始', 3: '已结束', 4: '今日已售罄' }

/** Rush sales and groupons. A rush sale that hasn't begun offers a reminder. */
const single =
  (isRush: boolean): Rule =>
  (goods, { agreeing }) => {
    const reminds = isRush && same(goods.status, 1)
    const text = () => {
      if (reminds) return Number(goods.is_follow) ? '已关注' : '提醒我'
      if (same(goods.status, 1)) return '未开始'
      if (!same(goods.status, 2, 7)) return '已下架'
      if (agreeing) return '同意并且购买'
      return soldOut(goods) ? '已售罄' : (endings[String(goods.sales_status)] ?? '立即抢购')
    }
    const off = isOn(goods) ? soldOut(goods) || same(goods.status, 4) : !reminds
    return [{ text: text(), does: 'buy', off, quiet: reminds && !isOn(goods) }]
  }

const coupon: Rule = (goods, { agreeing }) => {
  const { buy_limit, user_limit_num, is_charge, sales_status } = goods
  if (isOn(goods) && isOne(is_charge)) return [{ text: agreeing ? '同意并且购买' : '立即购买', does: 'buy' }]
  if (isOn(goods) && (Number(buy_limit ?? 0) >= 0 || Number(user_limit_num) > 0)) {
    return [{ text: agreeing ? '同意并领取' : '立即领取', does: 'claim' }]
  }
  return [{ text: { 1: '活动未开始', 3: '活动已结束' }[String(sales_status)] ?? '已售罄', off: true }]
}

const groupBuy: Rule = (goods, { agreeing, phase, way }) => {
  if (agreeing) {
    return way === 'alone' ? [{ text: '同意并直接购买', does: 'buyAlone' }] : [{ text: '同意拼团', does: 'buyInGroup' }]
  }
  const { price, aloneprice, peoplenum } = goods
  const other = isOne(goods.pddfoot)
  const alone: BuyButton = { text: other ? '单独购买' : '直接购买', price: aloneprice, does: 'buyAlone', quiet: true }
  const group: BuyButton = { text: other ? '发起拼单' : `${peoplenum ?? ''}人团`, price, does: 'buyInGroup' }
  const ended = phase === 'over' ? '已结束' : phase === 'on' ? '已售罄' : '未开始'
  return [
    ...(same(goods.aloneprice_switch, 0) ? [alone] : []),
    isOn(goods) && phase !== 'over' ? group : { text: ended, off: true },
  ]
}

const bargain: Rule = (goods) => {
  const runs = isOn(goods) && Number(goods.is_participate) > 0
  const text = runs ? '查看砍价' : soldOut(goods) ? '已售罄' : '发起砍价'
  // Platform rule: a running bargain can't be opened from here once its goods are sold out.
  return [isOn(goods) && !soldOut(goods) ? { text, does: 'bargain' } : { text, off: true }]
}

const rules: Record<string, Rule> = {
  1: single(true),
  2: single(false),
  3: groupBuy,
  5: coupon,
  7: bargain,
  integral: () => [{ text: '立即兑换', does: 'buy' }],
}

/** The buttons below goods, by the kind that the page was opened with; some kinds have none. */
export const buyButtons = (kind: string, goods: GoodsRecord, moment: Moment = {}) =>
  lookUp(rules, kind)?.(goods, moment) ?? []
