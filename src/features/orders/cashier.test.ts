/*
 * Drives the cashier page in a running app and checks which payment requests it sends and which
 * page the buyer ends on. `openCashier` opens a notice whose link leads to the cashier, replaces
 * the two payment replies and returns the app with `at`, which reads the current route. The notice
 * stays below the cashier in the history, so a case may end there again. Replies are used up in
 * the order given, so they have to match the order of the payment tries.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'
import type { PayInfo } from './payTypes'

const order: PayInfo = { tid: 'T1', price: '10.00', goodname: '双人午餐', balance: '50.00', sytime: 0 }
const waysToPay: Record<string, Partial<PayInfo>> = {
  余额支付: { credit: 1 },
  兑换券: { credit: 1, diy_userInfo: { dkprice: '3.00', dhtip2: '兑换券可抵扣' } },
  微信支付: { wechat: 1 },
}

/** The cashier on top of the page that opened it, for an order that the test describes; `answer` is the reply to a payment. */
async function openCashier(query: string, info: Partial<PayInfo>, ...answers: object[]) {
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', (city) => {
    city.notices[0].content = `<a href="pages/mainPages/payment/payment?${query}">去支付</a>`
    city.replies.set('&p=pay&do=getOrderInfo', () => Response.json({ errno: 0, data: { ...order, ...info } }))
    // The answer is spread last, so its `errno` replaces the 0. Each request takes one answer off
    // the list. When none is left, spreading undefined adds nothing and the reply is a bare
    // success.
    city.replies.set('&p=pay&do=requestPay', () => Response.json({ errno: 0, ...answers.shift() }))
  })
  await app.tap('去支付')
  return Object.assign(app, { at: () => app.window.location.hash.slice(2) })
}

const notice = 'pages/mainPages/noticeDetail/noticeDetail?id=1'
const serviceOrders = 'pages/daiban/dborder/indexx'
const result = 'pages/subPages/paySuccess/paySuccess?tid=T1'
const unpaid = 'pages/subPages/orderList/orderList?type=0'
/**
 * `page` matters here: a voucher payment with the same plugin and type but no `page` ends on the
 * service orders, not on the notice.
 */
const unlock = 'plugin=pocket&types=1&page=postDetails'
const topUp = 'plugin=mobilerecharge&types=1'

// A number is the status in the server's reply, and a text is the button tapped in the WeChat
// payment. An empty message means that none is checked.
test.each<[keyof typeof waysToPay, string, number | '支付' | '取消', string, string]>([
  ['余额支付', 'plugin=rush', 1, '支付成功', serviceOrders],
  ['余额支付', unlock, 0, '支付成功', serviceOrders],
  ['余额支付', 'plugin=rush', 3, '支付失败', notice],
  ['兑换券', unlock, 1, '支付成功', notice],
  ['兑换券', topUp, 1, '支付成功', serviceOrders],
  ['兑换券', 'plugin=pocket&types=1', 1, '', serviceOrders],
  ['兑换券', 'plugin=rush', 1, '支付成功', serviceOrders],
  ['兑换券', 'plugin=rush', 3, '支付失败', notice],
  ['微信支付', unlock, '支付', '支付成功', notice],
  ['微信支付', topUp, '支付', '支付成功', 'pages/subPages2/voucherCenter/phoneOrders'],
  ['微信支付', `${topUp}&page=x`, '支付', '', result],
  ['微信支付', 'plugin=rush', '支付', '', result],
  ['微信支付', 'plugin=mobilerecharge', '取消', '支付失败', 'pages/subPages2/voucherCenter/voucherCenter'],
  ['微信支付', unlock, '取消', '支付失败', unpaid],
])('%s with %s answered by %s: "%s", then %s', async (way, query, answer, said, next) => {
  const app = await openCashier(`orderid=5&${query}`, waysToPay[way], { data: { status: answer } })
  if (way === '兑换券') await app.tap('兑换券可抵扣')
  await app.tap('确认支付')
  // Paying from the balance asks for a confirmation first. The request is sent after this tap.
  if (way === '余额支付') await app.tap('确定')
  if (typeof answer === 'string') await app.tap(answer)
  if (said) await app.see(said)
  if (said === '支付失败') await app.tap('确定')
  await app.pass(1500)
  expect(app.at()).toBe(next)
})

test.each(['plugin=rush', 'plugin=pocket&types=1'])(
  'with %s, a balance or vouchers that are too low leave the rest to WeChat Pay',
  async (query) => {
    const short = { data: { status: 2 } }
    const app = await openCashier(`orderid=5&${query}`, waysToPay.余额支付, short, { data: { package: 'prepay_id=9' } })
    await app.tap('确认支付')
    await app.tap('确定')
    await app.tap('支付')
    expect(app.at()).toBe(result)
    // Matching against an array also checks its length, so exactly two requests went out, the
    // second without another tap on the pay button.
    expect(app.sent('&p=pay&do=requestPay')).toMatchObject([{ pay_type: '1' }, { pay_type: '2', blendflag: '1' }])
  },
)

test('ten quick taps make one payment, and a paid order is not paid again', async () => {
  const app = await openCashier('orderid=5&plugin=rush', waysToPay.余额支付, { data: { status: 1 } })
  // The element is clicked directly because `app.tap` is awaited. This way all ten clicks arrive
  // before the page can react in a later task.
  const button = [...app.frame.contentDocument!.querySelectorAll('button')].find((one) => one.innerText === '确认支付')!
  for (let tap = 0; tap < 10; tap++) button.click()
  await app.tap('确定')
  for (let tap = 0; tap < 10; tap++) button.click()
  await app.pass(1500)
  await app.goBack()
  expect(app.text()).toContain('确认支付')
  button.click()
  await app.settle()
  expect(app.text()).not.toContain('确认使用')
  expect(app.sent('&p=pay&do=requestPay')).toHaveLength(1)
})

test('a refusal may bring a new trade number, which the next try and the result page take', async () => {
  const refusal = { errno: 1, message: '订单号重复', data: { neworder: 'T2' } }
  // Both ways are on offer and none is tapped, so the later tap on 支付 also shows that WeChat Pay
  // is preselected.
  const app = await openCashier('orderid=5&plugin=rush', { wechat: 1, credit: 1 }, refusal, { data: {} })
  await app.tap('确认支付')
  await app.see('订单号重复')
  await app.tap('确定')
  await app.tap('确认支付')
  await app.tap('支付')
  expect(app.sent('&p=pay&do=requestPay').map((one) => one.order_no)).toEqual(['T1', 'T2'])
  expect(app.at()).toBe('pages/subPages/paySuccess/paySuccess?tid=T2')
})

test('nothing is charged by a way that the screen does not offer', async () => {
  // The voucher is on offer but not selected. `credit` is set as well, and paying must not fall
  // back to the balance.
  const app = await openCashier('orderid=5', waysToPay.兑换券)
  await app.tap('确认支付')
  await app.see('请选择至少一个支付方式')
  expect(app.sent('&p=pay&do=requestPay')).toEqual([])
})
