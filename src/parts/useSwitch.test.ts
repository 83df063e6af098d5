/*
 * Opens whole pages and plays a slow network: a copy of the old reply is kept, the next load is
 * held open, a tap follows, and only then does the copy arrive. The tapped state must survive it.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../test/app'
import { ask } from '../../test/ask'

test('an answer from before the tap does not turn a switch back', async () => {
  const app = await openApp('pages/subPages/merchant/merchantClerkList/merchantClerkList', undefined, {
    storage: { checkStoreid: 2 },
  })
  const list = '&p=store&do=adminList'
  const { replies } = app.city
  const before = await ask(app.city, list, { storeid: 2 })
  // The handler removes itself on its first call, so one load gets the held reply and later ones
  // are answered as usual.
  let arrive!: () => void
  replies.set(list, () => {
    replies.delete(list)
    return new Promise<Response>((answer) => (arrive = () => answer(Response.json(before))))
  })
  await app.lookAway()
  await app.tap('停用')
  arrive()
  await app.settle()
  await app.see('开启')
  expect(app.text()).not.toContain('停用')
})

test('a like shows without another look, and an older answer does not take it back', async () => {
  const app = await openApp('pages/subPages/businesscard/carddetail/carddetail?cardid=6')
  const page = '&p=citycard&do=cardInfo'
  const before = await ask(app.city, page, { id: 6 })
  await app.tap('赞')
  await app.see('已赞')
  // The like is written into the loaded data, so the tap adds no second request for the card.
  expect(app.sent(page)).toHaveLength(1)

  let arrive!: () => void
  app.city.replies.set(page, () => {
    app.city.replies.delete(page)
    return new Promise<Response>((answer) => (arrive = () => answer(Response.json(before))))
  })
  await app.lookAway()
  await app.tap('收存')
  arrive()
  await app.settle()
  await app.see('已收存')
})
