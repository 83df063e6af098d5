import type { ActionContext } from './actions.ts'
import { type Agent, createAgents } from './agents.ts'
import type { Area } from './area.ts'
import { day, formatDate } from './calendar.ts'
import { createGoodsFromRows, type Goods } from './goods.ts'
import { createMemberFromRow, type Member } from './members.ts'
import { closeExpiredOrders, type Order } from './orders.ts'
import { getById, type Id } from './records.ts'
import { Settings } from './settings.ts'
import { createStoreFromRow, type Store } from './stores.ts'

export interface Notice {
  id: string
  title: string
  /** HTML. */
  content: string
  createtime: string
}

/**
 * The stand-in city. All areas share its members, stores, goods and orders.
 *
 *   city.members, city.stores, city.goodsOnSale …   lists to search
 *   city.store(3), city.goods('101') …              one record by id; shows an error to the user if it doesn't exist
 *   city.requireOnSale(101)                         the same for goods, but also fails if they are off the shelf
 *   placeOrder(), createFeeOrder(), pay()           all orders use these functions, which also update money and stock
 *   city.schedule(60_000, () => …)                  runs a function after a minute; tests skip the time with `app.pass`
 *
 * Prices are in yuan, times in ms. Actions convert them to the server's format.
 *
 * RECIPES.md shows how to add an area.
 */
export class City extends Settings {
  /** Responses that tests define for single actions. They replace the city's own responses. */
  replies = new Map<string, (context: ActionContext) => Response | Promise<Response>>()
  now = () => Date.now()
  /** Start time of the city. Relative times in its data, such as "three days ago", count from here. */
  readonly founded = this.now()
  readonly areas: Area[]

  members: Member[]
  stores: Store[]
  /** Includes goods that are off the shelf, because old orders refer to them. */
  allGoods: Goods[]
  /** Disabled sections of takeout menus: "1 面" is the section 面 of store 1. */
  closedSections = new Set<string>()
  orders: Order[] = []
  notices: Notice[]
  agents: Agent[] = createAgents()
  /** Advertisement that covers the home page. */
  advert?: object

  private due: { time: number; happen: () => void }[] = []

  constructor(areas: Area[]) {
    super()
    this.areas = areas
    this.members = gathered(areas, 'members').map((row) => createMemberFromRow(row, this.founded))
    this.stores = gathered(areas, 'stores').map(createStoreFromRow)
    this.allGoods = createGoodsFromRows(gathered(areas, 'goods'), this.founded)
    this.notices = areas
      .flatMap(({ notices }) => notices?.(this.founded) ?? [])
      .sort((one, other) => one.ago - other.ago)
      .map(({ id, ago, title, content }) => ({
        id: String(id),
        title,
        content,
        createtime: formatDate(this.founded - ago * day),
      }))
    for (const [ago, happen] of areas.flatMap(({ past = [] }) => past)) this.schedule(-ago * day, () => happen(this))
    this.runDueEvents()
  }

  schedule(ms: number, happen: () => void) {
    this.due.push({ time: this.now() + ms, happen })
  }

  /**
   * Runs all events that are due, each with the clock set to its own time. Then closes expired orders. Every request
   * calls this first.
   */
  runDueEvents() {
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
    closeExpiredOrders(this)
  }

  get goodsOnSale() {
    return this.allGoods.filter(
      ({ shelf, store, section }) => shelf === 'on' && !this.closedSections.has(`${store} ${section}`),
    )
  }

  member = (mid: Id) => getById(this.members, mid, '没有找到这位居民', 'mid')
  store = (id: Id) => getById(this.stores, id, '没有找到这家店')
  goods = (id: Id) => getById(this.allGoods, id, '商品不存在或已下架')
  /** Like `goods`, but refuses goods that are off the shelf. */
  requireOnSale = (id: Id) => getById(this.goodsOnSale, id, '商品不存在或已下架')
  order = (id: Id) => getById(this.orders, id, '没有找到这个订单')
  notice = (id: Id) => getById(this.notices, id, '公告不存在或已删除')
}

/** Collects the records of all areas, sorted by id. Throws if two records have the same id. */
function gathered<K extends 'members' | 'stores' | 'goods'>(areas: Area[], kind: K) {
  type Row = NonNullable<Area[K]>[number]
  const idOf = (row: Row) => ('mid' in row ? row.mid : row.id)
  const rows = areas.flatMap((area) => (area[kind] ?? []) as Row[]).sort((one, other) => idOf(one) - idOf(other))
  const twice = rows.find((row, at) => at && idOf(row) === idOf(rows[at - 1]))
  if (twice) throw new Error(`Two ${kind} have the id ${idOf(twice)}`)
  return rows
}
