import type { Fields } from './http'
import type { OpenPage } from './pageStack'

const textIn = (field: HTMLElement) => ((field as HTMLInputElement).value ?? field.textContent).trim()

export const hasUnsentText = ({ typed }: OpenPage) => [...typed].some(textIn)
export const hasForm = (page: OpenPage) => page.formRows > 0 || hasUnsentText(page)

/** Typed texts that a successful request has sent count as saved. */
export function markTextSent({ typed }: OpenPage, sent: Fields) {
  for (const field of typed) if (holds(sent, textIn(field))) typed.delete(field)
}

/** Whether the sent data contains a text, also inside JSON. */
const holds = (sent: unknown, text: string): boolean =>
  typeof sent === 'object' && sent
    ? Object.values(sent).some((part) => holds(part, text))
    : String(sent) === text || String(sent).includes(JSON.stringify(text))

/**
 * Checks the fields that a tap on a `.button` sends: those of its dialog, or of the page. An invalid field shows a
 * message. Taps on other elements, such as the link for a new code, send no fields.
 */
export function reportInvalidFields() {
  const button = (window.event?.target as Element | null)?.closest?.('.button')
  const fields = button?.closest('[role=dialog], .page-body')?.querySelectorAll<HTMLInputElement>('input, textarea')
  return [...(fields ?? [])].every((field) => field.reportValidity())
}
