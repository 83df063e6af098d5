import type { City } from '../city/city.ts'
import { splitList } from '../city/parseFields.ts'
import { getCityId, getRegionName } from '../city/regions.ts'
import type { Community } from './communities.ts'
import type { Listing } from './data.ts'
import type { Adviser } from './firstAdvisers.ts'
import { findLabels } from './labels.ts'

const labelFields = { 1: 'new_ids', 2: 'old_ids', 3: 'renting_ids' } as const
export const getListingLabels = ({ kind, form }: Listing) => findLabels(form[labelFields[kind]])

/** Empty fields are sent as null. */
const amount = (text?: string) => text || null

/** Returns 2 (available) or 3 (let) for a home to let, and 1 (on sale) or 2 (not yet on sale) for other listings. */
export function getListingStatus({ kind, form, rented }: Listing, now: number) {
  if (kind === 3) return rented ? '3' : '2'
  return Number(form.start_time ?? 0) * 1000 > now ? '2' : '1'
}

export function toHouseListItem(city: City, home: Listing) {
  const { id, kind, store, form } = home
  const { title, cover_image, address, house_type, room, office, wei, elevator, type, deposit, pay } = form
  const common = {
    id,
    title,
    cover_image,
    label_list: getListingLabels(home).map(({ title }) => title),
    architecture_size: amount(form.architecture_size),
  }
  if (kind === 1) {
    const average_price = amount(form.average_price)
    return { ...common, status: getListingStatus(home, city.now()), house_type, address, average_price }
  }
  const inside = { ...common, room, office, wei, releasetype: store ? 2 : 1 }
  if (kind === 2) return { ...inside, elevator, price: form.price }
  return { ...inside, type, deposit, pay, rent: form.rent }
}

export const toCommunityListItem = ({ id, pictures, name, address, built, labels, price }: Community) => ({
  id,
  cover_image: pictures[0] ?? '',
  name,
  address,
  construction_time: built || '',
  label_list: labels,
  averageprice: price,
})

export const toAdviserListItem = ({ id, portrait, name, areaid, labels, phone }: Adviser) => ({
  id,
  avatar: portrait,
  nickname: name,
  city: getRegionName(getCityId(areaid)),
  district: getRegionName(areaid),
  label_list: labels,
  phone,
})

/** In m². For a project, this is the size of its smallest flat. */
export const getFloorSpace = ({ form }: Listing) => Number(form.architecture_size) || 0
/** In yuan: the price, the rent per month or, for a project, the price of its smallest flat. */
export function getTotalPrice(home: Listing) {
  const { average_price, price, rent } = home.form
  if (home.kind === 1) return Number(average_price || 0) * getFloorSpace(home)
  return home.kind === 2 ? Number(price || 0) * 10_000 : Number(rent || 0)
}

/** Form fields that only projects have. */
export const galleryFields = ['matching', 'plan', 'outdoor_scene', 'sand_table', 'example'].map(
  (name) => `${name}_images`,
)

export const getListingPictures = ({ kind, form }: Listing) =>
  kind === 1 ? ['cover_image', ...galleryFields].flatMap((name) => splitList(form[name])) : splitList(form.images)
