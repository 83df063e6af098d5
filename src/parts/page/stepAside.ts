import { onMounted, type Ref, ref, watch } from 'vue'
import { usePage } from '@/app/usePage'

/** The width of what stays in sight and can be tapped, in px. */
const rim = 16
const controls = 'a, button, label, input, textarea, select'

/** The boxes of a text's lines: the element around the text may be much wider. */
function linesOf(text: Node) {
  if (!(text instanceof Text && text.data.trim())) return []
  const range = document.createRange()
  range.selectNode(text)
  return [...range.getClientRects()]
}

/** The element that gets a touch on another one: if a text takes no touches, the row around it does. */
const hearing = (element: Element): Element =>
  getComputedStyle(element).pointerEvents === 'none' ? hearing(element.parentElement!) : element

/** The bar that an element stands in, if any: it sticks to the page while the rest scrolls below. */
const barOf = (element: Element | null): Element | null =>
  !element || /fixed|sticky/.test(getComputedStyle(element).position) ? element : barOf(element.parentElement)

/**
 * How far something that floats over a page moves from its place towards the edge, in px, so that only its rim shows:
 * while the page scrolls, and wherever it would hide something small, a button or an amount. While it is `held` it
 * stays.
 */
export function useStepAside(place: Ref<HTMLElement | null>, held = () => false) {
  const page = usePage()
  const aside = ref(0)
  let scrolledAt = 0
  /**
   * The element that would be hidden, and the position of both. Only when one of them has moved is the search repeated.
   */
  let hidden: Element | undefined
  let spots = ''
  const spotsNow = () => JSON.stringify([hidden, place.value].map((one) => one?.getBoundingClientRect()))

  function stepAside() {
    const { left, right } = place.value!.getBoundingClientRect()
    const screen = document.body.getBoundingClientRect()
    aside.value = left + right < screen.left + screen.right ? screen.left + rim - right : screen.right - rim - left
  }

  /**
   * Finds a small element that would be hidden. Rows, cards and paragraphs are large enough to be read and tapped
   * beside what floats.
   */
  function findHidden() {
    const own = place.value!.getBoundingClientRect()
    const [left, right, top, bottom] = [own.left + 4, own.right - 4, own.top + 4, own.bottom - 4]
    const overlaps = (box: DOMRect) => box.left < right && box.right > left && box.top < bottom && box.bottom > top
    const areSmall = (boxes: DOMRect[], times: number) =>
      boxes.reduce((sum, { width, height }) => sum + width * height, 0) < own.width * own.height * times

    /** Whether an element can be seen there: neither cut off nor below a bar. */
    function isInSight(element: Element, box: DOMRect) {
      const x = Math.max(box.left, left) + Math.min(box.right, right)
      const y = Math.max(box.top, top) + Math.min(box.bottom, bottom)
      const there = document.elementsFromPoint(x / 2, y / 2).filter((one) => !place.value!.contains(one))
      return there.includes(hearing(element)) && barOf(there[0]) === barOf(element)
    }

    /** Searches an element and skips all that lies elsewhere: asking the browser what is at a point takes long. */
    function findIn(element: Element): Element | undefined {
      if (element === place.value) return
      const box = element.getBoundingClientRect()
      if (!overlaps(box) && box.width * box.height) return
      const times = element.matches(controls) ? 10 : element.matches('img, svg') ? 2 : 0
      if (overlaps(box) && areSmall([box], times) && isInSight(element, box)) return element
      const lines = [...element.childNodes].map(linesOf).find((lines) => lines.some(overlaps) && areSmall(lines, 2))
      if (lines && isInSight(element, lines.find(overlaps)!)) return element
      for (const child of element.children) {
        const found = findIn(child)
        if (found) return found
      }
    }
    return findIn(page.frame!)
  }

  /** What lies beneath may change whenever the page does anything, so this runs again and again. */
  function look() {
    if (!place.value || !page.visible || held() || Date.now() - scrolledAt < 300) return
    if (!hidden || spotsNow() !== spots) {
      hidden = findHidden()
      spots = spotsNow()
    }
    if (hidden) stepAside()
    else aside.value = 0
  }
  // This waits for the next frame: else the browser would have to lay out a page that isn't complete yet.
  onMounted(() => requestAnimationFrame(look))
  page.every(300, look)
  page.onScroll(() => {
    scrolledAt = Date.now()
    if (!held()) stepAside()
  })
  watch(held, (now) => {
    if (now) aside.value = 0
  })
  return aside
}
