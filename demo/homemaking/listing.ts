/*
 * Finds providers, services and demands by search text, class, region and sort order, and shapes
 * them into rows for lists. `providers` first joins stores and active members into one kind of
 * record with services, classes, stars and sales, which `searchProviders` then filters, sorts and
 * hands to `providerListing`. Services and demands have their own search and row functions, where
 * `own` adds state and reason for the owner. `homeServicesSection` reuses these searches to fill
 * one mixed block of a page.
 */
import { getAttestation } from '../account/attestation.ts'
import type { ActionContext } from '../city/actions.ts'
import type { Section } from '../city/area.ts'
import { formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { roundToCents } from '../city/money.ts'
import { cityCentre, distance, formatDistance, isInRegion, type Place, parsePlace } from '../city/places.ts'
import { getReviews } from '../orders/reviews.ts'
import { getCategoryName, getCategoryNames, isInCategory } from './categories.ts'
import { type Demand, demandStates, demands } from './demands.ts'
import { providerEntries } from './providerEntries.ts'
import { countSold, getAvailableServices, type Service } from './services.ts'

/**
 * Numbers for services only: 3 means `gone` here but `unpaid` among the demand states, which are
 * strings besides.
 */
const serviceStates = { on: 1, off: 0, checking: 5, refused: 6, gone: 3 }

/**
 * The type decides, not the price: 1 with 100 and 车 gives 预约金¥100/车, another non-zero type leaves
 * out the prefix, and none gives 面议.
 */
const priceText = ({ pricetype, price, unit }: Service) =>
  pricetype ? `${pricetype === 1 ? '预约金' : ''}¥${price}/${unit}` : '面议'

/** `own`: the list is for the service's owner, who also sees its state. */
export const toServiceListItem = (city: City, service: Service, own = false) => ({
  id: service.id,
  pid: service.id,
  objid: service.store ?? service.entry,
  logo: service.thumb,
  title: service.title,
  catearray: getCategoryNames(service.cates),
  price: priceText(service),
  salenum: countSold(city, service),
  ...(own && { status: serviceStates[service.state], reason: service.reason }),
})

/** Returns the stores that offer home services, and the members who offer them without a store. */
function providers(city: City) {
  const offered = getAvailableServices(city)
  const owners = [
    ...city.stores.map((store) => ({ store, entry: undefined, person: store, region: [store.areaid] })),
    ...providerEntries(city)
      .filter(({ state }) => state === 'active')
      .map((entry) => ({ store: undefined, entry, person: entry, region: entry.region })),
  ]
  // The filter comes after this step because it needs the services found here. It drops stores
  // that offer nothing, while active members stay even without a service.
  return owners
    .map((owner) => {
      const own = offered.filter((one) => (owner.store ? one.store === owner.store.id : one.entry === owner.entry.id))
      const reviews = getReviews(city, owner.store ? { store: owner.store.id } : { worker: owner.entry.mid })
      // Without reviews the sum is divided by 1, which gives 0 stars instead of NaN. Ratings of 5,
      // 4 and 4 give 4.33.
      const stars = roundToCents(reviews.reduce((sum, one) => sum + one.stars, 0) / (reviews.length || 1))
      // Classes of the services come first, then those of the entry, without repeats: [62] and
      // [52] with an entry of [62, 61, 52] give 62, 52, 61.
      const cates = [...new Set([...own.flatMap((one) => one.cates), ...(owner.entry?.cates ?? [])])]
      return { ...owner, services: own, cates, stars, sold: own.reduce((sum, one) => sum + countSold(city, one), 0) }
    })
    .filter(({ entry, services }) => entry || services.length)
}
type Provider = ReturnType<typeof providers>[number]

/**
 * `mid` is empty for a store, and `homeServicesSection` tells stores from members by that. `here`
 * stays undefined if the caller sent no usable place, although sorting then starts from the city
 * centre.
 */
function providerListing(city: City, { store, entry, person, cates, services }: Provider, here?: Place) {
  const { attestation, bondflag } = store
    ? { attestation: store.attested ? 2 : 0, bondflag: store.deposit }
    : getAttestation(city, entry!.mid)
  return {
    id: person.id,
    mid: entry?.mid ?? '',
    logo: store?.logo ?? entry!.thumb,
    name: person.name,
    is_authentication: attestation === 2 ? 1 : 0,
    is_bond: bondflag ? 1 : 0,
    label: getCategoryNames(cates),
    address: person.address,
    distances: formatDistance(here, person),
    service: services.slice(0, 3).map((service) => {
      const { id, thumb, title, pricetype, price, unit } = service
      return { id, thumb, title, pricetype, price, unit, price_text: '面议', salenum: countSold(city, service) }
    }),
  }
}

/** Sort functions by filter option. 1: nearest, 2: most orders, 3: best rating, 4: newest. */
const orders: Record<string, (here: Place) => (one: Provider, other: Provider) => number> = {
  1: (here) => (one, other) => distance(here, one.person) - distance(here, other.person),
  2: () => (one, other) => other.sold - one.sold,
  3: () => (one, other) => other.stars - one.stars,
  4: () => (one, other) => other.person.id - one.person.id,
}

/**
 * Narrower than the whole context, so that `homeServicesSection` can search with fields of its own
 * making.
 */
type Wish = Pick<ActionContext, 'city' | 'fields'>

export function searchProviders({ city, fields }: Wish) {
  // An empty `typeid` gives way to `cate_id` below, and an unknown `sort` to nearest first. The
  // empty default for `search` is contained in every text, so it filters nothing out.
  const { search = '', typeid, cate_id, city_id, sort = '1' } = fields
  const here = parsePlace(fields)
  return providers(city)
    .filter(({ cates }) => isInCategory(cates, typeid || cate_id))
    .filter(({ region }) => region.some((id) => isInRegion(id, city_id)))
    .filter(({ person, services, cates }) =>
      [person.name, ...services.map(({ title }) => title), ...getCategoryNames(cates)].some((text) =>
        text.includes(search),
      ),
    )
    .sort((orders[sort] ?? orders[1])(here ?? cityCentre))
    .map((one) => providerListing(city, one, here))
}

export const searchServices = ({ city, fields: { search = '', cate_id } }: Wish) =>
  getAvailableServices(city)
    .filter(
      ({ title, cates }) =>
        isInCategory(cates, cate_id) && [title, ...getCategoryNames(cates)].some((text) => text.includes(search)),
    )
    .map((one) => toServiceListItem(city, one))

/** `own`: the list is for the demand's owner, who also sees its state. */
export function toDemandListItem(city: City, demand: Demand, own = false) {
  const { id, mid, cate, visitingtime, address, lat, lng, mobile, detail, thumbs, state, reason, top } = demand
  const { nickname, avatar } = city.member(mid)
  return {
    id,
    mid,
    nickname,
    avatar,
    typename: getCategoryName(cate),
    topflag: top > city.now() ? 1 : 0,
    visitingtime: formatDateTime(visitingtime * 1000),
    address,
    lat,
    lng,
    hideprivate: 0,
    mobile,
    detail,
    thumbs,
    ...(own && { status: demandStates[state], reason }),
  }
}

export function searchDemands({ city, fields }: Wish) {
  const { search = '', typeid, cate_id, city_id, sort = '1' } = fields
  const here = parsePlace(fields) ?? cityCentre
  // Read once, so that a pin can't run out between two comparisons of the same sort.
  const now = city.now()
  return demands(city)
    .filter(({ state, cate }) => state === 'on' && isInCategory([cate], typeid || cate_id))
    .filter(({ areaid }) => isInRegion(areaid, city_id))
    .filter(({ detail, cate }) => [detail, getCategoryName(cate)].some((text) => text.includes(search)))
    .sort((one, other) => {
      // Gives 1 if only the other is pinned, -1 if only this one is, and 0 if they are alike; then
      // distance or publishing time decides. Refreshing a demand thus lifts it only among those
      // with the same pinning.
      const pinned = Number(other.top > now) - Number(one.top > now)
      return pinned || (sort === '2' ? distance(here, one) - distance(here, other) : other.time - one.time)
    })
    .map((one) => toDemandListItem(city, one))
}

/** A section of an operator's page with providers, services and demands. */
export function homeServicesSection(context: ActionContext, id = 'house_keep'): Section {
  const { city } = context
  // Only the place is passed on, so a search text or class in the page's own request doesn't
  // narrow this section.
  const wish = { city, fields: { lat: context.fields.lat, lng: context.fields.lng } }
  // The kind is written after the row's own fields, so it wins over a field of the same name.
  const withKind = (service_type: number, rows: { thumb: string; row: object }[]) =>
    rows.map(({ thumb, row }) => ({ ...row, service_type, long_logo: thumb }))
  // Providers without a service to show, or whose first one has no picture, appear with their
  // logo.
  const people = searchProviders(wish).map((row) => ({ row, thumb: row.service[0]?.thumb ?? row.logo }))
  const data = [
    ...withKind(1, people.filter(({ row }) => !row.mid).slice(0, 3)),
    ...withKind(2, people.filter(({ row }) => row.mid).slice(0, 2)),
    ...withKind(
      3,
      searchDemands(wish)
        .slice(0, 2)
        .map((row) => ({
          row: { ...row, name: row.typename, label: [row.visitingtime.slice(5)] },
          thumb: row.thumbs[0],
        })),
    ),
    ...withKind(
      4,
      getAvailableServices(city)
        .slice(0, 2)
        .map((one) => ({
          row: { ...toServiceListItem(city, one), name: one.title, price: one.price },
          thumb: one.thumb,
        })),
    ),
  ]
  return {
    id,
    params: { show_title: '1', show_more: '1', title: '附近的师傅' },
    style: { bgColor: '#f7f7f7', padding: 12 },
    data,
  }
}
