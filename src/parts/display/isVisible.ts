import { inject, onScopeDispose, type Ref, shallowRef, watch } from 'vue'
import { pageKey } from '@/platform/pageStack'

type Place = Readonly<Ref<Element | null | undefined>>

/** Has an observer watch the element that a template ref holds, whichever that is at the time. */
export function useObserver(observer: IntersectionObserver | ResizeObserver, place: Place) {
  watch(place, (element) => {
    observer.disconnect()
    if (element) observer.observe(element)
  })
  onScopeDispose(() => observer.disconnect())
}

/** Whether an element can be seen. An animation rests while it can't, since it makes each tap on a long page slow. */
export function useIsVisible(place: Place) {
  const page = inject(pageKey)
  const inSight = shallowRef(true)
  const observer = new IntersectionObserver((entries) => {
    // A covered page keeps its last state.
    if (page?.visible !== false) inSight.value = entries.at(-1)!.isIntersecting
  })
  useObserver(observer, place)
  return inSight
}
