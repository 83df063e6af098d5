import type { Ref } from 'vue'
import { useIsVisible, useObserver } from '@/parts/display/isVisible'

/**
 * Pictures and cards take their room only once they have come. Whoever sees the `end` of the `messages` meanwhile goes on
 * seeing it.
 */
export function useStickToBottom(
  messages: Ref<HTMLElement | null>,
  end: Ref<HTMLElement | null>,
  scrollToEnd: () => void,
) {
  const seen = useIsVisible(end)
  // The browser measures before it looks what is in sight, so `seen` still tells of the time before they grew.
  const size = new ResizeObserver(() => seen.value && scrollToEnd())
  useObserver(size, messages)
}
