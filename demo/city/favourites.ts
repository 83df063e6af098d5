import type { City } from './city.ts'
import type { Member } from './members.ts'
import { perCity, remove } from './records.ts'

/**
 * Kinds of favourites. "sale" is a reminder for a sale, "card" a business card, "listing" a merchant in the phone book.
 */
type Kind =
  'store' | 'goods' | 'sale' | 'post' | 'article' | 'card' | 'listing' | 'trip' | 'house' | 'adviser' | 'community'

/** Ids of the members' favourites, newest first. */
const firstFavourites: [mid: number, kind: Kind, ids: number[]][] = [
  [1001, 'store', [1, 3, 11, 25, 6, 16, 15, 8, 20, 9, 4, 22]],
  [1001, 'goods', [102, 306]],
  [1001, 'post', [4, 13, 9]],
  [1001, 'card', [5, 8]],
  [1001, 'listing', [15003]],
  [1001, 'trip', [15202, 15206]],
  [1004, 'store', [25, 11]],
  [1004, 'post', [7]],
  [1013, 'store', [14, 18, 2]],
  [1013, 'post', [3, 10]],
  [1001, 'house', [20213, 20304, 20102]],
  [1001, 'community', [20005, 20001]],
  [1004, 'community', [20001]],
]
const favourites = perCity(() => firstFavourites.flatMap(([mid, kind, ids]) => ids.map((id) => ({ mid, kind, id }))))

/** Newest first. Guests have no favourites. */
export const getFavouriteIds = (city: City, member: Pick<Member, 'mid'> | undefined, kind: Kind) =>
  favourites(city)
    .filter((one) => one.mid === member?.mid && one.kind === kind)
    .map(({ id }) => id)

/** Returns how many members have this favourite. */
export const countFavourites = (city: City, kind: Kind, id: number) =>
  favourites(city).filter((one) => one.kind === kind && one.id === id).length

/** Adds a favourite, or removes it if it exists. Returns whether it exists now. */
export function toggleFavourite(city: City, { mid }: Pick<Member, 'mid'>, kind: Kind, id: number) {
  const all = favourites(city)
  const before = all.findIndex((one) => one.mid === mid && one.kind === kind && one.id === id)
  if (before < 0) all.unshift({ mid, kind, id })
  else all.splice(before, 1)
  return before < 0
}

/** Removes a deleted item from the favourites of all members. */
export const removeFromFavourites = (city: City, kind: Kind, id: number) =>
  remove(favourites(city), (one) => one.kind === kind && one.id === id)
