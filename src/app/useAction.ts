import { reactive } from 'vue'
import { checkFieldsReadable } from '@/platform/typedText'

/**
 * One tap, one order: while a run lasts, further taps do nothing, and `pending` greys the button out. What leads away from
 * the page belongs inside the run, so that the lock holds until then. For a page that stays open after its success,
 * `lockOnSuccess` keeps the lock once a run has returned something, such as the server's reply.
 */
export function useAction<A extends unknown[]>(
  run: (...given: A) => Promise<unknown>,
  { forGood: lockOnSuccess = false } = {},
) {
  const lock = reactive({
    pending: false,
    async run(...given: A) {
      if (lock.pending || !checkFieldsReadable()) return
      lock.pending = true
      let result: unknown
      try {
        result = await run(...given)
      } finally {
        lock.pending = lockOnSuccess && Boolean(result)
      }
    },
  })
  return lock
}
