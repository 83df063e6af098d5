import type { Fields } from './http'
import type { OpenPage } from './pageStack'

const textIn = (field: HTMLElement) => ((field as HTMLInputElement).value ?? field.textContent).trim()

/** Whether somebody has typed something, and not sent it. */
export const hasUnsentText = ({ typed }: OpenPage) => [...typed].some(textIn)
/** Whether the page has a form to fill in. */
export const hasForm = (page: OpenPage) => page.formRows > 0 || hasUnsentText(page)

/** After a successful request, the texts in it count as saved. */
export function markTextSent({ typed }: OpenPage, sent: Fields) {
  for (const field of typed) if (holds(sent, textIn(field))) typed.delete(field)
}

/** Whether a text is among what was sent, also within a record that was written as text. */
const holds = (sent: unknown, text: string): boolean =>
  typeof sent === 'object' && sent
    ? Object.values(sent).some((part) => holds(part, text))
    : String(sent) === text || String(sent).includes(JSON.stringify(text))

/**
 * Whether all fields can be read that a tap on a `.button` sends: those of its dialog, or of the page. A field that
 * can't be read tells the user so. A tap on anything else, such as the link for a new code, sends no fields.
 */
export function checkFieldsReadable() {
  const button = (window.event?.target as Element | null)?.closest?.('.button')
  const fields = button?.closest('[role=dialog], .page-body')?.querySelectorAll<HTMLInputElement>('input, textarea')
  return [...(fields ?? [])].every((field) => field.reportValidity())
}
