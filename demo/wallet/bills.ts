import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import { dayText, minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { holdsCard, type Member } from '../city/members.ts'
import { cents } from '../city/money.ts'
import { type Bill, freePoints, pay, place, whenPaid } from '../city/orders.ts'
import { byId, pageOf, records } from '../city/records.ts'
import type { Store } from '../city/stores.ts'
import { worksAt } from '../merchant/staff.ts'
import { packetsFor, shownPacket } from '../orders/packets.ts'
import { fullReductions } from '../orders/terms.ts'
import { packsOf } from './cards.ts'
import { type CardUse, cardUses } from './uses.ts'

/** So much of a bill can be paid with points, a hundred for a yuan. */
const pointsPart = 0.1
const pointsForYuan = 100
/** So many discounted bills a day. */
const quota = 3

const discountFor = (city: City, member: Member, store: Store) =>
  holdsCard(member, city.now()) ? (store.cardDiscount ?? 10) : 10

const usedToday = (city: City, { mid }: Member) =>
  cardUses(city).filter((one) => one.member === mid && dayText(one.time) === dayText(city.now())).length

interface Asked {
  amount: number
  excluded?: number
  packet?: string
  withPoints?: boolean
}

/** What a member pays at a store for so much. */
function billed(city: City, member: Member, store: Store, { amount, excluded = 0, packet, withPoints }: Asked): Bill {
  const discounted = cents(((amount - excluded) * discountFor(city, member, store)) / 10 + excluded)
  const covered = freePoints(city, member) / pointsForYuan
  const pointsOff = withPoints ? cents(Math.min(discounted * pointsPart, covered)) : 0
  const taken = packetsFor(city, member, store.id, discounted).usable.find(({ id }) => String(id) === packet)
  const packetOff = taken?.off ?? 0
  const fullOff = fullReductions[store.id]?.tiers.find(([from]) => discounted >= from)?.[1] ?? 0
  return {
    goods: amount,
    freight: 0,
    card: 0,
    memberOff: cents(amount - discounted),
    leaderOff: 0,
    pointsOff,
    packetOff,
    fullOff,
    pointsUsed: Math.round(pointsOff * pointsForYuan),
    total: Math.max(0, cents(discounted - pointsOff - packetOff - fullOff)),
  }
}

export function paidAmount(text: string) {
  if (!/^\d+(\.\d\d?)?$/.test(text) || !Number(text)) throw new Refusal('请输入正确的金额')
  return Number(text)
}

whenPaid('halfcard', (order, city) => {
  if (!order.store || !order.bill) return
  order.state = 'toReview'
  const store = city.store(order.store)
  cardUses(city).unshift({
    id: order.id,
    member: order.buyer,
    store: store.id,
    discount: discountFor(city, city.member(order.buyer), store),
    amount: order.bill.goods,
    bill: order.bill,
    time: city.now(),
  })
})

/** What the page for a bill has to know of a store and a member. */
function terms(city: City, member: Member, store: Store) {
  const offer = fullReductions[store.id]
  return {
    storelogo: store.logo,
    payonline: store.cardDiscount ? 1 : 0,
    discount: discountFor(city, member, store),
    tip: 0,
    limit: '酒水、香烟和特价菜不参与优惠',
    redpackflag: 1,
    payinrate: pointsPart,
    payintegral: pointsForYuan,
    memberintegral: freePoints(city, member),
    fullreducelist: offer && {
      title: offer.title,
      list: offer.tiers.map(([full_money, cut_money]) => ({ full_money, cut_money })),
    },
    describe: '<p>先和店员核对金额，再付款。优惠当场生效，付过的单可以在消费记录里找到。</p>',
    bgthumb: '',
    levelname: holdsCard(member, city.now()) ? '一卡通' : '',
    surflag: 1,
    surnum: Math.max(0, quota - usedToday(city, member)),
    overflag: 0,
  }
}

/** Where a clerk has last looked at somebody's card. */
const desks = records(() => new Map<number, number>())

/** The stores whose people may record uses of a card; nobody else may. */
function storesOf({ city }: Ask, { mid }: Member) {
  const stores = city.stores.filter((store) => worksAt(city, store, mid, 'verify'))
  if (!stores.length) throw new Refusal('非核销员')
  return stores
}

export default {
  halfcard: {
    getPayOnlineInfo(ask) {
      const member = signedIn(ask)
      const store = ask.city.store(ask.fields.sid)
      return { ...terms(ask.city, member, store), name: store.name }
    },

    getRedpackList(ask) {
      const { city, fields } = ask
      const { usable, others } = packetsFor(city, signedIn(ask), Number(fields.sid), Number(fields.money))
      const shown = (list: typeof usable) => list.map((packet) => shownPacket(city, packet))
      return { useList: shown(usable), noUseList: shown(others) }
    },

    usePayOnline(ask) {
      const { city, fields } = ask
      const member = signedIn(ask)
      const store = city.store(fields.sid)
      const amount = paidAmount(fields.money)
      const excluded = Number(fields.no_money) || 0
      if (excluded > amount) throw new Refusal('不参与优惠的金额不能超过总金额')
      const packet = fields.redpackid
      const bill = billed(city, member, store, { amount, excluded, packet, withPoints: fields.integralstatus === '1' })
      const subject = `${store.name}到店买单`
      const order = place(city, member, {
        plugin: 'halfcard',
        subject,
        store: store.id,
        picture: store.logo,
        bill,
        packet: bill.packetOff ? Number(packet) : undefined,
      })
      if (order.price) return order.id
      pay(city, order, member, 'balance')
      return { status: 0, tid: order.trade, plugin: order.plugin }
    },

    useInfo(ask) {
      const { city, fields } = ask
      const clerk = signedIn(ask)
      const stores = storesOf(ask, clerk)
      const holder = city.member(fields.mid)
      const card = { name: holder.nickname, card_id: holder.mid }
      // A member's own code doesn't say where it is shown.
      if (!fields.sid) {
        const shop_list = stores.map(({ id, logo, name, address }) => ({ id, logo, storename: name, address }))
        return { ...card, payonline: 0, discount: 10, is_shop: '1', shop_list }
      }
      const store = byId(stores, fields.sid, '非核销员')
      desks(city).set(clerk.mid, store.id)
      const pack = fields.type === '3' ? packsOf(city, holder, store.id) : undefined
      const { payonline, ...bill } = terms(city, holder, store)
      return { ...bill, ...card, payonline: fields.type === '1' ? 0 : payonline, pack }
    },

    usePrivileged(ask) {
      const { city, fields } = ask
      const clerk = signedIn(ask)
      const store = byId(storesOf(ask, clerk), desks(city).get(clerk.mid) ?? '', '请先选择门店')
      const holder = city.member(fields.mid)
      if (!holdsCard(holder, city.now())) throw new Refusal('对方还没有开通一卡通')
      const chosen = fields.packids ? fields.packids.split(',') : []
      const used = chosen.map((id) => byId(packsOf(city, holder, store.id), id, '礼包不存在'))
      if (used.some(({ surplus }) => surplus <= 0)) throw new Refusal('这个月的次数用完了')
      if (!used.length && !fields.money) throw new Refusal('请输入金额或选择礼包')

      const record = (use: Pick<CardUse, 'discount' | 'amount' | 'bill' | 'pack'>) => {
        const id = Math.max(30_500, ...cardUses(city).map((one) => one.id)) + 1
        const by = { member: holder.mid, store: store.id, clerk: clerk.mid, time: city.now() }
        cardUses(city).unshift({ id, ...by, ...use })
      }
      for (const { id } of used) record({ pack: id, discount: 10, amount: 0 })
      if (!fields.money) return
      const amount = paidAmount(fields.money)
      const bill = billed(city, holder, store, { amount, excluded: Number(fields.no_money) || 0 })
      record({ discount: discountFor(city, holder, store), amount, bill })
    },

    usageRecord(ask) {
      const { city, fields } = ask
      const { mid } = signedIn(ask)
      const { rows, pages } = pageOf(
        cardUses(city).filter((one) => one.member === mid),
        fields.page,
      )
      const list = rows.map(({ id, store, bill, time }) => {
        const { name, logo } = city.store(store)
        return { id, name, logo, createtime: minuteText(time), pay_price: (bill?.total ?? 0).toFixed(2) }
      })
      return { list, total: pages }
    },

    getRecordDetails(ask) {
      const { city, fields } = ask
      const { mid } = signedIn(ask)
      const mine = cardUses(city).filter((one) => one.member === mid)
      const { store, discount, amount, bill, clerk, pack, time } = byId(mine, fields.id, '没有找到这条记录')
      const { name, logo } = city.store(store)
      return {
        logo,
        storename: name,
        ordermoney: amount.toFixed(2),
        type: pack ? '2' : '1',
        discount,
        realmoney: (bill?.total ?? 0).toFixed(2),
        cerditmoney: bill?.pointsOff ?? 0,
        fullreducemoney: bill?.fullOff ?? 0,
        redpackmoney: bill?.packetOff ?? 0,
        username: city.member(mid).nickname,
        vername: clerk ? city.member(clerk).nickname : '',
        createtime: minuteText(time),
        // What was paid in the app can be reviewed, once.
        commentflag: city.orders.find((one) => one.id === Number(fields.id))?.state === 'toReview' ? '0' : '1',
        merchantid: store,
      }
    },
  },
} satisfies Actions
