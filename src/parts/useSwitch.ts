import { once } from '@/app/once'
import { type ChangeOptions, type Loaded, usePage } from '@/app/page'
import type { ReplyEnvelope } from '@/app/service'
import type { Fields } from '@/platform/http'
import type { PagedList } from './lists/pagedList'

export type Turn = <T>(
  action: string,
  fields?: Fields,
  options?: ChangeOptions,
) => Promise<ReplyEnvelope<T> | undefined>

/** What knows how a switch stands, and can ask for that. */
type Standing = Pick<Loaded<object>, 'failed' | 'loading' | 'ask'> | Pick<PagedList, 'failed' | 'loading' | 'refresh'>

/**
 * Turns what the server keeps as a switch, such as a like; in a list, `which` row. What `turn` sends is told as `page.change`
 * tells it, and `shown` is asked how things stand, so that neither a lost answer nor an older one turns the next tap into
 * its contrary. Asking replaces the rows of a list, so `isOn` looks for the row anew. It may also count as a look, or move the
 * rows: with `learn`, such as `marks`, a clear success changes what is shown, and nothing is asked for.
 */
export function useSwitch<W extends unknown[]>(
  shown: Standing,
  isOn: (...which: W) => boolean,
  change: (turn: Turn, ...which: W) => unknown,
  learn?: (isOn: boolean, ...which: W) => unknown,
) {
  const page = usePage()
  const ask = () => ('ask' in shown ? shown.ask() : shown.refresh())
  return once(async (...which: W) => {
    const shows = () => isOn(...which)
    const before = shows()
    if (shown.failed) await ask()
    if (shown.failed || shows() !== before) return
    // What is being asked for may be from before the tap.
    const refresh = (done?: ReplyEnvelope) => (done && learn && !shown.loading ? learn(!before, ...which) : ask())
    await change(
      (action, fields = {}, options) => page.change(action, fields, refresh, { ...options, shows }),
      ...which,
    )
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
