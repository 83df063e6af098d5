import { onMounted, type Ref, ref, watch } from 'vue'
import { usePage } from '@/app/page'

/** What stays to be seen and tapped, in px. */
const rim = 16
const controls = 'a, button, label, input, textarea, select'

/** Where the words of a text stand: its element may be much wider. */
function linesOf(text: Node) {
  if (!(text instanceof Text && text.data.trim())) return []
  const range = document.createRange()
  range.selectNode(text)
  return [...range.getClientRects()]
}

/**
 * How far something that floats over a page moves from its place towards the edge, in px, so that only its rim shows: while
 * the page scrolls, and wherever it would hide something small, a button or an amount. While it is `held` it stays.
 */
export function useAside(place: Ref<HTMLElement | null>, held: () => boolean) {
  const page = usePage()
  const aside = ref(0)
  let scrolledAt = 0

  function stepAside() {
    const { left, right } = place.value!.getBoundingClientRect()
    const screen = document.body.getBoundingClientRect()
    aside.value = left + right < screen.left + screen.right ? screen.left + rim - right : screen.right - rim - left
  }

  /** Rows, cards and paragraphs are large enough to be read and tapped beside it. */
  function hidesSomething() {
    const own = place.value!.getBoundingClientRect()
    const overlaps = ({ left, right, top, bottom }: DOMRect) =>
      left < own.right && right > own.left && top < own.bottom && bottom > own.top
    const areSmall = (boxes: DOMRect[], times: number) =>
      boxes.reduce((sum, { width, height }) => sum + width * height, 0) < own.width * own.height * times
    return beneath(own).some((element) => {
      const control = element.closest(controls)
      if (control && areSmall([control.getBoundingClientRect()], 10)) return true
      const picture = element.closest('img, svg')
      if (picture) return areSmall([picture.getBoundingClientRect()], 2)
      return [...element.childNodes].map(linesOf).some((lines) => lines.some(overlaps) && areSmall(lines, 2))
    })
  }

  /** What a finger would touch in its place, looked for in steps that no line of text fits between. */
  function beneath({ left, top, width, height }: DOMRect) {
    const elements = new Set<Element>()
    for (let x = 4; x < width; x += 10)
      for (let y = 4; y < height; y += 7) {
        const element = document.elementsFromPoint(left + x, top + y).find((one) => !place.value!.contains(one))
        if (element) elements.add(element)
      }
    return [...elements]
  }

  /** What lies beneath changes with all that a page does, so this looks again and again. */
  function look() {
    if (!place.value || !page.visible || held() || Date.now() - scrolledAt < 300) return
    if (hidesSomething()) stepAside()
    else aside.value = 0
  }
  // Not at once, which would have the browser lay out a page that isn't complete yet.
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
