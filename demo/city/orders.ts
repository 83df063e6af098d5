import { Refusal } from './actions.ts'
import { day, formatDate } from './calendar.ts'
import type { City } from './city.ts'
import { type Goods, getCurrentTier, getOptionStock, listPrice, priceFor } from './goods.ts'
import { type Address, hasMembershipCard, type Member } from './members.ts'
import { credit, roundToCents } from './money.ts'
import { newId } from './records.ts'

/** Order states, with their numbers in the server's order lists. */
export const orderStates = {
  unpaid: 0,
  toUse: 1,
  toReview: 2,
  done: 3,
  toReceive: 4,
  cancelled: 5,
  toRefund: 6,
  refunded: 7,
  toSend: 8,
  expired: 9,
  refunding: 10,
} as const

const stateTexts: Record<keyof typeof orderStates, string> = {
  unpaid: '待付款',
  toUse: '待使用',
  toReview: '待评价',
  done: '已完成',
  toReceive: '待收货',
  cancelled: '已取消',
  toRefund: '待退款',
  refunded: '已退款',
  toSend: '待发货',
  expired: '已过期',
  refunding: '退款中',
}

/** Home services have their own state texts. */
const serviceTexts: Partial<typeof stateTexts> = { unpaid: '未支付', toUse: '待服务', refunding: '退款申请中' }
export const stateText = ({ plugin, state, waits: awaitsGroup }: Order) =>
  awaitsGroup ? '待成团' : (plugin === 'housekeep' && serviceTexts[state]) || stateTexts[state]

/** The state of an order after the payment, for each `handover`. */
const firstStates = { parcel: 'toSend', rider: 'toSend', store: 'toUse', visit: 'toUse', none: 'done' } as const

interface OrderLine {
  /** Goods id. Undefined for other purchases, such as a top-up or a pinned ad. */
  goods?: number
  name: string
  picture: string
  /** The titles of the selected options, and their ids joined with "_". */
  option: string
  choice?: string
  price: number
  num: number
}

/** The parts of a price, in yuan. Fields that end in `Off` are discounts. */
export interface Bill {
  goods: number
  freight: number
  /** Packing fee for takeout. */
  packing?: number
  /** Price of a membership card that is bought with the order. */
  card: number
  memberOff: number
  /** Discount rate of the membership card, in tenths of the price: 8.8 means 88%. */
  discount?: number
  leaderOff: number
  pointsOff: number
  packetOff: number
  fullOff: number
  /** Points that were spent for `pointsOff`. */
  pointsUsed: number
  total: number
}
export const emptyBill: Bill = {
  goods: 0,
  freight: 0,
  card: 0,
  memberOff: 0,
  leaderOff: 0,
  pointsOff: 0,
  packetOff: 0,
  fullOff: 0,
  pointsUsed: 0,
  total: 0,
}
/** Points that pay for one yuan. */
export const pointsPerYuan = 100

/** What the buyer chose and filled in at the checkout. */
interface Details {
  bill?: Bill
  /** Id of the red packet. It can't be used again unless the order is cancelled or refunded. */
  packet?: number
  /** Id of the membership card offer that is bought with the order. */
  card?: number
  /** For group buys. `alone`: bought without a group. `group`: id of the order that started the group. */
  alone?: boolean
  group?: number
  /** The group is incomplete. Nothing is sent or used until enough people have joined. */
  waits?: true
  /** The person who will visit the store. */
  contact?: { name: string; mobile: string }
  remark?: string
  /** "2026-06-12" */
  visitDay?: string
  visitors?: { name: string; mobile: string; idNumber: string }[]
  /**
   * A hotel stay. `kind` is 1 for a single room, 2 for a suite, 3 for a room by the hour. The price includes the
   * deposit, and `back` is its refunded part.
   */
  stay?: { start: number; end: number; kind: number; deposit: number; back?: number }
  /** The phone number to top up, and other data that the top-up needs. */
  topUp?: { title: string; value: string }[]
  /** Answers to the form that the goods require. */
  answers?: { id: string; title: string; data: string | string[] }[]
  /** The prize that this order delivers: the name and value of the request field, such as "drawid 12". */
  prize?: string
  /** Orders of several stores that are paid together. */
  suborders?: Order[]
}

