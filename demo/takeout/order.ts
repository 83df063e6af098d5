import { type Ask, Refusal, signedIn } from '../city/actions.ts'
import { hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Member, usualAddress } from '../city/members.ts'
import { cents } from '../city/money.ts'
import { type Bill, freePoints, leftOf, type Order, pay, place } from '../city/orders.ts'
import { kilometres } from '../city/places.ts'
import { records } from '../city/records.ts'
import { isOpen, type Store } from '../city/stores.ts'
import { shownPacket } from '../orders/packets.ts'
import { rides } from '../orders/parcels.ts'
import { keepPrice, tell } from '../orders/told.ts'
import { shownAddress } from '../places/addresses.ts'
import { billOf } from './bill.ts'
import { type CartLine, carts, linesOf, sizeOf, storesIn, take } from './cart.ts'
import { type Delivery, kilometresTo, placeOfHome, termsOf } from './shops.ts'

const yuan = (amount: number) => amount.toFixed(2)
const pointsForYuan = 100
/** Points pay so many yuan of an order at most. */
const mostPointsOff = 3

/** The app sends a selection as JSON in Base64. */
interface Selected {
  sid: number
  cartid: (number | string)[]
  remark?: string
  redpackid?: number | string
}
function unpacked(text: string): Selected[] {
  try {
    return JSON.parse(new TextDecoder().decode(Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0))))
  } catch {
    throw new Refusal('没有找到所选的商品')
  }
}

/** What is to be ordered, by store: all of one store's cart, or a selection. */
function wanted(ask: Ask): { store: Store; lines: CartLine[]; said: Partial<Selected> }[] {
  const { city, fields } = ask
  const lines = linesOf(city, signedIn(ask))
  const selection = fields.goodsinfo ? unpacked(fields.goodsinfo) : undefined
  const ids = selection?.flatMap(({ cartid }) => cartid.map(String))
  const chosen = lines.filter(({ id, goods }) => (ids ? ids.includes(String(id)) : String(goods.store) === fields.sid))
  // A cart that was opened later doesn't show them any more, so the selection can't name them.
  const asked = selection?.map(({ sid }) => String(sid)) ?? [fields.sid]
  const gone = carts(city).filter(
    ({ id, mid, goods }) =>
      mid === ask.member!.mid &&
      !lines.some((line) => line.id === id) &&
      asked.includes(String(city.goods(goods).store)),
  )
  const short = chosen
    .map((line) => ({ ...line, left: leftOf(city, line.goods, line.options) }))
    .filter(({ left, num }) => left < num)
  // Said once; what can be had is ordered with the next tap.
  if (gone.length || short.length) {
    for (const line of carts(city)) line.num = short.find(({ id }) => id === line.id)?.left ?? line.num
    take(city, (line) => gone.includes(line) || !line.num)
    const told = [
      ...gone.map(({ goods: id, option }) => {
        const dish = city.goods(id)
        const size = dish.former.find(({ id }) => id === option)
        const changed = size ? `“${size.title}”没有了` : '换了规格'
        return `${dish.name}${city.stock.includes(dish) ? changed : '已经下架'}`
      }),
      ...short.map(
        ({ goods, option, left }) =>
          `${goods.name}${sizeOf(goods, option)}今天${left ? `只剩 ${left} 份了` : '卖完了'}`,
      ),
    ]
    throw new Refusal(`${told.join('，')}，购物车已经更新`)
  }
  if (!chosen.length) throw new Refusal('请选择要购买的商品')
  const stores = storesIn(city, chosen)
  allOpen(city, stores)
  return stores.map((store) => ({
    store,
    lines: ofStore(chosen, store),
    said: selection?.find(({ sid }) => String(sid) === String(store.id)) ?? fields,
  }))
}

/** Refuses what a closed kitchen would have to cook. */
function allOpen(city: City, stores: Store[]) {
  const closed = stores.find((store) => !isOpen(store, city.now()))
  if (closed) throw new Refusal(`${closed.name}休息中，请稍后再来`)
}

