/*
 * Turns a request for goods into a quote and then into an order. orderSubmit prices the purchase
 * and remembers the price; createOrder parses the request again and goes through orderPurchase,
 * which checks the price against the remembered one. Dated tickets need pftOrderPreCheck in
 * between: it keeps the day and the visitors in a map for the city, and the order picks them up by
 * the number that it returned. What the buyer must fill in depends on the goods' checkout terms
 * and on shipping.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { day, formatDate } from '../city/calendar.ts'
import type { Goods } from '../city/goods.ts'
import { getDefaultAddress } from '../city/members.ts'
import { type Order, pay } from '../city/orders.ts'
import { decodeBase64 } from '../city/parseFields.ts'
import { perCity } from '../city/records.ts'
import { serializeAddress } from '../places/addresses.ts'
import { cardOffers } from '../wallet/cards.ts'
import { orderPurchase, parsePurchase, quotePurchase } from './buy.ts'
import { serializeRedPacket } from './packets.ts'
import { orderOnce } from './quotedPrices.ts'
import { type CheckoutTerms, checkoutTerms, serializeSpendingDiscount } from './terms.ts'

/**
 * The anchors reject spaces and a country code. A missing field is tested as the text "undefined"
 * and fails too.
 */
const phone = /^1[3-9]\d{9}$/
const book = 'pages/subPages/receivingAddress/receivingAddress?type=1'

/** 0: used at the store, 1: shipped, 2: the buyer chooses. */
const deliveryMode = ({ sent }: Goods, { either }: CheckoutTerms) => (either ? 2 : Number(sent))

const names = { none: '0', one: '1', each: '2' }

/** Tickets that the supplier has reserved, by their number. */
const reserved = perCity(() => new Map<string, Pick<Order, 'visitDay' | 'visitors'>>())

export default {
  pay: {
    orderSubmit(context) {
      const { city, fields } = context
      const buyer = requireMember(context)
      const purchase = parsePurchase(city, buyer, fields)
      const { goods, num, options = [] } = purchase
      const own = checkoutTerms(city)[goods.id] ?? {}
      // This must be quotePurchase, not pricePurchase: orderPurchase later checks its price
      // against the one remembered here.
      const { offers } = quotePurchase(city, buyer, purchase)
      const { ticket, form, topUp } = own
      // For the quote, an unknown or missing id falls back to the default address.
      // placeCheckoutOrder has no such fallback and refuses to ship without a match.
      const address = buyer.addresses.find(({ id }) => String(id) === fields.addressid) ?? getDefaultAddress(buyer)
      const chosen = goods.specs.flatMap((spec) => spec.options).filter(({ id }) => options.includes(id))
      const byPoints = goods.points > 0
      return {
        goodsimg: goods.picture,
        goodsname: goods.name,
        optionname: chosen.map(({ title }) => title).join(' '),
        goodsprice: offers.unit.toFixed(2),
        expressprice: offers.freight.toFixed(2),
        usestatus: deliveryMode(goods, own),
        address: address ? serializeAddress(address) : '',
        is_openvip: Number(!offers.holder && offers.cardOff > 0),
        carddiscount: offers.cardOff
          ? Object.fromEntries(cardOffers.map(({ levelid }) => [levelid, { vipprice: offers.cardOff.toFixed(2) }]))
          : [],
        halfcardflag: Number(offers.holder),
        vipdiscount: offers.holderOff.toFixed(2),
        credit: byPoints ? goods.points * num : offers.points,
        allcredit: buyer.points,
        creditdiscount: offers.pointsOff.toFixed(2),
        is_com_dis: Number(offers.leaderOff > 0),
        com_dis_price: offers.leaderOff.toFixed(2),
        redpacklist: { list: offers.packets.usable.map((packet) => serializeRedPacket(city, packet)) },
        fullreducelist: offers.reductions && serializeSpendingDiscount(goods.store),
        plugin: goods.kind,
        mobile: address?.mobile ?? buyer.mobile,
        realname: address?.name ?? '',
        pftid: ticket ? goods.id : '',
        pftuid: ticket ? goods.store : '',
        UUdelaytype: Number(Boolean(ticket)),
        UUorder_start: formatDate(city.now()),
        UUorder_end: formatDate(city.now() + (ticket?.days ?? 0) * day),
        UUtourist_info: names[ticket?.names ?? 'none'],
        threestatus: Number(Boolean(topUp)),
        template: topUp?.map((field) => ({ ...field, value: '', label: '' })) ?? [],
        ...(form && { diyform: form, diyformid: form.id }),
      }
    },

    createOrder(context) {
      if (!requireMember(context).mobile) throw new Refusal('未绑定手机号')
      const order = orderOnce(context, () => placeCheckoutOrder(context))
      // A free order has already been paid inside placeCheckoutOrder, so it skips status 1 and
      // gets its trade at once.
      return order.state === 'unpaid'
        ? { status: 1, orderid: order.id }
        : { status: 0, tid: order.trade, plugin: order.plugin, orderid: order.id, recordid: order.id }
    },
  },

  pftapimod: {
    /** The ticket supplier checks the day and the visitors, and reserves the tickets. */
    pftOrderPreCheck(context: ActionContext) {
      requireMember(context)
      const { city, fields } = context
      const { ticket } = checkoutTerms(city)[Number(fields.pftid)] ?? {}
      const now = city.now()
      const lastDay = formatDate(now + (ticket?.days ?? 0) * day)
      // The range check is negated as a whole so that a missing day is refused too: a comparison
      // with undefined is false. With 2 days on 1 May, 1 to 3 May are accepted.
      if (!ticket || !(fields.playtime >= formatDate(now) && fields.playtime <= lastDay)) {
        throw new Refusal('这一天没有票了，请换一天')
      }
      const [people, numbers, phones] = [fields.namelist, fields.cardidlist, fields.contactTEL].map((text = '') =>
        text.split(','),
      )
      // For "each" and 3 tickets, three names are needed: two are refused, and a fourth is cut off
      // by slice. For "none", the list stays empty and passes.
      const wanted = { none: 0, one: 1, each: Number(fields.num) }[ticket.names]
      const visitors = people.slice(0, wanted).map((name, at) => ({ name, idNumber: numbers[at], mobile: phones[at] }))
      if (visitors.length < wanted || visitors.some(({ name, idNumber }) => !name || !idNumber)) {
        throw new Refusal('请填写每位购票人的信息')
      }
      // Nothing here removes entries, so the size keeps growing and tells apart two reservations
      // made in the same millisecond: the fifth gets the time followed by 4.
      const number = `P${now}${reserved(city).size}`
      // The order later copies both fields by spreading this entry, and getExpiry uses visitDay to
      // let the ticket expire at the end of that day.
      reserved(city).set(number, { visitDay: fields.playtime, visitors })
      return { number }
    },
  },
} satisfies Actions

