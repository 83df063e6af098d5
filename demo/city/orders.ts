import { Refusal } from './actions.ts'
import { day, formatDate } from './calendar.ts'
import type { City } from './city.ts'
import { type Goods, getCurrentTier, getOptionStock, listPrice, priceFor } from './goods.ts'
import { type Address, hasMembershipCard, type Member } from './members.ts'
import { credit, roundToCents } from './money.ts'
import { newId } from './records.ts'

/** Where an order stands, with the number that lists of orders give it. */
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

/** What buyers and stores call it, on every page. */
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

/** Home services have words of their own. */
const serviceTexts: Partial<typeof stateTexts> = { unpaid: '未支付', toUse: '待服务', refunding: '退款申请中' }
export const stateText = ({ plugin, state, waits }: Order) =>
  waits ? '待成团' : (plugin === 'housekeep' && serviceTexts[state]) || stateTexts[state]

/** Where a paid order begins, by its way to the buyer. */
const firstStates = { parcel: 'toSend', rider: 'toSend', store: 'toUse', visit: 'toUse', none: 'done' } as const

export interface OrderLine {
  /** Without, something else was ordered: a top-up, a pinned post. */
  goods?: number
  name: string
  picture: string
  /** The titles of what was chosen, and its ids, joined with "_". */
  option: string
  choice?: string
  price: number
  num: number
}

/** How a price came about, in yuan: what was added to the goods, and what was taken off. */
export interface Bill {
  goods: number
  freight: number
  /** For wrapping up what is brought. */
  packing?: number
  /** The membership card that was bought along with them. */
  card: number
  memberOff: number
  /** In tenths of the price, where that is how the membership card makes it cheaper. */
  discount?: number
  leaderOff: number
  pointsOff: number
  packetOff: number
  fullOff: number
  /** So many points were given for `pointsOff`. */
  pointsUsed: number
  total: number
}

/** What the buyer chose and filled in at the checkout. */
interface Details {
  bill?: Bill
  /** The red packet; nobody can use it a second time while the order stands. */
  packet?: number
  /** The offer of a membership card that was bought along. */
  card?: number
  /** Of a group buy: without a group, or in the group that this order began. */
  alone?: boolean
  group?: number
  /** Others are still missing who buy along: until then nothing is sent or used. */
  waits?: true
  /** Who comes to the store. */
  contact?: { name: string; mobile: string }
  remark?: string
  /** "2026-06-12" */
  visitDay?: string
  visitors?: { name: string; mobile: string; idNumber: string }[]
  /** Of a room: from when to when it is let, its kind, the deposit in the price, and what its guest had back of that at the end. */
  stay?: { start: number; end: number; kind: number; deposit: number; back?: number }
  /** The number to top up, and what else that needs. */
  topUp?: { title: string; value: string }[]
  /** Answers to the goods' own form. */
  answers?: { id: string; title: string; data: string | string[] }[]
  /** The prize that it hands out, as "draw 12". */
  prize?: string
  /** Orders of several stores that are paid with this one. */
  suborders?: Order[]
}

export interface Order extends Details {
  id: number
  /** The number that people read. */
  number: string
  /** The word for the part of the server that it belongs to; it also picks what happens on payment. */
  plugin: string
  /** What it is about, where no goods say so: a post to pin, a package. Its kind knows in which records. */
  about?: number
  subject: string
  buyer: number
  /** The store that gets the money, or else the member who does the work. */
  store?: number
  worker?: number
  /** What was ordered, never empty: lists and details are drawn from it. */
  lines: OrderLine[]
  /** How the buyer comes by it: sent as a parcel, brought by a rider, used at the store, done at their home, or had at once. */
  handover: keyof typeof firstStates
  price: number
  /** Price in points, beside the money, with those that were given for money off. */
  points: number
  state: keyof typeof orderStates
  address?: Address
  /** Money must come from outside: a balance can't top itself up. */
  outside: boolean
  placed: number
  /** So many ms it keeps what it is for without its money. */
  patience: number
  /** Refuses, and says why, once what it is for can't be had any more. Without, it always can. */
  available?: (order: Order) => unknown
  /** What follows when this one is paid; `onOrderPaid` says what does for all of a kind. */
  brings?: (order?: Order) => unknown
  /** The number of its payment. Outside it stands for one way and one amount, so that others need a new one. */
  trade: string
  asked?: { way: PaymentMethod; amount: number; sign: string }
  /** `own` is what came from the buyer's balance or vouchers. */
  paid?: { way: PaymentMethod; time: number; fromBalance: number; own: number }
  /** Its buyer has seen it since: ordered again, the same things are another order. */
  seen?: true
  /** Whoever was given what was left of it, and has its codes now. */
  holder?: number
  /** It was sent to somebody who hasn't taken it yet. */
  awaitsClaim?: true
  /** So many pieces have been given back, for so much money, the last ones then. */
  returned?: { pieces: number; money: number; time: number }
  /** What the page after the payment is told beside the usual; the effect of the payment sets it. */
  result?: Record<string, unknown>
}

