import { getSeason, hour, minute, type Season } from './calendar.ts'
import { hasMembershipCard, type Member } from './members.ts'
import { roundToCents } from './money.ts'

/** Goods kinds, named after their server module. Pages use the number. */
export const goodsKinds = {
  rush: 1,
  groupon: 2,
  tvfightgroup: 3,
  packages: 4,
  coupon: 5,
  bargain: 7,
  consumption: 8,
  activity: 9,
  citydelivery: 12,
} as const
export type GoodsKind = keyof typeof goodsKinds

/** Prices are in yuan, times in ms. */
export interface Goods {
  id: number
  kind: GoodsKind
  store: number
  name: string
  picture: string
  pictures: string[]
  /** `about` is a short plain text, `detail` the full description as HTML. */
  about: string
  detail: string
  /**
   * The group price of a group buy, the lowest price of a bargain, 0 for a free coupon. If `points` is set, the
   * buyer pays both.
   */
  price: number
  oldPrice: number
  /** Price in points. */
  points: number
  stock: number
  sold: number
  starts: number
  ends: number
  /** Maximum per member. 0: no limit. */
  limit: number
  /** Discount in yuan for holders of the membership card. */
  memberOff: number
  membersOnly: boolean
  /** For group buys: the number of people in a group, and the price without a group. */
  groupSize: number
  alonePrice: number
  /** Choices such as size or colour. `extra` is added to the price. */
  specs: { title: string; options: { id: number; title: string; extra: number }[] }[]
  /** Deleted options. Carts and open checkouts may still contain them. */
  deletedOptions: { id: number; title: string }[]
  /** Option combinations that can't be bought. Keys are option ids joined with "_". */
  unavailable: Record<string, Lack>
  /** Option combinations with their own price, by the same keys as `unavailable`. */
  variants: Record<string, Variant>
  /** Maximum sold per day. 0: no limit. */
  perDay: number
  /**
   * Prices that rise as goods are sold. A price applies until `to` pieces are sold. `off` is the membership card
   * discount.
   */
  tiers: { to: number; price: number; off?: number }[]
  /** The stock when sales began. `tiers` need it to count the sold pieces. */
  initialStock: number
  /** For bargains: a friend takes `from` to `to` yuan off the price while the price is higher than `above`. */
  cuts?: { above: number; from: number; to: number }[]
  /** Customers find only goods that are `on`. Goods that are `gone` remain for old orders. */
  shelf: 'on' | 'off' | 'review' | 'refused' | 'bin' | 'gone'
  /** Other values from the merchant's form, by field name. */
  form: Record<string, string>
  /** Section of a takeout menu. */
  section: string
  tags: string[]
  /** True: sent to the buyer. False: used in the store. */
  sent: boolean
  likes: number
}

type Lack = 'soldOut' | 'unmade'
export interface Variant {
  price: number
  /** Defaults to the `oldPrice` of the goods. */
  oldPrice?: number
  /** If undefined, the options share the stock of the goods. */
  stock?: number
  /** Maximum sold per day. 0: no limit. */
  perDay: number
}

type Needed = 'id' | 'kind' | 'store' | 'name' | 'about' | 'price' | 'stock' | 'sold'
type Optional =
  | 'oldPrice'
  | 'points'
  | 'limit'
  | 'memberOff'
  | 'membersOnly'
  | 'groupSize'
  | 'alonePrice'
  | 'section'
  | 'sent'
  | 'perDay'
  | 'tiers'
  | 'shelf'

/** Goods in the initial data of an area. */
export interface GoodsRow extends Pick<Goods, Needed>, Partial<Pick<Goods, Optional>> {
  /** Content of the picture, the main object first: "steaming-bowl_shrimp". */
  art: string
  /** List items for the end of the description. */
  more?: string[]
  /** Start and end of the sale, in hours from now. */
  opens?: number
  closes?: number
  /** Choices, each with its options and their extra cost. */
  specs?: Record<string, Record<string, number>>
  /** Option combinations that can't be bought. Keys are option titles: "月白 面碗". */
  lacks?: Record<string, Lack>
  tags?: string
  /** On sale in this season only. */
  season?: Season
}

export const createGoodsFromRows = (rows: GoodsRow[], now: number): Goods[] =>
  rows.filter(({ season }) => !season || season === getSeason(now)).map((row) => toGoods(row, now))

const defaults = {
  oldPrice: 0,
  points: 0,
  limit: 0,
  memberOff: 0,
  membersOnly: false,
  groupSize: 0,
  alonePrice: 0,
  section: '',
  sent: false,
  perDay: 0,
  tiers: [],
  shelf: 'on' as const,
}

