import { type Ref, watch } from 'vue'
import type { PagedList } from './pagedList'

/** Returns the scroll container of an element: the page, or an area that scrolls by itself. */
function scrollerOf({ parentElement: parent }: HTMLElement): HTMLElement | null {
  return !parent || /auto|scroll/.test(getComputedStyle(parent).overflowY) ? parent : scrollerOf(parent)
}

/** Returns how many px at the top of the area are covered by sticky elements, such as tabs or filters. */
function coveredBy(element: Element, area: HTMLElement) {
  let covered = 0
  for (let part: Element = element; part !== area; part = part.parentElement!) {
    for (let before = part.previousElementSibling; before; before = before.previousElementSibling) {
      const { position, top } = getComputedStyle(before)
      if (position === 'sticky') covered = Math.max(covered, (Number.parseFloat(top) || 0) + before.clientHeight)
    }
  }
  return covered
}

const topOf = (element: Element) => element.getBoundingClientRect().top

/**
 * When a list is loaded for another search or filter, this scrolls back to its first row, right below the sticky
 * elements. `foot` is the element after the rows. It fills their space until the rows are loaded, so that the page
 * doesn't move.
 *
 * When the same list is loaded again, the visible rows keep their position, even if rows appear or disappear above
 * them. There is one exception: if the beginning of the list is visible, new rows appear there and push the other rows
 * down. Then the list ignores taps for half a second, because the user may have aimed at a different row.
 */
export function useScrollToListTop(list: () => PagedList, foot: Readonly<Ref<HTMLElement | null>>) {
  /** The element where the first new row will appear. */
  let start: Element | undefined
  /** The visible rows, with their positions before the update. */
  let seen: { row: Element; top: number }[] = []
  function remember() {
    const area = foot.value && scrollerOf(foot.value)
    if (!area) return
    const { top: begin, bottom: end } = area.getBoundingClientRect()
    seen = [...(foot.value!.previousElementSibling?.children ?? [])].flatMap((row) => {
      const { top, bottom } = row.getBoundingClientRect()
      return bottom > begin && top < end ? { row, top } : []
    })
  }

  function hold(area: HTMLElement) {
    const rows = foot.value!.previousElementSibling
    if (!rows || !seen.length) return
    const strayed = () => seen.map(({ row, top }) => (row.isConnected ? topOf(row) - top : Number.POSITIVE_INFINITY))
    if (topOf(rows) < topOf(area) + coveredBy(rows, area)) {
      // Use the row that has moved least. Another row may have moved to the top of the list, such as a conversation
      // with a new message, and the page must not follow it.
      const least = strayed().reduce((one, other) => (Math.abs(other) < Math.abs(one) ? other : one))
      if (Number.isFinite(least)) area.scrollTop += least
    }
    if (strayed().some((way) => Math.abs(way) > 1)) rows.animate({ pointerEvents: ['none', 'none'] }, 500)
  }

  function settle() {
    const element = foot.value
    if (!element) return
    const { rows, loading } = list()
    const starts = loading && !rows.length
    // Fill the space of the removed rows before measuring anything. Measuring makes the browser update the layout, and
    // a page that is too short would jump to its top.
    if (starts) element.style.minHeight = '100vh'
    const area = scrollerOf(element)
    if (!area) return
    const height = area.clientHeight
    element.style.minHeight = `${height}px`
    if (starts) {
      const before = element.previousElementSibling
      start = before && !before.childElementCount ? before : element
    }
    if (start) area.scrollTop += Math.min(topOf(start) - topOf(area) - coveredBy(start, area), 0)
    else hold(area)
    // Keep `start` until the response has arrived, because it may bring more sticky filters that cover the list.
    if (!starts) start = undefined
    const missing = area.scrollTop && area.scrollTop + 2 * height - area.scrollHeight
    element.style.minHeight = missing > 0 ? `${missing}px` : ''
  }
  watch(() => list().rows, remember, { flush: 'sync' })
  watch(() => list().rows, settle, { flush: 'post' })
}
