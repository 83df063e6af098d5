import { usePage } from '@/app/page'
import { type Id, same } from '@/app/values'
import type { PagedList } from '@/parts/lists/pagedList'
import { useSwitch } from '@/parts/useSwitch'
import { showToast } from '@/platform/prompts'

/** Takes one out of a list of favourites: the action is told its id as `field`. */
export function useKept<T>(list: PagedList<T>, idOf: (favourite: T) => Id | undefined, action: string, field: string) {
  const page = usePage()
  const others = (id: Id) => list.rows.filter((one) => !same(idOf(one), id))
  return useSwitch(
    list,
    (id: Id) => others(id).length < list.rows.length,
    async (id) => {
      if (!(await page.post(action, { [field]: id }))) return false
      list.rows = others(id)
      showToast('取消收藏成功')
      // What is to come has moved up by one.
      if (!list.ended) await list.refresh()
      return true
    },
  )
}
