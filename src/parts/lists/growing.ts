import { onMounted, onUnmounted, watch } from 'vue'
import type { PagedList } from './pagedList'

/** While `end` is in sight, a list gets its next page: also where it was busy when somebody came there. */
export function useGrowing(list: () => PagedList, end: () => Element | null | undefined) {
  const observer = new IntersectionObserver((entries) => {
    const { done, failed, more } = list()
    if (entries.at(-1)!.isIntersecting && done && !failed) void more()
  })
  /** New rows push the end away, and while the list loads nothing more is asked for: what is in sight is found out anew. */
  function look() {
    observer.disconnect()
    const element = end()
    if (element) observer.observe(element)
  }
  onMounted(look)
  watch(() => !list().loading && list().rows, look, { flush: 'post' })
  onUnmounted(() => observer.disconnect())
}
