/*
 * Checks the cashier, from choosing a payment method to the page that follows the payment. Most
 * tests run the app in one of two ways: `openCashier` scripts the server's replies to one fixed
 * order, to reach answers that are hard to provoke, while `openOrder` places an order in the demo
 * city and lets the city answer, so that balances and the paid state can be compared. Both start
 * on a notice with a link to the cashier, so there is a page to go back to. One test calls the
 * functions for the default method and the amount due directly.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../../demo/city/city.ts'
import { cancel, type Order, pay, placeOrder } from '../../../../demo/city/orders.ts'
import { openApp } from '../../../../test/app'
import { amountDue, defaultPaymentMethod, type PayInfo } from './paymentMethods'

/**
 * This order offers no payment method by itself. A test adds the flags of the methods it needs, or
 * an entry of `waysToPay`.
 */
const order: PayInfo = { tid: 'T1', price: '10.00', goodname: '双人午餐', balance: '50.00', sytime: 0 }
/**
 * The keys are the names of the methods as the tests use them. The vouchers are worth 3.00, less
 * than the price of 10.00, so they aren't preselected and a test has to tap them.
 */
const waysToPay: Record<string, Partial<PayInfo>> = {
  余额支付: { credit: 1 },
  兑换券: { credit: 1, diy_userInfo: { dkprice: '3.00', dhtip2: '兑换券可抵扣' } },
  微信支付: { wechat: 1 },
}

/** Opens the cashier from another page. `info` describes the order, `answers` are the replies to its payments. */
async function openCashier(query: string, info: Partial<PayInfo>, ...answers: object[]) {
  // The setup callback puts the link into the notice and sets both replies before the cashier
  // opens.
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', (city) => {
    city.notices[0].content = `<a href="pages/mainPages/payment/payment?${query}">去支付</a>`
    city.replies.set('&p=pay&do=getOrderInfo', () => Response.json({ errno: 0, data: { ...order, ...info } }))
    // A payment takes the next answer from the list. When the list is used up, `shift` returns
    // undefined and the reply is a bare success without data. An answer with its own `errno`
    // replaces the 0.
    city.replies.set('&p=pay&do=requestPay', () => Response.json({ errno: 0, ...answers.shift() }))
  })
  await app.tap('去支付')
  return app
}

/**
 * The page below the cashier. Ending up here means that the cashier has closed and gone back.
 */
const notice = 'pages/mainPages/noticeDetail/noticeDetail?id=1'
const serviceOrders = 'pages/daiban/dborder/indexx'
const result = 'pages/subPages/paySuccess/paySuccess?tid=T1'
const unpaid = 'pages/subPages/orderList/orderList?type=0'
const unlock = 'plugin=pocket&types=1&page=postDetails'
const topUp = 'plugin=mobilerecharge&types=1'

// A row holds the method, the query, the answer, the message and the next address. A number is the
// status in the server's reply: 1 is a success, 0 and 3 are failures. A text is the button to tap
// in the WeChat dialog instead. An empty message means that none is checked. The target depends on
// the method too: with `unlock`, a voucher payment returns to the notice, but a balance payment
// opens the service orders.
test.each<[keyof typeof waysToPay, string, number | '支付' | '取消', string, string]>([
  ['余额支付', 'plugin=rush', 1, '支付成功', serviceOrders],
  ['余额支付', unlock, 1, '支付成功', serviceOrders],
  ['余额支付', unlock, 0, '支付失败', notice],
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
])('payment by %s (%s) with the response %s shows "%s" and opens %s', async (way, query, answer, said, next) => {
  const app = await openCashier(`orderid=5&${query}`, waysToPay[way], { data: { status: answer } })
  if (way === '兑换券') await app.tap('兑换券可抵扣')
  await app.tap('确认支付')
  // Of these three methods, only the balance asks for a confirmation before it pays.
  if (way === '余额支付') await app.tap('确定')
  if (typeof answer === 'string') await app.tap(answer)
  if (said) await app.see(said)
  // The failure message has to be closed before the cashier moves on.
  if (said === '支付失败') await app.tap('确定')
  await app.pass(1500)
  // Polls because the address may change a little after the time has been moved on.
  await expect.poll(app.address).toBe(next)
})

