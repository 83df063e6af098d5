/*
 * Buys, extends and uses the membership card in the app, and checks that pages and stored data
 * follow. Tests that need a customer without a card set `card` to undefined in the setup function.
 * Replies are replaced where a page needs particular offers, and `app.sent` shows which requests
 * went out and with which fields.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../../demo/city/city.ts'
import { openApp } from '../../../../test/app'

const home = 'pages/mainPages/memberCard/memberCard'
const shop = 'pages/mainPages/memberCard/getMembership/getMembership'

test('the first membership card costs less, and is active right after the payment', async () => {
  const app = await openApp(home, (city) => {
    city.members[0].card = undefined
  })
  await app.see('开通新的一卡通,享受更多特权')
  await app.tap('立即开通')
  await app.type('请输入您的姓名', '')
  await app.tap('8.91元开通一卡通')
  await app.see('姓名不能为空')
  await app.pass(2000)
  await app.type('请输入您的姓名', '林夏')
  for (const name of ['8.91元开通一卡通', '余额支付', '确认支付', '确定']) await app.tap(name)
  await app.pass(1500)
  await app.visit(home)
  await app.see('到期时间：')
  // The app keeps its own copy of the member, which must show the new card without another
  // sign-in.
  expect(app.readStorage('userinfo')).toMatchObject({ halfcardflag: 1 })
  // The attempt with an empty name must not have sent an order.
  expect(app.sent('&p=halfcard&do=halfcardOrder')).toHaveLength(1)
})

test('earlier pages show the new membership card when the buyer goes back', async () => {
  const app = await openApp('pages/mainPages/index/diypage', (city) => {
    city.members[0].card = undefined
    Object.assign(city.platformInfor, { newpayonline: 1 })
    // `activediscount` 7 is what customers without a card are promised, as 会员立享7折. It must
    // disappear once the card is bought.
    const item = [{ id: 'discount_card', data: [{ name: '小满茶事', discount: 8, activediscount: 7 }], style: [] }]
    city.replies.set('&do=HomePage', () => Response.json({ errno: 0, data: { page: {}, item } }))
  })
  await app.see('会员立享7折')
  await app.visit('pages/subPages/goods/index?goods_id=101&goodsType=1')
  await app.tap('去开通')
  await app.type('请输入您的姓名', '林夏')
  for (const name of ['8.91元开通一卡通', '余额支付', '确认支付', '确定']) await app.tap(name)
  await app.pass(1500)
  // The texts follow the history backwards: first the goods page, then the home page. Both were
  // loaded before the purchase, so they have to update on return.
  for (const text of ['去续费', '小满茶事']) {
    await app.goBack()
    await app.see(text)
  }
  expect(app.text()).not.toContain('会员立享')
})

test("after a new sign-in, the card shop shows the member's own price and name", async () => {
  // The member's `openid` equals the one in the app's storage, so the new sign-in finds this
  // member. `void` drops the object that `Object.assign` returns.
  const isTheirs = ({ members }: City) => void Object.assign(members[0], { card: undefined, openid: 'mine' })
  const app = await openApp(shop, isTheirs, { storage: { wechatOpenid: 'mine' } })
  // The app still holds the old token, so the next request needs a new sign-in.
  app.city.members[0].token = 'a newer one'
  for (const name of ['8.91元开通一卡通', '微信登陆', '允许']) await app.tap(name)
  await app.see('8.91元开通一卡通')
  expect(app.getFieldValue('请输入您的姓名')).toBe('林夏')
})

test('an activation code extends the membership card only once', async () => {
  const app = await openApp(`${shop}?code=QL2026`)
  const { card } = app.city.members[0]
  const before = card!.ends
  await app.tap('确认激活')
  await app.see('激活成功')
  // The 30 days, in milliseconds, are added to the old end date and not to the current time.
  expect(app.city.members[0].card!.ends).toBe(before + 30 * 86_400_000)
  await app.visit(`${shop}?code=QL2026&card=have`)
  await app.tap('确认激活')
  await app.see('激活码不存在或已使用')
})

test('a gift pack has a button unless it is used up or the card level is too low', async () => {
  const list = [
    { id: 1, name: '手冲', surplus: 1, nolevel: '0' },
    { id: 2, name: '面包', surplus: 1, nolevel: 1 },
    { id: 3, name: '茶点', surplus: 0, nolevel: '' },
  ]
  const app = await openApp(home, ({ replies }) => {
    replies.set('&p=halfcard&do=packageList', () => Response.json({ errno: 0, data: { list, total: 1 } }))
  })
  await app.tap('大礼包')
  await app.see('当前等级无法使用')
  // The matches come in page order. 茶点 has a `surplus` of 0 and must not appear at all.
  expect(app.text().match(/手冲|面包|茶点|去使用|当前等级无法使用/g)).toEqual([
    '手冲',
    '去使用',
    '面包',
    '当前等级无法使用',
  ])
})

test('the membership card page loads the offers for the selected tab and day', async () => {
  const app = await openApp(home)
  await app.see('周伯面馆')
  // Returns the latest request for an action, so today's time has to be read before the click on
  // tomorrow.
  const asked = (action: string) => app.sent(action).at(-1)
  const today = asked('&p=halfcard&do=homeList')!.time
  const tomorrow = [...app.frame.contentDocument!.querySelectorAll('button')].find((one) =>
    one.innerText.startsWith('明日'),
  )!
  tomorrow.click()
  await app.settle()
  // The times are in seconds, so one day is 86,400.
  expect(Number(asked('&p=halfcard&do=homeList')!.time) - Number(today)).toBe(86_400)
  await app.tap('大礼包')
  await app.tap('去使用', '每月一杯手冲')
  await app.see('请在结账前出示')
  await app.tap('关闭')
  await app.tap('会员抢购')
  expect(asked('&p=rush&do=homeList')).toMatchObject({ is_vip: '1', is_total: '1', page: '1' })
  await app.tap('特权折扣')
  await app.tap('去买单', '周伯面馆')
  await app.see('消费市场价')
})
