import DOMPurify from 'dompurify'
import { hostOf, isOwn } from '@/app/site'
import { platformName } from '@/platform/device'
import { settings } from '@/settings'

DOMPurify.addHook('afterSanitizeAttributes', (element) => {
  completeAddresses(element)
  if (element.tagName === 'IFRAME') keepInside(element)
})

const messages = DOMPurify(window)
messages.addHook('afterSanitizeAttributes', (element) => {
  completeAddresses(element)
  if (element.tagName === 'IMG' && !isOwn(element.getAttribute('src') ?? '')) element.replaceWith('[图片]')
})

/** Pictures and films get their full address before anything is loaded. A broken one must not fail the page. */
function completeAddresses(element: Element) {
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
}

/**
 * What a page of others does in a frame stays there; one of our own origin could reach out of any frame with scripts.
 * On iPhones every frame can speak to the phone as the app does, so it becomes a link.
 */
export function keepInside(frame: Element, platform = platformName) {
  const own = [location.origin, new URL(settings.siteroot).origin]
  const address = frame.getAttribute('src')
  if (!address?.startsWith('http') || own.includes(new URL(address).origin)) return frame.remove()
  if (platform === 'ios') {
    const link = document.createElement('a')
    link.href = address
    link.textContent = `打开 ${hostOf(address)}`
    return frame.replaceWith(link)
  }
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
 * What somebody has written to somebody else: text, its lines, and pictures of the platform such as emoji. Any other would
 * tell its owner when and where the message is read.
 */
export const cleanMessage = (html = '') =>
  messages.sanitize(html, { ALLOWED_TAGS: ['br', 'div', 'p', 'img'], ALLOWED_ATTR: ['src'] })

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
