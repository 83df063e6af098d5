import type { Ask } from './actions.ts'
import { type Agent, foundAgents } from './agents.ts'
import type { Area } from './area.ts'
import { day, dayText } from './calendar.ts'
import { foundGoods, type Goods } from './goods.ts'
import { foundMember, type Member } from './members.ts'
import { closeEnded, type Order } from './orders.ts'
import { byId, type Id } from './records.ts'
import { Settings } from './settings.ts'
import { foundStore, type Store } from './stores.ts'

export interface Notice {
  id: string
  title: string
  /** HTML. */
  content: string
  createtime: string
}

/**
 * The stand-in city. It keeps one truth: a member, a store, a goods item, an order exists once, whichever area asks.
 *
 *   city.members, city.stores, city.stock …   lists to search
 *   city.store(3), city.goods('101') …        one of them by its id; the user is told when there is none
 *   city.onSale(101)                          the same, unless it is off the shelf
 *   place(), charge(), pay() in orders.ts     every order goes through them, and every change of money and stock
 *   city.later(60_000, () => …)               what happens by itself after a minute, in tests after `pass`
 *
 * Records speak plainly: prices in yuan, times in ms. Actions give them the names that the app reads.
 *
 * An area adds to the city in its own folder. Say it lends umbrellas, in demo/umbrellas/umbrellas.ts:
 *
 *   import { type Actions, Refusal, signedIn } from '../city/actions.ts'
 *   import { isWithin } from '../city/places.ts'
 *   import { byId, newId, pageOf, records } from '../city/records.ts'
 *
 *   export const umbrellas = records(() => [
 *     { id: 32001, colour: '红色', address: '湖滨路12号', region: '331302', about: '', picture: '', holder: 0 },
 *   ])
 *
 *   export default {
 *     // answers "&p=umbrella&do=…"
 *     umbrella: {
 *       umbrellaList({ city, fields }) {
 *         const { search = '', colour, region_id, page } = fields
 *         const found = umbrellas(city).filter(
 *           (one) =>
 *             isWithin(one.region, region_id) &&
 *             (!colour || one.colour === colour) &&
 *             (one.colour + one.address).includes(search),
 *         )
 *         const { rows, pages } = pageOf(found, page)
 *         return { list: rows, total: pages }
 *       },
 *       borrow(ask) {
 *         const umbrella = byId(umbrellas(ask.city), ask.fields.id, '没有这把伞')
 *         if (umbrella.holder) throw new Refusal('这把伞已经借出去了')
 *         umbrella.holder = signedIn(ask).mid
 *       },
 *       lend(ask) {
 *         signedIn(ask)
 *         const { city, fields } = ask
 *         const { colour, address, region, about, picture } = fields
 *         const id = newId(umbrellas(city))
 *         umbrellas(city).push({ id, colour, address, region: region.split(',').at(-1)!, about, picture, holder: 0 })
 *       },
 *       umbrella: ({ city, fields }) => byId(umbrellas(city), fields.id, '没有这把伞'),
 *       save(ask) {
 *         signedIn(ask)
 *         const { id, colour, about } = ask.fields
 *         Object.assign(byId(umbrellas(ask.city), id, '没有这把伞'), { colour, about })
 *       },
 *     },
 *   } satisfies Actions
 *
 * The folder's index.ts names the file:
 *
 *   import type { Area } from '../city/area.ts'
 *   import umbrellas from './umbrellas.ts'
 *
 *   export default { actions: [umbrellas] } satisfies Area
 *
 * and whatever else the area brings: stores, goods, people, notices, a past, and what the operators have set up for it.
 * area.ts says how. Two lines in ../areas.ts, with the area's first id, make it known.
 */
export class City extends Settings {
  /** Fixed answers for single actions, to bring about what the city itself never says. */
  replies = new Map<string, (ask: Ask) => Response | Promise<Response>>()
  now = () => Date.now()
  /** Times that are written down as "three days ago" count from here. */
  readonly founded = this.now()
  readonly areas: Area[]

  members: Member[]
  stores: Store[]
  /** All goods of all stores, also what merchants have taken off the shelf; orders still know it. */
  allGoods: Goods[]
  /** Parts of takeout menus that are switched off, as "1 面" for store 1. */
  closedSections = new Set<string>()
  orders: Order[] = []
  notices: Notice[]
  agents: Agent[] = foundAgents()
  /** The pictures that the operators lay over the home page, if any. */
  advert?: object

  private due: { time: number; happen: () => void }[] = []

  constructor(areas: Area[]) {
    super()
    this.areas = areas
    this.members = gathered(areas, 'members').map((row) => foundMember(row, this.founded))
    this.stores = gathered(areas, 'stores').map(foundStore)
    this.allGoods = foundGoods(gathered(areas, 'goods'), this.founded)
    this.notices = areas
      .flatMap(({ notices }) => notices?.(this.founded) ?? [])
      .sort((one, other) => one.ago - other.ago)
      .map(({ id, ago, title, content }) => ({
        id: String(id),
        title,
        content,
        createtime: dayText(this.founded - ago * day),
      }))
    for (const [ago, happen] of areas.flatMap(({ past = [] }) => past)) this.later(-ago * day, () => happen(this))
    this.catchUp()
  }

  /** Lets something happen by itself, so many ms from now. */
  later(ms: number, happen: () => void) {
    this.due.push({ time: this.now() + ms, happen })
  }

  /**
   * Lets everything happen whose time has come, each at its own time, and closes the orders that it has overtaken. The city
   * does so before it answers.
   */
  catchUp() {
    const { now } = this
    const next = () => this.due.filter(({ time }) => time <= now()).sort((one, other) => one.time - other.time)[0]
    for (let event = next(); event; event = next()) {
      const { time, happen } = event
      this.due.splice(this.due.indexOf(event), 1)
      this.now = () => time
      try {
        happen()
      } finally {
        this.now = now
      }
    }
    closeEnded(this)
  }

  /** The goods that buyers find. */
  get stock() {
    return this.allGoods.filter(
      ({ shelf, store, section }) => shelf === 'on' && !this.closedSections.has(`${store} ${section}`),
    )
  }

  member = (mid: Id) => byId(this.members, mid, '没有找到这位居民', 'mid')
  store = (id: Id) => byId(this.stores, id, '没有找到这家店')
  goods = (id: Id) => byId(this.allGoods, id, '商品不存在或已下架')
  /** As `goods`, for those who want to buy. */
  onSale = (id: Id) => byId(this.stock, id, '商品不存在或已下架')
  order = (id: Id) => byId(this.orders, id, '没有找到这个订单')
  notice = (id: Id) => byId(this.notices, id, '公告不存在或已删除')
}

/** What all areas bring of a kind, by its ids, which tell it apart. */
function gathered<K extends 'members' | 'stores' | 'goods'>(areas: Area[], kind: K) {
  type Row = NonNullable<Area[K]>[number]
  const idOf = (row: Row) => ('mid' in row ? row.mid : row.id)
  const rows = areas.flatMap((area) => (area[kind] ?? []) as Row[]).sort((one, other) => idOf(one) - idOf(other))
  const twice = rows.find((row, at) => at && idOf(row) === idOf(rows[at - 1]))
  if (twice) throw new Error(`Two ${kind} have the id ${idOf(twice)}`)
  return rows
}
