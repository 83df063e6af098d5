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

const descriptions = DOMPurify(window)
descriptions.addHook('afterSanitizeAttributes', (element) => {
  completeAddresses(element)
  const address = element.getAttribute('src')
  if (!isOwn(element.getAttribute('poster') ?? '')) element.removeAttribute('poster')
  if (address && !address.startsWith('data:') && !isOwn(address))
    toLink(element.closest('video, audio') ?? element, address)
  // What a style loads is named in brackets, as colours are. What a variable will bring can't be told yet: its value is empty.
  const { style } = element as HTMLElement
  for (const name of [...style])
    if (!/^(rgba?\([\d., ]+\)|[^(]+)$/.test(style.getPropertyValue(name))) style.removeProperty(name)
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
  if (platform === 'ios') return toLink(frame, address)
  frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-presentation')
}

/** What isn't loaded can still be opened, and says where it leads. */
function toLink(element: Element, address: string) {
  const link = document.createElement('a')
  link.href = address
  link.textContent = `打开 ${hostOf(address)}`
  element.replaceWith(link)
}

/** Stands before every id and name in cleaned HTML, so that none is taken for one of the app's own. */
export const idPrefix = 'user-content-'

/**
 * What no text may bring. Areas of a picture, and formulas on iPhones, can be links that leave the app; a label `for` one of
 * the app's own switches would turn it.
 */
const forbidden = {
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'area', 'math'],
  FORBID_ATTR: ['autoplay', 'for'],
  SANITIZE_NAMED_PROPS: true,
  // Every attribute is held against it: a value without a protocol is good, too. Links may begin with a "/" of no meaning.
  ALLOWED_URI_REGEXP: /^(?:(?:https?|tel):|\/\/|\/?(?:[^a-z/]|[a-z+.-]+(?:[^a-z+.:-]|$)|$))/i,
}

/**
 * HTML without scripts and forms, and with full addresses for what it shows, from any host: for the platform's own writers,
 * who may frame films and other pages with `frames`, and for whoever edits a text of their own.
 */
export const cleanHtml = (html = '', frames = false) =>
  DOMPurify.sanitize(html, {
    ...forbidden,
    ADD_TAGS: frames ? ['iframe'] : [],
    ADD_ATTR: frames ? ['allowfullscreen'] : [],
  })

/**
 * What members and merchants have written for everybody: it loads nothing but the platform's own pictures and films. Others
 * would tell their owner who reads it, when and where; a link stands in their place.
 */
export const cleanDescription = (html = '') =>
  descriptions.sanitize(html, {
    ...forbidden,
    USE_PROFILES: { html: true },
    FORBID_ATTR: [...forbidden.FORBID_ATTR, 'srcset', 'background'],
  })

/**
 * What somebody has written to somebody else: text, its lines, and pictures of the platform such as emoji. Any other would
 * tell its owner when and where the message is read.
 */
export const cleanMessage = (html = '') =>
  messages.sanitize(html, { ALLOWED_TAGS: ['br', 'div', 'p', 'img'], ALLOWED_ATTR: ['src', 'alt'] })

/** Some of what is shown as HTML was typed into a plain field: its lines stay. */
export const withLines = (html?: string) =>
  /<\w/.test(html ?? '') ? html : String(html || '').replaceAll('\n', '<br>')

/** HTML, also where it comes escaped as a whole. It still has to be cleaned, as `RichText` does. */
export const showhtml = (text: string) =>
  text.includes('<')
    ? text
    : text.replaceAll('&amp;nbsp;', '\u3000').replace(/&(lt|gt|quot|#39|amp);/g, (_, name: string) => signs[name])
const signs: Record<string, string> = { lt: '<', gt: '>', quot: '"', '#39': "'", amp: '&' }
