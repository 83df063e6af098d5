import { once } from '@/app/once'
import { usePage } from '@/app/page'
import type { PagedList } from '@/parts/lists/pagedList'
import type { Fields } from '@/platform/http'
import { showToast } from '@/platform/prompts'

/** Takes one out of a list of favourites: `end` says what tells the server so. */
export function useKept<T>(list: PagedList<T>, end: (favourite: T) => [action: string, fields: Fields]) {
  const page = usePage()
  return once(async (favourite: T) => {
    if (!(await page.post(...end(favourite)))) return
    list.rows = list.rows.filter((one) => one !== favourite)
    showToast('取消收藏成功')
    // What is to come has moved up by one.
    if (!list.ended) await list.refresh()
  })
}
