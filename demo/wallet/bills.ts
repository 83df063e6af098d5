/*
 * Works out, places and records the bills that members pay at a store with the membership card.
 * billed() computes the reductions, placeBill() turns them into an order, and the handler for paid
 * halfcard orders adds the bill to the shared list of card uses. Clerks take another path: useInfo
 * remembers the store for which they scan, then usePrivileged writes gift packs or a bill straight
 * to that list, without an order. Both paths draw on one daily quota, which is counted from the
 * list and the unpaid orders.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { formatDate, formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { hasMembershipCard, type Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import {
  type Bill,
  emptyBill,
  getAvailablePoints,
  onOrderPaid,
  pay,
  placeOrder,
  pointsPerYuan,
} from '../city/orders.ts'
import { splitList } from '../city/parseFields.ts'
import type { PastEvent } from '../city/past.ts'
import { getById, paginate, perCity } from '../city/records.ts'
import { worksAt } from '../city/staff.ts'
import { getMemberPriceRate, type Store } from '../city/stores.ts'
import { getUsableRedPackets, serializeRedPacket } from '../orders/packets.ts'
import { orderOnce } from '../orders/quotedPrices.ts'
import { spendingDiscounts } from '../orders/terms.ts'
import { getGiftPacks } from './cards.ts'
import { type CardUse, cardUses } from './cardUses.ts'

/** Share of a bill that points can pay. */
const pointsPart = 0.1
/** Discounted bills per day. */
const quota = 3

/** Returns how many discounted bills a member has left today. Unpaid bills count as used. */
function discountsLeft(city: City, { mid }: Member) {
  // Formatted dates are compared, so the quota starts anew with the date and not 24 hours after a
  // bill.
  const today = cardUses(city).filter((one) => one.member === mid && formatDate(one.time) === formatDate(city.now()))
  // Unpaid orders count whatever their date. Otherwise a member could open many discounted bills
  // before paying the first.
  const waiting = city.orders.filter((one) => one.buyer === mid && one.state === 'unpaid')
  // A gift pack has no bill and is read as 10, which is no discount, so it leaves the quota alone.
  // Two paid bills at 8.8 and an unpaid one give 3 - 3 = 0.
  const discounted = [...today, ...waiting].filter(({ bill }) => (bill?.discount ?? 10) < 10)
  return Math.max(0, quota - discounted.length)
}

/** The member's current discount, in tenths of the price: with 8.8 the member pays 88%. */
const discountFor = (city: City, member: Member, store: Store) =>
  hasMembershipCard(member, city.now()) && discountsLeft(city, member) ? getMemberPriceRate(store, city.now()) : 10

/**
 * What the payer asks for. `excluded` is the part of `amount` that gets no card discount, and
 * `packet` is the id of a red packet as text, as it arrives in the fields.
 */
interface Asked {
  amount: number
  excluded?: number
  packet?: string
  withPoints?: boolean
}

/**
 * Points, red packet and spending discount are each worked out from the sum after the card
 * discount, not from one another. For 100 yuan with 20 excluded at 8.8, that sum is 80 × 0.88 + 20
 * = 90.40, so memberOff is 9.60 and points can pay at most 9.04. The three then come off together,
 * and the total stops at 0.
 */
function billed(city: City, member: Member, store: Store, { amount, excluded = 0, packet, withPoints }: Asked): Bill {
  const discount = discountFor(city, member, store)
  const discounted = roundToCents(((amount - excluded) * discount) / 10 + excluded)
  const covered = getAvailablePoints(city, member) / pointsPerYuan
  const pointsOff = withPoints ? roundToCents(Math.min(discounted * pointsPart, covered)) : 0
  // A packet that can't be used for this store and sum is not found and takes nothing off.
  // placeBill() turns that into a refusal.
  const taken = getUsableRedPackets(city, member, store.id, discounted).usable.find(({ id }) => String(id) === packet)
  const packetOff = taken?.off ?? 0
  // find() takes the first tier that the sum reaches, so the tiers must run from the highest
  // threshold down for the member to get the largest reduction.
  const fullOff = spendingDiscounts[store.id]?.tiers.find(([from]) => discounted >= from)?.[1] ?? 0
  return {
    ...emptyBill,
    goods: amount,
    memberOff: roundToCents(amount - discounted),
    discount,
    pointsOff,
    packetOff,
    fullOff,
    pointsUsed: Math.round(pointsOff * pointsPerYuan),
    total: Math.max(0, roundToCents(discounted - pointsOff - packetOff - fullOff)),
  }
}

/**
 * Accepts digits with at most two decimals, such as 60 or 60.5. A missing text, a sign, 1.234 and
 * any form of zero are refused, so callers need no check of their own.
 */
