/*
 * Lists a member's favourite stores and posts, and counts the favourites for the user centre. Both
 * lists turn stored ids into records and cut out one page before they build the rows. The count
 * and the list of posts share `keptPosts`, so a hidden post is missing from both.
 */
import { type Actions, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { getFavouriteIds } from '../city/favourites.ts'
import type { Member } from '../city/members.ts'
import { parsePlace } from '../city/places.ts'
import { paginate } from '../city/records.ts'
import { isOpen } from '../city/stores.ts'
import { toPostListItem } from '../posts/listing.ts'
import { getVisiblePosts } from '../posts/posts.ts'
import { toStoreListItem } from '../stores/listing.ts'

/** Leaves out posts that are no longer visible. */
const keptPosts = (city: City, member: Member) =>
  getFavouriteIds(city, member, 'post').flatMap((id) => getVisiblePosts(city).filter((post) => post.id === id))

/** The page of favourites shows only these three kinds. */
export const countOwnFavourites = (city: City, member: Member) =>
  getFavouriteIds(city, member, 'store').length +
  keptPosts(city, member).length +
  getFavouriteIds(city, member, 'card').length

export default {
  member: {
    storeCollect(context) {
      const { city, fields } = context
      const here = parsePlace(fields)
      // `city.store` is passed without its object, so it must not rely on `this`.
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
      // `page_index` serves as the page size here; if it is missing, zero or not a number, 5
      // applies.
      const { rows, pages } = paginate(keptPosts(city, member), fields.page, Number(fields.page_index) || 5)
      return { list: rows.map((post) => toPostListItem(city, post, member)), total: pages }
    },
  },
} satisfies Actions