export interface Order extends Details {
  id: number
  /** The order number that users see. */
  number: string
  /** The server module of the order. It also selects the callbacks that run after payment. */
  plugin: string
  /** Id of the ad, service or other record that was paid for. `plugin` tells its type. */
  about?: number
  /** What a fee is for. The subject contains it, too, followed by more details. */
  purpose?: string
  subject: string
  buyer: number
  /** The store receives the money. Without a store, the member `worker` receives it. */
  store?: number
  worker?: number
  /** Never empty, because lists and detail pages display these lines. */
  lines: OrderLine[]
  /**
   * parcel: sent by post, rider: delivered, store: used at the store, visit: done at the buyer's home, none: nothing to
   * hand over.
   */
  handover: keyof typeof firstStates
  price: number
  /** Price in points, including the points spent for a discount. */
  points: number
  state: keyof typeof orderStates
  address?: Address
  /** The order can't be paid from the balance: a top-up of the balance, for example. */
  outside: boolean
  placed: number
  /** Time in ms until an unpaid order closes. */
  paymentTimeout: number
  /** Throws a `Refusal` if the purchase is no longer possible. */
  available?: (order: Order) => unknown
  /** Runs when this order is paid. `onOrderPaid` adds a callback for all orders of a module. */
  onPaid?: (order?: Order) => unknown
  /**
   * The payment number, and the last requested payment. A payment number is valid for one method and one amount: a
   * change of either needs a new number.
   */
  trade: string
  paymentRequest?: { way: PaymentMethod; amount: number; sign: string }
  /** `own` is the amount paid from the balance or from vouchers, `fromBalance` the amount from the balance only. */
  paid?: { way: PaymentMethod; time: number; fromBalance: number; own: number }
  /** The buyer has seen this order, so the same request again is a new purchase: see `orderOnce`. */
  seen?: true
  /** The member who received the order as a gift, and has its codes now. */
  holder?: number
  /** Sent as a gift, but not claimed yet. */
  awaitsClaim?: true
  /** Total pieces and money refunded so far, and the time of the last refund. */
  returned?: { pieces: number; money: number; time: number }
  /** Extra response data for the page after the payment. */
  result?: Record<string, unknown>
}

/** "blend" takes the whole balance, and the rest from WeChat or Alipay. */
export type PaymentMethod = 'balance' | 'blend' | 'wechat' | 'alipay' | 'cloud'

interface Item {
  goods: Goods
  num?: number
  /** Ids of the chosen options. */
  options?: number[]
  /** For group buys: buy alone, at `alonePrice`. */
  alone?: boolean
  /** A special price for this buyer, for example after a bargain. */
  price?: number
}

type OrderRequestField =
  | 'id'
  | 'plugin'
  | 'about'
  | 'purpose'
  | 'subject'
  | 'price'
  | 'store'
  | 'worker'
  | 'address'
  | 'handover'
  | 'outside'
  | 'paymentTimeout'
  | 'available'
  | 'onPaid'
/** The order to place. If `items` has no goods, the caller sets `price`, calculated from the city's data. */
type OrderRequest = Partial<Pick<Order, OrderRequestField>> &
  Details & {
    items?: Item[]
    /** Only for orders without goods: the picture in lists, and the number of pieces that the price covers. */
    picture?: string
    num?: number
  }

const logo = '/pictures/icons/logo.png'

type Effect = (order: Order, city: City) => void
const effects = { paid: [] as [string, Effect][], undone: [] as [string, Effect][] }
const follow = (what: keyof typeof effects, order: Order, city: City) => {
  for (const [plugin, effect] of effects[what]) if ([order.plugin, 'any'].includes(plugin)) effect(order, city)
}

/** Registers a callback for paid orders of a module, or of all modules with 'any'. It runs once per order. */
export const onOrderPaid = (plugin: string, effect: Effect) => void effects.paid.push([plugin, effect])
/** Registers a callback for cancelled and refunded orders. `order.paid` is set only on refunded ones. */
export const onOrderReversed = (plugin: string, effect: Effect) => void effects.undone.push([plugin, effect])

export const getPaymentDeadline = ({ placed, paymentTimeout }: Order) => placed + paymentTimeout