/** Places the order from the checkout. A free order is paid at once. */
function placeCheckoutOrder(context: ActionContext) {
  const { city, fields } = context
  const buyer = requireMember(context)
  const purchase = parsePurchase(city, buyer, fields)
  const { goods } = purchase
  const own = checkoutTerms(city)[goods.id] ?? {}
  const mode = deliveryMode(goods, own)
  const ships = mode === 1 || (mode === 2 && fields.usestatus === '1')
  const address = ships ? buyer.addresses.find(({ id }) => String(id) === fields.addressid) : undefined
  if (ships && !address) throw new Refusal('请先设置配送地址', { data: { url: book } })
  // A free voucher needs no contact.
  const claimed = goods.kind === 'coupon' && !goods.price
  if (!ships && !claimed && !(fields.thname && phone.test(fields.thmobile))) throw new Refusal('请填写正确的联系方式')

  // The values come as one comma-separated text, in the order of own.topUp. The first field must
  // be the phone number, which the next line checks.
  const topUp = own.topUp?.map(({ txt }, at) => ({ title: txt, value: fields.template.split(',')[at] }))
  if (topUp && !phone.test(topUp[0].value)) throw new Refusal('充值手机号不正确')
  // ticketNumber returns an empty text for missing or unreadable data. Reservation numbers start
  // with P, so it finds nothing and the next line refuses.
  const tickets = own.ticket && reserved(city).get(ticketNumber(fields.pftdatas))
  if (own.ticket && !tickets) throw new Refusal('请重新选择使用时间')

  // parsePurchase doesn't read the points, the red packet or the card, so they are added here,
  // before the pricing. An empty or invalid id becomes undefined, which means that none was
  // chosen.
  const order = orderPurchase(
    city,
    buyer,
    {
      ...purchase,
      ships,
      withPoints: fields.creditstatus === '1',
      packet: Number(fields.redpackid) || undefined,
      card: Number(fields.vip_card_id) || undefined,
    },
    {
      ...tickets,
      address,
      handover: ships ? 'parcel' : topUp ? 'none' : 'store',
      contact: ships || !fields.thname ? undefined : { name: fields.thname, mobile: fields.thmobile },
      remark: fields.remark,
      topUp,
      answers: fields.datas ? JSON.parse(fields.datas) : undefined,
      prize: purchase.prize,
    },
  )
  if (!order.price) pay(city, order, buyer, 'balance')
  return order
}

function ticketNumber(data = '') {
  try {
    return JSON.parse(decodeBase64(data)).number
  } catch {
    return ''
  }
}
