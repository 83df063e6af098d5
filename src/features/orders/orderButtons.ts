import { lookUp, same } from '@/app/values'
import { toCashier } from '@/parts/handoffs'
import { dial } from '@/platform/device'
import { withQuery } from '@/platform/query'
import * as links from './orderLinks'

/** An order in the buyer's list. Numbers may come as text, and any but the first three may be missing. */
export interface OrderRow {
  id: number | string
  plugin: string
  status: number | string
  statusName?: string
  /** The number of the kind of goods; 8 costs points, 12 is a ride. */
  typeid: number | string
  /** What was ordered: the goods, an activity, a post. */
  activityid: number | string
  /** Of a coupon. */
  recordid: number | string
  sid: number | string
  a: string
  shop_img?: string
  storename?: string
  goodsimg?: string
  goodsname?: string
  optionname?: string
  goodsprice?: number | string
  num?: number | string
  price?: number | string
  /** Above 0: the payment has earned a gift. */
  paidprid?: number | string
  tid: string
  /** Whether a refund is offered. */
  surerefund?: number | string
  /** "1": others can be seen who buy together. */
  fightstatus?: number | string
  groupstatus?: number | string
  mastermobile?: string
  isRemind?: unknown
}

const detail = ({ id, plugin }: OrderRow) => links.detailLink(id, plugin)
const group = ({ id, plugin, activityid }: OrderRow) => links.groupLink(id, plugin, activityid)
const coupon = ({ id, recordid }: OrderRow) => links.couponLink(id, recordid)

/** Where a tap on a card leads, by the order's plugin; others lead nowhere. */
const cardLinks: Record<string, (order: OrderRow) => string | undefined> = {
  rush: detail,
  groupon: detail,
  bargain: detail,
  consumption: detail,
  activity: detail,
  hotel: detail,
  tvfightgroup(order) {
    const waits = same(order.status, 1) && !same(order.fightstatus, 2) && !same(order.groupstatus, 2)
    return waits ? group(order) : detail(order)
  },
  citydelivery: ({ id, sid }) => links.sameCityLink(id, sid),
  coupon: (order) => (same(order.status, 0) ? undefined : coupon(order)),
  pocket: ({ activityid }) => withQuery('pages/subPages/postDetails/postDetails', { id: activityid }),
}
export const cardLink = (order: OrderRow) => lookUp(cardLinks, order.plugin)?.(order)

export interface OrderButton {
  text: string
  korean?: string
  /** Filled: what is most likely wanted now, or a gift. */
  look?: 'main' | 'gift'
  /** Shown always without. */
  when?: (order: OrderRow) => boolean
  /** A link, or what the list does itself. */
  to?: (order: OrderRow) => string | false | undefined
  does?: 'cancel' | 'receive' | 'finish' | 'remind'
  run?: (order: OrderRow) => void
}

const takeout = ({ plugin }: OrderRow) => plugin === 'citydelivery'
// Platform rule: takeout can be given back where surerefund is 0, all else where it is 1.
const takeoutRuns = (order: OrderRow) => takeout(order) && same(order.surerefund, 0)
const others = (order: OrderRow) => !takeout(order)

const gift: OrderButton = {
  text: '支付有礼',
  look: 'gift',
  when: ({ paidprid }) => Number(paidprid) > 0,
  to: ({ tid, plugin }) => withQuery('pages/subPages/paySuccess/paySuccess', { tid, plugin, state: 2 }),
}
const refund: OrderButton = { text: '申请退款', to: ({ id, plugin }) => links.afterSaleLink(id, plugin) }
const seeGroup: OrderButton = { text: '查看组团', when: ({ fightstatus }) => same(fightstatus, 1), to: group }
const seeOthersGroup: OrderButton = { ...seeGroup, when: (order) => same(order.fightstatus, 1) && others(order) }
const finish: OrderButton = { text: '完成', look: 'main', when: takeoutRuns, does: 'finish' }
const again: OrderButton = {
  text: '再来一单',
  korean: '구매하기',
  when: ({ plugin }) => ['rush', 'coupon', 'tvfightgroup', 'groupon'].includes(plugin),
  to: ({ activityid, typeid }) =>
    withQuery('pages/subPages/goods/index', { id: activityid, goodsType: same(typeid, 8) ? 'integral' : typeid }),
}

/** The buttons below a card, by the order's state; the other states have none. */
const buttons: Record<string, OrderButton[]> = {
  0: [
    gift,
    { text: '取消订单', does: 'cancel' },
    { text: '去付款', look: 'main', run: ({ id, plugin }) => toCashier(id, plugin, { navType: 'navigate' }) },
  ],
  1: [
    gift,
    seeOthersGroup,
    { ...refund, when: (order) => takeoutRuns(order) || (others(order) && same(order.surerefund, 1)) },
    {
      text: '电子凭证',
      look: 'main',
      when: (order) => !same(order.groupstatus, 1) && !same(order.groupstatus, 3) && others(order),
      to: cardLink,
    },
    finish,
  ],
  8: [
    gift,
    { ...refund, look: 'main', when: ({ surerefund }) => same(surerefund, 1) },
    seeGroup,
    { text: '提醒发货', when: (order) => !order.isRemind && others(order), does: 'remind' },
  ],
  4: [
    gift,
    { ...refund, when: takeoutRuns },
    seeOthersGroup,
    { text: '查看物流', when: others, to: ({ id, a }) => links.logisticsLink(id, a) },
    finish,
    { text: '确认收货', look: 'main', when: others, does: 'receive' },
  ],
  2: [
    gift,
    seeGroup,
    again,
    {
      text: '评价',
      korean: '평가',
      look: 'main',
      to: (order) =>
        links.reviewLink({
          goods_id: takeout(order) ? order.sid : order.activityid,
          order_id: order.id,
          plugin: takeout(order) ? order.plugin : order.typeid,
          a: order.a,
        }),
    },
  ],
  3: [
    gift,
    {
      text: '联系车主',
      look: 'main',
      when: ({ typeid }) => same(typeid, 12),
      run: ({ mastermobile }) => mastermobile && dial(mastermobile),
    },
    seeGroup,
    again,
  ],
}

export const buttonsOf = (order: OrderRow) =>
  (buttons[String(order.status)] ?? []).filter(({ when }) => !when || when(order))
