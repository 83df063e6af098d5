import { type Id, same } from '@/app/values'
import type { PagedList } from '@/parts/lists/pagedList'
import { useSwitch } from '@/parts/useSwitch'

/** Takes one out of a list of favourites: the action is told its id as `field`. */
export function useKept<T>(list: PagedList<T>, idOf: (favourite: T) => Id | undefined, action: string, field: string) {
  return useSwitch(
    list,
    (id: Id) => list.rows.some((one) => same(idOf(one), id)),
    (turn, id) => turn(action, { [field]: id }, { says: '取消收藏成功' }),
  )
}
