import DOMPurify from 'dompurify'
import { settings } from '@/settings'

// Pictures and films get their full address here, before anything is loaded. A broken one must not fail the page.
DOMPurify.addHook('afterSanitizeAttributes', (element) => {
  for (const name of ['src', 'poster']) {
    const address = element.getAttribute(name)
    if (!address) continue
    try {
      element.setAttribute(name, new URL(address, settings.contentRoot).href)
    } catch {
      element.removeAttribute(name)
    }
  }
  if (element.hasAttribute('src')) element.setAttribute('loading', 'lazy')
})

/** Stands before every id and name in cleaned HTML, so that none is taken for one of the app's own. */
export const idPrefix = 'user-content-'

/** HTML that somebody else wrote, without scripts and forms, and with full addresses for what it shows. */
export const cleanHtml = (html = '') =>
  DOMPurify.sanitize(html, {
    // Areas of a picture, and formulas on iPhones, can be links that leave the app.
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'area', 'math'],
    SANITIZE_NAMED_PROPS: true,
    // Every attribute is held against it: a value without a protocol is good, too.
    ALLOWED_URI_REGEXP: /^(?:(?:https?|tel):|[^a-z]|[a-z+.-]+(?:[^a-z+.:-]|$))/i,
  })
