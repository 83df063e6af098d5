import type { Ref } from 'vue'
import { useIsVisible, useObserver } from '@/parts/display/isVisible'

/** Pictures and cards grow when they load. If the `end` of the `messages` was visible before, it stays visible. */
export function useStickToBottom(
  messages: Ref<HTMLElement | null>,
  end: Ref<HTMLElement | null>,
  scrollToEnd: () => void,
) {
  const seen = useIsVisible(end)
  // Browsers report sizes before visibility, so `seen` still holds the value from before the growth.
  const size = new ResizeObserver(() => seen.value && scrollToEnd())
  useObserver(size, messages)
}
