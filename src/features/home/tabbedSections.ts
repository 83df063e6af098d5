import type { Fields } from '@/platform/http'

/** A tab of a list, as an operator has set it up. Which fields it has depends on its section. */
export interface Tab {
  nickname?: string
  name?: string
  title?: string
  /** The action that gives the list, without its "&". */
  request_link?: string
  /** The kind of its rows. */
  type?: string
  status?: number | string
  orders?: number | string
  order?: number | string
  gneder?: number | string
}

interface TabbedSection {
  label: 'nickname' | 'name' | 'title'
  /** The action of all tabs, where they don't name their own. */
  link?: string
  /** What draws the rows: a line of `listKinds`. `params` are the section's. */
  kind: (tab: Tab, params: { goods_type?: string }) => string | undefined
  /** What is asked for; `narrower` is the chosen class, if any. */
  fields: (tab: Tab, narrower?: number | string) => Fields
}

/** Lists that are told by their action. Those of home services only have what is open to customers. */
const listsByAction: Record<string, { kind: string; status?: 1 } | undefined> = {
  'p=housekeep&do=getNewStorelist': { kind: 'housekeep', status: 1 },
  'p=housekeep&do=getStorelist': { kind: 'housekeep', status: 1 },
  'p=housekeep&do=getArtificerlist': { kind: 'housekeep', status: 1 },
  'p=housekeep&do=getDemandlist': { kind: 'housekeep2' },
  'p=housekeep&do=getServicelist': { kind: 'housekeep3', status: 1 },
  'p=pocket&do=infoList': { kind: 'pocket' },
  'p=house&do=newHouseList': { kind: 'house' },
  'p=house&do=oldHouseList': { kind: 'house2' },
  'p=house&do=rentingList': { kind: 'house3' },
}

/** What tells the sections with tabs apart, by their id. */
export const tabbedSections: Record<string, TabbedSection> = {
  options: {
    label: 'nickname',
    kind: ({ type }) => type,
    fields: ({ type }, id) => (type === 'pocket' ? { homeflag: 1, id } : {}),
  },
  options2: {
    label: 'name',
    kind: ({ request_link = '' }, { goods_type }) => listsByAction[request_link]?.kind ?? goods_type,
    fields: ({ request_link = '', status = '', orders: sort = '', gneder = '0' }, cate_id) => ({
      status: listsByAction[request_link]?.status ?? status,
      sort,
      cate_id: cate_id ?? (request_link === 'p=rush&do=homeList' ? '0' : undefined),
      gneder: request_link === 'p=dating&do=homeList' ? gneder : undefined,
    }),
  },
  options3: {
    label: 'title',
    link: 'p=store&do=homeList',
    kind: () => 'storeInFull',
    fields: ({ order }) => ({ order }),
  },
}
