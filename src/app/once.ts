import { reactive } from 'vue'
import { allRead, topPage } from '@/platform/pages'
import { untilCalledOff } from '@/platform/popups'

/**
 * One tap, one order: while a run lasts, further taps do nothing, and `busy` greys the button out.
 * What leads away from the page belongs inside the run, so that the lock holds until then. For a page that stays open after
 * its success, `forGood` keeps the lock once a run has returned something, such as the server's reply. Nothing runs while
 * something that it would send can't be read, or before it is known.
 */
export function once<A extends unknown[]>(run: (...given: A) => Promise<unknown>, { forGood = false } = {}) {
  const lock = reactive({
    busy: false,
    async go(...given: A) {
      if (lock.busy || !allRead()) return
      lock.busy = true
      let result: unknown
      try {
        const finding = topPage()?.finding
        if (!finding || (await untilCalledOff(finding))) result = await run(...given)
      } finally {
        lock.busy = forGood && Boolean(result)
      }
    },
  })
  return lock
}
