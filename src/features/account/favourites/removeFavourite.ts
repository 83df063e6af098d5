import { type Id, isOneOf } from '@/app/values'
import type { PagedList } from '@/parts/lists/pagedList'
import { useToggle } from '@/parts/useToggle'

/** Takes one out of a list of favourites: the action is told its id as `field`. */
export function useRemoveFavourite<T>(
  list: PagedList<T>,
  idOf: (favourite: T) => Id | undefined,
  action: string,
  field: string,
) {
  return useToggle(
    list,
    (id: Id) => list.rows.some((one) => isOneOf(idOf(one), id)),
    (turn, id) => turn(action, { [field]: id }, { says: '取消收藏成功' }),
  )
}
