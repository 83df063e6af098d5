import { expect, test } from 'vitest'
import { openApp } from '../../../../test/app'

test('signing in with WeChat leads home, signed in', async () => {
  const app = await openApp('', () => {}, { guest: true })
  await app.tap('微信登陆')
  await app.tap('允许')
  await app.see('美食外卖')
  expect(app.sent('&p=member&do=login')).toMatchObject([{ source: '3', source1: '4', head_id: '' }])
  expect(app.stored('tavrel_user_token')).toBe(app.city.members.at(-1)!.token)
  expect(app.stored('userinfo').mid).toBe(app.city.members.at(-1)!.mid)
})