/** What a buyer is told that some dishes come to, and how that is told from other dishes. */
const beforePackets = (lines: CartLine[], way: Delivery, { goods, packing = 0, freight, memberOff, fullOff }: Bill) =>
  [
    `${way} ${lines.map(({ id, num }) => `${id}x${num}`)}`,
    cents(goods + packing + freight - memberOff - fullOff),
  ] as const

const pointsOff = (city: City, buyer: Member) =>
  Math.min(mostPointsOff, Math.max(0, Math.floor(freePoints(city, buyer) / pointsForYuan)))

export const orderActions = {
  CalculationPrice(ask: Ask) {
    const lines = linesOf(ask.city, signedIn(ask))
    const ids = unpacked(ask.fields.goodsinfo).flatMap(({ cartid }) => cartid.map(String))
    const chosen = lines.filter(({ id }) => ids.includes(String(id)))
    const stores = storesIn(ask.city, chosen)
    const ways = waysOf(stores)
    const bills = stores.map((store) => billOf(ask.city, ask.member!, store, ofStore(chosen, store), ways[0] ?? 0).bill)
    return {
      deliveryallmoney: yuan(sum(bills, (one) => one.freight + (one.packing ?? 0))),
      allmoney: yuan(sum(bills, (one) => one.total)),
    }
  },

  deliveryOrderSubmit(ask: Ask) {
    const { city, fields } = ask
    const buyer = signedIn(ask)
    const way = Number(fields.type) as Delivery
    const parts = wanted(ask).map((part) => ({ ...part, ...billOf(city, buyer, part.store, part.lines, way) }))
    for (const { lines, bill } of parts) tell(city, buyer, ...beforePackets(lines, way, bill))
    const bills = parts.map(({ bill }) => bill)
    const ways = waysOf(parts.map(({ store }) => store))
    const home = usualAddress(buyer)
    return {
      address: home ? shownAddress(home) : [],
      thinfo: { thname: home?.name ?? '', thmobile: home?.mobile ?? buyer.mobile },
      statistics: {
        goodallmoney: yuan(sum(bills, (one) => one.goods)),
        packingmoney: yuan(sum(bills, (one) => one.packing ?? 0)),
        deliveryprice: yuan(sum(bills, (one) => one.freight)),
        vipdiscount: yuan(sum(bills, (one) => one.memberOff)),
        fulldiscount: yuan(sum(bills, (one) => one.fullOff)),
        creditdiscount: yuan(pointsOff(city, buyer)),
        toatlprice: yuan(sum(bills, (one) => one.total)),
        use_store: Number(ways.includes(1)),
        use_make: Number(ways.includes(2)),
        use_own: Number(ways.includes(0)),
      },
      list: parts.map(({ store, lines, bill, packets }) => ({
        sid: store.id,
        storename: store.name,
        distance: kilometres(placeOfHome(city, buyer), store),
        goodlist: lines.map(({ goods, option, options, num }) => ({
          thumb: goods.picture,
          name: goods.name,
          specname: sizeOf(goods, option),
          price: yuan(billOf(city, buyer, store, [{ id: 0, mid: 0, goods, option, options, num: 1 }], 0).bill.goods),
          num,
        })),
        redpacklist: { list: packets.map((packet) => shownPacket(city, packet)) },
        deliverymoney: yuan(bill.freight),
        alldeliverymoney: yuan(bill.freight),
        packingmoney: yuan(bill.packing ?? 0),
        bzftext: '包装费',
        fulldkmoney: yuan(bill.fullOff),
        allmoney: yuan(bill.total),
        deliverydistance: termsOf(store).range,
        lowdeliverymoney: yuan(termsOf(store).least),
        makeorderno: way === 2 ? `M${city.now()}` : '',
        tvorderno: `T${city.now()}${store.id}`,
      })),
    }
  },

  /** Nothing is ordered yet: the cashier does that, with the text that it gets. */
  createDeliveryOrder(ask: Ask) {
    const { city, fields } = ask
    const buyer = signedIn(ask)
    const way = Number(fields.buytype) as Delivery
    const address = way ? buyer.addresses.find(({ id }) => String(id) === fields.addressid) : undefined
    if (way && !address) {
      const url = 'pages/subPages/receivingAddress/receivingAddress'
      throw new Refusal('请先设置配送地址', { data: { url } })
    }
    let points = fields.creditstatus === '1' ? pointsOff(city, buyer) : 0
    const parts = wanted(ask).map(({ store, lines, said }) => {
      const { ways, range, least } = termsOf(store)
      if (!ways.includes(way)) throw new Refusal(`${store.name}不支持这种收货方式`)
      const packet = Number(said.redpackid) || undefined
      const { bill } = billOf(city, buyer, store, lines, way, packet)
      if (packet && !bill.packetOff) throw new Refusal('优惠有变动，请重新确认订单')
      keepPrice(city, buyer, ...beforePackets(lines, way, bill))
      if (way && kilometresTo(city, buyer, store) > range) throw new Refusal(`超出${store.name}的配送范围`)
      if (way && bill.goods < least) throw new Refusal(`${store.name}满 ${least} 元起送`)
      bill.pointsOff = Math.min(points, bill.total)
      bill.pointsUsed = Math.ceil(bill.pointsOff * pointsForYuan)
      bill.total = cents(bill.total - bill.pointsOff)
      points -= bill.pointsOff
      return { lines, bill, packet, remark: said.remark }
    })
    const info = `takeout-${wishes(city).size + 1}`
    const contact = way ? undefined : { name: fields.thname, mobile: fields.thmobile }
    wishes(city).set(info, { buyer: buyer.mid, parts, more: { address, contact, handover: way ? 'rider' : 'store' } })
    if (sum(parts, ({ bill }) => bill.total)) return { info, nopaytid: 0, nopaystatus: 0 }
    const order = pay(city, takeoutOrder(city, buyer, info), buyer, 'balance')
    return { info, nopaytid: order.trade, nopaystatus: 1 }
  },
}

