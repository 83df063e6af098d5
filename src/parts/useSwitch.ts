import { answered, type Loaded } from '@/app/load'
import { once } from '@/app/once'
import type { ReplyEnvelope } from '@/app/requests'
import { type ChangeOptions, usePage } from '@/app/usePage'
import type { Fields } from '@/platform/http'
import { untilCalledOff } from '@/platform/popups'
import type { PagedList } from './lists/pagedList'

export type Turn = <T>(
  action: string,
  fields?: Fields,
  options?: ChangeOptions,
) => Promise<ReplyEnvelope<T> | undefined>

/** What knows how a switch stands, and can ask for that. */
type Standing = Pick<Loaded<object>, 'failed' | 'loading' | 'ask'> | Pick<PagedList, 'failed' | 'loading' | 'refresh'>

/**
 * For what a tap turns on and the next tap off, such as a like: the server only hears "turn it". So before each tap counts, the
 * page has to know how the switch stands. `isOn` reads that from what the page shows, in a list for `which` row; `change` sends
 * the tap by the `turn` that it gets, and afterwards `shown`, the reply or the list, is asked anew. Where asking would count as a
 * look or move the rows, `learn` writes the new state into what is shown instead, as `marks` does; then only a refused or a
 * lost tap has the page ask.
 */
export function useSwitch<W extends unknown[]>(
  shown: Standing,
  isOn: (...which: W) => boolean,
  change: (turn: Turn, ...which: W) => unknown,
  learn?: (isOn: boolean, ...which: W) => unknown,
) {
  const page = usePage()
  /** Until that has its answer, the page may show how the switch stood before the last tap. */
  let asked = false
  function ask() {
    asked = true
    return 'ask' in shown ? shown.ask() : shown.refresh()
  }
  return once(async (...which: W) => {
    const before = isOn(...which)
    if (shown.failed) void ask()
    if (asked && !(await untilCalledOff(answered(shown)))) return
    asked = false
    if (shown.failed || isOn(...which) !== before) return
    // What is being asked for may be from before the tap.
    const refresh = (done?: ReplyEnvelope) => (done && learn && !shown.loading ? learn(!before, ...which) : ask())
    await change((action, fields = {}, options) => page.change(action, fields, refresh, options), ...which)
  })
}

/** Changes the mark of a record, and how many have set it. */
export const marks =
  <R extends object, W extends unknown[]>(recordOf: (...which: W) => R | undefined, mark: keyof R, count?: keyof R) =>
  (isOn: boolean, ...which: W) => {
    const record = recordOf(...which) as Record<keyof R, unknown> | undefined
    if (!record || Number(record[mark]) > 0 === isOn) return
    record[mark] = Number(isOn)
    if (count) record[count] = Math.max(Number(record[count] || 0) + (isOn ? 1 : -1), 0)
  }
