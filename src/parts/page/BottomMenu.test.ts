/*
 * Runs the app against a simulated city server and checks the bottom menu by its results: page
 * text, marked items, page addresses, storage and sent requests. `openMenu` fills the platform's
 * menu with chosen links and starts with 2 stored as `tabbarindex`, which later expectations rely
 * on. The tests for a failed request and for a form open other pages directly and use the menus
 * found there.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const here = 'parts?name=BottomMenu'
const home = 'pages/mainPages/index/index'
const service = 'pages/subPages/customer/customer'

/** Opens a page whose platform menu has these links, with the labels A, B and C. */
async function openMenu(...links: string[]) {
  const app = await openApp(
    here,
    (city) => {
      city.replies.set('&do=BottomMenu', ({ fields }) => {
        const data = links.map((linkurl, at) => ({ linkurl, page_path: linkurl, text: 'ABC'[at] }))
        // A request with a `type` gets empty data, so the links reach the app only through the
        // request without one.
        return Response.json({ errno: 0, data: fields.type ? '' : { data: { params: { navstyle: '0' }, data } } })
      })
    },
    { storage: { tabbarindex: 2 } },
  )
  await app.see('抽奖')
  await app.settle()
  return app
}

test("the menu request contains the type of the page, except for the platform's menu", async () => {
  const app = await openMenu(home)
  const asked = app.sent('&do=BottomMenu')
  expect(asked.map(({ type }) => type)).toEqual([undefined, '18', '17', '11'])
  expect(asked.some((fields) => 'id' in fields)).toBe(false)
})

test('a loaded menu stays visible when a later menu request fails', async () => {
  const app = await openApp('pages/subPages/callpge/index')
  await app.see('我的')
  app.city.replies.set('&do=BottomMenu', () => Promise.reject(new Error('no connection')))
  await app.visit('pages/subPages/callpge/index?again=1')
  await app.settle()
  // The count proves that the second visit sent a request of its own, which failed. Without it,
  // the text could be there simply because nothing was requested.
  expect(app.sent('&do=BottomMenu')).toHaveLength(2)
  expect(app.text()).toContain('我的')
})

test('only the first menu item that links to the current page is marked', async () => {
  const marked = (app: Awaited<ReturnType<typeof openMenu>>) =>
    [...app.frame.contentDocument!.querySelectorAll('[aria-current]')].map((item) => item.ariaLabel)
  const app = await openMenu(home, 'parts?name=other', here)
  // B and C share the path `parts` and differ only in `name`. B is marked because it comes first,
  // although C has the exact address.
  expect(marked(app)).toEqual(['B', '抽奖'])
  expect(app.readStorage('tabbarindex')).toBe(2)
  const elsewhere = await openMenu(home)
  expect(marked(elsewhere)).toEqual(['抽奖'])
  // The 2 stored by `openMenu` survives above, where a link matches, but is gone here, where none
  // does.
  expect(elsewhere.readStorage('tabbarindex')).toBeNull()
})

test('a menu item replaces the current page, unless its link opens a page on top', async () => {
  const app = await openMenu(service, `${service}?from=indet`)
  await app.tap('B')
  expect(await app.addresses()).toEqual([here, `${service}?from=indet`])
  await app.goBack()
  await app.tap('A')
  // A took the place of `here`, and its index 0 replaced the stored 2.
  expect(await app.addresses()).toEqual([service])
  expect(app.readStorage('tabbarindex')).toBe(0)
})

test('a form keeps its text when the user switches pages in the bottom menu', async () => {
  const form = 'pages/subPages2/hirePlatform/addResume/addResume'
  const app = await openApp(form)
  const name = () => app.frame.contentDocument!.querySelector<HTMLInputElement>('input')!.value
  await app.type('请输入姓名', '林小夏')
  await app.tap('简历')
  await app.tap('职位')
  await app.tap('企业')
  // The form stays open beneath while later pages replace each other above it, so three taps leave
  // two addresses.
  expect(await app.addresses()).toEqual([form, 'pages/subPages2/hirePlatform/companiesList/companiesList'])
  await app.tap('简历')
  expect(await app.addresses()).toEqual([form])
  expect(name()).toBe('林小夏')
})