const sum = <T>(list: T[], each: (one: T) => number) => cents(list.reduce((all, one) => all + each(one), 0))
const ofStore = (lines: CartLine[], store: Store) => lines.filter(({ goods }) => goods.store === store.id)
/** How all of these stores can hand over what is ordered together, the usual way first. */
const waysOf = (stores: Store[]) =>
  ([1, 2, 0] as Delivery[]).filter((way) => stores.every((store) => termsOf(store).ways.includes(way)))

interface Wish {
  buyer: number
  parts: { lines: CartLine[]; bill: Bill; packet?: number; remark?: string }[]
  more: Pick<Order, 'address' | 'contact' | 'handover'>
  order?: Order
}
const wishes = records(() => new Map<string, Wish>())

/** The order that a text stands for, made when it is first asked for. One for several stores holds one for each. */
export function takeoutOrder(city: City, buyer: Member, text: string): Order {
  const wish = wishes(city).get(text)
  if (wish?.buyer !== buyer.mid) throw new Refusal('没有找到这个订单')
  if (wish.order) return wish.order
  const ids = wish.parts.flatMap(({ lines }) => lines.map(({ id }) => id))
  const inCart = linesOf(city, buyer).filter(({ id }) => ids.includes(id))
  if (inCart.length < ids.length) throw new Refusal('购物车已变动，请重新下单')
  for (const { lines } of wish.parts) {
    const gone = lines.find(({ goods, options, num }) => leftOf(city, goods, options) < num)
    if (gone) throw new Refusal(`${gone.goods.name}${sizeOf(gone.goods, gone.option)}今天卖完了`)
  }
  const stores = storesIn(city, inCart)
  const terms = { patience: hour / 2, available: () => allOpen(city, stores) }
  const orders = wish.parts.map(({ lines, ...part }) =>
    place(city, buyer, { items: lines, ...part, ...wish.more, ...terms }),
  )
  take(city, ({ id }) => ids.includes(id))
  if (orders.length > 1) {
    if (wish.more.handover === 'rider') rides(city).push(orders.map(({ id }) => id))
    const price = sum(orders, (one) => one.price)
    const subject = `${city.store(orders[0].store).name}等 ${orders.length} 家外卖`
    const { picture } = orders[0].lines[0]
    wish.order = place(city, buyer, { plugin: 'citydelivery', subject, picture, price, covers: orders, ...terms })
  } else wish.order = orders[0]
  return wish.order
}
