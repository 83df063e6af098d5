/*
 * Builds the action that takes an entry out of a list of favourites, as a toggle that counts as on
 * while a row has the given id.
 */
import { isOneOf, type Value } from '@/app/values'
import type { PagedList } from '@/parts/lists/pagedList'
import { useToggle } from '@/parts/useToggle'

/** `field`: name of the id in the request. */
export function useRemoveFavourite<T>(
  list: PagedList<T>,
  idOf: (favourite: T) => Value | undefined,
  action: string,
  field: string,
) {
  // `isOneOf` compares ids as text, so 5 and "5" mean the same favourite.
  return useToggle(
    list,
    (id: Value) => list.rows.some((one) => isOneOf(idOf(one), id)),
    (turn, id) => turn(action, { [field]: id }, { successText: '取消收藏成功' }),
  )
}
