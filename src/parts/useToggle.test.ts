/*
 * Runs pages through a reload whose response arrives only after a tap, and checks that the switch
 * ends in the tapped state.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../test/app'

/** Taps while the page is reloading. The response still contains the state before the tap. */
async function tapWhileAsked(app: Awaited<ReturnType<typeof openApp>>, name: string, action: string) {
  // The hold must be in place before the page is left, or the reload could finish before the tap.
  const arrive = app.holdResponse(action)
  await app.leaveAndReturn()
  await app.tap(name)
  arrive()
  await app.settle()
}

test('a stale response does not reset a switch that was just tapped', async () => {
  const app = await openApp('pages/subPages/merchant/merchantClerkList/merchantClerkList', undefined, {
    storage: { checkStoreid: 2 },
  })
  await tapWhileAsked(app, '停用', '&p=store&do=adminList')
  await app.see('开启')
  expect(app.text()).not.toContain('停用')
})

test('a like appears without a reload, and a stale response does not undo it', async () => {
  const app = await openApp('pages/subPages/businesscard/carddetail/carddetail?cardid=6')
  const page = '&p=citycard&do=cardInfo'
  await app.tap('赞')
  await app.see('已赞')
  // A second request would mean that the like had reloaded the card.
  expect(app.sent(page)).toHaveLength(1)
  await tapWhileAsked(app, '收存', page)
  await app.see('已收存')
})
