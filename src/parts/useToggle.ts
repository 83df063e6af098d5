import { type Loaded, untilLoaded } from '@/app/load'
import type { ReplyEnvelope } from '@/app/requests'
import { useAction } from '@/app/useAction'
import { type ChangeOptions, usePage } from '@/app/usePage'
import type { Fields } from '@/platform/http'
import { waitUnlessCancelled } from '@/platform/popups'

export type PostToggle = <T>(
  action: string,
  fields?: Fields,
  options?: ChangeOptions,
) => Promise<ReplyEnvelope<T> | undefined>

/** The reply or the list that shows how a switch stands, and can be loaded again. */
type Reloadable = Pick<Loaded<object>, 'failed' | 'loading' | 'refresh'>

/**
 * For something that one tap turns on and the next one off, such as a like. The server only hears "turn it", so the
 * page has to know how the switch stands before a tap counts. `isOn` reads that from what the page shows, in a list for
 * `which` row. `postAndRefresh` sends the tap by the `turn` that it gets. Afterwards `shown`, the reply or the list, is loaded
 * again.
 *
 * Where loading would count as a view, or would move the rows, `learn` writes the new state into what is shown instead,
 * as `updateMark` does. Then only a refused or a lost tap loads it again.
 */
export function useToggle<W extends unknown[]>(
  shown: Reloadable,
  isOn: (...which: W) => boolean,
  change: (turn: PostToggle, ...which: W) => unknown,
  learn?: (isOn: boolean, ...which: W) => unknown,
  isShared = false,
) {
  const page = usePage()
  /** Whether the state is being loaded: until the answer is there, the page may show the state before the last tap. */
  let asked = false
  function ask() {
    asked = true
    return shown.refresh()
  }
  return useAction(async (...which: W) => {
    const before = isOn(...which)
    if (shown.failed || isShared) void ask()
    if (asked && !(await waitUnlessCancelled(untilLoaded(shown)))) return
    asked = false
    if (shown.failed || isOn(...which) !== before) return
    // A request that is still under way may bring the state before the tap, so the state is loaded once more.
    const refresh = (done?: ReplyEnvelope) => (done && learn && !shown.loading ? learn(!before, ...which) : ask())
    await change((action, fields = {}, options) => page.postAndRefresh(action, fields, refresh, options), ...which)
  })
}

/**
 * Like `useToggle`, for a switch that several people can turn. It loads the state before each tap counts, and sends
 * nothing if a colleague has turned the switch already.
 */
export const useSharedSwitch = <W extends unknown[]>(
  shown: Reloadable,
  isOn: (...which: W) => boolean,
  change: (turn: PostToggle, ...which: W) => unknown,
) => useToggle(shown, isOn, change, undefined, true)

/** A `learn` for `useToggle`: changes the mark of a record, and how many people have set it. */
export const updateMark =
  <R extends object, W extends unknown[]>(recordOf: (...which: W) => R | undefined, mark: keyof R, count?: keyof R) =>
  (isOn: boolean, ...which: W) => {
    const record = recordOf(...which) as Record<keyof R, unknown> | undefined
    if (!record || Number(record[mark]) > 0 === isOn) return
    record[mark] = Number(isOn)
    if (count) record[count] = Math.max(Number(record[count] || 0) + (isOn ? 1 : -1), 0)
  }
