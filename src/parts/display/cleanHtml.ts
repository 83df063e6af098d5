import DOMPurify from 'dompurify'
import { hostOf, isPlatformHost } from '@/app/site'
import { platformName } from '@/platform/device'
import { settings } from '@/settings'

DOMPurify.addHook('afterSanitizeAttributes', (element) => {
  completeAddresses(element)
  if (element.tagName === 'IFRAME') sandboxFrame(element)
})

const messages = DOMPurify(window)
messages.addHook('afterSanitizeAttributes', (element) => {
  completeAddresses(element)
  if (element.tagName === 'IMG' && !isPlatformHost(element.getAttribute('src') ?? '')) element.replaceWith('[图片]')
})

const descriptions = DOMPurify(window)
descriptions.addHook('afterSanitizeAttributes', (element) => {
  completeAddresses(element)
  const address = element.getAttribute('src')
  if (!isPlatformHost(element.getAttribute('poster') ?? '')) element.removeAttribute('poster')
  if (address && !address.startsWith('data:') && !isPlatformHost(address))
    toLink(element.closest('video, audio') ?? element, address)
  // Removes styles that may load something: they have brackets, and only those of colours are harmless. The value of a
  // style with a variable isn't known yet and reads as empty, so it is removed, too.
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
 * A foreign page in a frame can't reach out of it. A page of our own origin could do so by scripts, so it is removed.
 * On iPhones every frame can speak to the phone as the app does, so a link takes its place.
 */
export function sandboxFrame(frame: Element, platform = platformName) {
  const own = [location.origin, new URL(settings.siteroot).origin]
  const address = frame.getAttribute('src')
  if (!address?.startsWith('http') || own.includes(new URL(address).origin)) return frame.remove()
  if (platform === 'ios') return toLink(frame, address)
  frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-presentation')
}

/** Replaces an element that isn't loaded by a link that says where it leads. */
function toLink(element: Element, address: string) {
  const link = document.createElement('a')
  link.href = address
  link.textContent = `打开 ${hostOf(address)}`
  element.replaceWith(link)
}

/** Stands before every id and name in cleaned HTML, so that none is taken for one of the app's own. */
export const idPrefix = 'user-content-'

/**
 * What no text may contain. Areas of a picture, and formulas on iPhones, can be links that leave the app; a label `for`
 * one of the app's own switches would turn it.
 */
const forbidden = {
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'area', 'math'],
  FORBID_ATTR: ['autoplay', 'for'],
  SANITIZE_NAMED_PROPS: true,
  // All attributes are checked by this, so a value without a protocol passes, too. A "/" before a link means nothing.
  ALLOWED_URI_REGEXP: /^(?:(?:https?|tel):|\/\/|\/?(?:[^a-z/]|[a-z+.-]+(?:[^a-z+.:-]|$)|$))/i,
}

/**
 * HTML without scripts and forms, with full addresses. What it shows may come from any host. For texts of the
 * platform's own writers, who may embed films and other pages with `frames`, and for whoever edits a text of their own.
 */
export const cleanHtml = (html = '', frames = false) =>
  DOMPurify.sanitize(html, {
    ...forbidden,
    ADD_TAGS: frames ? ['iframe'] : [],
    ADD_ATTR: frames ? ['allowfullscreen'] : [],
  })

/**
 * HTML that members and merchants have written for everybody. It loads only the platform's own pictures and films.
 * Those of others would tell their owner who reads the text, when and where, so links take their place.
 */
export const cleanDescription = (html = '') =>
  descriptions.sanitize(html, {
    ...forbidden,
    USE_PROFILES: { html: true },
    FORBID_ATTR: [...forbidden.FORBID_ATTR, 'srcset', 'background'],
  })

/**
 * HTML that somebody has sent to somebody else: only text, its lines, and the platform's own pictures, such as emoji.
 * Any other picture would tell its owner when and where the message is read.
 */
export const cleanMessage = (html = '') =>
  messages.sanitize(html, { ALLOWED_TAGS: ['br', 'div', 'p', 'img'], ALLOWED_ATTR: ['src', 'alt'] })

/** Keeps the line breaks of a text that was typed into a plain field and is shown as HTML. */
export const keepLineBreaks = (html?: string) =>
  /<\w/.test(html ?? '') ? html : String(html || '').replaceAll('\n', '<br>')

/** Unescapes HTML that comes escaped as a whole. It still has to be cleaned, as `RichText` does. */
export const unescapeHtml = (text: string) =>
  text.includes('<')
    ? text
    : text.replaceAll('&amp;nbsp;', '\u3000').replace(/&(lt|gt|quot|#39|amp);/g, (_, name: string) => signs[name])
const signs: Record<string, string> = { lt: '<', gt: '>', quot: '"', '#39': "'", amp: '&' }
