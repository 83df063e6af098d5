import { computed, type Ref, ref } from 'vue'
import { usePage } from '@/app/usePage'

/**
 * Words to search a list for. Typed words count once they are confirmed, or when the list is loaded for another reason,
 * such as a new filter. Until then the list, with its later pages, keeps to the former words.
 */
export function useSearchWords(words: Ref<string | undefined>) {
  /** What the user has typed and not confirmed yet. */
  const more = ref<string>()

  function confirm() {
    if (more.value !== undefined) words.value = more.value.trim()
    more.value = undefined
  }
  usePage().onAsk(confirm)
  const typed = computed({
    get: () => more.value ?? words.value,
    set: (text) => (more.value = text ?? ''),
  })
  return { typed, confirm }
}