export function parsePaidAmount(text: string) {
  if (!/^\d+(\.\d\d?)?$/.test(text) || !Number(text)) throw new Refusal('请输入正确的金额')
  return Number(text)
}

function placeBill(city: City, member: Member, store: Store, asked: Asked, id?: number) {
  const bill = billed(city, member, store, asked)
  // The red packet no longer applies. The customer must see the new total before paying.
  if (asked.packet && !bill.packetOff) throw new Refusal('优惠有变动，请重新确认金额')
  // Without a packet, the text is missing or empty and becomes undefined, so the order names no
  // packet.
  const packet = Number(asked.packet) || undefined
  return placeOrder(city, member, {
    id,
    plugin: 'halfcard',
    subject: `${store.name}到店买单`,
    store: store.id,
    picture: store.logo,
    price: bill.goods,
    bill,
    packet,
  })
}

onOrderPaid('halfcard', (order, city) => {
  const { id, buyer, store, bill } = order
  // From here on, discountsLeft() finds the bill among the card uses and no longer among the
  // unpaid orders, so it counts once.
  order.state = 'toReview'
  // The entry takes the order's id, by which getRecordDetails() finds the order again. It has no
  // clerk, so getCardSavings() counts the saving from the order alone and not twice.
  cardUses(city).unshift({ id, member: buyer, store: store!, bill, time: city.now() })
})

/** A bill that was paid at a store `ago` days ago. */
export const pastBill = (
  ago: number,
  id: number | undefined,
  buyer: number,
  store: number,
  amount: number,
): PastEvent => [
  ago,
  (city) => {
    // Takes the same way as a live bill, so the handler above records the card use for it too.
    const member = city.member(buyer)
    pay(city, placeBill(city, member, city.store(store), { amount }, id), member, 'wechat')
  },
]

/** Data for the page on which a member pays a bill. */
function terms(city: City, member: Member, store: Store) {
  const offer = spendingDiscounts[store.id]
  return {
    storelogo: store.logo,
    payonline: store.cardDiscount ? 1 : 0,
    discount: discountFor(city, member, store),
    tip: 0,
    limit: '特价商品、烟酒和代金券不参与优惠',
    redpackflag: 1,
    payinrate: pointsPart,
    payintegral: pointsPerYuan,
    memberintegral: getAvailablePoints(city, member),
    fullreducelist: offer && {
      title: offer.title,
      list: offer.tiers.map(([full_money, cut_money]) => ({ full_money, cut_money })),
    },
    describe: '<p>先和店员核对金额，再付款。优惠当场生效，付过的单可以在消费记录里找到。</p>',
    bgthumb: '',
    levelname: hasMembershipCard(member, city.now()) ? '一卡通' : '',
    surflag: Number(hasMembershipCard(member, city.now())),
    surnum: discountsLeft(city, member),
    overflag: 0,
  }
}

/** The store for which each clerk last scanned a member's code, by the clerk's id. */
const desks = perCity(() => new Map<number, number>())

/** Returns the stores where the member may redeem codes. Refuses members without such a store. */
function storesOf({ city }: ActionContext, { mid }: Member) {
  const stores = city.stores.filter((store) => worksAt(city, store, mid, 'verify'))
  if (!stores.length) throw new Refusal('非核销员')
  return stores
}

