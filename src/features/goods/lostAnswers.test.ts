/*
 * Checks that the app ends in the right state when a request fails or its answer never reaches the
 * page. Each test drives the app against the demo city, makes chosen requests fail by name, and
 * then compares the text on the page or the state of the codes in the city. A failure must be set
 * up before the tap that sends the request, because it applies to what is sent afterwards.
 */
import { expect, test } from 'vitest'
import { pay, placeOrder } from '../../../demo/city/orders.ts'
import { getCodes } from '../../../demo/orders/codes.ts'
import { openApp } from '../../../test/app'

// Each row gives the page, the request whose response is lost, the names to tap in order, a line
// of text, and the change in how often that line occurs. The change is -1 where a button such as
// 取消订单 must disappear.
test.each([
  ['pages/subPages/special/rushspeci/rushspeci', 'do=follow', ['提醒我'], '已关注', 1],
  ['pages/subPages/redpacket/redsquare', 'do=getRedPack', ['立即领取'], '已领取', 1],
  ['pages/subPages/coupon/coupon', 'do=planTransfer', ['转赠', '微信好友'], '取消转赠', 1],
  ['pages/subPages/orderList/orderList?type=0', 'do=cancelOrder', ['取消订单', '确定'], '取消订单', -1],
  ['pages/subPages/orderList/orderList?type=4', 'do=sureReceive', ['确认收货'], '确认收货', -1],
  ['pages/subPages/afterSale/index', 'do=revokeSaleAfter', ['撤销申请', '确定'], '撤销申请', -1],
  ['pages/subPages/goods/index?goods_id=701&goodsType=7', 'do=launchBargain', ['发起砍价', '确定'], '查看砍价', 1],
  ['pages/subPages/goods/index?goods_id=701&goodsType=7', 'do=cut', ['发起砍价', '确定', '砍一刀'], '找人帮忙', 1],
  ['pages/subPages/friendshelp/friendshelp?id=1&recordid=16301', 'do=helpCall', ['帮TA助力'], '已助力', 2],
] as const)('the page shows the new state after a lost response: %s', async (address, action, taps, line, more) => {
  const app = await openApp(address)
  // Only whole lines count, so a longer line that contains the words doesn't change the number.
  const said = () =>
    app
      .text()
      .split('\n')
      .filter((one) => one.trim() === line).length
  await app.see(taps[0])
  const before = said()
  app.loseResponse(action)
  for (const name of taps) await app.tapLast(name)
  await expect.poll(said).toBe(before + more)
  expect(app.text()).not.toMatch(/网络请求出错|重试/)
})

test('a reminder can be set by a second tap after the first request failed', async () => {
  const app = await openApp('pages/subPages/special/rushspeci/rushspeci')
  // The request for the goods fails too, so it can't tell the page whether the reminder was set.
  const actions = ['&p=rush&do=follow', '&p=goods&do=getGoodsDetail']
  for (const action of actions) app.city.replies.set(action, () => Promise.reject(new TypeError('offline')))
  await app.tapLast('提醒我')
  await app.passAllRetries()
  for (const action of actions) app.city.replies.delete(action)
  await app.tapLast('提醒我')
  await app.see('已关注')
})

test('only the selected code is redeemed, and only once after a lost response', async () => {
  const app = await openApp('pages/mainPages/orderWrite/orderWrite?id=71&plugin=rush', (city) => {
    const [member] = city.members
    const goods = city.goods(102)
    const options = goods.specs.map((spec) => spec.options[0].id)
    pay(city, placeOrder(city, member, { id: 71, items: [{ goods, num: 2, options }] }), member, 'balance')
  })
  const states = () => getCodes(app.city, app.city.order(71)).map(({ state }) => state)
  for (const { text } of getCodes(app.city, app.city.order(71))) await app.tap(text)
  await app.leaveAndReturn()
  app.loseResponse('do=useCheckcode')
  for (const name of ['确认核销', '确定']) await app.tap(name)
  await app.see('核销成功')
  // Two pieces give two codes. The taps on both leave only the second selected, so the first must
  // stay free.
  expect(states()).toEqual(['free', 'used'])
  await app.tap('确定')

  await app.visit('pages/mainPages/orderWrite/orderWrite?id=71&plugin=rush')
  app.loseResponse('do=useCheckcode')
  await app.tap('确认核销')
  const arrive = app.holdResponse('do=selfUse')
  await app.tap('确定')
  // The response comes five seconds late. The page must still report success, not a code that was
  // already used.
  await app.pass(5000)
  arrive()
  await app.see('核销成功')
  expect(app.text()).not.toContain('请勿重复使用')
})
