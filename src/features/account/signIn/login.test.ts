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

test.each([
  ['a page that needs it', 'pages/mainPages/userCenter/userCenter', ['查看全部'], '我的工具'],
  ['a page in place of theirs', 'pages/mainPages/userCenter/userCenter', ['订单'], '我的工具'],
  ['a page of which they had a link', 'pages/subPages/orderList/orderList', [], '美食外卖'],
  ['a form that only members can send', 'pages/subPages2/phoneBook/enterForm/enterForm', [], '美食外卖'],
  [
    'a part of a page that only members may see',
    'pages/subPages2/blindDate/member/detail?id=13102',
    ['动态'],
    '登录后查看',
  ],
  ['something on a page that anybody may use', 'pages/subPages/postDetails/postDetails?id=11', ['赞'], '全部评论'],
])('guests who change their mind at the sign-in are back where they were: %s', async (_, page, taps, place) => {
  const app = await openApp(page, () => {}, { guest: true })
  for (const name of taps) await app.tap(name)
  await app.see('微信登陆')
  await app.goBack()
  await app.see(place)
  await app.pass(10_000)
  expect([app.text().includes('微信登陆'), app.text().includes('没有加载成功')]).toEqual([false, false])
})
