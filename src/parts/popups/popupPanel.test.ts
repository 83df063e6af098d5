/*
 * Tests popups from the outside: typed text, size, the way back and stacking. An open popup is
 * found by its dialog role or by its text, so the tests don't depend on class names for it.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('a tap outside closes a popup, and the popup keeps its typed text', async () => {
  const app = await openApp('parts?name=PopupPanel')
  await app.tap('中间')
  await app.type('留言', '两份')
  await app.tap('关闭')
  expect(app.text()).not.toContain('中间弹窗')
  await app.tap('中间')
  expect(app.getFieldValue('留言')).toBe('两份')
})

test('a popup with fields fits above the keyboard, and scrolls to its last button', async () => {
  const app = await openApp('parts?name=PopupPanel')
  // A frame of 320 by 180 pixels leaves about the room that remains above a keyboard. The panel
  // must lie fully inside it, hence the limits 0 and 180.
  Object.assign(app.frame.style, { width: '320px', height: '180px' })
  await app.tap('填写')
  await app.pass(300)
  const panel = app.frame.contentDocument!.querySelector('[role=dialog]')!
  const { top, bottom } = panel.getBoundingClientRect()
  expect(top).toBeGreaterThanOrEqual(0)
  expect(bottom).toBeLessThanOrEqual(180)
  panel.scrollTop = panel.scrollHeight
  // After scrolling, the footer must end no lower than the panel's own edge, which was measured
  // before; otherwise its buttons would be cut off.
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
  expect(app.frame.contentDocument!.querySelector('[role=dialog]')).toBeNull()
  // Polled, because the counts may settle a little after the popup has gone.
  await expect.poll(pages).toEqual([2, 2])
  await app.goBack()
  await expect.poll(pages).toEqual([1, 1])
})

test('the follow popup opens above a sheet, and the sheet can be used after it closes', async () => {
  const app = await openApp('pages/subPages2/coursegoods/coursegoods?id=901', (city) => {
    city.unfollowed = ['4']
  })
  // The last tap closes the follow popup, so the sheet's button can be reached again.
  for (const name of ['立即报名', '同意', '立即报名', '取消']) await app.tapLast(name)
  app.city.unfollowed = []
  await app.tapLast('立即报名')
  await app.see('提交订单')
})
