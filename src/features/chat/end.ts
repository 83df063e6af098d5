import { onMounted, onUnmounted, type Ref } from 'vue'
import { useInSight } from '@/parts/display/inSight'

/**
 * Pictures and cards take their room only once they have come, and a keyboard covers some of theirs. Whoever sees the
 * `end` while the `box` changes its size goes on seeing it.
 */
export function useEnd(box: Ref<HTMLElement | null>, end: Ref<HTMLElement | null>, toEnd: () => void) {
  const seen = useInSight(end)
  // The browser measures before it looks what is in sight, so `seen` still tells of the time before.
  const size = new ResizeObserver(() => seen.value && toEnd())
  onMounted(() => size.observe(box.value!))
  onUnmounted(() => size.disconnect())
}
