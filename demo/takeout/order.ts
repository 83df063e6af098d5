/*
 * Turns the cart lines of one or several stores into a takeout order. The preview calculates a
 * bill for each store and remembers the quoted prices. `createDeliveryOrder` selects the lines
 * again, compares the new bills with those quotes and keeps the result as a wish under an `info`
 * text; it places an order itself only if there is nothing to pay. `getOrCreateTakeoutOrder` turns
 * the wish into orders once and then takes the lines out of the cart. Stock and cart are checked
 * again at that point, because they can change in between.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getDefaultAddress, type Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import {
  type Bill,
  getAvailablePoints,
  getStockToday,
  type Order,
  pay,
  placeOrder,
  pointsPerYuan,
} from '../city/orders.ts'
import { decodeBase64 } from '../city/parseFields.ts'
import { formatDistance } from '../city/places.ts'
import { perCity } from '../city/records.ts'
import { isOpen, type Store } from '../city/stores.ts'
import { serializeRedPacket } from '../orders/packets.ts'
import { sharedDeliveries } from '../orders/parcels.ts'
import { checkQuotedPrice, rememberQuotedPrice } from '../orders/quotedPrices.ts'
import { serializeAddress } from '../places/addresses.ts'
import { calculateTakeoutBill } from './bill.ts'
import { type CartLine, cartItems, getCartLines, getCartStores, getSizeTitle, removeFromCart } from './cart.ts'
import { type DeliveryMode, getDeliveryDistance, getDeliveryPlace, getDeliveryTerms } from './shops.ts'

const yuan = (amount: number) => amount.toFixed(2)
/** The highest discount for points, in yuan. */
const mostPointsOff = 3

/** The selected lines of one store. The app sends a list of them as JSON in Base64. */
interface Selected {
  sid: number
  /**
   * Ids may arrive as numbers or as text, so they are compared as text.
   */
  cartid: (number | string)[]
  remark?: string
  redpackid?: number | string
}
function unpacked(text: string): Selected[] {
  try {
    // Text that can't be decoded or parsed becomes a `Refusal` with a message, like the other
    // problems with an order.
    return JSON.parse(decodeBase64(text))
  } catch {
    throw new Refusal('没有找到所选的商品')
  }
}

/** Returns the lines to order by store: one store's whole cart, or a selection. */
function linesToOrder(context: ActionContext): { store: Store; lines: CartLine[]; said: Partial<Selected> }[] {
  const { city, fields } = context
  const lines = getCartLines(city, requireMember(context))
  const selection = fields.goodsinfo ? unpacked(fields.goodsinfo) : undefined
  const ids = selection?.flatMap(({ cartid }) => cartid.map(String))
  // Without a selection, `ids` is undefined and the store in `fields.sid` decides. With one, only
  // the listed ids count, and `fields.sid` is ignored.
  const chosen = lines.filter(({ id, goods }) => (ids ? ids.includes(String(id)) : String(goods.store) === fields.sid))
  // Dishes that are no longer on sale are found by their store: the cart hides them, so the selection may not contain
  // them.
  const asked = selection?.map(({ sid }) => String(sid)) ?? [fields.sid]
  // These are the buyer's raw cart items that `getCartLines` left out, limited to the stores of
  // this order. Items from other stores stay in the cart. `requireMember` has run above, so
  // `member` is set.
  const gone = cartItems(city).filter(
    ({ id, mid, goods }) =>
      mid === context.member!.mid &&
      !lines.some((line) => line.id === id) &&
      asked.includes(String(city.goods(goods).store)),
  )
  const short = chosen
    .map((line) => ({ ...line, left: getStockToday(city, line.goods, line.options) }))
    .filter(({ left, num }) => left < num)
  // Refuse only once: the cart is corrected, and the next tap orders the rest.
  if (gone.length || short.length) {
    // A short line is cut to what is left, and the others keep their number. `??` lets a `left` of
    // 0 through, so that the next statement can remove the line. With 3 in the cart and 2 left,
    // the line stays with 2; with none left, it goes.
    for (const line of cartItems(city)) line.num = short.find(({ id }) => id === line.id)?.left ?? line.num
    removeFromCart(city, (line) => gone.includes(line) || !line.num)
    const told = [
      ...gone.map(({ goods: id, option }) => {
        // The buyer is told one of three reasons: the dish is off sale, the chosen size was
        // deleted, or the sizes have changed in some other way.
        const dish = city.goods(id)
        const size = dish.deletedOptions.find(({ id }) => id === option)
        const changed = size ? `“${size.title}”没有了` : '换了规格'
        return `${dish.name}${city.goodsOnSale.includes(dish) ? changed : '已经下架'}`
      }),
      ...short.map(
        ({ goods, option, left }) =>
          `${goods.name}${getSizeTitle(goods, option)}今天${left ? `只剩 ${left} 份了` : '卖完了'}`,
      ),
    ]
    throw new Refusal(`${told.join('，')}，购物车已经更新`)
  }
  if (!chosen.length) throw new Refusal('请选择要购买的商品')
  const stores = getCartStores(city, chosen)
  allOpen(city, stores)
  // `said` holds the remark and the red packet for a store. They come from its entry in the
  // selection, or from `fields` if there is no such entry.
  return stores.map((store) => ({
    store,
    lines: ofStore(chosen, store),
    said: selection?.find(({ sid }) => String(sid) === String(store.id)) ?? fields,
  }))
}