function toGoods(row: GoodsRow, now: number): Goods {
  const { art, season: _, more = [], opens = -100 * 24, closes = 30 * 24, specs = {}, lacks = {}, tags, ...plain } = row
  const [picture, ...others] = ['', '-2', '-3'].map((side) => `/pictures/goods/${art}${side}.png`)
  const points = more.map((line) => `<li>${line}</li>`).join('')
  let option = 1
  const choices = Object.entries(specs).map(([title, options]) => ({
    title,
    options: Object.entries(options).map(([name, extra]) => ({ id: option++, title: name, extra })),
  }))
  const options = optionsOf({ specs: choices })
  const idOf = (title: string) => options.find((one) => one.title === title)?.id
  // Each ticket type of an activity has its own number of places.
  const groups = row.kind === 'activity' ? options : []
  // Activities show their times without seconds, so sales start and end at a full minute.
  const fullMinute = now - (now % minute)
  return {
    ...defaults,
    ...plain,
    picture,
    pictures: [picture, ...others],
    detail: `<p>${row.about}</p><p><img src="${others[0]}" alt=""></p>${points && `<ul>${points}</ul>`}`,
    starts: fullMinute + opens * hour,
    ends: fullMinute + closes * hour,
    specs: choices,
    deletedOptions: [],
    unavailable: Object.fromEntries(
      Object.entries(lacks).map(([titles, lack]) => [titles.split(' ').map(idOf).join('_'), lack]),
    ),
    variants: Object.fromEntries(
      groups.map(({ id, extra }) => [id, { price: row.price + extra, stock: row.stock / groups.length, perDay: 0 }]),
    ),
    initialStock: row.tiers?.at(-1)?.to ?? 0,
    tags: tags?.split(' ') ?? [],
    form: {},
    likes: Math.round(row.sold * 1.7) + 12,
  }
}

interface Choice {
  options?: number[]
  /** For group buys: buy alone, at `alonePrice`. */
  alone?: boolean
}

/** Returns the current price of goods with rising prices. `left` is the number of pieces at this price. */
export function getCurrentTier({ tiers, stock, initialStock }: Goods) {
  const gone = initialStock - stock
  const tier = tiers.find(({ to }) => to > gone) ?? tiers.at(-1)
  return tier && { ...tier, gone, left: tier === tiers.at(-1) ? stock : tier.to - gone }
}

/** Returns the current discount in yuan for holders of the membership card. */
export const getMemberDiscount = (goods: Goods) => getCurrentTier(goods)?.off ?? goods.memberOff

/** Price of one piece with its options, before the membership card discount. */
export function listPrice(goods: Goods, { options = [], alone }: Choice = {}) {
  const chosen = goods.specs.flatMap((spec) => spec.options).filter((one) => options.includes(one.id))
  const variant = goods.variants[options.join('_')]
  const extra = variant ? variant.price - goods.price : chosen.reduce((sum, one) => sum + one.extra, 0)
  // A bargain costs its full price until friends have lowered it.
  const usual =
    goods.kind === 'bargain' ? goods.oldPrice : ((variant ? undefined : getCurrentTier(goods)?.price) ?? goods.price)
  const base = (alone && goods.alonePrice) || usual
  return roundToCents(base + extra)
}

/** Lowest price of all option combinations, for list items. For a bargain, the lowest price that friends can reach. */
export function getMinPrice(goods: Goods, alone = false) {
  if (goods.kind === 'bargain') return goods.price
  return Math.min(
    ...getOptionCombinations(goods).map((set) => listPrice(goods, { options: set.map(({ id }) => id), alone })),
  )
}

/** Price of one piece for this member, after the membership card discount. */
export const priceFor = (goods: Goods, member: Member, now: number, choice?: Choice) =>
  Math.max(0, roundToCents(listPrice(goods, choice) - (hasMembershipCard(member, now) ? getMemberDiscount(goods) : 0)))

export const getOptionStock = ({ variants, unavailable, stock }: Goods, options: number[] = []) =>
  variants[options.join('_')]?.stock ?? (unavailable[options.join('_')] ? 0 : stock)

/** Returns all option combinations that the merchant offers, including sold-out ones. */
export const getOptionCombinations = ({ specs, unavailable }: Goods) =>
  cartesianProduct(specs.map(({ options }) => options)).filter(
    (set) => unavailable[set.map(({ id }) => id).join('_')] !== 'unmade',
  )

const optionsOf = ({ specs }: Pick<Goods, 'specs'>) => specs.flatMap(({ options }) => options)

/**
 * Returns the highest option id ever used. New options get higher ids: with a reused id, an old cart would contain the
 * wrong option.
 */
export const getLastOptionId = (goods: Goods) =>
  Math.max(0, ...[...optionsOf(goods), ...goods.deletedOptions].map(({ id }) => id))

/** Replaces the options, and keeps the deleted ones in `deletedOptions`. */
export function setSpecs(goods: Goods, specs: Goods['specs']) {
  const there = optionsOf({ specs }).map(({ id }) => id)
  goods.deletedOptions = [...goods.deletedOptions, ...optionsOf(goods)].filter(({ id }) => !there.includes(id))
  goods.specs = specs
}

export const cartesianProduct = <T>(lists: T[][]) =>
  lists.reduce<T[][]>((sets, list) => sets.flatMap((set) => list.map((one) => [...set, one])), [[]])