test.each(['余额支付', '兑换券'])("if %s doesn't cover the price, WeChat Pay charges the rest", async (way) => {
  // Status 2 means that the first method covered only a part. The second answer belongs to the
  // WeChat payment that the cashier then starts by itself.
  const answers = [{ data: { status: 2 } }, { data: { package: 'prepay_id=9' } }]
  const app = await openCashier('orderid=5&plugin=pocket&types=1', waysToPay[way], ...answers)
  if (way === '兑换券') await app.tap('兑换券可抵扣')
  await app.tap('确认支付')
  if (way === '余额支付') await app.tap('确定')
  await app.tap('支付')
  await expect.poll(app.address).toBe(result)
  // The list must match in length as well, so exactly two requests are allowed. `blendflag` marks
  // the second as the rest of a split payment.
  expect(app.sent('&p=pay&do=requestPay')).toMatchObject([{ pay_type: '1' }, { pay_type: '2', blendflag: '1' }])
})

test('repeated taps make only one payment, and going back skips the cashier', async () => {
  const app = await openCashier('orderid=5&plugin=rush', waysToPay.余额支付, { data: { status: 1 } })
  // Keeps the element itself, so that the loops can click it ten times in a row without any
  // waiting in between, as very fast taps would.
  const button = [...app.frame.contentDocument!.querySelectorAll('button')].find((one) => one.innerText === '确认支付')!
  for (let tap = 0; tap < 10; tap++) button.click()
  await app.tap('确定')
  // Clicks the same button while the payment is already running or done. None of these clicks may
  // start a second one.
  for (let tap = 0; tap < 10; tap++) button.click()
  await app.pass(1500)
  // Open the list by its address, as a link on the page after the payment would.
  await app.visit('pages/subPages/orderList/orderList')
  // The first step back leaves the list, the second the page after the payment. The notice must
  // come next, without the cashier in between.
  await app.goBack()
  await app.goBack()
  await app.see('去支付')
  expect(app.text()).not.toContain('确认支付')
  expect(app.sent('&p=pay&do=requestPay')).toHaveLength(1)
})

test('the cashier reloads the price before it asks to confirm a balance payment', async () => {
  const app = await openCashier('orderid=5&plugin=rush', waysToPay.余额支付, { data: { status: 1 } })
  const data = { ...order, credit: 1, price: '12.00' }
  // The reply changes after the cashier has opened with 10.00, so the new price can reach the
  // confirmation only through another request.
  app.city.replies.set('&p=pay&do=getOrderInfo', () => Response.json({ errno: 0, data }))
  await app.tap('确认支付')
  await app.see('双人午餐，共¥12.00')
})

test.each(['兑换券', '微信支付'])('payment by %s asks to confirm a changed price first', async (way) => {
  const app = await openCashier('orderid=7&plugin=rush', waysToPay[way], { data: { status: 1 } })
  if (way === '兑换券') await app.tap('兑换券可抵扣')
  const data = { ...order, ...waysToPay[way], price: '12.00' }
  // The price rises from 10.00 to 12.00 while the cashier is open. These methods have no
  // confirmation of their own that would show the sum.
  app.city.replies.set('&p=pay&do=getOrderInfo', () => Response.json({ errno: 0, data }))
  await app.tap('确认支付')
  await app.see('有变动，请核对后再提交')
  await app.tap('确定')
  expect(app.sent('&p=pay&do=requestPay')).toEqual([])
  await app.tap('确认支付')
  // The customer has now seen the new price, so the second tap pays without asking again.
  expect(app.sent('&p=pay&do=requestPay')).toHaveLength(1)
})

test('going back during a payment cancels the payment', async () => {
  const app = await openCashier('orderid=5&plugin=rush', { credit: 1, wechat: 1 }, { data: {} })
  // With both methods on offer, WeChat Pay is preselected, so the balance has to be chosen.
  await app.tap('余额支付')
  await app.tap('确认支付')
  await app.see('确认使用')
  // This step back closes just the confirmation. The cashier stays open, and the test goes on with
  // another method there.
  await app.goBack()
  expect(app.text()).not.toContain('确认使用')
  expect(app.sent('&p=pay&do=requestPay')).toEqual([])

  await app.tap('微信支付')
  await app.tap('确认支付')
  await app.see('浏览器中的微信替身')
  // Leaving the WeChat dialog this way counts as cancelling, so the cashier reports a failure
  // instead of waiting on.
  await app.goBack()
  await app.see('支付失败')
  expect(app.text()).not.toContain('浏览器中的微信替身')
})

