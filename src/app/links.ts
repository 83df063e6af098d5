import { dial } from '@/platform/device'
import { log } from '@/platform/log'
import { openPage, relaunch, replacePage } from '@/platform/pageStack'
import { type Query, splitUrl, withQuery } from '@/platform/query'
import { withWechat } from '@/platform/wechat'

export const homePage = 'pages/mainPages/index/index'
export const membershipPage = 'pages/mainPages/memberCard/getMembership/getMembership'

/** Pages in bottom menus. With "navigate", they replace the current page. */
const tabBarLinks = [
  homePage,
  'pages/mainPages/headline/index',
  'pages/mainPages/userCenter/userCenter',
  ...[1, 2, 3, 4, 5, 6, 7].map((type) => `pages/mainPages/index/diypage?type=${type}`),
]

export type NavType = 'navigate' | 'rediRect' | 'reLaunch'

interface Link {
  url?: string
  query?: Query
  navType?: NavType
  /** Keeps the current page open below the new one, even if the link would normally replace it. */
  above?: boolean
}

/** Returns the address of the app page that shows a web page. */
export const webPageUrl = (urlsrc?: string | null) => withQuery('pages/subPages/webview/webview', { urlsrc })

/**
 * Opens a link: a page of the app, a web page, a phone number or a mini program. Only the text before the first "?"
 * decides which of them it is, because a page's query may contain a web address. Without a link, nothing happens.
 */
export function navigationTo({ url: given, query = {}, navType = 'navigate', above }: Link) {
  // Operators type links by hand, sometimes with spaces around them.
  const link = given?.trim()
  if (!link) return
  const url = withQuery(link, query)
  const takeOver = above ? openPage : replacePage
  const [target] = splitUrl(url)
  if (/^(appid|appurl):/.test(target)) return openMiniProgram(url)
  const [, number] = target.split(/\btel:/)
  if (number) return dial(number)
  // Platform rule: a web link replaces the current page, although other links open above it.
  if (target.includes('http') || target.includes('./index')) {
    takeOver(webPageUrl(url))
  } else if (navType === 'reLaunch') {
    relaunch(url)
  } else if (navType === 'rediRect' || tabBarLinks.includes(url)) {
    takeOver(url)
  } else {
    openPage(url)
  }
}

/** Replaces the current page with the home page. "reLaunch" also closes all other pages. */
export const openHome = (navType?: NavType) => navigationTo({ url: homePage, navType })

/**
 * Opens the page where members buy or renew the membership card, or activate it with a code. `card` "have": the member
 * has a card, "nhave": the member has none.
 */
export function openMembership(card?: 'have' | 'nhave' | '', more: { code?: string } = {}) {
  navigationTo({ url: membershipPage, query: { card, ...more } })
}

/** A link to a mini program has the form "appid:<id>,appurl:<path>". */
function openMiniProgram(link: string) {
  const id = link.match(/appid:([^,]+)/)?.[1]
  const path = link.match(/appurl:(.+)/)?.[1]
  if (!id || !path) return
  withWechat((wechat) => wechat.openMiniProgram(id, path)).then(
    () => log('mini program opened'),
    () => log('mini program not opened'),
  )
}