export default {
  halfcard: {
    getPayOnlineInfo(context) {
      const member = requireMember(context)
      const store = context.city.store(context.fields.sid)
      // The name is added here and not in terms(), because in useInfo() `name` is the card holder
      // and not the store.
      return { ...terms(context.city, member, store), name: store.name }
    },

    // Which packets are usable depends on the sum that the page sends. billed() decides again when
    // the bill is placed, with the sum after the card discount.
    getRedpackList(context) {
      const { city, fields } = context
      const { usable, others } = getUsableRedPackets(
        city,
        requireMember(context),
        Number(fields.sid),
        Number(fields.money),
      )
      const shown = (list: typeof usable) => list.map((packet) => serializeRedPacket(city, packet))
      return { useList: shown(usable), noUseList: shown(others) }
    },

    usePayOnline(context) {
      const { city, fields } = context
      const member = requireMember(context)
      const store = city.store(fields.sid)
      const amount = parsePaidAmount(fields.money)
      const excluded = Number(fields.no_money) || 0
      // A larger excluded part would make the discounted part of the bill negative.
      if (excluded > amount) throw new Refusal('不参与优惠的金额不能超过总金额')
      const asked = { amount, excluded, packet: fields.redpackid, withPoints: fields.integralstatus === '1' }
      const order = orderOnce(context, () => {
        const bill = placeBill(city, member, store, asked)
        // If the reductions bring the price to 0, there is nothing left to pay, so the bill is
        // settled at once from the balance.
        return bill.price ? bill : pay(city, bill, member, 'balance')
      })
      // The page gets an object for a bill that is already paid, and otherwise the bare order id,
      // with which it goes on to the payment.
      return order.paid ? { status: 0, tid: order.trade, plugin: order.plugin } : order.id
    },

    useInfo(context) {
      const { city, fields } = context
      const clerk = requireMember(context)
      const stores = storesOf(context, clerk)
      const holder = city.member(fields.mid)
      const card = { name: holder.nickname, card_id: holder.mid }
      // The QR code on a membership card names no store, so the clerk chooses the store.
      if (!fields.sid) {
        const shop_list = stores.map(({ id, logo, name, address }) => ({ id, logo, storename: name, address }))
        return { ...card, payonline: 0, discount: 10, is_shop: '1', shop_list }
      }
      const store = getById(stores, fields.sid, '非核销员')
      // usePrivileged() reads the store from here and not from its fields, so a scan with a store
      // must come before it. A scan for another store replaces the entry.
      desks(city).set(clerk.mid, store.id)
      // Type 3 is in the QR code that useGiftPackage makes. For other types, `pack` stays
      // undefined.
      const pack = fields.type === '3' ? getGiftPacks(city, holder, store.id) : undefined
      const { payonline, ...bill } = terms(city, holder, store)
      return { ...bill, ...card, payonline: fields.type === '1' ? 0 : payonline, pack }
    },

    usePrivileged(context) {
      const { city, fields } = context
      const clerk = requireMember(context)
      // The remembered store is looked up again among the clerk's present stores, so a clerk who
      // has since lost the right to redeem there is refused.
      const store = getById(storesOf(context, clerk), desks(city).get(clerk.mid) ?? '', '请先选择门店')
      const holder = city.member(fields.mid)
      if (!hasMembershipCard(holder, city.now())) throw new Refusal('对方还没有开通一卡通')
      // Only packs of this store are searched, so the id of another store's pack is refused as
      // unknown.
      const used = splitList(fields.packids).map((id) =>
        getById(getGiftPacks(city, holder, store.id), id, '礼包不存在'),
      )
      if (used.some(({ surplus }) => surplus <= 0)) throw new Refusal('这个月的次数用完了')
      if (!used.length && !fields.money) throw new Refusal('请输入金额或选择礼包')

      const record = (use: Pick<CardUse, 'bill' | 'pack'>) => {
        // Other entries have the id of their order. Ids of orders never get this high, so each id is unique.
        const id = 1_000_000 + cardUses(city).length
        // The clerk's id marks the entry as recorded by hand. getCardSavings() relies on it to add
        // these bills to those that have an order.
        const by = { member: holder.mid, store: store.id, clerk: clerk.mid, time: city.now() }
        cardUses(city).unshift({ id, ...by, ...use })
      }
      // Each pack gets an entry of its own, because the uses left are found by counting entries
      // with the pack's id.
      for (const { id } of used) record({ pack: id })
      if (!fields.money) return
      const amount = parsePaidAmount(fields.money)
      // Neither a packet nor points are passed, so only the card discount and the spending
      // discount apply. The entry counts towards the member's daily quota like a bill paid in the
      // app.
      record({ bill: billed(city, holder, store, { amount, excluded: Number(fields.no_money) || 0 }) })
    },

    usageRecord(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      const { rows, pages } = paginate(
        cardUses(city).filter((one) => one.member === mid),
        fields.page,
      )
      const list = rows.map(({ id, store, bill, time }) => {
        const { name, logo } = city.store(store)
        return { id, name, logo, createtime: formatDateTime(time), pay_price: (bill?.total ?? 0).toFixed(2) }
      })
      return { list, total: pages }
    },

    getRecordDetails(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      // Filtering by member first means that the id of another member's entry is refused as not
      // found.
      const mine = cardUses(city).filter((one) => one.member === mid)
      const { store, bill, clerk, pack, time } = getById(mine, fields.id, '没有找到这条记录')
      const { name, logo } = city.store(store)
      return {
        logo,
        storename: name,
        ordermoney: (bill?.goods ?? 0).toFixed(2),
        type: pack ? '2' : '1',
        discount: bill?.discount ?? 10,
        realmoney: (bill?.total ?? 0).toFixed(2),
        cerditmoney: bill?.pointsOff ?? 0,
        fullreducemoney: bill?.fullOff ?? 0,
        redpackmoney: bill?.packetOff ?? 0,
        username: city.member(mid).nickname,
        vername: clerk ? city.member(clerk).nickname : '',
        createtime: formatDateTime(time),
        // Only bills paid in the app can be reviewed, and only once.
        commentflag: city.orders.find((one) => one.id === Number(fields.id))?.state === 'toReview' ? '0' : '1',
        merchantid: store,
      }
    },
  },
} satisfies Actions
