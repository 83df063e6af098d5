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
  // Remove styles that may load something. Their values contain parentheses, which are harmless only in colours. A
  // style with a CSS variable has no readable value yet, so it is removed, too.
  const { style } = element as HTMLElement
  for (const name of [...style])
    if (!/^(rgba?\([\d., ]+\)|[^(]+)$/.test(style.getPropertyValue(name))) style.removeProperty(name)
})

/**
 * Converts relative addresses of pictures and videos to full ones. Removes invalid addresses, because the checks that
 * follow can't parse them.
 */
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
 * Puts an embedded page from another host into a sandbox. A page from the app's own origin could leave the sandbox with
 * a script, so its frame is removed. On iPhones, every frame can call the same native functions as the app, so a link
 * replaces the frame.
 */
export function sandboxFrame(frame: Element, platform = platformName) {
  const own = [location.origin, new URL(settings.siteroot).origin]
  const address = frame.getAttribute('src')
  if (!address?.startsWith('http') || own.includes(new URL(address).origin)) return frame.remove()
  if (platform === 'ios') return toLink(frame, address)
  frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-presentation')
}

/** Replaces an element with a link that names the host, so that the element isn't loaded. */
function toLink(element: Element, address: string) {
  const link = document.createElement('a')
  link.href = address
  link.textContent = `打开 ${hostOf(address)}`
  element.replaceWith(link)
}

/** The prefix of every id and name in cleaned HTML. It prevents conflicts with the app's own ids. */
export const idPrefix = 'user-content-'

/**
 * Elements and attributes that are always removed. Image map areas, and formulas on iPhones, can be links that leave
 * the app. A label with `for` could toggle one of the app's own switches.
 */
const forbidden = {
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'area', 'math'],
  FORBID_ATTR: ['autoplay', 'for'],
  SANITIZE_NAMED_PROPS: true,
  // Allows http, https and tel links, and links without a protocol. DOMPurify checks all attributes with this pattern,
  // so ordinary text must also match. "/weixin:…" must not match, because the app removes the "/" before it opens a
  // link.
  ALLOWED_URI_REGEXP: /^(?:(?:https?|tel):|\/\/|\/?(?:[^a-z/]|[a-z+.-]+(?:[^a-z+.:-]|$)|$))/i,
}

/**
 * Removes scripts and forms from HTML, and completes its addresses. Pictures and videos may come from any host. Use
 * this only for texts of the platform's own editors, and for users who edit their own text. `frames` keeps embedded
 * videos and pages.
 */
export const cleanHtml = (html = '', frames = false) =>
  DOMPurify.sanitize(html, {
    ...forbidden,
    ADD_TAGS: frames ? ['iframe'] : [],
    ADD_ATTR: frames ? ['allowfullscreen'] : [],
  })

/**
 * Cleans HTML that members and merchants have published. Only the platform's own pictures and videos are loaded. Links
 * replace all others, because their host would learn who reads the text, when and where.
 */
export const cleanDescription = (html = '') =>
  descriptions.sanitize(html, {
    ...forbidden,
    USE_PROFILES: { html: true },
    FORBID_ATTR: [...forbidden.FORBID_ATTR, 'srcset', 'background'],
  })

/**
 * Cleans a message between users. Only text, line breaks and the platform's own pictures remain, such as emoji. A
 * picture from another host would tell its owner when and where the message is read.
 */
export const cleanMessage = (html = '') =>
  messages.sanitize(html, { ALLOWED_TAGS: ['br', 'div', 'p', 'img'], ALLOWED_ATTR: ['src', 'alt'] })

/** Converts the line breaks of plain text to `<br>`. HTML stays unchanged. */
export const keepLineBreaks = (html?: string) =>
  /<\w/.test(html ?? '') ? html : String(html || '').replaceAll('\n', '<br>')

/** Unescapes HTML that was escaped as a whole. The result isn't safe yet: `RichText` has to clean it. */
export const unescapeHtml = (text: string) =>
  text.includes('<')
    ? text
    : text.replaceAll('&amp;nbsp;', '\u3000').replace(/&(lt|gt|quot|#39|amp);/g, (_, name: string) => signs[name])
const signs: Record<string, string> = { lt: '<', gt: '>', quot: '"', '#39': "'", amp: '&' }
