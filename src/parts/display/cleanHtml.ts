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
  if (element.tagName === 'IFRAME') keepInside(element)
})

/** What a page of others does in a frame stays there; one of our own origin could reach out of any frame with scripts. */
function keepInside(frame: Element) {
  const own = [location.origin, new URL(settings.siteroot).origin]
  const address = frame.getAttribute('src')
  if (!address?.startsWith('http') || own.includes(new URL(address).origin)) return frame.remove()
  frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-presentation')
}

/** Stands before every id and name in cleaned HTML, so that none is taken for one of the app's own. */
export const idPrefix = 'user-content-'

/**
 * HTML that somebody else wrote, without scripts and forms, and with full addresses for what it shows. `frames` keeps films
 * and other pages that the platform's own writers have put in.
 */
export const cleanHtml = (html = '', frames = false) =>
  DOMPurify.sanitize(html, {
    ADD_TAGS: frames ? ['iframe'] : [],
    ADD_ATTR: frames ? ['allowfullscreen'] : [],
    // Areas of a picture, and formulas on iPhones, can be links that leave the app.
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'area', 'math'],
    FORBID_ATTR: ['autoplay'],
    SANITIZE_NAMED_PROPS: true,
    // Every attribute is held against it: a value without a protocol is good, too. Links may begin with a "/" of no meaning.
    ALLOWED_URI_REGEXP: /^(?:(?:https?|tel):|\/\/|\/?(?:[^a-z/]|[a-z+.-]+(?:[^a-z+.:-]|$)|$))/i,
  })

/**
 * HTML that its writer's form has escaped, as markup again; what isn't an entity stays a plain "&". It still has to be
 * cleaned, as `RichText` does.
 */
export const showhtml = (text: string) =>
  text
    .replace(/&(?!#?\w+;)/g, '&amp;')
    .replace(/&(lt|gt|quot|#39);/g, (_, name: string) => signs[name])
    .replaceAll('&amp;nbsp;', '\u3000')
const signs: Record<string, string> = { lt: '<', gt: '>', quot: '"', '#39': "'" }
