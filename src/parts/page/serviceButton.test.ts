/*
 * Checks where the floating service button stands, when it moves aside and what its menu opens.
 * `openWith` merges operator settings into the demo city's defaults, opens a page and adds helpers
 * that measure the button. Expected positions are left edges in px on a 390 px wide screen, and
 * many are polled because the button moves some time after its cause. Tests that need other page
 * content or a delayed reply call `openApp` themselves.
 */
import { expect, test } from 'vitest'
import { createCity } from '../../../demo/areas.ts'
import { openApp } from '../../../test/app'

const icon = '联系与分享'

/** Opens a page that has the button, with these operator settings. */
async function openWith(settings: object) {
  // The merged settings go both to the server and into storage, so the app finds the same values
  // in either place.
  const CustomerService = { ...createCity().customerService, ...settings }
  const app = await openApp(
    'pages/mainPages/agreement/agreement?agremType=user',
    (city) => void Object.assign(city, { customerService: CustomerService }),
    { storage: { CustomerService } },
  )
  await app.see('欢迎使用')
  // Covered pages stay in the document, so the last match is taken. `left` skips them by selector
  // instead and returns -1 while there is no button, which lets a poll wait for it.
  const find = (selector: string) => [...app.window.document.querySelectorAll<HTMLElement>(selector)].at(-1)
  return { ...app, find, left: () => Math.round(find('.page:not(.covered) .icon')?.getBoundingClientRect().left ?? -1) }
}

test('after a drag, the service button docks at the nearest side and stays there on other pages', async () => {
  const app = await openWith({ logoloca: '1', logoleft: '20', logobottom: '100' })
  await expect.poll(app.left).toBe(20)
  await app.drag(icon, 250, -200)
  expect(app.left()).toBe(270)
  await app.pass(200)
  // The drag ends at 20 + 250 = 270, nearer to the right side, so the button docks at 390 - 50 -
  // 35 = 305.
  expect(app.left()).toBe(390 - 50 - 35)
  // The stored `top` counts upwards from the bottom: 100 from the settings plus the 200 dragged up
  // gives 300.
  expect(app.readStorage('btnleftAndbottom')).toEqual({ left: 305, top: 300 })
  // The drag must not count as a tap, which would open the menu. The real tap below does.
  expect(app.text()).not.toContain('客服')

  await app.tap(icon)
  expect(app.text()).toContain('客服')
  await app.visit('pages/mainPages/agreement/agreement?agremType=store')
  await expect.poll(app.left).toBe(305)
})

test('the service button moves aside while it would cover another button', async () => {
  const app = await openWith({ logoloca: '0', logoleft: '35', logobottom: '400' })
  const { document } = app.window
  // With `logoloca` "0", `logoleft` counts from the right side: a 50 px wide button that is 35 px
  // from the edge starts at 305.
  const free = 390 - 50 - 35
  await expect.poll(app.left).toBe(free)
  await app.visit('pages/mainPages/registerSuses/registerSuses')
  await app.see('恭喜您')
  // 16 px is the rim that `useStepAside` leaves visible, so the left edge moves from 305 to 374.
  await expect.poll(app.left).toBe(390 - 16)

  document.querySelector<HTMLElement>('.page:not(.covered) .icon')!.click()
  await app.see('客服')
  // The open menu holds the button at its place, even though it covers the page's button there.
  // Closing the menu lets the next check move it aside again.
  await expect.poll(app.left).toBe(free)
  await app.tap('收起')
  await app.pass(300)
  await expect.poll(app.left).toBe(390 - 16)

  const place = app.find('.place')!.getBoundingClientRect()
  const button = app.find('main .button')!.getBoundingClientRect()
  const [top, bottom] = [Math.max(place.top, button.top), Math.min(place.bottom, button.bottom)]
  // Takes the point in the middle of the height that both boxes share, 5 px inside the button's
  // usual left edge. The click must reach the page's button, so the vacated place may not catch
  // touches.
  const beneath = document.elementFromPoint(free + 5, (top + bottom) / 2) as HTMLElement
  beneath.click()
  await app.see('微信登陆')
})

