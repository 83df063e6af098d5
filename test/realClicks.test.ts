import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from './app'

test('an order can be placed and paid with real browser clicks', async () => {
  const app = await openApp('pages/subPages/submitOrder/submitOrder?goods_id=302&plugin=3&buystatus=2&goods_num=1')
  const screen = page.frameLocator(page.elementLocator(app.frame))
  // Advance the clock during the clicks, but not after the message has appeared, because it would disappear again.
  const time = (async () => {
    while (!app.text().includes('支付成功')) await app.pass(50)
  })()
  for (const name of ['提交订单', '余额支付', '确认支付', '确定']) {
    await screen.getByRole('button', { name }).last().click()
  }
  await time
  expect(app.city.orders.at(-1)?.paid).toBeTruthy()
})
