import { inject, onScopeDispose, type Ref, shallowRef, watch } from 'vue'
import { pageKey } from '@/platform/pages'

/** Whether an element can be seen: what moves by itself rests meanwhile, since it makes each tap on a long page slow. */
export function useInSight(place: Readonly<Ref<Element | null | undefined>>) {
  const page = inject(pageKey)
  const inSight = shallowRef(true)
  const observer = new IntersectionObserver((entries) => {
    // A covered page stays as it is.
    if (page?.visible !== false) inSight.value = entries.at(-1)!.isIntersecting
  })
  watch(place, (element) => {
    observer.disconnect()
    if (element) observer.observe(element)
  })
  onScopeDispose(() => observer.disconnect())
  return inSight
}
