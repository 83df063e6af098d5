import { hour, seasonOf } from './calendar.ts'
import { type Row, rows, seasonRows } from './goodsList.ts'
import { cents } from './money.ts'
import type { Member } from './people.ts'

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
  /** The kind's number, then the place in its list: 103 is the third rush sale. */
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
  /** The part of a takeout menu. */
  section: string
  tags: string[]
  /** Sent to the buyer; otherwise used in the store. */
  sent: boolean
  likes: number
}

export function foundGoods(now: number): Goods[] {
  const season = seasonRows[seasonOf(now)]
  return (Object.keys(goodsKinds) as GoodsKind[]).flatMap((kind) =>
    [...rows[kind], ...(season[kind] ?? [])].map((row, at) => toGoods(kind, at, row, now)),
  )
}

function toGoods(kind: GoodsKind, at: number, row: Row, now: number): Goods {
  const picture = `/pictures/goods/${row.art}.png`
  let option = 1
  return {
    id: goodsKinds[kind] * 100 + at + 1,
    kind,
    store: row.store,
    name: row.name,
    picture,
    pictures: [picture, `/pictures/goods/${row.art}-2.png`, `/pictures/goods/${row.art}-3.png`],
    about: row.about,
    detail: `<p>${row.about}</p><p><img src="/pictures/goods/${row.art}-2.png" alt=""></p>${row.more ? `<ul>${row.more.map((line) => `<li>${line}</li>`).join('')}</ul>` : ''}`,
    price: row.price,
    oldPrice: row.old ?? 0,
    points: row.points ?? 0,
    stock: row.stock,
    sold: row.sold,
    starts: now + (row.opens ?? -24 * 100) * hour,
    ends: now + (row.closes ?? 24 * 30) * hour,
    limit: row.limit ?? 0,
    memberOff: row.memberOff ?? 0,
    membersOnly: row.membersOnly ?? false,
    groupSize: row.group ?? 0,
    alonePrice: row.alone ?? 0,
    specs: Object.entries(row.specs ?? {}).map(([title, options]) => ({
      title,
      options: Object.entries(options).map(([name, extra]) => ({ id: option++, title: name, extra })),
    })),
    section: row.section ?? '',
    tags: row.tags?.split(' ') ?? [],
    sent: row.sent ?? false,
    likes: Math.round(row.sold * 1.7) + 12,
  }
}

/** What one piece costs a member now: choices added, the card's discount taken off. */
export function priceFor(goods: Goods, member: Member, now: number, options: number[] = [], alone = false) {
  const chosen = goods.specs.flatMap((spec) => spec.options).filter((one) => options.includes(one.id))
  const extra = chosen.reduce((sum, one) => sum + one.extra, 0)
  const off = member.card && member.card.ends > now ? goods.memberOff : 0
  return Math.max(0, cents((alone ? goods.alonePrice : goods.price) + extra - off))
}
