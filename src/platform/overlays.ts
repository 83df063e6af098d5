import { closePreview } from './media'
import type { OpenPage } from './pages'
import { answerModal, prompts } from './prompts'
import { sheets } from './wechat'

/** Going back closes what lies over a page before the page itself. Says whether there was anything. */
export function closeOverlay(page: OpenPage) {
  const close = [...page.closers].at(-1)
  if (prompts.modals.length) answerModal(false)
  else if (sheets.length) sheets.shift()!.answer(false)
  else if (closePreview()) return true
  else if (close) {
    // What stays open all the same doesn't hold the user a second time.
    page.closers.delete(close)
    close()
  } else return false
  return true
}
