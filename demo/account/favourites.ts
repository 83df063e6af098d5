import { type Actions, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { parsePlace } from '../city/places.ts'
import { paginate, perCity, remove } from '../city/records.ts'
import { isOpen } from '../city/stores.ts'
import { toPostListItem } from '../posts/listing.ts'
import { getVisiblePosts } from '../posts/posts.ts'
import { toStoreListItem } from '../stores/listing.ts'

/** What members keep for later. "sale" wants a reminder, "card" is a business card, "listing" somebody in the phone book. */
type Kind =
  'store' | 'goods' | 'sale' | 'post' | 'article' | 'card' | 'listing' | 'trip' | 'house' | 'adviser' | 'community'

/** Whose they are, what they are, and their ids, the one kept last first. */
const found: [mid: number, kind: Kind, ids: number[]][] = [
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
const favourites = perCity(() => found.flatMap(([mid, kind, ids]) => ids.map((id) => ({ mid, kind, id }))))

/** The ids of what a member has kept of a kind, the newest first. Nobody has kept nothing. */
export const getFavouriteIds = (city: City, member: Pick<Member, 'mid'> | undefined, kind: Kind) =>
  favourites(city)
    .filter((one) => one.mid === member?.mid && one.kind === kind)
    .map(({ id }) => id)

/** How many members have kept something. */
export const countFavourites = (city: City, kind: Kind, id: number) =>
  favourites(city).filter((one) => one.kind === kind && one.id === id).length

/** Keeps something for a member, or no more if it was kept. Says whether it is now. */
export function toggleFavourite(city: City, { mid }: Pick<Member, 'mid'>, kind: Kind, id: number) {
  const all = favourites(city)
  const before = all.findIndex((one) => one.mid === mid && one.kind === kind && one.id === id)
  if (before < 0) all.unshift({ mid, kind, id })
  else all.splice(before, 1)
  return before < 0
}

/** A post may be gone meanwhile. */
const keptPosts = (city: City, member: Member) =>
  getFavouriteIds(city, member, 'post').flatMap((id) => getVisiblePosts(city).filter((post) => post.id === id))

/** How many there are on the page of favourites. */
export const countOwnFavourites = (city: City, member: Member) =>
  getFavouriteIds(city, member, 'store').length +
  keptPosts(city, member).length +
  getFavouriteIds(city, member, 'card').length

/** What is gone is kept by nobody any more. */
export const removeFromFavourites = (city: City, kind: Kind, id: number) =>
  remove(favourites(city), (one) => one.kind === kind && one.id === id)

export default {
  member: {
    storeCollect(context) {
      const { city, fields } = context
      const here = parsePlace(fields)
      const stores = getFavouriteIds(city, requireMember(context), 'store').map(city.store)
      const { rows, pages } = paginate(stores, fields.page, 8)
      const shown = rows.map((store) => ({
        store: { ...toStoreListItem(city, store, here), hourstatus: isOpen(store, city.now()) ? 1 : 0, goods: '' },
      }))
      return { list: shown, pagetotal: pages }
    },
  },

  pocket: {
    getCollectionList(context) {
      const { city, fields } = context
      const member = requireMember(context)
      const { rows, pages } = paginate(keptPosts(city, member), fields.page, Number(fields.page_index) || 5)
      return { list: rows.map((post) => toPostListItem(city, post, member)), total: pages }
    },
  },
} satisfies Actions
