import { once } from '@/app/once'
import { usePage } from '@/app/page'
import type { PagedList } from '@/parts/lists/pagedList'
import type { Fields } from '@/platform/http'
import { showToast } from '@/platform/prompts'

/** Keeps a list of favourites true, and takes one out of it: `end` says what tells the server so. */
export function useKept<T>(list: PagedList<T>, end: (favourite: T) => [action: string, fields: Fields]) {
  const page = usePage()
  let left = false
  page.onHide(() => {
    left = true
  })
  // The page of a favourite can take it out as well.
  page.onShow(() => left && list.refresh())

  return once(async (favourite: T) => {
    if (!(await page.post(...end(favourite)))) return
    list.rows = (list.rows as T[]).filter((one) => one !== favourite) as typeof list.rows
    showToast('取消收藏成功')
    // What is to come has moved up by one.
    if (!list.ended) await list.refresh()
  })
}
