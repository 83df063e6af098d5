import { onMounted, onUnmounted, watch } from 'vue'
import type { PagedList } from './pagedList'

/** Loads a list's next page while `end` is in sight, also if the list was still loading when somebody got there. */
export function useInfiniteScroll(list: () => PagedList, end: () => Element | null | undefined) {
  const observer = new IntersectionObserver((entries) => {
    const { done, failed, loadMore } = list()
    if (entries.at(-1)!.isIntersecting && done && !failed) void loadMore()
  })
  /**
   * Watches `end` anew, which tells again whether it is in sight: new rows may have pushed it away, and while the list
   * was loading, nothing more was asked for.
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
