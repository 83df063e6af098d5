import { reactive } from 'vue'

/**
 * One tap, one order: while a run lasts, further taps do nothing, and `busy` greys the button out.
 * What leads away from the page belongs inside the run, so that the lock holds until then.
 */
export function once<A extends unknown[]>(run: (...given: A) => Promise<unknown>) {
  const lock = reactive({
    busy: false,
    async go(...given: A) {
      if (lock.busy) return
      lock.busy = true
      try {
        await run(...given)
      } finally {
        lock.busy = false
      }
    },
  })
  return lock
}
