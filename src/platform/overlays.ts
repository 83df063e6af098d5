import { closePreview, preview } from './media'
import type { OpenPage } from './pages'
import { answerModal, prompts } from './prompts'
import { sheets } from './wechat'

/** Closes what lies over all pages, the top one, as a no. Says whether there was anything. */
export function closePrompt() {
  if (prompts.modals.length) answerModal(false)
  else if (sheets.length) sheets.shift()!.answer(false)
  else return closePreview()
  return true
}

export const hasOverlay = ({ closers }: OpenPage) =>
  Boolean(prompts.modals.length || sheets.length || preview.value || closers.size)

/** Going back closes what lies over a page before the page itself. Says whether there was anything. */
export function closeOverlay(page: OpenPage) {
  if (closePrompt()) return true
  const close = [...page.closers].at(-1)
  if (!close) return false
  // What stays open all the same doesn't hold the user a second time.
  page.closers.delete(close)
  close()
  return true
}
