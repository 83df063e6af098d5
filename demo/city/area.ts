import type { Actions, Ask } from './actions.ts'
import type { City } from './city.ts'
import type { GoodsRow } from './goods.ts'
import type { MemberRow } from './members.ts'
import type { Past } from './past.ts'
import type { StoreRow } from './stores.ts'

/**
 * What an area adds to the city; the index.ts in its folder says it.
 *
 * Ids are written out. Those of an area begin where the list in areas.ts says, for members, stores, goods, orders and
 * everything else alike, so that nobody takes another's. Up to 9999 they belong to the city's first days.
 */
export interface Area extends SetUp {
  /** Its answers. Two answers to one action are refused. */
  actions: Actions[]
  members?: MemberRow[]
  stores?: StoreRow[]
  goods?: GoodsRow[]
  notices?: (now: number) => NoticeRow[]
  /** What has happened before the city is first looked at. */
  past?: Past[]
}

/** What the platform's operators have set up for an area, in its setup.ts. */
export interface SetUp {
  /** What its lists can be filtered by, by their type. */
  filters?: Filters
  menus?: Menus
  pages?: Pages
  subjects?: Subjects
}
export type Filters = Record<string, Record<string, unknown>>
export type Menus = Record<string, [text: string, link: string, icon: string][]>
export type Pages = Record<string, { title: string; music?: string; sections: (ask: Ask) => Section[] }>
/** What its pages are about, by their address: for cards that are shared, and for posters. */
export type Subjects = Record<string, (city: City, id: string) => Subject>
export interface Subject {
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