/**
 * Creates an order and reserves its goods. An unpaid order closes after its `paymentTimeout`, or when its goods are no
 * longer available.
 */
export function placeOrder(
  city: City,
  buyer: Member,
  { items = [], picture = logo, num = 1, ...wish }: OrderRequest,
): Order {
  for (const item of items) requireOrderable(city, buyer, item, items, wish.prize)
  const first = items[0]?.goods
  if (items.some(({ goods }) => goods.store !== first.store)) throw new Refusal('不同店铺的商品请分开下单')
  const now = city.now()
  const lines: OrderLine[] = items.map(({ goods, num = 1, price, ...choice }) => ({
    goods: goods.id,
    name: goods.name,
    picture: goods.picture,
    option: chosen(goods, choice.options)
      .map((one) => one.title)
      .join(' '),
    choice: choice.options?.join('_'),
    // With a bill, the price includes no membership card discount: the bill lists the discount separately.
    price: price ?? (wish.bill ? listPrice(goods, choice) : priceFor(goods, buyer, now, choice)),
    num,
  }))
  const extra = wish.price ?? 0
  const several = lines.length > 1 ? `等 ${lines.length} 样` : ''
  const subject = wish.subject ?? `${first?.name ?? ''}${several}`
  if (!first) lines.push({ name: subject, picture, option: '', price: roundToCents(extra / num), num })
  const id = wish.id ?? newId(city.orders)
  const order: Order = {
    ...wish,
    id,
    number: `QL${formatDate(now).replaceAll('-', '')}${id}`,
    plugin: wish.plugin ?? first?.kind ?? '',
    subject,
    buyer: buyer.mid,
    store: wish.store ?? first?.store,
    lines,
    handover: wish.handover ?? (wish.address ? 'parcel' : first ? 'store' : 'none'),
    price:
      wish.bill?.total ?? roundToCents(lines.reduce((sum, line) => sum + line.price * line.num, first ? extra : 0)),
    points: wish.prize ? 0 : items.reduce((sum, one) => sum + pointsFor(one), wish.bill?.pointsUsed ?? 0),
    state: 'unpaid',
    outside: wish.outside ?? false,
    trade: `${id}${String(now).slice(-8)}`,
    placed: now,
    paymentTimeout: wish.paymentTimeout ?? 2 * day,
    available(order) {
      // Ordered goods can still be paid after they were taken off the shelf, but not after they were deleted.
      const deleted = !wish.prize && items.find(({ goods }) => goods.shelf === 'bin' || goods.shelf === 'gone')
      if (deleted) throw new Refusal(`${deleted.goods.name}已经被删除了`)
      if (wish.group && !city.order(wish.group).waits) throw new Refusal('这个团已经拼满或结束了，可以自己开团')
      const inGroup = (one: Order) => [one.id, one.group].includes(wish.group) && one.buyer === buyer.mid && one.paid
      if (wish.group && city.orders.some((one) => inGroup(one) && isValidOrder(one)))
        throw new Refusal('您已经在这个团里了，邀请好友来参团吧')
      wish.available?.(order)
    },
  }
  if (!(order.price >= 0)) throw new Refusal('订单金额有误')
  order.available?.(order)
  if (!order.prize) for (const line of lines) putBack(city, line, -line.num)
  city.orders.push(order)
  city.schedule(order.paymentTimeout, () => {
    if (order.state === 'unpaid') close(city, order)
  })
  return order
}

interface Fee extends Pick<OrderRequest, 'about' | 'address' | 'picture' | 'onPaid'>, Pick<Order, 'plugin' | 'price'> {
  purpose: string
  /** The second part of the subject: a name, or the selected option. */
  detail?: string
  available?: () => unknown
}

/**
 * Creates an order for a fee, and returns its id. Without a price, `onPaid` runs at once and the id is 0. A repeated
 * call returns the same unpaid order. A call with another `detail` or price replaces that order.
 */
