import { computed, type Ref, ref } from 'vue'
import { usePage } from '@/app/usePage'

/**
 * Words to search a list for. What is typed counts once it is confirmed, or goes along when the list is asked for something
 * else: until then the list, its later pages too, keeps to the words before.
 */
export function useTypedWords(words: Ref<string | undefined>) {
  /** What the field holds beyond these words. */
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
