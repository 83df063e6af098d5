import { reactive } from 'vue'
import { allRead } from '@/platform/typed'

/**
 * One tap, one order: while a run lasts, further taps do nothing, and `busy` greys the button out. What leads away from
 * the page belongs inside the run, so that the lock holds until then. For a page that stays open after its success,
 * `forGood` keeps the lock once a run has returned something, such as the server's reply.
 */
export function once<A extends unknown[]>(run: (...given: A) => Promise<unknown>, { forGood = false } = {}) {
  const lock = reactive({
    busy: false,
    async go(...given: A) {
      if (lock.busy || !allRead()) return
      lock.busy = true
      let result: unknown
      try {
        result = await run(...given)
      } finally {
        lock.busy = forGood && Boolean(result)
      }
    },
  })
  return lock
}
