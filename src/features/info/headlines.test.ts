/*
 * Tests the headline pages in the running app: filtering the list and coming back to it, then
 * commenting and liking. Both tests judge by the visible text and by the requests that were sent.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('going back from a headline keeps the filtered list without a new request', async () => {
  const app = await openApp('pages/mainPages/headline/index')
  const asked = () => app.sent('&p=headline&do=HeadlineList')
  expect(asked()[0]).toMatchObject({ page: '1', one_id: '', two_id: '', sort: '1' })
  await app.tap('分类')
  await app.tap('人物')
  // With a main category but no subcategory chosen, the request carries the label '未选择' as
  // `two_id`.
  expect(asked().at(-1)).toMatchObject({ page: '1', one_id: '3', two_id: '未选择' })
  await app.tap('手艺')
  await app.see('顾青修好了一台一九六二年的收音机')
  expect(app.text()).not.toContain('环湖路')
  const before = asked().length
  const picture = app.window.document.querySelector('article .picture')!.getBoundingClientRect()
  // Clicks whatever lies on top at the centre of the picture, so the test fails if something
  // covers the link.
  const touched = app.window.document.elementFromPoint(picture.x + picture.width / 2, picture.y + picture.height / 2)
  ;(touched as HTMLElement).click()
  await app.see('精选留言')
  await app.goBack()
  expect(asked()).toHaveLength(before)
})

test('a member comments on a headline, and likes and unlikes a comment', async () => {
  const app = await openApp('pages/mainPages/headline/headlineDetail?id=10')
  await app.tap('写留言')
  await app.type('请在这里输入您的留言', '  ')
  await app.tap('留言')
  await app.see('请输入留言')
  await app.pass(1000)
  await app.type('请在这里输入您的留言', ' 伞可以借两天吗？')
  await app.tap('留言')
  await app.pass(1500)
  await app.see('伞可以借两天吗？')
  expect(app.sent('&p=headline&do=HeadlineComment')).toMatchObject([{ hid: '10', text: ' 伞可以借两天吗？' }])

  const like = () => app.frame.contentDocument!.querySelector('[aria-label="点赞"]')!.closest('button')!
  // The first click likes and shows 1, the second takes it back, and a count of zero shows as
  // nothing.
  for (const count of ['1', '']) {
    like().click()
    await app.settle()
    expect(like().innerText.trim()).toBe(count)
    await app.pass(2000)
  }
  // The third like loses its response, yet the page must go on showing it.
  app.loseResponse('&p=headline&do=Fabulous')
  like().click()
  await app.settle()
  expect(like().innerText.trim()).toBe('1')
  expect(app.sent('&p=headline&do=Fabulous')).toHaveLength(3)
  await app.pass(60_000)
  await app.leaveAndReturn()
  await app.see('下一篇写出来')
})