export function placeFeeOrder(city: City, payer: Member, { purpose, detail = '', ...fee }: Fee): number {
  const { address, available, onPaid, price } = fee
  available?.()
  const subject = `${purpose}${detail && `：${detail}`}`
  const waiting = city.orders.find(
    (one) =>
      one.state === 'unpaid' &&
      one.buyer === payer.mid &&
      one.plugin === fee.plugin &&
      one.about === fee.about &&
      one.purpose === purpose,
  )
  if (waiting?.subject === subject && waiting.price === price)
    return Object.assign(waiting, { address, available, onPaid }).id
  if (waiting) close(city, waiting)
  if (price) return placeOrder(city, payer, { ...fee, purpose, subject, handover: 'none' }).id
  onPaid?.()
  return 0
}

/** Closes unpaid orders that can no longer be paid, for example because their goods were deleted. */
export function closeExpiredOrders(city: City) {
  const hasEnded = (order: Order) => {
    try {
      order.available?.(order)
    } catch (error) {
      if (error instanceof Refusal) return true
      throw error
    }
  }
  for (const order of city.orders) if (order.state === 'unpaid' && hasEnded(order)) close(city, order)
}

/** Returns pieces to the stock. A negative number takes them out. */
function putBack(city: City, { goods: id, choice = '' }: OrderLine, pieces: number) {
  if (!id) return
  const goods = city.goods(id)
  goods.stock += pieces
  const own = goods.variants[choice]
  if (own?.stock !== undefined) own.stock += pieces
}

const pointsFor = ({ goods, num = 1 }: Item) => goods.points * num

const chosen = (goods: Goods, options: number[] = []) =>
  goods.specs.flatMap((spec) => spec.options).filter((one) => options.includes(one.id))

function requireOrderable(
  city: City,
  buyer: Member,
  { goods, num = 1, options = [] }: Item,
  items: Item[],
  prize?: string,
) {
  // Prizes are reserved for their winner, so the rules for sales don't apply.
  if (prize) return
  const now = city.now()
  city.requireOnSale(goods.id)
  if (!Number.isInteger(num) || num < 1) throw new Refusal('请选择购买数量')
  if (goods.starts > now) throw new Refusal('活动还没有开始')
  if (goods.ends <= now) throw new Refusal('活动已经结束')
  if (goods.membersOnly && !hasMembershipCard(buyer, now)) throw new Refusal('该商品会员特供，请先成为会员')
  if (goods.specs.some((spec) => spec.options.filter((one) => options.includes(one.id)).length !== 1)) {
    throw new Refusal('请选择规格')
  }
  const wanted = items.reduce((sum, item) => sum + (item.goods === goods ? (item.num ?? 1) : 0), 0)
  if (goods.stock < wanted) throw new Refusal(goods.stock ? `只剩 ${goods.stock} 件了` : '已售罄')
  const left = getStockToday(city, goods, options)
  if (left < num) {
    const titles = chosen(goods, options).map(({ title }) => title)
    throw new Refusal(`“${titles.join(' ')}”${left ? `只剩 ${left} 件了` : '没有了'}，请重新选择`)
  }
  if (goods.perDay && countOrderedToday(city, goods) + wanted > goods.perDay) throw new Refusal('今日已售罄')
  // All pieces of an order have the same price, so an order can't exceed the pieces left at the current price.
  if (wanted > (getCurrentTier(goods)?.left ?? wanted)) throw new Refusal('抢购数量已达上限')
  const isOwn = (order: Order) => order.buyer === buyer.mid && !order.prize
  if (goods.limit && countOrdered(city, goods, isOwn) + wanted > goods.limit) {
    const waiting = countOrdered(city, goods, (order) => isOwn(order) && order.state === 'unpaid')
    throw new Refusal(`每人限购 ${goods.limit} 件${waiting ? '，您的订单在“待付款”里' : ''}`)
  }
}

/** Counts the ordered pieces, including those in unpaid orders. */
export const countOrdered = (city: City, { id }: Goods, counts: (order: Order) => boolean, choice?: string) =>
  city.orders
    .filter((order) => isValidOrder(order) && counts(order))
    .flatMap((order) => order.lines)
    .reduce((sum, line) => sum + (line.goods === id && (choice ?? line.choice) === line.choice ? line.num : 0), 0)

export const countOrderedToday = (city: City, goods: Goods, choice?: string) =>
  countOrdered(city, goods, ({ placed }) => formatDate(placed) === formatDate(city.now()), choice)