// In all three cases the payment may have gone through. The cashier therefore must not report a
// failure, and has to ask the server about the order.
test.each<[string, () => Response | Promise<Response>]>([
  ['no answer', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['an error response', () => new Response('<h1>Bad Gateway</h1>', { status: 502 })],
  ['an unreadable response', () => new Response('<b>Notice</b>: paid')],
])('after %s to a payment, the cashier checks whether the order is paid', async (what, answer) => {
  const app = await openCashier('orderid=5&plugin=rush', waysToPay.余额支付)
  app.city.replies.set('&p=pay&do=requestPay', answer)
  await app.tap('确认支付')
  await app.tap('确定')
  await app.see('没有收到支付结果')
  expect(app.text()).not.toContain('网络请求出错')
  // The request for the order gets no answer either, so the cashier can't know whether the order is paid.
  app.city.replies.set('&p=pay&do=getOrderInfo', answer)
  await app.tap('确定')
  // Some of these answers bring up an extra error message for the second request, which has to be
  // closed first.
  if (app.text().includes('网络请求出错:')) await app.tap('确定')
  await app.see('没有加载成功，点击重试')
  // While the state of the order is unknown, the button to pay must be gone, or the customer could
  // pay twice.
  expect(app.text()).not.toContain('确认支付')

  app.city.replies.set('&p=pay&do=getOrderInfo', () => Response.json({ errno: 1, message: '订单已经支付过了' }))
  // After a lost response, the page also retries by itself.
  if (what === 'no answer') for (let past = 0; past < 4; past++) await app.pass(5000)
  else await app.tap('没有加载成功，点击重试')
  await app.see('订单已经支付过了')
  await app.tap('确定')
  await expect.poll(app.address).toBe(notice)
  // The automatic and manual retries repeat the request for the order, never the payment.
  expect(app.sent('&p=pay&do=requestPay')).toHaveLength(1)
})

test('a lost response to a takeout payment opens the list of all orders', async () => {
  const app = await openCashier('orderid=0&plugin=citydelivery&deliverystring=a', waysToPay.余额支付, {})
  app.loseResponse('do=requestPay')
  // The taps start the payment, confirm it and close the message about the missing result. The
  // address names no single order (`orderid=0`), so the cashier opens the list without a filter.
  for (const name of ['确认支付', '确定', '确定']) await app.tap(name)
  await expect.poll(app.address).toBe('pages/subPages/orderList/orderList')
})

test('after a refusal, the next payment and the result page use the new trade number', async () => {
  // A refusal can carry a new trade number in `neworder`, which the cashier has to use from then
  // on.
  const refusal = { errno: 1, message: '订单号重复', data: { neworder: 'T2' } }
  const app = await openCashier('orderid=5&plugin=rush', { wechat: 1, credit: 1 }, refusal, { data: {} })
  await app.tap('确认支付')
  await app.see('订单号重复')
  await app.tap('确定')
  await app.tap('确认支付')
  await app.tap('支付')
  // The first request still has the number from the order, the second the one from the refusal.
  // The address of the result page must follow.
  expect(app.sent('&p=pay&do=requestPay').map((one) => one.order_no)).toEqual(['T1', 'T2'])
  await expect.poll(app.address).toBe('pages/subPages/paySuccess/paySuccess?tid=T2')
})

test('a balance payment after a refused WeChat payment uses the new trade number', async () => {
  const refusal = { errno: 1, message: '订单号重复', data: { neworder: 'T2' } }
  const app = await openCashier('orderid=5&plugin=rush', { wechat: 1, credit: 1 }, refusal, { data: { status: 1 } })
  // The new number has to survive the change of the payment method, not just a second attempt with
  // the same one.
  for (const name of ['确认支付', '确定', '余额支付', '确认支付', '确定']) await app.tap(name)
  expect(app.sent('&p=pay&do=requestPay').map((one) => one.order_no)).toEqual(['T1', 'T2'])
})

test('the cashier sends no payment while no payment method is selected', async () => {
  // The vouchers cover 3.00 of 10.00, so they aren't preselected, and nothing else is either.
  const app = await openCashier('orderid=5', waysToPay.兑换券)
  await app.tap('确认支付')
  await app.see('请选择至少一个支付方式')
  expect(app.sent('&p=pay&do=requestPay')).toEqual([])
})

test('the cashier loads the order named in its address, and goes back if no order is named', async () => {
  // An `orderid` of 0 is sent as an empty text, and `a%26b` arrives decoded. Here `sytime` holds
  // the seconds that are left: 3725 is 1 hour, 2 minutes and 5 seconds, so a second later the page
  // shows 1:2:4, without leading zeros.
  const takeout = await openCashier('orderid=0&plugin=citydelivery&deliverystring=a%26b', { sytime: 3725 })
  expect(takeout.sent('&p=pay&do=getOrderInfo')).toMatchObject([
    { orderid: '', plugin: 'citydelivery', deliverystring: 'a&b' },
  ])
  await takeout.pass(1000)
  expect(takeout.text()).toContain('支付剩余时间 1:2:4')

  const plain = await openCashier('orderid=7', { sytime: 1 })
  // Without a plugin in the address, the cashier asks for `tvfightgroup`.
  expect(plain.sent('&p=pay&do=getOrderInfo')).toMatchObject([{ orderid: '7', plugin: 'tvfightgroup' }])
  expect(plain.text()).toContain('支付剩余时间 0:0:1')
  await plain.pass(1000)
  // The countdown disappears when it reaches zero.
  expect(plain.text()).not.toContain('支付剩余时间')

  const none = await openCashier('plugin=rush', {})
  await none.see('没有找到要支付的订单')
  await none.tap('确定')
  await expect.poll(none.address).toBe(notice)
  expect(none.sent('&p=pay&do=getOrderInfo')).toEqual([])

  // Opened directly, the cashier has no page to go back to, so it leads to the home page.
  const alone = await openApp('pages/mainPages/payment/payment')
  await alone.tap('确定')
  await expect.poll(alone.address).toBe('pages/mainPages/index/index')
})

test('the default payment method and the amount due depend on the vouchers', () => {
  const first = (info: Partial<PayInfo>) =>
    defaultPaymentMethod({ ...order, wechat: 0, credit: 0, alipay: 0, yunpay: 0, ...info })
  // The order of preference is WeChat Pay, balance, Alipay, cloud payment. Flags may come as text.
  expect(first({ wechat: 1, credit: 1 })).toBe('wechat')
  expect(first({ credit: '1', alipay: 1 })).toBe('balance')
  expect(first({ alipay: 1, yunpay: 1 })).toBe('alipay')
  expect(first({ yunpay: 1 })).toBe('cloud')
  // Vouchers change the choice: when they don't cover the price, the result is `cloud` even with
  // WeChat Pay on offer; when they do (10 of 10), they are chosen themselves.
  expect(first({ wechat: 1, diy_userInfo: { dkprice: '3' } })).toBe('cloud')
  expect(first({ yunpay: 1, diy_userInfo: { dkprice: '10' } })).toBe('voucher')

  const rest = (price: string, dkprice: string, chosen: Parameters<typeof amountDue>[1] = 'voucher') =>
    amountDue({ ...order, price, diy_userInfo: { dkprice } }, chosen)
  // Vouchers reduce the sum only when they are the chosen method: 10 - 3 is 7, but for WeChat Pay
  // the price comes back unchanged, as text. 10.1 - 3.35 must be exactly 6.75, without a
  // floating-point remainder, and vouchers worth 12 leave 0, not -2.
  expect([rest('10', '3'), rest('10', '3', 'wechat'), rest('10.1', '3.35'), rest('10', '12')]).toEqual([
    7,
    '10',
    6.75,
    0,
  ])
})

/** Opens the cashier for an order by the stand-in city's first member. */
async function openOrder(wish: Parameters<typeof placeOrder>[2] | ((city: City) => Parameters<typeof placeOrder>[2])) {
  // Assigned in the setup callback, which has run by the time `openApp` resolves; the `!` tells
  // the compiler so.
  let order!: Order
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', (city) => {
    // A wish can be a function because goods can be looked up only once the city exists.
    order = placeOrder(city, city.members[0], typeof wish === 'function' ? wish(city) : wish)
    city.notices[0].content = `<a href="pages/mainPages/payment/payment?orderid=${order.id}&plugin=rush">去支付</a>`
  })
  await app.tap('去支付')
  return Object.assign(app, { order, member: app.city.members[0] })
}

