import { onScopeDispose, type Ref, shallowRef, watch } from 'vue'

/**
 * Whether an element can be seen. While anything moves on a page, also out of sight, each tap has the browser go through all
 * of it, which takes long below 400 rows: what moves by itself rests meanwhile.
 */
export function useInSight(place: Readonly<Ref<Element | null | undefined>>) {
  const inSight = shallowRef(true)
  const observer = new IntersectionObserver((entries) => {
    // A covered page stays as it is.
    if (place.value?.checkVisibility()) inSight.value = entries.at(-1)!.isIntersecting
  })
  watch(place, (element) => {
    observer.disconnect()
    if (element) observer.observe(element)
  })
  onScopeDispose(() => observer.disconnect())
  return inSight
}