export function getStockToday(city: City, goods: Goods, options: number[]) {
  const choice = options.join('_')
  const { perDay = 0 } = goods.variants[choice] ?? {}
  const stock = getOptionStock(goods, options)
  return perDay ? Math.max(0, Math.min(stock, perDay - countOrderedToday(city, goods, choice))) : stock
}

/** Packages are paid with exchange vouchers instead of the balance. */
export const getOrderCurrency = ({ plugin }: Order) => (plugin === 'packages' ? 'vouchers' : 'balance')

/**
 * Returns the amount that a payment method takes from the balance or vouchers. The rest is paid through WeChat or
 * Alipay. Cloud pay can also use vouchers.
 */
export function getAmountFromBalance(order: Order, payer: Member, way: PaymentMethod) {
  const purse = getOrderCurrency(order)
  if (way !== 'balance' && way !== 'blend' && !(way === 'cloud' && purse === 'vouchers')) return 0
  if (order.outside) throw new Refusal('请选择其他支付方式')
  const has = payer[purse]
  if (way === 'balance' && has < order.price) throw new Refusal('余额不足')
  return Math.min(order.price, has)
}

export const getOrderHolder = ({ holder, buyer }: Order) => holder ?? buyer

/** The contact of a home service is the person at the visited address. */
export function getOrderContact(city: City, order: Order) {
  const { nickname: name, mobile } = city.member(getOrderHolder(order))
  const contact = order.handover === 'visit' ? order.address : order.contact
  return (!order.holder && contact) || { name, mobile }
}

export const hasGoods = ({ lines }: Order) => lines.some((line) => line.goods)

/** The goods of a valid order stay reserved. */
export const isValidOrder = ({ state }: Order) => state !== 'cancelled' && state !== 'refunded'

/** Points that the member can still spend. Unpaid orders reserve their points. */
export const getAvailablePoints = (city: City, { mid, points }: Member) =>
  city.orders.reduce((rest, one) => rest - (one.buyer === mid && one.state === 'unpaid' ? one.points : 0), points)

/** Members earn one point for each yuan that they spend on goods. */
export const pointsEarned = (order: Order): number =>
  order.suborders?.reduce((sum, one) => sum + pointsEarned(one), 0) ?? (hasGoods(order) ? Math.floor(order.price) : 0)

const earnerOf = (city: City, { store, worker }: Order) =>
  store ? city.store(store) : worker ? city.member(worker) : undefined

/**
 * Orders of several stores are paid and cancelled together. Returns the order that contains this one, or the order
 * itself.
 */
export const getCombinedOrder = (city: City, order: Order) =>
  city.orders.find((one) => one.suborders?.includes(order)) ?? order

export function requirePayable(payer: Member, order: Order) {
  if (order.buyer !== payer.mid) throw new Refusal('这不是您的订单')
  if (order.paid) throw new Refusal('订单已经支付过了')
  order.available?.(order)
  if (order.state !== 'unpaid') throw new Refusal('订单已关闭，请重新下单')
  return order
}

export function pay(city: City, order: Order, payer: Member, way: PaymentMethod): Order {
  requirePayable(payer, order)
  const own = getAmountFromBalance(order, payer, way)
  const purse = getOrderCurrency(order)
  if (order.points && payer.points < order.points) throw new Refusal('积分不足')
  if (order.suborders) {
    for (const one of order.suborders) pay(city, one, payer, way)
    return Object.assign(order, { paid: { way, time: city.now(), fromBalance: own, own }, state: 'done' })
  }

  follow('paid', order, city)
  order.onPaid?.(order)
  const time = city.now()
  order.paid = { way, time, fromBalance: purse === 'balance' ? own : 0, own }
  if (order.state === 'unpaid') order.state = firstStates[order.handover]
  credit(payer, -own, order.subject, time, purse)
  credit(payer, -order.points, order.subject, time, 'points')
  credit(payer, pointsEarned(order), '购物奖励', time, 'points')
  const earner = earnerOf(city, order)
  if (earner)
    credit(earner, getStoreShare(order), `${payer.nickname}：${order.subject}`, time, 'balance', { order: order.id })
  for (const line of order.lines) if (line.goods) city.goods(line.goods).sold += line.num
  return order
}

