import type { ActionContext, Actions } from './actions.ts'
import type { City } from './city.ts'
import type { GoodsRow } from './goods.ts'
import type { MemberRow } from './members.ts'
import type { PastEvent } from './past.ts'
import type { StoreRow } from './stores.ts'

/**
 * What an area adds to the city; the index.ts in its folder says it.
 *
 * Ids are written out. Those of an area begin where the list in districts.ts says, for members, stores, goods, orders and
 * everything else alike, so that nobody takes another's. Up to 9999 they belong to the city's first days.
 */
export interface Area extends OperatorSetup {
  /** Its answers. Two answers to one action are refused. */
  actions: Actions[]
  members?: MemberRow[]
  stores?: StoreRow[]
  goods?: GoodsRow[]
  notices?: (now: number) => NoticeRow[]
  /** What has happened before the city is first looked at. */
  past?: PastEvent[]
}

/** What the platform's operators have set up for an area, in its setup.ts. */
export interface OperatorSetup {
  /** What its lists can be filtered by, by their type. */
  filters?: Filters
  menus?: Menus
  pages?: Pages
  shareCards?: ShareCards
}
export type Filters = Record<string, Record<string, unknown>>
export type Menus = Record<string, [text: string, link: string, icon: string][]>
export type Pages = Record<string, { title: string; music?: string; sections: (context: ActionContext) => Section[] }>
/** What its pages are about, by their address: for cards that are shared, and for posters. */
export type ShareCards = Record<string, (city: City, id: string) => ShareCard>
export interface ShareCard {
  title: string
  desc: string
  /** The address of its picture. */
  img: string
  price?: number
}

export interface NoticeRow {
  id: number
  /** Days. */
  ago: number
  title: string
  /** HTML. */
  content: string
}

/** A section of an operator's page, as the app draws it. */
export interface Section {
  id: string
  params?: object
  style?: object
  data?: object
  /** Rows of the grid that a "magic_cube" uses. */
  height?: number
}
