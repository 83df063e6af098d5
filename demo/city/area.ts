import type { ActionContext, Actions } from './actions.ts'
import type { City } from './city.ts'
import type { GoodsRow } from './goods.ts'
import type { MemberRow } from './members.ts'
import type { PastEvent } from './past.ts'
import type { StoreRow } from './stores.ts'

/**
 * What an area adds to the stand-in city. The index.ts in the area's folder exports it.
 *
 * Ids are written by hand. Each area has its own range of ids, for records of every type: `areas` in ../areas.ts shows
 * where it starts. Ids up to 9999 belong to the oldest records.
 */
export interface Area extends OperatorSetup {
  /** Two areas can't define the same action. */
  actions: Actions[]
  members?: MemberRow[]
  stores?: StoreRow[]
  goods?: GoodsRow[]
  notices?: (now: number) => NoticeRow[]
  /** Events before the city starts, such as old orders. */
  past?: PastEvent[]
}

/** Menus, pages and filters that the operators configured for an area. The area's setup.ts defines them. */
export interface OperatorSetup {
  /** Filters by type of list. */
  filters?: Filters
  menus?: Menus
  pages?: Pages
  shareCards?: ShareCards
}
export type Filters = Record<string, Record<string, unknown>>
/** Bottom menus by page type: the `type` in the page's address. Each item has a label, a page and an icon. */
export type Menus = Record<string, [text: string, link: string, icon: string][]>
/** Pages that operators have designed, by page type. */
export type Pages = Record<string, { title: string; music?: string; sections: (context: ActionContext) => Section[] }>
/** Title, text and picture of a page when it is shared, by page address. */
export type ShareCards = Record<string, (city: City, id: string) => ShareCard>
export interface ShareCard {
  title: string
  desc: string
  img: string
  price?: number
}

export interface NoticeRow {
  id: number
  /** Days since publication. */
  ago: number
  title: string
  /** HTML. */
  content: string
}

/** A section of an operator's page, in the server's format. */
export interface Section {
  id: string
  params?: object
  style?: object
  data?: object
  /** Number of grid rows, for a "magic_cube" section. */
  height?: number
}