/** Refuses the order if one of the stores is closed. */
function allOpen(city: City, stores: Store[]) {
  const closed = stores.find((store) => !isOpen(store, city.now()))
  if (closed) throw new Refusal(`${closed.name}休息中，请稍后再来`)
}

/** Returns a key for the ordered dishes, and the price that the buyer sees for them before red packets. */
const quoteKeyAndPrice = (
  lines: CartLine[],
  way: DeliveryMode,
  { goods, packing = 0, freight, memberOff, fullOff }: Bill,
) =>
  [
    `${way} ${lines.map(({ id, num }) => `${id}x${num}`)}`,
    roundToCents(goods + packing + freight - memberOff - fullOff),
  ] as const

/**
 * The points are worth whole yuan only, between 0 and `mostPointsOff`. Points worth 2.7 yuan take
 * off 2, and points worth 50 yuan take off 3.
 */
const pointsOff = (city: City, buyer: Member) =>
  Math.min(mostPointsOff, Math.max(0, Math.floor(getAvailablePoints(city, buyer) / pointsPerYuan)))

export default {
  citydelivery: {
    // Prices a selection without the stock and opening checks of `linesToOrder`, and doesn't
    // record a quote as the preview does.
    CalculationPrice(context) {
      const lines = getCartLines(context.city, requireMember(context))
      const ids = unpacked(context.fields.goodsinfo).flatMap(({ cartid }) => cartid.map(String))
      const chosen = lines.filter(({ id }) => ids.includes(String(id)))
      const stores = getCartStores(context.city, chosen)
      // The first mode that all the stores share sets the fees. If they share none, the bills are
      // calculated for collection.
      const ways = waysOf(stores)
      const bills = stores.map(
        (store) =>
          calculateTakeoutBill(context.city, context.member!, store, ofStore(chosen, store), ways[0] ?? 0).bill,
      )
      return {
        deliveryallmoney: yuan(sum(bills, (one) => one.freight + (one.packing ?? 0))),
        allmoney: yuan(sum(bills, (one) => one.total)),
      }
    },

    // Returns the preview. `creditdiscount` is only an offer here: `toatlprice` doesn't subtract
    // it, because points are applied in `createDeliveryOrder` if the buyer asks for them. The
    // `price` of each listed dish is the goods amount of a separate bill for a single item.
    deliveryOrderSubmit(context) {
      const { city, fields } = context
      const buyer = requireMember(context)
      const way = Number(fields.type) as DeliveryMode
      const parts = linesToOrder(context).map((part) => ({
        ...part,
        ...calculateTakeoutBill(city, buyer, part.store, part.lines, way),
      }))
      // `createDeliveryOrder` compares its bills with these quotes. The key names the mode and
      // each line with its number, such as `1 5x2,7x1`, so another mode or quantity counts as
      // another quote.
      for (const { lines, bill } of parts) rememberQuotedPrice(city, buyer, ...quoteKeyAndPrice(lines, way, bill))
      const bills = parts.map(({ bill }) => bill)
      const ways = waysOf(parts.map(({ store }) => store))
      // Without a default address, `address` is an empty list and the phone number of the account
      // stands in for the contact's.
      const home = getDefaultAddress(buyer)
      return {
        address: home ? serializeAddress(home) : [],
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
          distance: formatDistance(getDeliveryPlace(city, buyer), store),
          goodlist: lines.map(({ goods, option, options, num }) => ({
            thumb: goods.picture,
            name: goods.name,
            specname: getSizeTitle(goods, option),
            price: yuan(
              calculateTakeoutBill(city, buyer, store, [{ id: 0, mid: 0, goods, option, options, num: 1 }], 0).bill
                .goods,
            ),
            num,
          })),
          redpacklist: { list: packets.map((packet) => serializeRedPacket(city, packet)) },
          deliverymoney: yuan(bill.freight),
          alldeliverymoney: yuan(bill.freight),
          packingmoney: yuan(bill.packing ?? 0),
          bzftext: '包装费',
          fulldkmoney: yuan(bill.fullOff),
          allmoney: yuan(bill.total),
          deliverydistance: getDeliveryTerms(store).range,
          lowdeliverymoney: yuan(getDeliveryTerms(store).least),
          makeorderno: way === 2 ? `M${city.now()}` : '',
          tvorderno: `T${city.now()}${store.id}`,
        })),
      }
    },

    /** Prepares an order. The cashier page places it by sending `info`. */
    createDeliveryOrder(context) {
      const { city, fields } = context
      const buyer = requireMember(context)
      const way = Number(fields.buytype) as DeliveryMode
      // Collection needs no address. For delivery, the id must belong to one of the buyer's own
      // addresses, or the refusal below names the page for setting one.
      const address = way ? buyer.addresses.find(({ id }) => String(id) === fields.addressid) : undefined
      if (way && !address) {
        const url = 'pages/subPages/receivingAddress/receivingAddress'
        throw new Refusal('请先设置配送地址', { data: { url } })
      }
      // This is one budget in yuan for all the stores, used up store by store. With 3 yuan and
      // bills of 2 and 10, the first store gets 2 off and the second gets 1.
      let points = fields.creditstatus === '1' ? pointsOff(city, buyer) : 0
      const parts = linesToOrder(context).map(({ store, lines, said }) => {
        const { ways, range, least } = getDeliveryTerms(store)
        if (!ways.includes(way)) throw new Refusal(`${store.name}不支持这种收货方式`)
        // A missing, zero or non-numeric id means that no red packet was chosen.
        const packet = Number(said.redpackid) || undefined
        const { bill } = calculateTakeoutBill(city, buyer, store, lines, way, packet)
        // A chosen packet that takes nothing off stops the order, so the buyer doesn't pay more
        // than expected without being told.
        if (packet && !bill.packetOff) throw new Refusal('优惠有变动，请重新确认订单')
        // The quote leaves out red packets and points, so choosing them doesn't count as a change
        // of price.
        checkQuotedPrice(city, buyer, ...quoteKeyAndPrice(lines, way, bill))
        if (way && getDeliveryDistance(city, buyer, store) > range) throw new Refusal(`超出${store.name}的配送范围`)
        // The minimum is compared with the goods amount alone, without packing and freight.
        if (way && bill.goods < least) throw new Refusal(`${store.name}满 ${least} 元起送`)
        // The cap keeps the total from falling below zero.
        bill.pointsOff = Math.min(points, bill.total)
        // A capped discount can be a fraction of a yuan, so the points for it are rounded up to a
        // whole number.
        bill.pointsUsed = Math.ceil(bill.pointsOff * pointsPerYuan)
        bill.total = roundToCents(bill.total - bill.pointsOff)
        points -= bill.pointsOff
        return { lines, bill, packet, remark: said.remark }
      })
      // The number is one more than the wishes so far. It stays unique because no wish is ever
      // deleted from the map.
      const info = `takeout-${wishes(city).size + 1}`
      const contact = way ? undefined : { name: fields.thname, mobile: fields.thmobile }
      // The bills checked above are stored with the wish, and the order is later placed with them
      // instead of new ones.
      wishes(city).set(info, { buyer: buyer.mid, parts, more: { address, contact, handover: way ? 'rider' : 'store' } })
      if (sum(parts, ({ bill }) => bill.total)) return { info, nopaytid: 0, nopaystatus: 0 }
      // With nothing to pay, the cashier page isn't needed, so the order is placed and settled
      // from the balance at once.
      const order = pay(city, getOrCreateTakeoutOrder(city, buyer, info), buyer, 'balance')
      return { info, nopaytid: order.trade, nopaystatus: 1 }
    },
  },
} satisfies Actions

