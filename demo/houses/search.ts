/*
 * Answers the searches for homes, communities and advisers, and supplies map markers and counts
 * for the start pages. The list actions take the city's records and narrow them by visits,
 * favourites or region, then by the remaining filters. `houseList` builds one action per listing
 * kind and leaves the filters to `fits` and the sorting to `orders`. Favourites, visits and own
 * listings need a signed-in member, while plain searches don't.
 */
import { type ActionContext, type Actions, requireMember } from '../city/actions.ts'
import { getFavouriteIds } from '../city/favourites.ts'
import { isInRegion } from '../city/places.ts'
import { paginate } from '../city/records.ts'
import { advisers, communities, getFlatTypes, type Listing, type ListingKind, listings } from './data.ts'
import { buildingTypes } from './labels.ts'
import { getFloorSpace, getTotalPrice, toAdviserListItem, toCommunityListItem, toHouseListItem } from './listItems.ts'
import { getOwnListings } from './publishing.ts'
import { getVisitHistory } from './visits.ts'

/** Returns the region id of the selected city. */
const cityOf = ({ city, fields: { aid } }: ActionContext) =>
  (city.agents.find((one) => one.aid === aid) ?? city.agents[0]).areaid

/** Some cities have no districts, so the city's id is the fallback. */
const areaOf = ({ form }: Listing) => form.current_area || form.current_city

/** Counts the homes on offer in the selected city. */
export const countHomes = (context: ActionContext, kind: ListingKind) =>
  listings(context.city).filter(
    (home) => home.kind === kind && home.state === 'on' && isInRegion(areaOf(home), cityOf(context)),
  ).length

/** Returns the smallest region in the request, or the selected city if there is none. */
const regionOf = (context: ActionContext) => {
  // Empty texts count as absent, so a cleared district falls back to its city, and a cleared city
  // to its province.
  const { current_province, current_city, current_area } = context.fields
  return current_area || current_city || current_province || cityOf(context)
}

/** Converts a price limit to yuan. Except for rents, limits below 10,000 are in 万 (10,000 yuan). */
const yuan = (kind: ListingKind, bound: string) => Number(bound) * (kind !== 3 && Number(bound) < 10_000 ? 10_000 : 1)
/** Floor space filters in m², with their lower and upper limits. */
const bands: Record<string, number> = { 20: 50, 50: 70, 70: 90, 90: 100 }

/**
 * Comparators by the requested order number; any other number keeps the stored order. Number 5
 * sorts by price per m²: 900,000 yuan for 90 m² (10,000) comes before 1,200,000 yuan for 100 m²
 * (12,000).
 */
const orders: Record<string, (one: Listing, other: Listing) => number> = {
  2: (one, other) => other.since - one.since,
  3: (one, other) => getTotalPrice(one) - getTotalPrice(other),
  4: (one, other) => getTotalPrice(other) - getTotalPrice(one),
  5: (one, other) => getTotalPrice(one) / getFloorSpace(one) - getTotalPrice(other) / getFloorSpace(other),
  6: (one, other) => getFloorSpace(other) - getFloorSpace(one),
}

/**
 * Tells whether a home passes all the filters. An empty or absent filter lets everything through.
 * The fields left in `fields` after destructuring are compared with the form's field of the same
 * name.
 */
function fits(
  home: Listing,
  { title, min_price, max_price, architecture_size, model_room, ...fields }: ActionContext['fields'],
) {
  const { form, kind } = home
  const price = getTotalPrice(home)
  // A home's own size and those of its flat types are tested together, so one match is enough.
  // With `architecture_size` '50', sizes from 50 to 70 pass, both ends included. A value that
  // `bands` lacks matches nothing, as comparing with undefined is false.
  const sizes = [getFloorSpace(home), ...getFlatTypes(home).map((model) => Number(model.architecture_size))]
  // Capped at 5, so the filter value 5 finds homes with five rooms or more: a flat with 7 rooms
  // counts as 5. Without flat types, no room filter can match.
  const rooms = getFlatTypes(home).map(({ room }) => Math.min(Number(room), 5))
  // An upper price limit also demands a price above 0, so that homes without a price don't pass as
  // cheap. For a sale, the limit '80' means 800,000 yuan; for a rent, '3000' stays 3,000.
  return (
    (!title || `${form.title}${form.apartment_name}${form.address}`.includes(title)) &&
    (!min_price || price >= yuan(kind, min_price)) &&
    (!max_price || (price > 0 && price <= yuan(kind, max_price))) &&
    (!architecture_size ||
      sizes.some((size) => size >= Number(architecture_size) && size <= bands[architecture_size])) &&
    (!model_room || rooms.includes(Number(model_room))) &&
    ['orientation', 'elevator', 'type', 'apartment_id'].every((name) => !fields[name] || fields[name] === form[name])
  )
}

/**
 * Returns the action for a listing type. Favourites and the homes of a community aren't limited to the selected region.
 */
