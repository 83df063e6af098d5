import { Refusal } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Member, onAccountDeleted, usesApp } from '../city/members.ts'
import { countPieces, isValidOrder, type Order, onOrderPaid, pay, placeOrder } from '../city/orders.ts'
import { getById, type Id, perCity } from '../city/records.ts'
import { pickSimulatedMember, scheduleAttempt } from '../goods/simulatedMembers.ts'
import { isOrderHandledByUser } from '../merchant/staff.ts'
import { addReview } from '../orders/reviews.ts'
import { findProviderEntry, providerEntries } from './providerEntries.ts'

/** Belongs to a store, or to the entry of a provider without a store. */
export interface Service {
  id: number
  store?: number
  entry?: number
  title: string
  cates: number[]
  /** 0: price by arrangement, 1: `price` is a deposit, 2: `price` is the full price. */
  pricetype: number
  price: number
  unit: string
  thumb: string
  adv: string[]
  videourl: string
  /** Plain text. */
  detail: string
  /** Services that are `gone` remain for old orders. */
  state: 'on' | 'off' | 'checking' | 'refused' | 'gone'
  reason: string
}

type Row = [
  id: number,
  owner: { store: number } | { entry: number },
  title: string,
  cates: number[],
  price: [type: number, price?: number, unit?: string],
  art: string,
  detail: string,
  more?: Partial<Service>,
]
const [dali, gu, bubbles, books] = [17, 5, 12, 2].map((store) => ({ store }))
const [liang, fang, chen] = [18001, 18002, 18003].map((entry) => ({ entry }))
const videourl = '/pictures/film.webm'

const found: Row[] = [
  [
    18101,
    dali,
    '深度保洁三小时',
    [12],
    [2, 199, '次'],
    'broom_bucket_sponge',
    '两个人一起来，厨房和卫生间重点做。不满意，重做一次。',
    { videourl },
  ],
  [18102, dali, '日常保洁', [11, 13], [2, 45, '小时'], 'soap_bucket_bubbles', '自带工具，两小时起。'],
  [
    18103,
    dali,
    '居民搬家',
    [31],
    [1, 100, '车'],
    'delivery-truck_package_couch-and-lamp',
    '没有电梯也搬。预约金抵车费，到了再看东西多少。',
  ],
  [18104, gu, '水龙头、马桶漏水', [41], [2, 60, '次'], 'hammer-and-wrench_bathtub_gear', '周日也来。修不好不收钱。'],
  [
    18105,
    gu,
    '松了的桌椅和柜门',
    [42, 43],
    [0],
    'toolbox_chair_hammer-and-wrench',
    '先拍张照片发我，能修的就别扔。',
    { adv: [] },
  ],
  [18106, bubbles, '空调清洗', [21], [2, 90, '台'], 'snowflake_bubbles_sponge', '拆下来洗，洗完给您看水有多黑。'],
  [18107, bubbles, '洗衣机拆洗', [23], [2, 120, '台'], 'bubbles_socks_soap', '滚筒、波轮都行。'],
  [18108, books, '上门整理书架', [61], [2, 50, '小时'], 'books_notebook_bookmark', '按您找书的习惯来摆，不按颜色。'],
  [
    18109,
    books,
    '旧书上门估价',
    [61],
    [0],
    'open-book_magnifying-glass-tilted-left_books',
    '一箱起，当场说价。',
    { state: 'off' },
  ],
  [
    18110,
    books,
    '给孩子念一小时书',
    [51],
    [2, 40, '小时'],
    'teddy-bear_open-book_candle',
    '三到八岁，书我们带。',
    { state: 'checking' },
  ],
  [
    18111,
    books,
    '修补旧书',
    [61],
    [2, 30, '本'],
    'notebook_thread_scissors',
    '脱线、掉页都能补。',
    { state: 'refused', reason: '修补在店里做的，请发布为店铺商品。' },
  ],
  [18112, liang, '上门改裤脚', [62], [2, 8, '条'], 'thread_t-shirt_scissors', '带着针线来，当场改好。聊天免费。'],
  [
    18113,
    liang,
    '陪老人说说话',
    [52],
    [0],
    'teacup-without-handle_cookie_chair',
    '老港话、普通话都会。时间和价钱见面说。',
    { adv: [] },
  ],
  [
    18114,
    fang,
    '小货车搬东西',
    [32, 31],
    [2, 80, '趟'],
    'pickup-truck_package_seedling',
    '每天进城送菜，回程车是空的。',
    { videourl, adv: [] },
  ],
  [
    18115,
    chen,
    '接孩子放学',
    [51],
    [2, 30, '次'],
    'backpack_child_umbrella',
    '青澜一小、二小，接到家或者接到茶室写作业。',
  ],
  [18116, chen, '早晚遛狗', [53], [2, 25, '次'], 'dog-face_paw-prints_bone', '沿湖走四十分钟，大狗小狗都行。'],
]