test.each([
  ['moves aside if it would cover an amount at the end of a row', 'right', 390 - 16],
  ['stays in place if it covers only the empty end of a row', 'left', 390 - 55],
])('the service button %s', async (_, side, left) => {
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', (city) => {
    // Both cases use equally wide paragraphs, and only the words change sides. This shows that the
    // text's own boxes count, not the element around it. Thirty rows make sure that one lies below
    // the button.
    city.notices[0].content =
      `<p style="margin: 0; font-size: 12px; line-height: 40px; text-align: ${side}">¥8.00</p>`.repeat(30)
    Object.assign(city.customerService, { logoloca: '0', logoleft: '5', logobottom: '300', logowidth: 50 })
  })
  await app.see('¥8.00')
  const icon = () => app.window.document.querySelector('.page:not(.covered) .icon')!
  // The search for covered elements runs every 300 ms, so this leaves time for two rounds.
  // Otherwise the "stays in place" case could pass before the button had a chance to move.
  await app.pass(600)
  await expect.poll(() => Math.round(icon().getBoundingClientRect().left)).toBe(left)
})

test('going back closes the open service menu before the page', async () => {
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', (city) => {
    city.notices[0].content = '<a href="pages/mainPages/agreement/agreement?agremType=user">用户协议</a>'
  })
  await app.tap('用户协议')
  await app.see('欢迎使用')
  await app.tap(icon)
  await app.goBack()
  expect(app.text()).toContain('欢迎使用')
  expect(app.text()).not.toContain('客服')
  await app.goBack()
  expect(app.text()).not.toContain('欢迎使用')
})

test('the service button never covers a bottom menu or the submit button of a form', async () => {
  const app = await openWith({ logobottom: '10' })
  await expect.poll(app.left).toBeGreaterThan(0)
  const room = () => app.window.innerHeight - app.find('.icon')!.getBoundingClientRect().bottom
  // The setting asks for 10 px, but the button keeps 80 px free below it. Dragging it 500 px down
  // doesn't get past that limit either.
  expect(room()).toBe(80)
  await app.drag(icon, 0, 500)
  expect(room()).toBe(80)
})

test('customer service can open as a popup with a phone number', async () => {
  const app = await openWith({ type: 0 })
  await app.tap(icon)
  await app.tap('客服')
  await app.tap('点击拨打电话')
  expect(app.outside).toEqual(['tel:0571-8866-1000'])
})

// The address decides between the two cases: the first adds a page on top, so two `.page` elements
// exist, and the second replaces the current one.
test.each([
  ['on top of the current page', 'https://help.example/?a=1&b=2', 2],
  ['instead of the current page', 'https://work.weixin.qq.com/kfid/1', 1],
])('customer service can open as a web page %s', async (_, url, pages) => {
  const app = await openWith({ type: '1', url })
  await app.tap(icon)
  await app.tap('客服')
  await expect.poll(() => app.find('iframe')?.getAttribute('src')).toBe(url)
  expect(app.window.document.querySelectorAll('.page')).toHaveLength(pages)
})

test('the service button appears in its place even if the settings load late', async () => {
  // `arrive` does nothing until the request comes in and the handler sets it. Storage has no
  // settings here, unlike in `openWith`, so the button depends on this reply.
  let arrive = () => {}
  const app = await openApp('pages/mainPages/agreement/agreement?agremType=user', (city) => {
    const reply = Response.json({ errno: 0, data: { ...city.customerService, logoloca: '1', logoleft: '30' } })
    city.replies.set('&do=CustomerService', () => new Promise((done) => (arrive = () => done(reply))))
  })
  const button = () => app.window.document.querySelector('.icon')
  expect(button()).toBeNull()
  arrive()
  await expect.poll(() => button()?.getBoundingClientRect().left).toBe(30)
})

test.each([{ suspension: '0' }, { logoloca: '2' }])(
  'the service button is hidden with the settings %o',
  async (settings) => {
    const app = await openWith(settings)
    // Waits long enough for a late button to appear, because an immediate check would also pass
    // before the button is drawn.
    await app.pass(1000)
    expect(app.find('.icon')).toBeUndefined()
  },
)

test('the service button can share the app, and a cancelled share shows no error', async () => {
  const app = await openWith({})
  await app.tap(icon)
  await app.tap('分享')
  await app.tap('发送')
  await app.see('已分享')
  // The menu is still open after the first share, so the second one starts without another tap on
  // the button.
  await app.tap('分享')
  await app.tap('取消')
  expect(app.text()).not.toContain('请完善所有信息再发起分享')
})
