import { usePage } from '@/app/usePage'
import type { Id } from '@/app/values'
import { type PostToggle, updateMark, useToggle } from '@/parts/useToggle'

interface Remindable {
  id?: Id | null
  /** 1: the viewer is reminded of the sale. */
  is_follow?: Id | null
}

/**
 * Sets the reminder for a sale that hasn't begun, or calls it off; `source` is asked how the goods stand. What follows comes
 * after the user has read of the success.
 */
export function useReminder(source: Parameters<typeof useToggle>[0], goods: () => Remindable, onChanged = () => {}) {
  const page = usePage()
  const isSet = () => Number(goods().is_follow) > 0
  async function change(turn: PostToggle) {
    if (!(await turn('&p=rush&do=follow', { id: goods().id }))) return
    await page.wait(1500)
    onChanged()
  }
  return useToggle(source, isSet, change, updateMark(goods, 'is_follow'))
}
