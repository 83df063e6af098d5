import { navigationTo } from '@/app/links'
import { type Id, same } from '@/app/values'

export const housePages = 'pages/subPages2/houseproperty'

/** The kinds of listing: what the server calls them, the action that lists them, their pages, and the form that makes them. */
export const houseKinds = [
  {
    type: '1',
    title: '新房',
    action: '&p=house&do=newHouseList',
    list: `${housePages}/anewhouse/anewhouse`,
    details: `${housePages}/realestatedetails/realestatedetails`,
    form: `${housePages}/newhouserele/newhouserele`,
  },
  {
    type: '2',
    title: '二手房',
    action: '&p=house&do=oldHouseList',
    list: `${housePages}/secondhandhouse/secondhandhouse`,
    details: `${housePages}/secondhanddetails/secondhanddetails`,
    form: `${housePages}/secondaryrelease/secondaryrelease`,
  },
  {
    type: '3',
    title: '租房',
    action: '&p=house&do=rentingList',
    list: `${housePages}/rentahouse/rentahouse`,
    details: `${housePages}/rentaldetailspage/rentaldetailspage`,
    form: `${housePages}/releaserental/releaserental`,
  },
] as const

export type HouseKind = (typeof houseKinds)[number]

/** Whatever the server calls neither a project nor a home for sale is to let. */
export const kindOf = (type?: Id) => houseKinds.find((kind) => same(kind.type, type)) ?? houseKinds[2]

export const toHouse = (type: Id, house_id: Id) =>
  navigationTo({ url: kindOf(type).details, query: { house_id, type } })
export const toCommunity = (id: Id) =>
  navigationTo({ url: `${housePages}/residentialdetails/residentialdetails`, query: { id } })
/** Lists of advisers name their kind as well. */
export const toAdviser = (adviser_id: Id, advtype?: 4) =>
  navigationTo({ url: `${housePages}/consultantdetails/consultantdetails`, query: { adviser_id, advtype } })
