import { inject, onScopeDispose, type Ref, shallowRef, watch } from 'vue'
import { pageKey } from '@/platform/pageStack'

type Place = Readonly<Ref<Element | null | undefined>>

/** Has an observer look at whichever element stands in a place, for as long as there is one. */
export function useObserver(observer: IntersectionObserver | ResizeObserver, place: Place) {
  watch(place, (element) => {
    observer.disconnect()
    if (element) observer.observe(element)
  })
  onScopeDispose(() => observer.disconnect())
}

/** Whether an element can be seen: what moves by itself rests meanwhile, since it makes each tap on a long page slow. */
export function useInSight(place: Place) {
  const page = inject(pageKey)
  const inSight = shallowRef(true)
  const observer = new IntersectionObserver((entries) => {
    // A covered page stays as it is.
    if (page?.visible !== false) inSight.value = entries.at(-1)!.isIntersecting
  })
  useObserver(observer, place)
  return inSight
}
