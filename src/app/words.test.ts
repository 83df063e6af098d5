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
            const data = action.endsWith('n') ? city.words : { imgPrefix: '/late/' }
            late[action] = () => done(Response.json({ errno: 0, data }))
          }),
      )
  })
  const icons = () => app.window.document.querySelectorAll('img[src^="/late/"]').length
  expect([app.text().includes('到店买单'), icons()]).toEqual([false, 0])
  for (const answer of Object.values(late)) answer()
  await app.see('到店买单')
  expect(icons()).toBeGreaterThan(0)
})
