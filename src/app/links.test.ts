/*
 * Checks where links lead, using the real page stack with empty pages. Each test starts with the
 * store page as the only open page, so the expected lists show whether a link replaced that page
 * or opened above it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openInitialPages } from '@/platform/history'
import { openPages, relaunch } from '@/platform/pageStack'
import { prompts } from '@/platform/prompts'
import { createEmptyPages } from '../../test/emptyPages'
import { navigationTo } from './links'

const [home, store, web] = ['pages/mainPages/index/index', 'pages/store', 'pages/subPages/webview/webview']
openInitialPages(createEmptyPages(home, store, web), home)
beforeEach(() => void relaunch(store))

const inWebPage = (url: string) => [`${web}?urlsrc=${encodeURIComponent(url)}`]

// Only the text before the first "?" decides, so the first link stays a page of the app. In
// "hotel:8080", "tel:" is not at the start of a word, so nothing is dialled.
test.each<[url: string, outcome: { pages?: string[]; dialled?: string; asked?: string }]>([
  [`${store}?next=https://a.example&call=tel:1`, { pages: [store, `${store}?next=https://a.example&call=tel:1`] }],
  [home, { pages: [home] }],
  ['tel:0574-123', { dialled: 'tel:0574-123' }],
  ['https://hotel:8080/appid/appurl', { pages: inWebPage('https://hotel:8080/appid/appurl') }],
  ['./index.php?i=1&do=x', { pages: inWebPage('./index.php?i=1&do=x') }],
  ['appid:wx1,appurl:pages/a?id=1', { asked: '即将打开小程序 wx1 的页面 pages/a?id=1' }],
  ['appid:wx1', {}],
])('the link %s opens the expected page, phone call or dialog', async (url, outcome) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  prompts.modals.length = 0
  navigationTo({ url })
  await Promise.resolve()
  // A row lists only what differs from an unchanged store page, since toEqual ignores undefined
  // values.
  expect({
    pages: openPages.map((page) => page.url),
    dialled: open.mock.lastCall?.[0],
    asked: prompts.modals[0]?.text,
  }).toEqual({ pages: [store], ...outcome })
  open.mockRestore()
})

test('query parameters are encoded and added to those that the address already has', () => {
  navigationTo({ url: store, query: { id: undefined } })
  navigationTo({ url: `${store}?type=1`, query: { id: '2&type=3' } })
  expect(openPages.map((page) => page.url).slice(1)).toEqual([store, `${store}?type=1&id=2%26type%3D3`])
})
