import account from './account/index.ts'
import activities from './activities/index.ts'
import chat from './chat/index.ts'
import type { Actions, Ask } from './city/actions.ts'
import type { City } from './city/city.ts'
import type { GoodsRow } from './city/goods.ts'
import type { MemberRow } from './city/members.ts'
import type { Past } from './city/past.ts'
import type { StoreRow } from './city/stores.ts'
import company from './company/index.ts'
import dating from './dating/index.ts'
import dealer from './dealer/index.ts'
import directory from './directory/index.ts'
import goods from './goods/index.ts'
import home from './home/index.ts'
import type { Section } from './home/sections.ts'
import homemaking from './homemaking/index.ts'
import hotel from './hotel/index.ts'
import houses from './houses/index.ts'
import info from './info/index.ts'
import jobs from './jobs/index.ts'
import merchant from './merchant/index.ts'
import orders from './orders/index.ts'
import places from './places/index.ts'
import platform from './platform/index.ts'
import posts from './posts/index.ts'
import stores from './stores/index.ts'
import takeout from './takeout/index.ts'
import wallet from './wallet/index.ts'

/**
 * What an area adds to the city; the index.ts in its folder says it.
 *
 * Ids are written out. Those of an area begin where the list below says, for members, stores, goods, orders and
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

/** Every area, with its first id. */
export const areas: Area[] = [
  account, // 10001
  activities, // 11001
  company, // 12001
  dating, // 13001
  dealer, // 14001
  directory, // 15001
  goods, // 16001
  home, // 17001
  homemaking, // 18001
  hotel, // 19001
  houses, // 20001
  info, // 21001
  jobs, // 22001
  merchant, // 23001
  orders, // 24001
  places, // 25001
  platform, // 26001
  posts, // 27001
  stores, // 28001
  takeout, // 29001
  wallet, // 30001
  chat, // 31001
]
