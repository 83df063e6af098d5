import type { Ref } from 'vue'
import { useInSight, useObserver } from '@/parts/display/inSight'

/**
 * Pictures and cards take their room only once they have come. Whoever sees the `end` of the `messages` meanwhile goes on
 * seeing it.
 */
export function useEnd(messages: Ref<HTMLElement | null>, end: Ref<HTMLElement | null>, toEnd: () => void) {
  const seen = useInSight(end)
  // The browser measures before it looks what is in sight, so `seen` still tells of the time before they grew.
  const size = new ResizeObserver(() => seen.value && toEnd())
  useObserver(size, messages)
}