test('a payment above the balance uses up the balance, and WeChat Pay charges the rest', async () => {
  const { member, order, ...app } = await openOrder({ subject: '课程', price: 1000 })
  // Computed before the payment, which brings the balance down to 0.
  const rest = (1000 - member.balance).toFixed(2)
  await app.tap('余额支付')
  await app.tap('确认支付')
  await app.tap('确定')
  await app.see(`¥${rest}`)
  await app.tap('支付')
  await app.see('实付 1000.00')
  // The order records the split payment as `blend`, not as one of its two parts.
  expect([member.balance, order.paid?.way]).toEqual([0, 'blend'])
})

test.each<[string, (city: City, order: Order) => unknown]>([
  ['余额不足', (city) => Object.assign(city.members[0], { balance: 0 })],
  ['订单已关闭，请重新下单', (city, order) => cancel(city, order, city.members[0])],
])('a payment that is no longer possible shows its error once and closes the cashier: %s', async (refusal, happen) => {
  const { order, ...app } = await openOrder({ subject: '课程', price: 60 })
  await app.tap('余额支付')
  await app.tap('确认支付')
  // The change comes after the cashier has reloaded the order but before the customer confirms, so
  // it is the payment itself that gets refused.
  happen(app.city, order)
  await app.tap('确定')
  await app.see(refusal)
  await app.tap('确定')
  expect(app.text()).not.toContain('确认支付')
  // The refusal must not come back when the closing cashier looks at the order once more.
  expect(app.text()).not.toContain(refusal)
  expect(order.paid).toBeUndefined()
})

