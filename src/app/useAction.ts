import { reactive } from 'vue'
import { reportInvalidFields } from '@/platform/typedText'

/**
 * Prevents duplicate orders: while `run` is active, further taps do nothing, and `pending` disables the button. If the
 * next page opens inside `run`, the button stays locked until then. For pages that stay open after a success, use
 * `lockOnSuccess`: the button then stays locked after a run that returns something, such as the server's reply.
 *
 * If a field is invalid, a tap on a submit button shows the field's message and doesn't start `run`. For this check, the
 * button needs the class `button`, and its click handler must call `run` directly, not after an `await` or in a timer.
 */
export function useAction<A extends unknown[]>(run: (...given: A) => Promise<unknown>, { lockOnSuccess = false } = {}) {
  const lock = reactive({
    pending: false,
    async run(...given: A) {
      if (lock.pending || !reportInvalidFields()) return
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
