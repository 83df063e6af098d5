/*
 * Follows taps that lead out of a page, to a chat or to the phone. The first test reads the
 * address that the app has moved to, the second the list of addresses handed to the outside.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../test/app'

// The type may come as a number or as a string, and 1 must mean the same page either way.
test.each([
  [1, 'pagesA/instantMessenger/instantMessenger'],
  ['1', 'pagesA/instantMessenger/instantMessenger'],
  [0, 'pages/subPages/homepage/chat/chat'],
])('messaging settings of type %o choose the chat page', async (type, path) => {
  const app = await openApp('parts?name=Prompts', (city) => {
    city.replies.set('&p=Im&do=getSetInfo', () => Response.json({ errno: 0, data: { type } }))
  })
  await app.tap('在线聊')
  expect(app.window.location.hash).toBe(`#/${path}?other_party_id=12&other_party_type=2&type=1&id=`)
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
