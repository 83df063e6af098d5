import { usePage } from '@/app/usePage'
import type { Value } from '@/app/values'
import { type PostToggle, updateMark, useToggle } from '@/parts/useToggle'

interface Remindable {
  id?: Value | null
  /** 1: the viewer has set a reminder. */
  is_follow?: Value | null
}

/**
 * Sets or cancels the reminder for a sale that hasn't started. `source` reloads the goods. `onChanged` runs after the
 * success message.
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
