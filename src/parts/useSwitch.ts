import { once } from '@/app/once'
import type { Loaded } from '@/app/page'
import { showToast } from '@/platform/prompts'
import type { PagedList } from './lists/pagedList'

/**
 * Turns what the server keeps as a switch, such as a like; in a list, `which` row. Behind a lost answer it may have been
 * turned all the same: the page asks how it stands, so that the next tap doesn't turn it back. Asking replaces the rows of
 * a list, so `isOn` looks for the row anew.
 */
export const useSwitch = <W extends unknown[]>(
  shown: Pick<Loaded<object>, 'failed' | 'ask'> | Pick<PagedList, 'failed' | 'refresh'>,
  isOn: (...which: W) => boolean,
  turn: (...which: W) => Promise<unknown>,
) => {
  const ask = () => ('ask' in shown ? shown.ask() : shown.refresh())
  return once(async (...which: W) => {
    const wanted = !isOn(...which)
    if (shown.failed) await ask()
    if (shown.failed || isOn(...which) === wanted) return
    if (await turn(...which)) return
    await ask()
    // Whoever was told to try again would turn it back.
    if (!shown.failed && isOn(...which) === wanted) showToast('操作成功')
  })
}
