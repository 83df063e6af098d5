import { type Ref, watch } from 'vue'
import type { PagedList } from './pagedList'

/** The element that scrolls another one: the page, or an area that scrolls by itself. */
function scrollerOf({ parentElement: parent }: HTMLElement): HTMLElement | null {
  return !parent || /auto|scroll/.test(getComputedStyle(parent).overflowY) ? parent : scrollerOf(parent)
}

/** How many px at the top of the area are covered by elements that stick there, such as tabs or filters. */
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
 * When a list is loaded for another search or filter, it starts at its top, right below what sticks there. What stands
 * above the list stays as it was. `foot`, which follows the rows, takes their room until they are there, so that
 * nothing moves.
 *
 * When the same list is loaded again, the rows in sight stay where they are, whatever comes and goes above them. Only
 * where the beginning of the list is in sight do new rows appear there. They push the other rows down, so these take no
 * tap for half a second: it would have been meant for another row.
 */
export function useScrollToListTop(list: () => PagedList, foot: Readonly<Ref<HTMLElement | null>>) {
  /** The element at which the awaited rows will begin. */
  let start: Element | undefined
  /** The rows in sight, and where they stood. */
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
      // A row that has itself moved to the top, as a conversation does, doesn't take the page along: the one that has
      // moved least counts.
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
    // This comes before anything is measured: without its rows the page would scroll up to its top.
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
    // `start` stays until the answer is there, which may bring more filters that cover more of the list.
    if (!starts) start = undefined
    const missing = area.scrollTop && area.scrollTop + 2 * height - area.scrollHeight
    element.style.minHeight = missing > 0 ? `${missing}px` : ''
  }
  watch(() => list().rows, remember, { flush: 'sync' })
  watch(() => list().rows, settle, { flush: 'post' })
}
