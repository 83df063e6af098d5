import { onMounted, type Ref, ref, watch } from 'vue'
import { usePage } from '@/app/usePage'

/** Width in px of the part that stays visible and can be tapped. */
const rim = 16
const controls = 'a, button, label, input, textarea, select'

/** Returns the boxes of a text's lines. The element around the text may be much wider than the text. */
function linesOf(text: Node) {
  if (!(text instanceof Text && text.data.trim())) return []
  const range = document.createRange()
  range.selectNode(text)
  return [...range.getClientRects()]
}

/**
 * Returns the element that receives a touch on this element. If a text has `pointer-events: none`, its parent receives
 * the touch.
 */
const touchTarget = (element: Element): Element =>
  getComputedStyle(element).pointerEvents === 'none' ? touchTarget(element.parentElement!) : element

/** Returns the fixed or sticky bar that contains the element, if any. The rest of the page scrolls below the bar. */
const barOf = (element: Element | null): Element | null =>
  !element || /fixed|sticky/.test(getComputedStyle(element).position) ? element : barOf(element.parentElement)

/**
 * Returns how far a floating button moves from its place towards the edge, in px. Only its rim stays visible then. The
 * button moves aside while the page scrolls, and where it would cover something small, such as a button or an amount.
 * While `held` returns true, the button stays at its place.
 */
export function useStepAside(place: Ref<HTMLElement | null>, held = () => false) {
  const page = usePage()
  const aside = ref(0)
  let scrolledAt = 0
  /**
   * `hidden` is the element that the button would cover, and `spots` are the positions of the element and the button.
   * The search isn't repeated until one of them moves.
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
   * Finds a small element that the button would cover. Larger elements, such as rows, cards and paragraphs, can still
   * be read and tapped beside the button.
   */
  function findHidden() {
    const own = place.value!.getBoundingClientRect()
    const [left, right, top, bottom] = [own.left + 4, own.right - 4, own.top + 4, own.bottom - 4]
    const overlaps = (box: DOMRect) => box.left < right && box.right > left && box.top < bottom && box.bottom > top
    const areSmall = (boxes: DOMRect[], times: number) =>
      boxes.reduce((sum, { width, height }) => sum + width * height, 0) < own.width * own.height * times

    /** Whether the element is visible below the button: neither cut off nor covered by a bar. */
    function isInSight(element: Element, box: DOMRect) {
      const x = Math.max(box.left, left) + Math.min(box.right, right)
      const y = Math.max(box.top, top) + Math.min(box.bottom, bottom)
      const there = document.elementsFromPoint(x / 2, y / 2).filter((one) => !place.value!.contains(one))
      return there.includes(touchTarget(element)) && barOf(there[0]) === barOf(element)
    }

    /**
     * Searches an element and its children. Elements that don't overlap the button are skipped first, because
     * `elementsFromPoint` is slow.
     */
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

  /** Runs every 300 ms, because any change in the page can move something below the button. */
  function look() {
    if (!place.value || !page.visible || held() || Date.now() - scrolledAt < 300) return
    if (!hidden || spotsNow() !== spots) {
      hidden = findHidden()
      spots = spotsNow()
    }
    if (hidden) stepAside()
    else aside.value = 0
  }
  // Wait for the next frame. Otherwise the browser would have to lay out an incomplete page.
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
