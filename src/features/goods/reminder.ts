import { usePage } from '@/app/usePage'
import type { Id } from '@/app/values'
import { marks, type Turn, useSwitch } from '@/parts/useSwitch'

interface Remindable {
  id?: Id | null
  /** 1: the viewer is reminded of the sale. */
  is_follow?: Id | null
}

/**
 * Sets the reminder for a sale that hasn't begun, or calls it off; `shown` is asked how the goods stand. What follows comes
 * after the user has read of the success.
 */
export function useReminder(shown: Parameters<typeof useSwitch>[0], goods: () => Remindable, follows = () => {}) {
  const page = usePage()
  const isSet = () => Number(goods().is_follow) > 0
  async function change(turn: Turn) {
    if (!(await turn('&p=rush&do=follow', { id: goods().id }))) return
    await page.wait(1500)
    follows()
  }
  return useSwitch(shown, isSet, change, marks(goods, 'is_follow'))
}
