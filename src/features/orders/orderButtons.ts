import { isOneOf, lookUp } from '@/app/values'
import { openCashier } from '@/parts/commonActions'
import { dial } from '@/platform/device'
import { withQuery } from '@/platform/query'
import * as urls from './orderUrls'

/** An order in the buyer's list. Numbers may come as text. Any field except the first three may be missing. */
export interface OrderRow {
  id: number | string
  plugin: string
  status: number | string
  statusName?: string
  /** The kind of goods as a number. 8: paid for with points, 12: a shared ride. */
  typeid: number | string
  /** Id of what was ordered: goods, an activity or a post. */
  activityid: number | string
  /** Id of the coupon. */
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
  surerefund?: number | string
  /** "1": the order belongs to a group, which has its own page. */
  fightstatus?: number | string
  groupstatus?: number | string
  mastermobile?: string
  isRemind?: unknown
}

const detailUrl = ({ id, plugin }: OrderRow) => urls.orderDetailUrl(id, plugin)
const groupUrl = ({ id, plugin, activityid }: OrderRow) => urls.groupUrl(id, plugin, activityid)
const couponUrl = ({ id, recordid }: OrderRow) => urls.couponUrl({ order_id: id, id: recordid })

/** The page that a tap on an order opens, by the order's plugin. All other orders open no page. */
const pageUrls: Record<string, (order: OrderRow) => string | undefined> = {
  rush: detailUrl,
  groupon: detailUrl,
  bargain: detailUrl,
  consumption: detailUrl,
  activity: detailUrl,
  hotel: detailUrl,
  tvfightgroup(order) {
    const waits = isOneOf(order.status, 1) && !isOneOf(order.fightstatus, 2) && !isOneOf(order.groupstatus, 2)
    return waits ? groupUrl(order) : detailUrl(order)
  },
  citydelivery: ({ id, sid }) => urls.takeoutOrderUrl(id, sid),
  coupon: (order) => (isOneOf(order.status, 0) ? undefined : couponUrl(order)),
  pocket: ({ activityid }) => withQuery('pages/subPages/postDetails/postDetails', { id: activityid }),
}
export const orderPageUrl = (order: OrderRow) => lookUp(pageUrls, order.plugin)?.(order)

export interface OrderButton {
  text: string
  korean?: string
  /** Filled buttons: the most likely next step, or a gift. */
  look?: 'main' | 'gift'
  /** Without `when`, the button is always shown. */
  when?: (order: OrderRow) => boolean
  /** What a tap does, one of three: open a link (`to`), start an action of the list, or call `run`. */
  to?: (order: OrderRow) => string | false | undefined
  action?: 'cancel' | 'receive' | 'finish' | 'remind'
  run?: (order: OrderRow) => void
}

const isTakeout = ({ plugin }: OrderRow) => plugin === 'citydelivery'
// Platform rule: `surerefund` 0 allows a refund for takeout, 1 allows it for all other orders.
const isActiveTakeout = (order: OrderRow) => isTakeout(order) && isOneOf(order.surerefund, 0)
const isNotTakeout = (order: OrderRow) => !isTakeout(order)

const gift: OrderButton = {
  text: '支付有礼',
  look: 'gift',
  when: ({ paidprid }) => Number(paidprid) > 0,
  to: ({ tid, plugin }) => withQuery('pages/subPages/paySuccess/paySuccess', { tid, plugin, state: 2 }),
}
const refund: OrderButton = { text: '申请退款', to: ({ id, plugin }) => urls.afterSaleFormUrl(id, plugin) }
const viewGroup: OrderButton = { text: '查看组团', when: ({ fightstatus }) => isOneOf(fightstatus, 1), to: groupUrl }
const viewGroupUnlessTakeout: OrderButton = {
  ...viewGroup,
  when: (order) => isOneOf(order.fightstatus, 1) && isNotTakeout(order),
}
const finish: OrderButton = { text: '完成', look: 'main', when: isActiveTakeout, action: 'finish' }
const buyAgain: OrderButton = {
  text: '再来一单',
  korean: '구매하기',
  when: ({ plugin }) => ['rush', 'coupon', 'tvfightgroup', 'groupon'].includes(plugin),
  to: ({ activityid, typeid }) =>
    withQuery('pages/subPages/goods/index', { id: activityid, goodsType: isOneOf(typeid, 8) ? 'integral' : typeid }),
}

/** The buttons below an order, by its status. Other statuses have none. */
const buttonsByState: Record<string, OrderButton[]> = {
  0: [
    gift,
    { text: '取消订单', action: 'cancel' },
    { text: '去付款', look: 'main', run: ({ id, plugin }) => openCashier(id, plugin, { navType: 'navigate' }) },
  ],
  1: [
    gift,
    viewGroupUnlessTakeout,
    { ...refund, when: (order) => isActiveTakeout(order) || (isNotTakeout(order) && isOneOf(order.surerefund, 1)) },
    {
      text: '电子凭证',
      look: 'main',
      when: (order) => !isOneOf(order.groupstatus, 1) && !isOneOf(order.groupstatus, 3) && isNotTakeout(order),
      to: orderPageUrl,
    },
    finish,
  ],
  8: [
    gift,
    { ...refund, look: 'main', when: ({ surerefund }) => isOneOf(surerefund, 1) },
    viewGroup,
    { text: '提醒发货', when: (order) => !order.isRemind && isNotTakeout(order), action: 'remind' },
  ],
  4: [
    gift,
    { ...refund, when: isActiveTakeout },
    viewGroupUnlessTakeout,
    { text: '查看物流', when: isNotTakeout, to: ({ id, a }) => urls.parcelTrackingUrl(id, a) },
    finish,
    { text: '确认收货', look: 'main', when: isNotTakeout, action: 'receive' },
  ],
  2: [
    gift,
    viewGroup,
    buyAgain,
    {
      text: '评价',
      korean: '평가',
      look: 'main',
      to: (order) =>
        urls.reviewFormUrl({
          goods_id: isTakeout(order) ? order.sid : order.activityid,
          order_id: order.id,
          plugin: isTakeout(order) ? order.plugin : order.typeid,
          a: order.a,
        }),
    },
  ],
  3: [
    gift,
    {
      text: '联系车主',
      look: 'main',
      when: ({ typeid }) => isOneOf(typeid, 12),
      run: ({ mastermobile }) => mastermobile && dial(mastermobile),
    },
    viewGroup,
    buyAgain,
  ],
}

export const buttonsFor = (order: OrderRow) =>
  (buttonsByState[String(order.status)] ?? []).filter(({ when }) => !when || when(order))
