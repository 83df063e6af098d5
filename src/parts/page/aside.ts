import { onMounted, type Ref, ref, watch } from 'vue'
import { usePage } from '@/app/page'

/** What stays to be seen and tapped, in px. */
const rim = 16
const controls = 'a, button, label, input, textarea, select'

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

  function hidesSomething() {
    const { left, top, width, height } = place.value!.getBoundingClientRect()
    /** Rows, cards and paragraphs are large enough to be read and tapped beside it. */
    function isSmall(element: Element) {
      const control = element.closest(controls)
      // An amount has parts of several sizes.
      if (!control && element.childElementCount && !element.matches('.price')) return false
      const box = (control ?? element).getBoundingClientRect()
      return box.width * box.height < width * height * (control ? 10 : 2)
    }
    const parts = [0.1, 0.5, 0.9]
    return parts.some((across) =>
      parts.some((down) => {
        const all = document.elementsFromPoint(left + width * across, top + height * down)
        const beneath = all.find((element) => !place.value!.contains(element))
        return beneath && isSmall(beneath)
      }),
    )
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