test('a customer who signs in again at the cashier can continue the payment', async () => {
  const { member, order, ...app } = await openOrder({ subject: '课程', price: 60 })
  const token = 'a newer one'
  // The city now expects another token than the one the app holds, so the next request counts as
  // signed out until the login returns the new one.
  member.token = token
  app.city.replies.set('&p=member&do=login', () => Response.json({ errno: 0, data: { token } }))
  // Signing in doesn't continue the payment by itself: the button has to be tapped again.
  for (const name of ['确认支付', '微信登陆', '允许', '确认支付', '支付']) await app.tap(name)
  await app.see('支付成功')
  expect(order.paid?.way).toBe('wechat')
})

test('reloading the cashier after the payment shows that the order is paid, and goes back', async () => {
  const { order, member, city, ...app } = await openOrder({ subject: '课程', price: 60 })
  // Pays in the city directly, so the open page doesn't know about it until it reloads.
  pay(city, order, member, 'balance')
  await app.reload()
  await app.see('订单已经支付过了')
  await app.tap('确定')
  await app.see('去支付')
  expect(app.text()).not.toContain('没有加载成功')
})

test("a customer who doesn't sign in again can go back past the cashier", async () => {
  const { member, ...app } = await openOrder({ subject: '课程', price: 60 })
  member.token = 'a newer one'
  await app.tap('确认支付')
  await app.see('微信登陆')
  await app.goBack()
  // The first step back closes the sign-in, the second leaves the cashier. A sign-in that opened
  // again at once would keep the customer here.
  await app.goBack()
  expect(await app.address()).toBe(notice)
})

