/*
 * Checks how popups open, close, keep their fields and fit on a small screen, by looking for
 * `.panel.open` in the app's frame. The last two tests cover popups together with the page history
 * and with a second popup on top.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('the mask closes a popup; what was typed stays', async () => {
  const app = await openApp('parts?name=PopManager')
  // Gives undefined when no panel is open, which is how the tests recognise a closed popup.
  const opened = () => app.frame.contentDocument!.querySelector('.panel.open')?.textContent?.trim()
  for (const name of ['中间', '下方']) {
    await app.tap(name)
    await app.pass(300)
    expect(opened()).toBe(`${name}弹窗`)
    await app.type('留言', name)
    await app.tap('关闭')
    expect(opened()).toBeUndefined()
  }
  await app.tap('中间')
  await app.pass(300)
  expect(opened()).toBe('中间弹窗')
  // The other popup got the text "下方" in a field of the same name, so each popup keeps its own.
  expect(app.typed('留言')).toBe('中间')
})

test('a popup with fields fits above a keyboard, and moves under the finger until its last button is there', async () => {
  const app = await openApp('parts?name=PopManager')
  Object.assign(app.frame.style, { width: '320px', height: '180px' })
  await app.tap('填写')
  await app.pass(300)
  const panel = app.frame.contentDocument!.querySelector('.panel.open')!
  const { top, bottom } = panel.getBoundingClientRect()
  expect(top).toBeGreaterThanOrEqual(0)
  expect(bottom).toBeLessThanOrEqual(180)
  // The browser limits this to the furthest possible position, so the panel ends up at its very
  // end.
  panel.scrollTop = panel.scrollHeight
  expect(panel.querySelector('footer')!.getBoundingClientRect().bottom).toBeLessThanOrEqual(bottom)
})

test('going back closes a popup, and then the page', async () => {
  const app = await openApp('parts?name=Prompts')
  await app.tap('下一页')
  await app.tap('短信绑定手机')
  await app.see('绑定手机号')
  const pages = () => [
    app.frame.contentDocument!.querySelectorAll('.page').length,
    app.window.history.state.urls.length,
  ]
  await app.goBack()
  expect(app.frame.contentDocument!.querySelector('.panel.open')).toBeNull()
  // Closing the popup must leave both pages and both history entries; the next step back takes one
  // of each.
  await expect.poll(pages).toEqual([2, 2])
  await app.goBack()
  await expect.poll(pages).toEqual([1, 1])
})

test('what opens last lies on top: whoever must follow first sees how to over a sheet, and goes on there', async () => {
  const app = await openApp('pages/subPages2/coursegoods/coursegoods?id=901', (city) => {
    city.unfollowed = ['4']
  })
  for (const name of ['立即报名', '同意', '立即报名', '取消']) await app.tapLast(name)
  // Changed before the last tap, so that the same button now leads on to the order.
  app.city.unfollowed = []
  await app.tapLast('立即报名')
  await app.see('提交订单')
})
