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

/** The reply or the list that shows how a switch stands, and can be loaded again. */
type Standing = Pick<Loaded<object>, 'failed' | 'loading' | 'ask'> | Pick<PagedList, 'failed' | 'loading' | 'refresh'>

/**
 * For something that one tap turns on and the next one off, such as a like. The server only hears "turn it", so the
 * page has to know how the switch stands before a tap counts. `isOn` reads that from what the page shows, in a list for
 * `which` row. `change` sends the tap by the `turn` that it gets. Afterwards `shown`, the reply or the list, is loaded
 * again.
 *
 * Where loading would count as a view, or would move the rows, `learn` writes the new state into what is shown instead,
 * as `marks` does. Then only a refused or a lost tap loads it again.
 */
export function useSwitch<W extends unknown[]>(
  shown: Standing,
  isOn: (...which: W) => boolean,
  change: (turn: Turn, ...which: W) => unknown,
  learn?: (isOn: boolean, ...which: W) => unknown,
  isShared = false,
) {
  const page = usePage()
  /** Whether the state is being loaded: until the answer is there, the page may show the state before the last tap. */
  let asked = false
  function ask() {
    asked = true
    return 'ask' in shown ? shown.ask() : shown.refresh()
  }
  return once(async (...which: W) => {
    const before = isOn(...which)
    if (shown.failed || isShared) void ask()
    if (asked && !(await untilCalledOff(answered(shown)))) return
    asked = false
    if (shown.failed || isOn(...which) !== before) return
    // A request that is still under way may bring the state before the tap, so the state is loaded once more.
    const refresh = (done?: ReplyEnvelope) => (done && learn && !shown.loading ? learn(!before, ...which) : ask())
    await change((action, fields = {}, options) => page.change(action, fields, refresh, options), ...which)
  })
}

/**
 * Like `useSwitch`, for a switch that several people can turn. It loads the state before each tap counts, and sends
 * nothing if a colleague has turned the switch already.
 */
export const useSharedSwitch = <W extends unknown[]>(
  shown: Standing,
  isOn: (...which: W) => boolean,
  change: (turn: Turn, ...which: W) => unknown,
) => useSwitch(shown, isOn, change, undefined, true)

/** A `learn` for `useSwitch`: changes the mark of a record, and how many people have set it. */
export const marks =
  <R extends object, W extends unknown[]>(recordOf: (...which: W) => R | undefined, mark: keyof R, count?: keyof R) =>
  (isOn: boolean, ...which: W) => {
    const record = recordOf(...which) as Record<keyof R, unknown> | undefined
    if (!record || Number(record[mark]) > 0 === isOn) return
    record[mark] = Number(isOn)
    if (count) record[count] = Math.max(Number(record[count] || 0) + (isOn ? 1 : -1), 0)
  }