export const services = perCity(() =>
  found.map(([id, owner, title, cates, [pricetype, price = 0, unit = ''], art, detail, more]): Service => {
    const [thumb, ...adv] = ['', '-2', '-3'].map((side) => `/pictures/goods/${art}${side}.png`)
    const priced = { pricetype, price, unit }
    const plain = { videourl: '', state: 'on' as const, reason: '' }
    return { id, ...owner, title, cates, ...priced, thumb, adv, detail, ...plain, ...more }
  }),
)

onAccountDeleted((city, mid) => {
  const entry = findProviderEntry(city, mid)
  if (!entry) return
  entry.state = 'refused'
  for (const one of getServicesByOwner(city, { entry: entry.id })) one.state = 'gone'
})

export const getService = (city: City, id: Id) => getById(services(city), id, '项目已下架或被删除')

export const getServiceOwner = (city: City, { store, entry }: Service) =>
  store ? { store: city.store(store) } : { entry: providerEntries(city).find(({ id }) => id === entry)! }

/** Includes unpublished services. */
export const getServicesByOwner = (city: City, { store, entry }: Pick<Service, 'store' | 'entry'>) =>
  services(city).filter((one) => one.state !== 'gone' && one.store === store && one.entry === entry)

/** Returns published services, except those of stores that have disabled home services. */
export const getAvailableServices = (city: City) =>
  services(city).filter(
    ({ state, store }) => state === 'on' && (!store || city.stores.some(({ id, atHome }) => id === store && atHome)),
  )

export const isServiceOrder = ({ plugin, handover }: Order) => plugin === 'housekeep' && handover === 'visit'

export const countSold = (city: City, { id }: Service) =>
  city.orders
    .filter((order) => isServiceOrder(order) && order.about === id && order.paid && isValidOrder(order))
    .reduce((sum, order) => sum + countPieces(order), 0)

interface Wish {
  id?: number
  num?: number
  address?: Order['address']
}

/** Orders a service. If its price is by arrangement, the order is free and counts as paid. */
export function orderService(city: City, buyer: Member, service: Service, { num = 1, ...wish }: Wish = {}) {
  const { id: about, store, entry, title: subject, thumb: picture, price } = service
  const worker = entry && getServiceOwner(city, service).entry!.mid
  if (worker === buyer.mid) throw new Refusal('不能预约自己的服务')
  const address = wish.address ?? buyer.addresses[0]
  if (!address) throw new Refusal('请选择上门地址')
  const whole = { about, store, worker, subject, picture, num, price: price * num, address }
  const order = placeOrder(city, buyer, {
    plugin: 'housekeep',
    handover: 'visit',
    id: wish.id,
    ...whole,
    available() {
      if (['off', 'gone'].includes(service.state)) throw new Refusal('项目已下架或被删除')
    },
  })
  return order.price ? order : pay(city, order, buyer, 'balance')
}

export function finishServiceOrder(city: City, order: Order) {
  if (order.state !== 'toUse') throw new Refusal('这个订单现在不能完成')
  order.state = 'toReview'
  // The city writes reviews only for members who don't use the app.
  if (usesApp(city.member(order.buyer))) return
  city.schedule(minute, () => {
    if (order.state === 'toReview') addReview(city, order, { stars: 5, text: '准时，干净，下次还找您。', pictures: [] })
  })
}

onOrderPaid('housekeep', (order, city) => {
  if (!isServiceOrder(order) || city.now() <= city.founded) return
  city.schedule(2 * minute, () => {
    if (order.state === 'toUse' && !isOrderHandledByUser(city, order)) finishServiceOrder(city, order)
  })
})

/** The platform approves a service after one minute. A new provider then receives a first order. */
export function submitServiceForReview(city: City, service: Service) {
  const { entry } = getServiceOwner(city, service)
  service.state = 'checking'
  city.schedule(minute, () => {
    if (service.state !== 'checking') return
    service.state = 'on'
    const isFirst = entry && !city.orders.some(({ worker }) => worker === entry.mid)
    if (isFirst) scheduleAttempt(city, () => firstOrder(city, service, entry.mid))
  })
}

function firstOrder(city: City, service: Service, provider: number) {
  const buyer = pickSimulatedMember(city, [provider])
  if (service.state !== 'on' || !buyer) return
  const order = orderService(city, buyer, service)
  if (!order.paid) pay(city, order, buyer, 'wechat')
}