test('vouchers pay for a package, and the link to get more vouchers leads back to the cashier', async () => {
  const { member, order, ...app } = await openOrder((city) => ({ items: [{ goods: city.goods(402) }] }))
  await app.see(`¥${order.price.toFixed(2)},兑换券抵扣:¥${order.price.toFixed(2)}`)
  await app.goBack()
  await app.see('这次没有付款，未付的订单在“待付款”里')
  for (const name of ['去支付', '去兑换']) await app.tap(name)
  // The link carries the cashier's full address in `backurl`, including the order's id and plugin,
  // so that the exchange page can lead back to this order.
  expect(decodeURIComponent(await app.address())).toMatch(
    new RegExp(`do=vouchers&backurl=pages/mainPages/payment/payment\\?orderid=${order.id}&plugin=rush$`),
  )
  // New vouchers from the exchange page count at once.
  member.vouchers += 5
  await app.goBack()
  await app.see(`可用兑换券金额${member.vouchers}`)
  await app.tap('签到和参加调查可以换取兑换券')
  await app.tap('确认支付')
  await app.see('支付成功')
  // The member starts with 25 vouchers and gains 5, so 30 minus the price must be left. The city
  // records a voucher payment as `balance`.
  expect([order.paid?.way, member.vouchers]).toEqual(['balance', 30 - order.price])
})

test('Alipay opens by itself, but an external payment link waits for a tap', async () => {
  const { order, ...app } = await openOrder({ subject: '课程', price: 60 })
  await app.tap('支付宝账号支付')
  await app.tap('确认支付')
  await app.see('请在打开的页面中完成支付')
  // The payment page was opened without a tap, and just once.
  expect(app.outside).toHaveLength(1)
  // Plays the customer who confirms on Alipay's page, outside the app.
  await app.window.fetch(app.outside[0], { method: 'POST', body: new URLSearchParams({ yes: '1' }) })
  expect(order.paid?.way).toBe('alipay')
  // The app learns of the payment when the customer returns to it and it asks for the order again.
  await app.leaveAndReturn()
  await app.see('支付成功!')
  expect(app.text()).not.toContain('订单已经支付过了')

  // `goto` holds the target as Base64. Addresses with these schemes must be refused with an error
  // and never opened.
  for (const address of ['javascript:alert(1)', 'tel:110']) {
    const other = await openApp(`pages/mainPages/payment/pay?goto=${btoa(address)}`)
    await other.see('参数错误，请检查')
    expect(other.outside).toEqual([])
  }
  const link = await openApp(`pages/mainPages/payment/pay?goto=${btoa('https://pay.invalid/')}`)
  await link.see('pay.invalid')
  // A web address from the link shows its host first and opens after a tap.
  expect(link.outside).toEqual([])
  await link.tap('打开网页')
  expect(link.outside).toEqual(['https://pay.invalid/'])
})

test("a WeChat payment with a lost response isn't reported as failed", async () => {
  const { order, ...app } = await openOrder({ subject: '课程', price: 60 })
  // The city records the payment, but its response never reaches the page. The order is thus paid
  // while the cashier can't know it.
  app.loseResponse('do=notify')
  for (const name of ['确认支付', '支付']) await app.tap(name)
  await app.see('没有收到支付结果')
  expect(order.paid?.way).toBe('wechat')
  await app.tap('确定')
  await app.see('支付成功!')
})

test('another payment method after a cancelled payment uses a new trade number', async () => {
  const { order, ...app } = await openOrder({ subject: '课程', price: 60 })
  await app.tap('确认支付')
  await app.tap('取消')
  await app.tap('确定')
  await app.visit(`pages/mainPages/payment/payment?orderid=${order.id}`)
  await app.tap('云闪付')
  await app.tap('确认支付')
  await app.tap('确定')
  await app.tap('确认支付')
  await app.tap('支付')
  await app.see('云闪付')
  expect(order.paid?.way).toBe('cloud')
  // Number 0 belongs to the cancelled WeChat payment, number 1 to the first attempt with the other
  // method and number 2 to the attempt after its message was closed.
  const numbers = app.sent('&p=pay&do=requestPay').map((one) => one.order_no)
  expect(numbers[2]).not.toBe(numbers[1])
})

test('the cashier keeps showing its loading error until a retry gets a response', async () => {
  const app = await openCashier('orderid=5&plugin=rush', {})
  app.city.replies.set('&p=pay&do=getOrderInfo', () => new Response('', { status: 504 }))
  await app.leaveAndReturn()
  await app.see('没有加载成功')
  // This promise never settles, so the retry stays under way. The error must not vanish just
  // because a new request has started.
  app.city.replies.set('&p=pay&do=getOrderInfo', () => new Promise<Response>(() => {}))
  await app.pass(1000)
  expect(app.text()).toContain('没有加载成功')
})
