import DOMPurify from 'dompurify'
import { settings } from '@/settings'

/** HTML that somebody else wrote, without scripts and forms, and with full addresses for what it shows. */
export function cleanHtml(html = '') {
  const content = document.createElement('div')
  content.innerHTML = DOMPurify.sanitize(html, {
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select'],
    // Every attribute is held against it: a value without a protocol is good, too.
    ALLOWED_URI_REGEXP: /^(?:(?:https?|tel):|[^a-z]|[a-z+.-]+(?:[^a-z+.:-]|$))/i,
  })
  for (const media of content.querySelectorAll<HTMLElement>('[src]')) {
    media.setAttribute('src', new URL(media.getAttribute('src') ?? '', settings.contentRoot).href)
    media.setAttribute('loading', 'lazy')
  }
  return content.innerHTML
}
