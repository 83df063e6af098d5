/*
 * Sells everything that can be paid for on a post. `createOrder` looks up the purchase in
 * `purposes`, checks the buyer, gets the price and hands the order to `placeFeeOrder`; the effect
 * on the post comes later, when `onPaid` calls the purpose's `paid`. The price functions double as
 * the checks on whether a purchase is still possible, so they run without changing the post. Money
 * for opened content and sold items goes to the author through `earn`.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Address } from '../city/members.ts'
import { credit } from '../city/money.ts'
import { type Order, placeFeeOrder } from '../city/orders.ts'
import { getById } from '../city/records.ts'
import { getPost, type Post } from './posts.ts'
import { getCategoryRules, publishPost } from './rules.ts'

/** Prices are in yuan. */
export const pinOffers = [
  { day: 1, price: 3 },
  { day: 3, price: 8 },
  { day: 7, price: 15 },
]
/** Red packets: number of shares, and total amount in yuan. */
export const packetOffers = [
  { num: 5, total: 5 },
  { num: 10, total: 20 },
  { num: 20, total: 50 },
]
export const promotionPrice = 10
/** Refreshing a post is free once a day. */
export const getRefreshPrice = ({ time }: Post, { city }: Pick<ActionContext, 'city'>) =>
  city.now() - time >= day ? 0 : 1

interface Purpose {
  /**
   * Also the order's `purpose`, by which `findFeeOrder` recognises a publishing fee, and part of
   * the text of the author's credit.
   */
  subject: string
  /** Returns the price. Throws a `Refusal` if the purchase isn't possible. */
  price: (post: Post, context: Pick<ActionContext, 'city' | 'fields'>) => number
  /**
   * Carries out what was bought. `fields` are those of the request that created the order, so the
   * option chosen then, such as `num`, still applies at payment.
   */
  paid: (post: Post, order: Order, city: City, fields: ActionContext['fields']) => void
  /** Only the post's author can buy this. */
  own?: true
  /** The post opens after the payment. */
  back?: true
}

/** Everything that members can pay for on a post, by `payfor` of the request. */
const purposes: Record<string, Purpose> = {
  1: {
    subject: '发布信息',
    own: true,
    // A category without a fee costs 0.
    price(post) {
      if (post.state !== 'unpaid') throw new Refusal('这条信息已经付过费了')
      return getCategoryRules(post.cate).fee ?? 0
    },
    paid: (post, _, city) => publishPost(city, post),
  },
  2: {
    subject: '信息置顶',
    own: true,
    // `num` is the number of days, matched against `day` of the offers, so a length that isn't
    // offered is refused.
    price: (_, { fields }) => getById(pinOffers, fields.num, '没有这个置顶选项', 'day').price,
    paid(post, _, city, { num }) {
      // Adds to a pin that is still running and otherwise counts from now. With two days left,
      // buying three more ends the pin in five days.
      const ends = Math.max(post.pinnedUntil ?? 0, city.now()) + Number(num) * day
      Object.assign(post, { top: true, pinnedUntil: ends })
      city.schedule(ends - city.now(), () => {
        // Each purchase schedules its own end. In the example above, the first timer fires after
        // two days, finds a later `pinnedUntil` and leaves the post pinned; the second one unpins
        // it.
        if (post.pinnedUntil === ends) post.top = false
      })
    },
  },
  3: {
    subject: '发红包',
    own: true,
    price(post, { fields }) {
      if (post.packet) throw new Refusal('这条信息已经有红包了')
      return getById(packetOffers, fields.num, '没有这个红包选项', 'num').total
    },
    // The packet's total is the price paid, so `num` 10 makes a packet of 20 yuan in ten shares.
    paid(post, { price }, _, { num, redpagestatus, geredstatus }) {
      const kind = { equal: redpagestatus === '1', toSharers: geredstatus === '1' }
      post.packet = { total: price, num: Number(num), ...kind, taken: [] }
    },
  },
  4: {
    subject: '刷新信息',
    own: true,
    price: getRefreshPrice,
    paid(post, _, city) {
      post.time = city.now()
    },
    back: true,
  },
  5: {
    subject: '查看付费内容',
    // A lock of 'members' isn't a number, so it can't be opened by paying here.
    price({ locked }) {
      if (typeof locked !== 'number') throw new Refusal('内容已经公开，不用付费')
      return locked
    },
    paid(post, order, city) {
      post.opened.push(order.buyer)
      earn(post, order, city)
    },
    back: true,
  },
  6: {
    subject: '全局推广',
    own: true,
    price: () => promotionPrice,
    paid(post) {
      post.promoted = true
    },
    back: true,
  },
  7: {
    subject: '购买闲置',
    // Also refuses an item without a price. Once `sold` holds an order id, nobody else can buy it.
    price({ price, sold }) {
      if (!price || sold) throw new Refusal('已经卖出了')
      return price
    },
    paid(post, order, city) {
      post.sold = order.id
      earn(post, order, city)
    },
    back: true,
  },
}

/**
 * Defined after `purposes`, which is fine because the callbacks there run after the module has
 * loaded.
 */
const earn = (post: Post, order: Order, city: City) =>
  credit(city.member(post.member), order.price, `${city.member(order.buyer).nickname}：${order.subject}`, city.now())

/** Returns the unpaid order for a post's publishing fee. */
export const findFeeOrder = (city: City, { id }: Post) =>
  city.orders.find(
    ({ plugin, about, state, purpose }) =>
      plugin === 'pocket' && about === id && state === 'unpaid' && purpose === purposes[1].subject,
  )

export default {
  pocket: {
    createOrder(context) {
      const { city, fields } = context
      const buyer = requireMember(context)
      const post = getPost(city, fields.id)
      const purpose = purposes[fields.payfor]
      if (!purpose) throw new Refusal('暂不支持这项服务')
      if (purpose.own && buyer.mid !== post.member) throw new Refusal('这不是您发布的信息')
      // Checks the post afresh at each call, since it may be deleted or sold between ordering and
      // paying. It runs once right here and is also passed on as `available`.
      const priceNow = () => {
        if (getPost(city, post.id).state === 'deleted') throw new Refusal('信息不存在或已删除')
        return purpose.price(post, context)
      }
      const price = priceNow()
      let address: Address | undefined
      // Only an item for sale needs an address, and it has to be one of the buyer's own.
      if (fields.payfor === '7') {
        if (buyer.mid === post.member) throw new Refusal('这是您自己发布的')
        address = getById(buyer.addresses, fields.addressid, '请选择收货地址')
      }
      const orderid = placeFeeOrder(city, buyer, {
        plugin: 'pocket',
        about: post.id,
        purpose: purpose.subject,
        detail: post.content.slice(0, 16),
        price,
        picture: post.pictures[0],
        address,
        available: priceNow,
        // `gopocket` and `tieziid` tell the app whether to open the post after payment, and which
        // one.
        onPaid(order) {
          purpose.paid(post, order!, city, fields)
          if (order) order.result = { gopocket: purpose.back ? 1 : 0, tieziid: String(post.id) }
        },
      })
      return { orderid }
    },
  },
} satisfies Actions
