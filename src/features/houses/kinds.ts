/*
 * Ties each listing type to its server action and pages, and opens the details of homes,
 * communities and advisers with `navigationTo`. `openHouse` finds its page through `houseKindOf`,
 * so a new type needs a row in `houseKinds` before it can have a page of its own.
 */
import { navigationTo } from '@/app/links'
import { isOneOf, type Value } from '@/app/values'

export const housePagesPath = 'pages/subPages2/houseproperty'

/** Listing types. `type` is the server's code, and `form` is the page for publishing. */
export const houseKinds = [
  {
    type: '1',
    title: '新房',
    action: '&p=house&do=newHouseList',
    list: `${housePagesPath}/anewhouse/anewhouse`,
    details: `${housePagesPath}/realestatedetails/realestatedetails`,
    form: `${housePagesPath}/newhouserele/newhouserele`,
  },
  {
    type: '2',
    title: '二手房',
    action: '&p=house&do=oldHouseList',
    list: `${housePagesPath}/secondhandhouse/secondhandhouse`,
    details: `${housePagesPath}/secondhanddetails/secondhanddetails`,
    form: `${housePagesPath}/secondaryrelease/secondaryrelease`,
  },
  {
    type: '3',
    title: '租房',
    action: '&p=house&do=rentingList',
    list: `${housePagesPath}/rentahouse/rentahouse`,
    details: `${housePagesPath}/rentaldetailspage/rentaldetailspage`,
    form: `${housePagesPath}/releaserental/releaserental`,
  },
] as const

/**
 * `as const` keeps the literal texts, so this is a union of the rows and grows with the array.
 */
export type HouseKind = (typeof houseKinds)[number]

/** Any unknown type counts as a home to let. */
export const houseKindOf = (type?: Value) => houseKinds.find((kind) => isOneOf(kind.type, type)) ?? houseKinds[2]

/**
 * The query keeps the given type even if the fallback chose the page: type 9 opens the page for
 * homes to let with `type=9`.
 */
export const openHouse = (type: Value, house_id: Value) =>
  navigationTo({ url: houseKindOf(type).details, query: { house_id, type } })
export const openCommunity = (id: Value) =>
  navigationTo({ url: `${housePagesPath}/residentialdetails/residentialdetails`, query: { id } })
/** Platform rule: only links in `AdviserRow` contain `advtype` (4: adviser). */
export const openAdviser = (adviser_id: Value, advtype?: 4) =>
  navigationTo({ url: `${housePagesPath}/consultantdetails/consultantdetails`, query: { adviser_id, advtype } })