/** Cancels an unpaid order, and returns its goods to the stock. */
export function cancel(city: City, order: Order, member: Member) {
  if (order.buyer !== member.mid) throw new Refusal('这不是您的订单')
  if (order.state !== 'unpaid') throw new Refusal('订单不能取消了')
  close(city, order)
}

function close(city: City, order: Order) {
  const whole = getCombinedOrder(city, order)
  for (const one of [whole, ...(whole.suborders ?? [])]) {
    one.state = 'cancelled'
    reverseOrder(city, one)
  }
}

/** Returns the goods of a cancelled or refunded order to the stock, and runs the callbacks. */
function reverseOrder(city: City, order: Order) {
  if (!order.prize) for (const line of order.lines) putBack(city, line, line.num - (order.returned?.pieces ?? 0))
  follow('undone', order, city)
}

export const countPieces = ({ lines }: Order) => lines.reduce((sum, { num }) => sum + num, 0)

export const priceOfPieces = (order: Order, pieces: number) => roundToCents((order.price * pieces) / countPieces(order))

/**
 * The store's share of the price, or of a part of it. The price of a membership card that was bought with the order
 * belongs to the platform.
 */
export const getStoreShare = ({ price, bill }: Order, money = price) =>
  price && roundToCents((money * Math.max(0, price - (bill?.card ?? 0))) / price)

export const getNetRevenue = (order: Order) =>
  roundToCents(getStoreShare(order, order.price - (order.returned?.money ?? 0)) - (order.stay?.back ?? 0))

/** Refunds the deposit after a hotel stay. WeChat or Alipay gets its part back first, the rest goes to the balance. */
export function refundDeposit(city: City, order: Order) {
  const { stay, paid, price, returned } = order
  if (!stay?.deposit || !paid || !isValidOrder(order)) return
  const [time, text] = [city.now(), `押金退回：${order.subject}`]
  const back = roundToCents(stay.deposit * (1 - (returned?.pieces ?? 0) / countPieces(order)))
  stay.back = back
  credit(city.member(order.buyer), Math.max(0, back - (price - paid.own)), text, time)
  credit(city.store(order.store), -back, text, time, 'balance', { order: order.id })
}

/**
 * Refunds a paid order, or some pieces of an order with a single line. Without an amount, refunds their full price.
 * When all pieces are refunded, the order is closed.
 */
export function refund(
  city: City,
  order: Order,
  pieces = countPieces(order) - (order.returned?.pieces ?? 0),
  amount?: number,
) {
  const { paid, returned } = order
  if (!paid || pieces < 1) throw new Refusal('订单不能退款')
  const [before, all] = [returned?.pieces ?? 0, countPieces(order)]
  const after = before + pieces
  if (after > all) throw new Refusal('订单不能退款')
  const buyer = city.member(order.buyer)
  const time = city.now()
  const text = `退款：${order.subject}`
  const given = returned?.money ?? 0
  const money = roundToCents(given + (amount ?? priceOfPieces(order, after) - priceOfPieces(order, before)))
  /**
   * Returns the difference between two totals: with and without this refund. So several partial refunds add up to the
   * exact total. `soFar` calculates a total from all refunded money and pieces.
   */
  const change = (soFar: (money: number, pieces: number) => number) =>
    roundToCents(soFar(money, after) - soFar(given, before))

  // Money that was paid through WeChat or Alipay is refunded there first.
  const outside = order.price - paid.own
  credit(
    buyer,
    change((money) => Math.max(0, money - outside)),
    text,
    time,
    getOrderCurrency(order),
  )
  credit(
    buyer,
    change((_, back) => Math.floor((order.points * back) / all)),
    text,
    time,
    'points',
  )
  if (hasGoods(order))
    credit(
      buyer,
      change((money) => Math.floor(order.price - money)),
      text,
      time,
      'points',
    )
  const earner = earnerOf(city, order)
  if (earner)
    credit(earner, -change((money) => getStoreShare(order, money)), text, time, 'balance', { order: order.id })

  if (after === all) {
    for (const line of order.lines) if (line.goods) city.goods(line.goods).sold -= line.num - before
    order.state = 'refunded'
    reverseOrder(city, order)
  } else if (order.lines[0].goods) {
    putBack(city, order.lines[0], pieces)
    city.goods(order.lines[0].goods).sold -= pieces
  }
  order.returned = { pieces: after, money, time }
}
