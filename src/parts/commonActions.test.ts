/*
 * Tests the shared actions in two ways. Chat and dialling run in the whole app, with taps and a
 * simulated server. The address book and the cashier work directly on the page stack, with empty
 * pages.
 */
import { expect, test, vi } from 'vitest'
import { navigationTo } from '@/app/links'
import { openInitialPages } from '@/platform/history'
import { afterPageSetup, goBack, openPage, openPages, relaunch, topPage } from '@/platform/pageStack'
import { openApp } from '../../test/app'
import { createEmptyPages } from '../../test/emptyPages'
import { type Address, addressResult, chooseAddress, openCashier } from './commonActions'

// The server may send the type as a number or as text, and both forms of 1 must open the same
// page.
test.each([
  [1, 'pagesA/instantMessenger/instantMessenger'],
  ['1', 'pagesA/instantMessenger/instantMessenger'],
  [0, 'pages/subPages/homepage/chat/chat'],
])('the chat button opens the correct chat page for messaging type %o', async (type, path) => {
  const app = await openApp('parts?name=Prompts', (city) => {
    city.replies.set('&p=Im&do=getSetInfo', () => Response.json({ errno: 0, data: { type } }))
  })
  await app.tap('在线聊')
  expect(await app.address()).toBe(`${path}?other_party_id=12&other_party_type=2&type=1&id=`)
})

test('a number is dialled only when the user agrees', async () => {
  const app = await openApp('parts?name=Prompts')
  await app.tap('联系商家')
  await app.tap('取消')
  expect(app.outside).toEqual([])
  await app.tap('联系商家')
  await app.see('0571-8866-1000')
  await app.tap('确定')
  expect(app.outside).toEqual(['tel:0571-8866-1000'])
})

test('the order receives the selected address, even if an event handler of its page fails', async () => {
  // `preventDefault` marks the deliberate error as handled, so it isn't reported as an uncaught
  // one.
  const reported = vi.fn((event: ErrorEvent) => event.preventDefault())
  addEventListener('error', reported)
  const book = 'pages/subPages/receivingAddress/receivingAddress'
  openInitialPages(createEmptyPages('order', book), 'order')
  relaunch('order')
  afterPageSetup(openPages[0])
  openPages[0].handlers.show.add(() => {
    throw new Error('broken')
  })
  const address = { id: 3, name: '林晚' } as Address
  // The second round goes back without choosing, so the promise must resolve to undefined and not
  // to the address of the first round.
  for (const chosen of [address, undefined]) {
    const answer = chooseAddress()
    expect(topPage()!.url).toBe(`${book}?type=1`)
    if (chosen) addressResult.resolve(chosen)
    goBack()
    expect(await answer).toEqual(chosen)
  }
  // The order page is shown again once in each round, and its broken handler fails both times.
  expect(reported).toHaveBeenCalledTimes(2)
  removeEventListener('error', reported)
})

test('the cashier replaces the form, and a redirect to the list below creates a new list page', () => {
  const cashier = 'pages/mainPages/payment/payment'
  openInitialPages(createEmptyPages('list', 'form', cashier), 'list')
  relaunch('list')
  // Kept before the stack changes, to tell the first list page from a new one with the same path.
  const [before] = openPages
  openPage('form')
  openCashier(7, 'hotel')
  expect(openPages.map(({ url }) => url)).toEqual(['list', `${cashier}?orderid=7&plugin=hotel`])
  navigationTo({ url: '/list', navType: 'rediRect' })
  // Both the cashier and the old list are gone. One list page remains, and its different id shows
  // that it was created anew.
  expect(openPages.map(({ path, id }) => [path, id === before.id])).toEqual([['list', false]])
})
