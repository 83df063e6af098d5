import { onMounted, onUnmounted, watch } from 'vue'
import type { PagedList } from './pagedList'

/**
 * Loads the next page of a list while `end` is visible. This also works if the user reached `end` while the list was
 * still loading.
 */
export function useInfiniteScroll(list: () => PagedList, end: () => Element | null | undefined) {
  const observer = new IntersectionObserver((entries) => {
    const { done, failed, loadMore } = list()
    if (entries.at(-1)!.isIntersecting && done && !failed) void loadMore()
  })
  /**
   * Makes the observer report again whether `end` is visible. Its reports are ignored while the list is loading, and
   * new rows may have moved `end`.
   */
  function look() {
    observer.disconnect()
    const element = end()
    if (element) observer.observe(element)
  }
  onMounted(look)
  watch(() => !list().loading && list().rows, look, { flush: 'post' })
  onUnmounted(() => observer.disconnect())
}