/** How an order is paid: "blend" takes what the balance holds, and the rest from outside. */
export type PaymentMethod = 'balance' | 'blend' | 'wechat' | 'alipay' | 'cloud'

interface Item {
  goods: Goods
  num?: number
  /** Ids of the chosen options. */
  options?: number[]
  /** A group buy without a group. */
  alone?: boolean
  /** A price that the city itself has agreed on, as after a bargain. */
  price?: number
}

type Told =
  | 'id'
  | 'plugin'
  | 'about'
  | 'subject'
  | 'price'
  | 'store'
  | 'worker'
  | 'address'
  | 'handover'
  | 'outside'
  | 'patience'
  | 'available'
  | 'brings'
/** Goods, or whatever else costs something: then the caller works out the price, from the city's records. */
type Wish = Partial<Pick<Order, Told>> &
  Details & {
    items?: Item[]
    /** What lists show when there are no goods, and how many pieces the price is for. */
    picture?: string
    num?: number
  }

const logo = '/pictures/icons/logo.png'

type Effect = (order: Order, city: City) => void
const effects = { paid: [] as [string, Effect][], undone: [] as [string, Effect][] }
const follow = (what: keyof typeof effects, order: Order, city: City) => {
  for (const [plugin, effect] of effects[what]) if ([order.plugin, 'any'].includes(plugin)) effect(order, city)
}

/** Says what follows when an order of a kind, or 'any', is paid. It happens once. */
export const onOrderPaid = (plugin: string, effect: Effect) => void effects.paid.push([plugin, effect])
/** Says what goes back when it is cancelled or refunded, beside its goods; `order.paid` tells which. */
export const onOrderReversed = (plugin: string, effect: Effect) => void effects.undone.push([plugin, effect])

/** When an order closes that nobody has paid. */
export const getPaymentDeadline = ({ placed, patience }: Order) => placed + patience

/**
 * Opens an order. Goods are put aside until it is cancelled; it closes by itself once it has waited too long, or what it is for
 * can't be had any more.
 */
