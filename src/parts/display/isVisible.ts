import { inject, onScopeDispose, type Ref, shallowRef, watch } from 'vue'
import { pageKey } from '@/platform/pageStack'

type Place = Readonly<Ref<Element | null | undefined>>

/** Observes the current element of a template ref, even if that element changes. */
export function useObserver(observer: IntersectionObserver | ResizeObserver, place: Place) {
  watch(place, (element) => {
    observer.disconnect()
    if (element) observer.observe(element)
  })
  onScopeDispose(() => observer.disconnect())
}

/**
 * Returns whether an element is visible. Animations should pause while they aren't visible, because they make taps on a
 * long page slow.
 */
export function useIsVisible(place: Place) {
  const page = inject(pageKey)
  const inSight = shallowRef(true)
  const observer = new IntersectionObserver((entries) => {
    // While another page covers this one, browsers report that nothing is visible. Keep the last value, so that a chat
    // still knows whether the user was at its end.
    if (page?.visible !== false) inSight.value = entries.at(-1)!.isIntersecting
  })
  useObserver(observer, place)
  return inSight
}
