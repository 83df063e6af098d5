import { once } from '@/app/once'
import { type Loaded, type PostOptions, usePage } from '@/app/page'
import type { ReplyEnvelope } from '@/app/service'
import type { Fields } from '@/platform/http'
import type { PagedList } from './lists/pagedList'

export type Turn = <T>(action: string, fields?: Fields, options?: PostOptions) => Promise<ReplyEnvelope<T> | undefined>

/** What knows how a switch stands, and can ask for that. */
export type Standing = Pick<Loaded<object>, 'failed' | 'ask'> & { learns?: (isOn: boolean) => void }

/**
 * Turns what the server keeps as a switch, such as a like; in a list, `which` row. What `turn` sends is told as `page.change`
 * tells it, and `shown` is asked how things stand, so that neither a lost answer nor an older one turns the next tap into
 * its contrary. Asking replaces the rows of a list, so `isOn` looks for the row anew. What would have to be asked for by
 * itself `learns` of a clear success.
 */
export function useSwitch<W extends unknown[]>(
  shown: Standing | Pick<PagedList, 'failed' | 'refresh'>,
  isOn: (...which: W) => boolean,
  change: (turn: Turn, ...which: W) => unknown,
) {
  const page = usePage()
  const ask = () => ('ask' in shown ? shown.ask() : shown.refresh())
  const learns = 'learns' in shown && shown.learns
  return once(async (...which: W) => {
    const shows = () => isOn(...which)
    const before = shows()
    if (shown.failed) await ask()
    if (shown.failed || shows() !== before) return
    const refresh = (done?: ReplyEnvelope) => (done && learns ? learns(!before) : ask())
    await change(
      (action, fields = {}, options) => page.change(action, fields, refresh, { ...options, shows }),
      ...which,
    )
  })
}
