import type { Fields } from '@/platform/http'

/** A tab that an operator has set up. The fields depend on the section. */
export interface Tab {
  nickname?: string
  name?: string
  title?: string
  /** The server action for the list, without the "&" at its beginning. */
  request_link?: string
  /** The type of the rows, a key of `listKinds`. */
  type?: string
  status?: number | string
  orders?: number | string
  order?: number | string
  gneder?: number | string
}

interface TabbedSection {
  label: 'nickname' | 'name' | 'title'
  /** The server action for all tabs. Default: the `request_link` of each tab. */
  link?: string
  /** Returns the type of the rows, a key of `listKinds`. `params` belong to the section. */
  kind: (tab: Tab, params: { goods_type?: string }) => string | undefined
  fields: (tab: Tab, category?: number | string) => Fields
}

/** List types by server action. Customers only see home services with `status` 1. */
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

/** By the `id` of the section. */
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
