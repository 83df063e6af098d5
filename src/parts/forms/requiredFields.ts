import { showToast } from '@/platform/prompts'

/**
 * Whether a form has all that it needs: `checkRequired({ 请输入姓名: form.name, 请选择省市: form.cityid })`. The first thing that is
 * missing is told to the user by its text. A 0 is given; an empty text or list, and false, are not.
 */
export function checkRequired(needed: Record<string, unknown>) {
  const missing = Object.entries(needed).find(
    ([, value]) =>
      value === undefined || value === null || value === false || (value as string | unknown[]).length === 0,
  )
  if (missing) showToast(missing[0])
  return !missing
}

/** What is left in a field once its text was sent: all that somebody has typed since. */
export const textTypedSince = (sent: string, now: string) => (now.startsWith(sent) ? now.slice(sent.length) : now)
