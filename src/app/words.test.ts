/*
 * Checks that interface words, icons and switches that arrive after a page has opened still reach
 * that page. Both tests hold back server answers by registering replies whose promises stay
 * pending until the test resolves them.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../test/app'

test('texts and icons that load late appear on the page that is already open', async () => {
  const late: Record<string, () => void> = {}
  const app = await openApp('pages/mainPages/store/index?sid=1', (city) => {
    city.words.maidantext = '到店买单'
    for (const action of ['&do=TextSubstitution', '&do=GetimgPrefix'])
      city.replies.set(
        action,
        () =>
          new Promise<Response>((done) => {
            // `&do=TextSubstitution` ends in "n" and gets the words. `&do=GetimgPrefix` ends in
            // "x" and gets the icon prefix.
            const data = action.endsWith('n') ? city.words : { imgPrefix: '/late/' }
            late[action] = () => done(Response.json({ errno: 0, data }))
          }),
      )
  })
  const icons = () => app.window.document.querySelectorAll('img[src^="/late/"]').length
  // Without this check before the answers, the test would also pass if the page had the words and
  // icons from the start.
  expect([app.text().includes('到店买单'), icons()]).toEqual([false, 0])
  for (const answer of Object.values(late)) answer()
  await app.see('到店买单')
  expect(icons()).toBeGreaterThan(0)
})

test('open pages replace payment brands as soon as an app store review becomes known', async () => {
  let answer!: (reply: Response) => void
  const app = await openApp('pages/subPages2/userInfo/userInfo', (city) => {
    city.replies.set('&do=TextSubstitution', () => new Promise<Response>((done) => (answer = done)))
  })
  await app.see('支付宝账号')
  answer(Response.json({ errno: 0, data: { ...app.city.words, examineing: '1' } }))
  await app.see('备注信息4')
  expect(app.text()).not.toContain('支付宝账号')
})
