import { reactive } from 'vue'
import { allRead } from '@/platform/pages'
import { showError, showModal } from '@/platform/prompts'
import type { Outcome } from './service'
import { appState } from './state'

let runs = 0
/** Whether something that somebody has tapped on is under way. */
export const isAwaited = () => runs > 0

export async function awaited<T>(run: () => Promise<T>) {
  runs++
  try {
    return await run()
  } finally {
    runs--
  }
}

/**
 * One tap, one order: while a run lasts, further taps do nothing, and `busy` greys the button out.
 * What leads away from the page belongs inside the run, so that the lock holds until then. For a page that stays open after
 * its success, `forGood` keeps the lock once a run has returned something, such as the server's reply. Nothing runs while a
 * field on the page can't be read.
 */
export function once<A extends unknown[]>(run: (...given: A) => Promise<unknown>, { forGood = false } = {}) {
  const lock = reactive({
    busy: false,
    async go(...given: A) {
      if (lock.busy || !allRead()) return
      lock.busy = true
      let result: unknown
      try {
        result = await awaited(() => run(...given))
      } finally {
        lock.busy = forGood && Boolean(result)
      }
    },
  })
  return lock
}

/** What was sent without a clear answer, on whatever page, and by whom. */
const unsure = new Set<string>()

/**
 * Sends what must not count twice; `what` tells it from anything else. A lost answer says that it may have counted, and that
 * `seenIn` shows whether it has, if anything does. The same is sent again only once the user has agreed.
 */
export async function notTwice<T>(what: string, seenIn: string, send: () => Promise<Outcome<T>>): Promise<Outcome<T>> {
  const order = `${appState.member?.mid} ${what}`
  const again = unsure.has(order)
  const text = `上次没有收到结果，可能已经成功${seenIn && `，可到${seenIn}核对`}。仍要再次提交吗？`
  if (again && !(await showModal({ title: '友情提示', text, cancel: '取消', confirm: '再次提交' }))) return {}
  unsure.add(order)
  const outcome = await send()
  // A refusal of the second says nothing about the first.
  if (outcome.done || !(outcome.lost || again)) unsure.delete(order)
  if (outcome.lost) {
    const where = seenIn && `，请先到${seenIn}核对，以免重复`
    outcome.lost.tell = () => showError(`没有收到结果，可能已经成功${where}`)
    outcome.lost.counted = () => unsure.delete(order)
  }
  return outcome
}
