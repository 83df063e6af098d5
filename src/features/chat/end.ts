import { onMounted, onUnmounted, type Ref } from 'vue'

/**
 * Pictures and cards take their room only once they have come. Whoever sees the `end` of the `messages` meanwhile goes on
 * seeing it.
 */
export function useEnd(messages: Ref<HTMLElement | null>, end: Ref<HTMLElement | null>, toEnd: () => void) {
  let seen = true
  // The browser measures before it looks what is in sight, so this still tells of the time before they grew.
  const sight = new IntersectionObserver((entries) => {
    if (end.value?.checkVisibility()) seen = entries.at(-1)!.isIntersecting
  })
  const size = new ResizeObserver(() => seen && toEnd())
  onMounted(() => {
    sight.observe(end.value!)
    size.observe(messages.value!)
  })
  onUnmounted(() => {
    sight.disconnect()
    size.disconnect()
  })
}
