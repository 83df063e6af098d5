import { showToast } from '@/platform/prompts'

/**
 * Checks that a form is complete: `checkRequired({ 请输入姓名: form.name, 请选择省市: form.cityid })`. Each key is the message
 * for a missing value; only the first one is shown. 0 counts as a value. Empty strings, empty arrays and false count as
 * missing.
 */
export function checkRequired(needed: Record<string, unknown>) {
  const missing = Object.entries(needed).find(
    ([, value]) =>
      value === undefined || value === null || value === false || (value as string | unknown[]).length === 0,
  )
  if (missing) showToast(missing[0])
  return !missing
}

/** Returns the text that the user has typed after `sent` was submitted. */
export const textTypedSince = (sent: string, now: string) => (now.startsWith(sent) ? now.slice(sent.length) : now)
