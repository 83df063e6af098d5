/*
 * Checks that posting depends on the answer to `&do=Follow`, and when the follow banner shows. The
 * tests change `unfollowed` or the reply between taps, so each tap meets a different answer.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('followers can post, and other members see how to follow the account', async () => {
  const app = await openApp('parts?name=Prompts', (city) => {
    city.unfollowed = []
  })
  await app.tap('发布帖子')
  await app.see('已发布')
  expect(app.sent('&do=Follow')).toMatchObject([{ type: '0' }, { type: '12' }])
  // Lets the message "已发布" disappear; otherwise the checks below would find the old one.
  await app.pass(2000)

  app.city.unfollowed = ['12']
  await app.tap('发布帖子')
  await app.see('长按识别，扫码关注')
  const code = app.window.document.querySelector('[alt=公众号二维码]')!
  // Stands for a long press on the QR code, which saves the picture.
  code.dispatchEvent(new PointerEvent('contextmenu', { pointerType: 'touch' }))
  await app.see('保存成功')
  expect(app.saved).toEqual(['code.svg'])
  await app.tap('取消')
  expect(app.text()).not.toContain('扫码关注')
  expect(app.text()).not.toContain('已发布')

  // A refused check counts like not following: nothing is published.
  app.city.replies.set('&do=Follow', () => Response.json({ errno: 1, message: '稍后再试' }))
  await app.tap('发布帖子')
  await app.tap('确定')
  expect(app.text()).not.toContain('已发布')
})

test('the follow banner appears in Chinese or Korean until the user closes it', async () => {
  const app = await openApp('parts?name=Prompts')
  await app.see('欢迎进入青澜生活')
  await app.tap('立即关注')
  await app.see('长按二维码，关注我们')
  await app.tap('关闭')
  // Two taps, one for the popup with the code and one for the banner.
  await app.tap('关闭')
  expect(app.text()).not.toContain('欢迎进入')

  const korean = await openApp('parts?name=Prompts', (city) => {
    city.platformInfor.languageStatus = 1
  })
  await korean.see('나의 소식 전하는 Quelmio~')
  expect(korean.text()).not.toContain('欢迎进入')
})

test('a follow banner that the server enables late appears only on the next page', async () => {
  // The stored status 0 decides for this page. The server's newer answer takes effect after the
  // reload.
  const app = await openApp('parts?name=Prompts', undefined, { storage: { follow: { status: 0 } } })
  await app.see('发布帖子')
  expect(app.text()).not.toContain('欢迎进入')
  await app.reload()
  await app.see('欢迎进入青澜生活')
})