/**
 * Rounds once, after adding, so that binary fractions as in 0.1 + 0.2 don't show up in the
 * amounts.
 */
const sum = <T>(list: T[], each: (one: T) => number) => roundToCents(list.reduce((all, one) => all + each(one), 0))
const ofStore = (lines: CartLine[], store: Store) => lines.filter(({ goods }) => goods.store === store.id)
/** Returns the delivery modes that all of the stores offer, the default first. */
const waysOf = (stores: Store[]) =>
  ([1, 2, 0] as DeliveryMode[]).filter((way) => stores.every((store) => getDeliveryTerms(store).ways.includes(way)))

/**
 * A prepared order. `order` is missing until the first successful call of
 * `getOrCreateTakeoutOrder`, and later calls return the same one.
 */
interface Wish {
  buyer: number
  parts: { lines: CartLine[]; bill: Bill; packet?: number; remark?: string }[]
  more: Pick<Order, 'address' | 'contact' | 'handover'>
  order?: Order
}
const wishes = perCity(() => new Map<string, Wish>())

/**
 * Returns the order for an `info` text, and places it on the first call. An order from several stores has a suborder
 * for each store.
 */
export function getOrCreateTakeoutOrder(city: City, buyer: Member, text: string): Order {
  const wish = wishes(city).get(text)
  // An unknown text and a text of another buyer get the same answer.
  if (wish?.buyer !== buyer.mid) throw new Refusal('没有找到这个订单')
  // This has to come before the cart check: the first call removed the lines, so a repeated call
  // would be refused there.
  if (wish.order) return wish.order
  const ids = wish.parts.flatMap(({ lines }) => lines.map(({ id }) => id))
  const inCart = getCartLines(city, buyer).filter(({ id }) => ids.includes(id))
  if (inCart.length < ids.length) throw new Refusal('购物车已变动，请重新下单')
  // All the stores are checked before the first order is placed. Otherwise a sold-out dish at the
  // second store would leave the first store's order behind.
  for (const { lines } of wish.parts) {
    const gone = lines.find(({ goods, options, num }) => getStockToday(city, goods, options) < num)
    if (gone) throw new Refusal(`${gone.goods.name}${getSizeTitle(gone.goods, gone.option)}今天卖完了`)
  }
  const stores = getCartStores(city, inCart)
  // The buyer has half an hour to pay. `available` repeats the opening check with the city's clock
  // at the time when it is called.
  const terms = { paymentTimeout: hour / 2, available: () => allOpen(city, stores) }
  const orders = wish.parts.map(({ lines, ...part }) =>
    placeOrder(city, buyer, { items: lines, ...part, ...wish.more, ...terms }),
  )
  // The cart is emptied only after the orders exist, so a refusal above leaves it as it was.
  removeFromCart(city, ({ id }) => ids.includes(id))
  if (orders.length > 1) {
    // One rider brings the orders of all the stores, so their ids are recorded together. Collected
    // orders have no shared delivery.
    if (wish.more.handover === 'rider') sharedDeliveries(city).push(orders.map(({ id }) => id))
    const price = sum(orders, (one) => one.price)
    const subject = `${city.store(orders[0].store).name}等 ${orders.length} 家外卖`
    const { picture } = orders[0].lines[0]
    // The combined order only sums the prices of its suborders and borrows the picture of the
    // first dish. The dishes and bills stay with the suborders.
    wish.order = placeOrder(city, buyer, {
      plugin: 'citydelivery',
      subject,
      picture,
      price,
      suborders: orders,
      ...terms,
    })
  } else wish.order = orders[0]
  return wish.order
}