export function placeOrder(city: City, buyer: Member, { items = [], picture = logo, num = 1, ...wish }: Wish): Order {
  for (const item of items) check(city, buyer, item, items, wish.prize)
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
    // A bill says by itself what the card takes off.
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
    patience: wish.patience ?? 2 * day,
    available(order) {
      // What was only taken off the shelf can still be paid by whoever has ordered it.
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
  city.schedule(order.patience, () => {
    if (order.state === 'unpaid') close(city, order)
  })
  return order
}

interface Fee extends Pick<Wish, 'about' | 'address' | 'picture' | 'brings'>, Pick<Order, 'plugin' | 'price'> {
  /** What is paid for, and which choice of it. */
  purpose: string
  detail?: string
  available?: () => unknown
}

/**
 * Asks for money that isn't for goods, and says which order has to be paid. What costs nothing is had at once. Asked for again,
 * it is the same order; another choice takes its place.
 */
export function createFeeOrder(city: City, payer: Member, { purpose, detail = '', ...fee }: Fee): number {
  const { address, available, brings, price } = fee
  available?.()
  const subject = `${purpose}${detail && `：${detail}`}`
  const waiting = city.orders.find(
    (one) =>
      one.state === 'unpaid' &&
      one.buyer === payer.mid &&
      one.plugin === fee.plugin &&
      one.about === fee.about &&
      one.subject.startsWith(purpose),
  )
  if (waiting?.subject === subject && waiting.price === price)
    return Object.assign(waiting, { address, available, brings }).id
  if (waiting) close(city, waiting)
  if (price) return placeOrder(city, payer, { ...fee, subject, handover: 'none' }).id
  brings?.()
  return 0
}

/** Closes the orders that nobody has paid, and whose things can't be had any more. */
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

/** Lays pieces of an order back on the shelf. */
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

/** Refuses what can't be bought now, by this member, in this number. */
function check(city: City, buyer: Member, { goods, num = 1, options = [] }: Item, items: Item[], prize?: string) {
  // What was won isn't bought: it waits for its winner, beside the shelf, however long others can have it.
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
  // Each piece costs what it costs now, so an order ends where a price does.
  if (wanted > (getCurrentTier(goods)?.left ?? wanted)) throw new Refusal('抢购数量已达上限')
  const isOwn = (order: Order) => order.buyer === buyer.mid && !order.prize
  if (goods.limit && countOrdered(city, goods, isOwn) + wanted > goods.limit) {
    const waiting = countOrdered(city, goods, (order) => isOwn(order) && order.state === 'unpaid')
    throw new Refusal(`每人限购 ${goods.limit} 件${waiting ? '，您的订单在“待付款”里' : ''}`)
  }
}

/** How many pieces of some goods have been ordered, paid or not. */
export const countOrdered = (city: City, { id }: Goods, counts: (order: Order) => boolean, choice?: string) =>
  city.orders
    .filter((order) => isValidOrder(order) && counts(order))
    .flatMap((order) => order.lines)
    .reduce((sum, line) => sum + (line.goods === id && (choice ?? line.choice) === line.choice ? line.num : 0), 0)

export const countOrderedToday = (city: City, goods: Goods, choice?: string) =>
  countOrdered(city, goods, ({ placed }) => formatDate(placed) === formatDate(city.now()), choice)

/** How many pieces of some choices can be had today. */
export function getStockToday(city: City, goods: Goods, options: number[]) {
  const choice = options.join('_')
  const { perDay = 0 } = goods.variants[choice] ?? {}
  const stock = getOptionStock(goods, options)
  return perDay ? Math.max(0, Math.min(stock, perDay - countOrderedToday(city, goods, choice))) : stock
}

/** Packages take exchange vouchers in place of the balance. */
export const getOrderCurrency = ({ plugin }: Order) => (plugin === 'packages' ? 'vouchers' : 'balance')

/** What a way of paying takes from the payer's own; the rest must come from outside. Cloud pay takes vouchers along. */
export function getAmountFromBalance(order: Order, payer: Member, way: PaymentMethod) {
  const purse = getOrderCurrency(order)
  if (way !== 'balance' && way !== 'blend' && !(way === 'cloud' && purse === 'vouchers')) return 0
  if (order.outside) throw new Refusal('请选择其他支付方式')
  const has = payer[purse]
  if (way === 'balance' && has < order.price) throw new Refusal('余额不足')
  return Math.min(order.price, has)
}

export const getOrderHolder = ({ holder, buyer }: Order) => holder ?? buyer

/** Whom the store meets. */
export function getOrderContact(city: City, order: Order) {
  const { nickname: name, mobile } = city.member(getOrderHolder(order))
  return (!order.holder && order.contact) || { name, mobile }
}

export const hasGoods = ({ lines }: Order) => lines.some((line) => line.goods)

/** It stands: neither cancelled nor given back, so what it holds is nobody else's. */
export const isValidOrder = ({ state }: Order) => state !== 'cancelled' && state !== 'refunded'

/** What a member can still give: an order that waits for its payment holds its points. */
export const getAvailablePoints = (city: City, { mid, points }: Member) =>
  city.orders.reduce((rest, one) => rest - (one.buyer === mid && one.state === 'unpaid' ? one.points : 0), points)

/** Goods earn a point for each yuan. */
export const pointsEarned = (order: Order): number =>
  order.suborders?.reduce((sum, one) => sum + pointsEarned(one), 0) ?? (hasGoods(order) ? Math.floor(order.price) : 0)

const earnerOf = (city: City, { store, worker }: Order) =>
  store ? city.store(store) : worker ? city.member(worker) : undefined

/** What an order is paid and cancelled with: orders of several stores go together. */
export const getCombinedOrder = (city: City, order: Order) =>
  city.orders.find((one) => one.suborders?.includes(order)) ?? order

/** Refuses an order that this member can't pay now, or not any more. */
export function requirePayable(payer: Member, order: Order) {
  if (order.buyer !== payer.mid) throw new Refusal('这不是您的订单')
  if (order.paid) throw new Refusal('订单已经支付过了')
  order.available?.(order)
  if (order.state !== 'unpaid') throw new Refusal('订单已关闭，请重新下单')
  return order
}

/** Pays an order, once. */
export function pay(city: City, order: Order, payer: Member, way: PaymentMethod): Order {
  requirePayable(payer, order)
  const own = getAmountFromBalance(order, payer, way)
  const purse = getOrderCurrency(order)
  if (payer.points < order.points) throw new Refusal('积分不足')
  if (order.suborders) {
    for (const one of order.suborders) pay(city, one, payer, way)
    return Object.assign(order, { paid: { way, time: city.now(), fromBalance: own, own }, state: 'done' })
  }

  follow('paid', order, city)
  order.brings?.(order)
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

/** Gives up an order that nobody has paid; its goods go back on the shelf. */
export function cancel(city: City, order: Order, member: Member) {
  if (order.buyer !== member.mid) throw new Refusal('这不是您的订单')
  if (order.state !== 'unpaid') throw new Refusal('订单不能取消了')
  close(city, order)
}

function close(city: City, order: Order) {
  const whole = getCombinedOrder(city, order)
  for (const one of [whole, ...(whole.suborders ?? [])]) {
    one.state = 'cancelled'
    undo(city, one)
  }
}

/** What a cancelled order and a refunded one have in common: everything goes back to where it came from. */
function undo(city: City, order: Order) {
  if (!order.prize) for (const line of order.lines) putBack(city, line, line.num - (order.returned?.pieces ?? 0))
  follow('undone', order, city)
}

export const countPieces = ({ lines }: Order) => lines.reduce((sum, { num }) => sum + num, 0)

/** What so many pieces of an order have cost; all together cost its price. */
export const priceOfPieces = (order: Order, pieces: number) => roundToCents((order.price * pieces) / countPieces(order))

/** What its store has of an order's price, or of some of it: a membership card that was bought along is the platform's. */
export const getStoreShare = ({ price, bill }: Order, money = price) =>
  price && roundToCents((money * Math.max(0, price - (bill?.card ?? 0))) / price)

/** What an order has brought in, less what was given back. */
export const getNetRevenue = (order: Order) =>
  roundToCents(getStoreShare(order, order.price - (order.returned?.money ?? 0)) - (order.stay?.back ?? 0))

/** A guest has left, and gets the deposit back: what was paid from outside goes there first. */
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
 * Gives back a paid order, or some pieces of one that has a single line. Money and points go to where they came from, but for
 * what the store keeps by its terms; with the last piece the order is undone.
 */
export function refund(
  city: City,
  order: Order,
  pieces = countPieces(order) - (order.returned?.pieces ?? 0),
  kept = 0,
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
  const money = roundToCents(given + priceOfPieces(order, after) - priceOfPieces(order, before) - kept)
  /** What changes between the pieces given back before and now. */
  const change = (soFar: (money: number, pieces: number) => number) =>
    roundToCents(soFar(money, after) - soFar(given, before))

  // What was paid from outside goes back there first.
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
    undo(city, order)
  } else if (order.lines[0].goods) {
    putBack(city, order.lines[0], pieces)
    city.goods(order.lines[0].goods).sold -= pieces
  }
  order.returned = { pieces: after, money, time }
}
