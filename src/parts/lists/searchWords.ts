import { computed, type Ref, ref } from 'vue'
import { usePage } from '@/app/usePage'

/**
 * The search text of a list. Typed text takes effect when the user submits it, or when the list is loaded for another
 * reason, such as a new filter. Until then, the list uses the previous text, even for further pages.
 */
export function useSearchWords(words: Ref<string | undefined>) {
  /** The text that the user has typed but not submitted. */
  const more = ref<string>()

  function confirm() {
    if (more.value !== undefined) words.value = more.value.trim()
    more.value = undefined
  }
  usePage().onListReload(confirm)
  const typed = computed({
    get: () => more.value ?? words.value,
    set: (text) => (more.value = text ?? ''),
  })
  return { typed, confirm }
}
