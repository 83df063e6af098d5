import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import type { Address } from '../city/members.ts'
import { credit } from '../city/money.ts'
import { type Order, place, whenPaid } from '../city/orders.ts'
import { byId, records } from '../city/records.ts'
import { type Post, postOf } from './posts.ts'

interface Purpose {
  subject: string
  /** What it costs. Refuses what can't be had, also when it is paid. */
  price: (post: Post, ask: Pick<Ask, 'city' | 'fields'>) => number
  paid: (post: Post, order: Order, city: City, fields: Ask['fields']) => void
  /** The payment leads back to the post. */
  back?: true
}

/** What can be paid for around a post, by the number that the app gives it. */
const purposes: Record<string, Purpose> = {
  5: {
    subject: '查看付费内容',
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
  7: {
    subject: '购买闲置',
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

const earn = (post: Post, order: Order, city: City) =>
  credit(city.member(post.member), order.price, `${city.member(order.buyer).nickname}：${order.subject}`, city.now())

/** What each order was asked for with. */
const wishes = records(() => new Map<number, Ask['fields']>())

whenPaid('pocket', (order, city) => {
  const fields = wishes(city).get(order.id)
  if (!fields) return
  const post = postOf(city, order.about)
  const purpose = purposes[fields.payfor]
  purpose.price(post, { city, fields })
  purpose.paid(post, order, city, fields)
  order.result = { gopocket: purpose.back ? 1 : 0, tieziid: String(post.id) }
})

export default {
  pocket: {
    createOrder(ask) {
      const { city, fields } = ask
      const buyer = signedIn(ask)
      const post = postOf(city, fields.id)
      const purpose = purposes[fields.payfor]
      if (!purpose) throw new Refusal('暂不支持这项服务')
      const price = purpose.price(post, ask)
      let address: Address | undefined
      if (fields.payfor === '7') {
        if (buyer.mid === post.member) throw new Refusal('这是您自己发布的')
        address = byId(buyer.addresses, fields.addressid, '请选择收货地址')
      }
      const subject = `${purpose.subject}：${post.content.slice(0, 16)}`
      const [picture] = post.pictures
      const wish = { plugin: 'pocket', about: post.id, subject, price, picture, address, handover: 'none' } as const
      const order = place(city, buyer, wish)
      wishes(city).set(order.id, fields)
      return { orderid: order.id }
    },
  },
} satisfies Actions
