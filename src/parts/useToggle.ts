import { type Loaded, untilLoaded } from '@/app/load'
import type { ReplyEnvelope } from '@/app/requests'
import { useAction } from '@/app/useAction'
import { type RefreshOptions, usePage } from '@/app/usePage'
import type { Fields } from '@/platform/http'
import { waitUnlessCancelled } from '@/platform/popups'

export type PostToggle = <T>(
  action: string,
  fields?: Fields,
  options?: RefreshOptions,
) => Promise<ReplyEnvelope<T> | undefined>

/** The reply or the list that contains the state of the toggle, and can be reloaded. */
type Reloadable = Pick<Loaded<object>, 'failed' | 'loading' | 'refresh'>

/**
 * For a button that switches something on and off, such as a like. The server's action only reverses the current state,
 * so the page must know that state before it sends the action.
 *
 * `isOn` reads the state from the data in `shown`. In a list, `which` identifies the row. `change` sends the action
 * with the function `turn` that it receives. Afterwards `shown` is reloaded.
 *
 * Pass `applyState` if a reload would count as another view or would move the rows. `applyState` writes the new state
 * into the data instead, as `updateMark` does. Then only a refused or lost request causes a reload.
 */
export function useToggle<W extends unknown[]>(
  shown: Reloadable,
  isOn: (...which: W) => boolean,
  change: (turn: PostToggle, ...which: W) => unknown,
  applyState?: (isOn: boolean, ...which: W) => unknown,
  isShared = false,
) {
  const page = usePage()
  /** Whether a reload has been started. Until its response arrives, the page may show the state before the last tap. */
  let isReloading = false
  function reload() {
    isReloading = true
    return shown.refresh()
  }
  return useAction(async (...which: W) => {
    const before = isOn(...which)
    if (shown.failed || isShared) void reload()
    if (isReloading && !(await waitUnlessCancelled(untilLoaded(shown)))) return
    isReloading = false
    if (shown.failed || isOn(...which) !== before) return
    // A request that is still running may return the state before the tap, so reload instead of calling `applyState`.
    const refresh = (done?: ReplyEnvelope) =>
      done && applyState && !shown.loading ? applyState(!before, ...which) : reload()
    await change((action, fields = {}, options) => page.postAndRefresh(action, fields, refresh, options), ...which)
  })
}

/**
 * Like `useToggle`, for a switch that several people can use. It reloads the state before each change, and sends
 * nothing if a colleague has already changed it.
 */
export const useSharedToggle = <W extends unknown[]>(
  shown: Reloadable,
  isOn: (...which: W) => boolean,
  change: (turn: PostToggle, ...which: W) => unknown,
) => useToggle(shown, isOn, change, undefined, true)

/**
 * Creates an `applyState` function for `useToggle`. It sets or clears the mark of a record, and updates the number of
 * people who have set the mark.
 */
export const updateMark =
  <R extends object, W extends unknown[]>(recordOf: (...which: W) => R | undefined, mark: keyof R, count?: keyof R) =>
  (isOn: boolean, ...which: W) => {
    const record = recordOf(...which) as Record<keyof R, unknown> | undefined
    if (!record || Number(record[mark]) > 0 === isOn) return
    record[mark] = Number(isOn)
    if (count) record[count] = Math.max(Number(record[count] || 0) + (isOn ? 1 : -1), 0)
  }
