import { isOneOf, isYes, lookUp } from '@/app/values'
import type { GoodsRecord } from '../goodsRecord'

export interface BuyButton {
  text: string
  /** Shown above the text. */
  price?: GoodsRecord['price']
  /** Missing if a tap does nothing. */
  action?: 'buy' | 'buyAlone' | 'buyInGroup' | 'claim' | 'bargain'
  /**
   * The button looks disabled. A tap still runs `action`, if there is one, and the user learns why the goods can't be
   * bought.
   */
  off?: boolean
  /** Secondary button. */
  quiet?: boolean
}

interface SaleContext {
  /** The buttons are in the purchase notice (购买须知). A tap on one of them accepts the notice. */
  agreeing?: boolean
  phase?: 'before' | 'on' | 'over'
  /** Only in the notice: the choice that the buyer made before it opened. */
  mode?: 'alone' | 'group'
}

type Rule = (goods: GoodsRecord, moment: SaleContext) => BuyButton[]

const isSoldOut = ({ stk }: GoodsRecord) => isOneOf(stk, 0)
const isOnSale = ({ sales_status }: GoodsRecord) => isOneOf(sales_status, 2)
const endings: Record<string, string> = { 1: '未开始', 3: '已结束', 4: '今日已售罄' }

/** Rush sales and groupons. A rush sale that hasn't begun offers a reminder. */
const singleBuy =
  (isRush: boolean): Rule =>
  (goods, { agreeing }) => {
    const reminds = isRush && isOneOf(goods.status, 1)
    const text = () => {
      if (reminds) return Number(goods.is_follow) ? '已关注' : '提醒我'
      if (isOneOf(goods.status, 1)) return '未开始'
      if (!isOneOf(goods.status, 2, 7)) return '已下架'
      if (agreeing) return '同意并且购买'
      return isSoldOut(goods) ? '已售罄' : (endings[String(goods.sales_status)] ?? '立即抢购')
    }
    const off = isOnSale(goods) ? isSoldOut(goods) || isOneOf(goods.status, 4) : !reminds
    return [{ text: text(), action: 'buy', off, quiet: reminds && !isOnSale(goods) }]
  }

const coupon: Rule = (goods, { agreeing }) => {
  const { buy_limit, user_limit_num, is_charge, sales_status } = goods
  if (isOnSale(goods) && isYes(is_charge)) return [{ text: agreeing ? '同意并且购买' : '立即购买', action: 'buy' }]
  if (isOnSale(goods) && (Number(buy_limit ?? 0) >= 0 || Number(user_limit_num) > 0)) {
    return [{ text: agreeing ? '同意并领取' : '立即领取', action: 'claim' }]
  }
  return [{ text: { 1: '活动未开始', 3: '活动已结束' }[String(sales_status)] ?? '已售罄', off: true }]
}

const groupBuy: Rule = (goods, { agreeing, phase, mode }) => {
  if (agreeing) {
    return mode === 'alone'
      ? [{ text: '同意并直接购买', action: 'buyAlone' }]
      : [{ text: '同意拼团', action: 'buyInGroup' }]
  }
  const { price, aloneprice, peoplenum } = goods
  const other = isYes(goods.pddfoot)
  const alone: BuyButton = { text: other ? '单独购买' : '直接购买', price: aloneprice, action: 'buyAlone', quiet: true }
  const group: BuyButton = { text: other ? '发起拼单' : `${peoplenum ?? ''}人团`, price, action: 'buyInGroup' }
  const ended = phase === 'over' ? '已结束' : phase === 'on' ? '已售罄' : '未开始'
  return [
    ...(isOneOf(goods.aloneprice_switch, 0) ? [alone] : []),
    isOnSale(goods) && phase !== 'over' ? group : { text: ended, off: true },
  ]
}

const bargain: Rule = (goods) => {
  const runs = isOnSale(goods) && Number(goods.is_participate) > 0
  const text = runs ? '查看砍价' : isSoldOut(goods) ? '已售罄' : '发起砍价'
  // Platform rule: a running bargain can't be opened from here once its goods are sold out.
  return [isOnSale(goods) && !isSoldOut(goods) ? { text, action: 'bargain' } : { text, off: true }]
}

const rules: Record<string, Rule> = {
  1: singleBuy(true),
  2: singleBuy(false),
  3: groupBuy,
  5: coupon,
  7: bargain,
  integral: () => [{ text: '立即兑换', action: 'buy' }],
}

/** Returns the buttons for the kind that the page was opened with. Some kinds have none. */
export const buyButtons = (kind: string, goods: GoodsRecord, moment: SaleContext = {}) =>
  lookUp(rules, kind)?.(goods, moment) ?? []
