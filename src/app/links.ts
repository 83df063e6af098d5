import { dial } from '@/platform/device'
import { log } from '@/platform/log'
import { openPage, relaunch, replacePage } from '@/platform/pageStack'
import { type Query, splitUrl, withQuery } from '@/platform/query'
import { withWechat } from '@/platform/wechat'

export const homePage = 'pages/mainPages/index/index'
export const membershipPage = 'pages/mainPages/memberCard/getMembership/getMembership'

/** Pages that a bottom menu leads to: a plain navigate replaces the current page. */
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
  /** The current page stays below, whatever the link leads to. */
  above?: boolean
}

/** The address of the page that shows a web page inside the app. */
export const webPageUrl = (urlsrc?: string | null) => withQuery('pages/subPages/webview/webview', { urlsrc })

/**
 * Opens a page of the app, or whatever else a link from the server may be. Only what stands before the first "?"
 * decides what it is, so a page whose query holds a web address is still a page. Without a link nothing opens.
 */
export function navigationTo({ url: given, query = {}, navType = 'navigate', above }: Link) {
  // Operators type links by hand, and leave spaces around them.
  const link = given?.trim()
  if (!link) return
  const url = withQuery(link, query)
  const takeOver = above ? openPage : replacePage
  const [target] = splitUrl(url)
  if (/^(appid|appurl):/.test(target)) return openMiniProgram(url)
  const [, number] = target.split(/\btel:/)
  if (number) return dial(number)
  // Platform rule: a link to the web takes the place of the page, also where any other link opens above it.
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

/** Home takes the place of the current page, with "reLaunch" that of all open ones. */
export const openHome = (navType?: NavType) => navigationTo({ url: homePage, navType })

/** Opens the page that sells, renews or, with a code, activates the membership card. */
export function openMembership(card?: 'have' | 'nhave' | '', more: { code?: string } = {}) {
  navigationTo({ url: membershipPage, query: { card, ...more } })
}

/** "appid:<id>,appurl:<path>" */
function openMiniProgram(link: string) {
  const id = link.match(/appid:([^,]+)/)?.[1]
  const path = link.match(/appurl:(.+)/)?.[1]
  if (!id || !path) return
  withWechat((wechat) => wechat.openMiniProgram(id, path)).then(
    () => log('mini program opened'),
    () => log('mini program not opened'),
  )
}