const houseList = (kind: ListingKind) => (context: ActionContext) => {
  const { city, fields } = context
  const ofKind = listings(city).filter((home) => home.kind === kind)
  // This and the history come before the `on` filter, so both receive listings in every state.
  if (fields.is_mine === '1') return getOwnListings(context, ofKind)
  if (fields.is_history === '1') {
    const { rows, pages } = paginate(getVisitHistory(context, ofKind), fields.page)
    return {
      list: rows.map(({ record, create_time }) => ({ ...toHouseListItem(city, record), create_time })),
      total: pages,
    }
  }
  const onOffer = ofKind.filter((home) => home.state === 'on')
  // Either false or a list of ids. `requireMember` runs only when favourites are asked for, so
  // that others can search without signing in.
  const kept = fields.is_collect === '1' && getFavouriteIds(city, requireMember(context), 'house')
  // Favourites follow the order of their ids, and those that are no longer on offer or are of
  // another kind drop out. For other searches, `filter` makes a new array, so `sort` leaves the
  // city's own listings in their order.
  const found = kept
    ? kept.flatMap((id) => onOffer.filter((home) => home.id === id))
    : onOffer
        .filter((home) => fields.apartment_id || isInRegion(areaOf(home), regionOf(context)))
        .filter((home) => fits(home, fields))
        .sort(orders[fields.order_type ?? fields.sort] ?? (() => 0))
  // Despite its name, `page_index` is passed as the page size, with 10 if it is absent or 0.
  const { rows, pages } = paginate(found, fields.page, Number(fields.page_index) || 10)
  return { list: rows.map((home) => toHouseListItem(city, home)), total: pages }
}

/**
 * A `max` of 0 stands for no upper limit: `apartmentList` turns it into infinity.
 */
const prices = [
  { min: 0, max: 3000 },
  { min: 3000, max: 15_000 },
  { min: 15_000, max: 20_000 },
  { min: 20_000, max: 30_000 },
  { min: 30_000, max: 0 },
]

/** Returns a marker for each home in the visible part of the map. */
function homesOnMap({ city, fields }: ActionContext) {
  // Each field is a pair such as "30.1,30.4", lower bound first. An absent field becomes '' and
  // splits into one part, which leaves `north` undefined.
  const [[south, north], [west, east]] = [fields.latitude, fields.longitude].map((pair = '') =>
    pair.split(',').map(Number),
  )
  // Without a northern bound there is no visible area to test, so every home counts as in sight.
  const inSight = ({ form: { lat, lng } }: Listing) =>
    !north || (Number(lat) >= south && Number(lat) <= north && Number(lng) >= west && Number(lng) <= east)
  return listings(city)
    .filter((home) => home.state === 'on' && inSight(home))
    .map((home, at) => {
      // The label depends on the kind: a price of 200 with 3 rooms gives "200万 3室", and a missing
      // room number counts as 1. Projects, and homes without a price or rent, show their title.
      // The marker's `id` is just its position from 1; `num` carries the listing's id.
      const { id, kind, form } = home
      const said = {
        1: '',
        2: form.price && `${form.price}万 ${form.room || 1}室`,
        3: form.rent && `${form.rent}元/月`,
      }[kind]
      return {
        id: at + 1,
        latitude: form.lat,
        longitude: form.lng,
        type: String(kind),
        num: id,
        callout: {
          content: said || form.title,
          bgColor: ['#cc3522', '#2f6fc0', '#1f9d61'][kind - 1],
          color: '#ffffff',
        },
      }
    })
}

export default {
  house: {
    newHouseList: houseList(1),
    oldHouseList: houseList(2),
    rentingList: houseList(3),
    map: homesOnMap,

    apaScreen: () => ({ constructions: buildingTypes, price: prices }),

    apartmentList(context) {
      const { city, fields } = context
      const { name = '', min, max, constructions: construction, areaid } = fields
      const kept = fields.is_collect === '1' && getFavouriteIds(city, requireMember(context), 'community')
      // Favourites replace only the region test; name, price and construction still apply to them.
      // Both price limits are inclusive, so a community at exactly 15,000 fits two of the ranges
      // in `prices`.
      const found = communities(city).filter(
        (one) =>
          (kept ? kept.includes(one.id) : isInRegion(one.areaid, areaid || cityOf(context))) &&
          one.name.includes(name) &&
          one.price >= Number(min || 0) &&
          one.price <= (Number(max) || Number.POSITIVE_INFINITY) &&
          (!construction || String(one.construction) === construction),
      )
      const { rows, pages } = paginate(found, fields.page)
      return { list: rows.map(toCommunityListItem), total: pages }
    },

    adviserList(context) {
      const { city, fields } = context
      if (fields.is_history === '1') {
        // Visits store homes and advisers in the same `house` field, so the list passed here is
        // what limits the history to advisers.
        const seen = getVisitHistory(context, advisers(city))
        return {
          list: seen.map(({ record, create_time }) => ({ ...toAdviserListItem(record), create_time })),
          total: 1,
        }
      }
      const kept = fields.is_collect === '1' && getFavouriteIds(city, requireMember(context), 'adviser')
      const found = advisers(city).filter(
        (one) =>
          (kept ? kept.includes(one.id) : isInRegion(one.areaid, regionOf(context))) &&
          one.name.includes(fields.name ?? ''),
      )
      // All advisers found are returned at once, hence the fixed total of one page.
      return { list: found.map(toAdviserListItem), total: 1 }
    },

    // Takes the first three advisers of the selected city in stored order, or fewer if the city
    // has fewer.
    homePage: (context) => ({
      advisers: advisers(context.city)
        .filter(({ areaid }) => isInRegion(areaid, cityOf(context)))
        .slice(0, 3)
        .map(({ id, portrait, name, store }) => ({
          id,
          avatar: portrait,
          nickname: name,
          corporate_name: context.city.store(store).name,
        })),
    }),
  },
} satisfies Actions
