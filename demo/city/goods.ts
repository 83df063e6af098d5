import { getSeason, hour, type Season } from './calendar.ts'
import { hasMembershipCard, type Member } from './members.ts'
import { roundToCents } from './money.ts'

/** The kinds of goods by the word for their part of the server; the number is what pages call the kind. */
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

/** Something to buy; it exists once, whichever module sells it. Prices are yuan, times are ms. */
export interface Goods {
  id: number
  kind: GoodsKind
  /** The store's id. */
  store: number
  name: string
  picture: string
  pictures: string[]
  /** A plain sentence or two, and the whole description as HTML. */
  about: string
  detail: string
  /** Group price of a group buy, lowest price of a bargain, 0 for a free coupon, cash beside the points. */
  price: number
  oldPrice: number
  /** Price in points. */
  points: number
  stock: number
  sold: number
  starts: number
  ends: number
  /** How many one member may buy; 0 is any number. */
  limit: number
  /** What holders of the membership card pay less. */
  memberOff: number
  membersOnly: boolean
  /** A group buy: people in a group, and the price of buying alone. */
  groupSize: number
  alonePrice: number
  /** Choices to make, each with what it costs more; they share the stock. */
  specs: { title: string; options: { id: number; title: string; extra: number }[] }[]
  /** Choices that there were: somebody may still want one of them. */
  former: { id: number; title: string }[]
  /** Choices that can't be had together, by their ids joined with "_": sold out, or never made. */
  lacks: Record<string, Lack>
  /** Choices with a price of their own, by the same ids. */
  variants: Record<string, Variant>
  /** How many are sold a day; 0 is any number. */
  perDay: number
  /** Prices that rise: the first so many pieces cost so much, for holders of the membership card `off` less. */
  tiers: { to: number; price: number; off?: number }[]
  /** How many pieces the tiers began with. */
  made: number
  /** What a friend takes off a bargain, while its price is above so much. */
  cuts?: { above: number; from: number; to: number }[]
  /** Whether buyers find it; what has gone for good is only known to old orders. */
  shelf: 'on' | 'off' | 'review' | 'refused' | 'bin' | 'gone'
  /** What else its maker has filled in, by the fields of the form. */
  form: Record<string, string>
  /** The part of a takeout menu. */
  section: string
  tags: string[]
  /** Sent to the buyer; otherwise used in the store. */
  sent: boolean
  likes: number
}

type Lack = 'soldOut' | 'unmade'
export interface Variant {
  price: number
  /** Missing where it is that of the goods. */
  oldPrice?: number
  /** Missing where the choices share the stock. */
  stock?: number
  /** 0 is any number. */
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

/** How an area writes down what is on sale from the start. */
export interface GoodsRow extends Pick<Goods, Needed>, Partial<Pick<Goods, Optional>> {
  /** What the picture shows, the main thing first. */
  art: string
  /** Good to know, one line each. */
  more?: string[]
  /** Hours from now. */
  opens?: number
  closes?: number
  /** What to choose, and how much more each choice costs. */
  specs?: Record<string, Record<string, number>>
  /** "月白 面碗" */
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
  // Each group of an activity has places of its own.
  const groups = row.kind === 'activity' ? options : []
  return {
    ...defaults,
    ...plain,
    picture,
    pictures: [picture, ...others],
    detail: `<p>${row.about}</p><p><img src="${others[0]}" alt=""></p>${points && `<ul>${points}</ul>`}`,
    starts: now + opens * hour,
    ends: now + closes * hour,
    specs: choices,
    former: [],
    lacks: Object.fromEntries(
      Object.entries(lacks).map(([titles, lack]) => [titles.split(' ').map(idOf).join('_'), lack]),
    ),
    variants: Object.fromEntries(
      groups.map(({ id, extra }) => [id, { price: row.price + extra, stock: row.stock / groups.length, perDay: 0 }]),
    ),
    made: row.tiers?.at(-1)?.to ?? 0,
    tags: tags?.split(' ') ?? [],
    form: {},
    likes: Math.round(row.sold * 1.7) + 12,
  }
}

interface Choice {
  options?: number[]
  /** A group buy without a group. */
  alone?: boolean
}

/** The price that holds now, where prices rise, and how many pieces are left of it. */
export function getCurrentTier({ tiers, stock, made }: Goods) {
  const gone = made - stock
  const tier = tiers.find(({ to }) => to > gone) ?? tiers.at(-1)
  return tier && { ...tier, gone, left: tier === tiers.at(-1) ? stock : tier.to - gone }
}

/** What holders of the membership card pay less now. */
export const getMemberDiscount = (goods: Goods) => getCurrentTier(goods)?.off ?? goods.memberOff

/** What one piece costs everybody: with what the choices add. */
export function listPrice(goods: Goods, { options = [], alone }: Choice = {}) {
  const chosen = goods.specs.flatMap((spec) => spec.options).filter((one) => options.includes(one.id))
  const variant = goods.variants[options.join('_')]
  const extra = variant ? variant.price - goods.price : chosen.reduce((sum, one) => sum + one.extra, 0)
  // Nobody gets the lowest price of a bargain without having bargained.
  const usual =
    goods.kind === 'bargain' ? goods.oldPrice : ((variant ? undefined : getCurrentTier(goods)?.price) ?? goods.price)
  const base = (alone && goods.alonePrice) || usual
  return roundToCents(base + extra)
}

/** What it costs at least, in whatever size: what cards say. Of a bargain that is where it can end. */
export function getMinPrice(goods: Goods, alone = false) {
  if (goods.kind === 'bargain') return goods.price
  return Math.min(
    ...getOptionCombinations(goods).map((set) => listPrice(goods, { options: set.map(({ id }) => id), alone })),
  )
}

/** What one piece costs a member now: the card's discount is taken off. */
export const priceFor = (goods: Goods, member: Member, now: number, choice?: Choice) =>
  Math.max(0, roundToCents(listPrice(goods, choice) - (hasMembershipCard(member, now) ? getMemberDiscount(goods) : 0)))

/** How many pieces there are of some choices. */
export const getOptionStock = ({ variants, lacks, stock }: Goods, options: number[] = []) =>
  variants[options.join('_')]?.stock ?? (lacks[options.join('_')] ? 0 : stock)

/** Every choice that has been made, as the options that belong to it. */
export const getOptionCombinations = ({ specs, lacks }: Goods) =>
  cartesianProduct(specs.map(({ options }) => options)).filter(
    (set) => lacks[set.map(({ id }) => id).join('_')] !== 'unmade',
  )

const optionsOf = ({ specs }: Pick<Goods, 'specs'>) => specs.flatMap(({ options }) => options)

/** The last id that a choice has had: none comes again, so that nobody gets another than they have chosen. */
export const getLastOptionId = (goods: Goods) =>
  Math.max(0, ...[...optionsOf(goods), ...goods.former].map(({ id }) => id))

/** Gives goods other things to choose from, and remembers those that go. */
export function setSpecs(goods: Goods, specs: Goods['specs']) {
  const there = optionsOf({ specs }).map(({ id }) => id)
  goods.former = [...goods.former, ...optionsOf(goods)].filter(({ id }) => !there.includes(id))
  goods.specs = specs
}

/** One of each list, in every way. */
export const cartesianProduct = <T>(lists: T[][]) =>
  lists.reduce<T[][]>((sets, list) => sets.flatMap((set) => list.map((one) => [...set, one])), [[]])
