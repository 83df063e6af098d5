import { type Ref, watch } from 'vue'
import type { PagedList } from './pagedList'

/** What scrolls an element: its page, or an area that scrolls by itself. */
function scrollerOf({ parentElement: parent }: HTMLElement): HTMLElement | null {
  return !parent || /auto|scroll/.test(getComputedStyle(parent).overflowY) ? parent : scrollerOf(parent)
}

/** How far what sticks to the top of the area, tabs or filters, covers what scrolls below it. */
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

/**
 * A list that answers a new question starts at its top, right below what sticks there; what stands above the list stays
 * as it was. `foot`, which follows the rows, takes their room until they are there, so that nothing moves.
 */
export function useListTop(list: () => PagedList, foot: Readonly<Ref<HTMLElement | null>>) {
  /** Where the rows begin that are waited for. */
  let start: Element | undefined
  /** A row in sight, and where it stood. */
  let seen: Element | undefined
  let seenAt = 0
  const topOf = (element: Element) => element.getBoundingClientRect().top
  function remember() {
    const rows = [...(foot.value?.previousElementSibling?.children ?? [])]
    seen = rows.find((row) => topOf(row) > 0)
    if (seen) seenAt = topOf(seen)
  }

  function settle() {
    const element = foot.value
    if (!element) return
    const { rows, loading } = list()
    const starts = loading && !rows.length
    // Before anything is measured: without its rows the page would scroll up to its top.
    if (starts) element.style.minHeight = '100cqh'
    const area = scrollerOf(element)
    if (!area) return
    const height = area.clientHeight
    element.style.minHeight = `${height}px`
    if (starts) {
      const before = element.previousElementSibling
      start = before && !before.childElementCount ? before : element
    }
    if (start) {
      area.scrollTop += Math.min(topOf(start) - topOf(area) - coveredBy(start, area), 0)
    } else if (seen?.isConnected && area.scrollTop) area.scrollTop += topOf(seen) - seenAt
    // The answer may have brought more to choose from, which covers more.
    if (!starts) start = undefined
    const missing = area.scrollTop && area.scrollTop + 2 * height - area.scrollHeight
    element.style.minHeight = missing > 0 ? `${missing}px` : ''
  }
  watch(() => list().rows, settle, { flush: 'post' })
  // Where the engine doesn't do so itself, what is in sight stays there when rows come in above it.
  if (!CSS.supports('overflow-anchor: auto')) watch(() => list().rows, remember, { flush: 'sync' })
}
