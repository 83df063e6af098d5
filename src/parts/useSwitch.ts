import { once } from '@/app/once'
import type { Loaded } from '@/app/page'

/**
 * Turns what the server keeps as a switch, such as a like. Behind a lost answer it may have been turned all the same: the page
 * asks how it stands, so that the next tap doesn't turn it back.
 */
export const useSwitch = (
  reply: Pick<Loaded<object>, 'failed' | 'ask'>,
  isOn: () => boolean,
  turn: () => Promise<unknown>,
) =>
  once(async () => {
    const wanted = !isOn()
    if (reply.failed) await reply.ask()
    if (reply.failed || isOn() === wanted) return
    if (!(await turn())) await reply.ask()
  })
