/*
 * Checks the order feature on two levels. The first two tests call plain functions: which buttons
 * and which page an order row gets, and which lines its price has. The others open a page of the
 * app against a demo city that plays the server; a setup callback prepares its state, and the test
 * then taps and types as a buyer would. They judge the outcome by the texts on the page, the
 * requests sent and the state of the city's orders. A reply set on the city replaces its own
 * answer to that request, and `pass` moves time on by milliseconds.
 */
import { expect, test } from 'vitest'
import { day, formatDate, hour, minute, toTimestamp } from '../../../demo/city/calendar.ts'
import type { City } from '../../../demo/city/city.ts'
import { pay, placeOrder } from '../../../demo/city/orders.ts'
import { getCodes, redeemCodes } from '../../../demo/orders/codes.ts'
import { openApp } from '../../../test/app'
import { buttonsFor, type OrderRow, orderPageUrl } from './orderButtons'
import { priceBreakdown } from './orderRecord'

/**
 * The given fields are spread last, so they replace the defaults. The ids differ (order 5, goods
 * 7, coupon 9, store 3), so a URL built from the wrong one doesn't match the expected query.
 */
const row = (fields: Partial<OrderRow>): OrderRow => ({
  ...{ id: 5, plugin: 'rush', status: 1, typeid: 1, activityid: 7, recordid: 9, sid: 3, a: 'order', tid: 'T' },
  ...fields,
})

// The texts are in the order in which the buttons are declared for a status. In the third row, the
// gift is missing because `paidprid` is, the refund shows because `surerefund` is 1 and the order
// isn't takeout, and the coupon page gets the order's id 5 and the coupon's id 9. The plugin
// "constructor" makes sure that the name of an inherited object property isn't taken for a page.
// Status 5 has no list of buttons, so not even an earned gift shows there.
test.each<[Partial<OrderRow>, buttons: string, leadsTo: string | undefined]>([
  [{ status: 0, paidprid: 1 }, '支付有礼 取消订单 去付款', 'orderDetails'],
  [{ status: 0, plugin: 'coupon' }, '取消订单 去付款', undefined],
  [{ status: 1, plugin: 'coupon', surerefund: '1' }, '申请退款 电子凭证', 'couponDetails?order_id=5&id=9'],
  [
    { status: 1, plugin: 'tvfightgroup', fightstatus: '1', groupstatus: '0' },
    '查看组团 电子凭证',
    'assemble?orderid=5&plugin=tvfightgroup&id=7',
  ],
  [{ status: 1, plugin: 'tvfightgroup', fightstatus: '1', groupstatus: '1' }, '查看组团', 'assemble'],
  [{ status: '1', plugin: 'tvfightgroup', groupstatus: '2' }, '电子凭证', 'orderDetails'],
  [{ status: 8, surerefund: '1' }, '申请退款 提醒发货', 'orderDetails'],
  [{ status: 8, isRemind: 1 }, '', 'orderDetails'],
  [{ status: 4, surerefund: 0 }, '查看物流 确认收货', 'orderDetails'],
  [{ status: 4, plugin: 'citydelivery', surerefund: 0 }, '申请退款 完成', 'orderTakeout?orderid=5&sid=3'],
  [{ status: 4, plugin: 'citydelivery', surerefund: '1' }, '', 'orderTakeout'],
  [{ status: 2, plugin: 'groupon' }, '再来一单 评价', 'orderDetails'],
  [{ status: 3, typeid: 12, plugin: 'constructor' }, '联系车主', undefined],
  [{ status: 5, paidprid: 1, plugin: 'pocket' }, '', 'postDetails?id=7'],
])('the order %o shows the buttons: %s', (fields, buttons, leadsTo) => {
  const order = row(fields)
  expect(
    buttonsFor(order)
      .map(({ text }) => text)
      .join(' '),
  ).toBe(buttons)
  // The expected text is only a part of the URL, so a row spells out the query just where the ids
  // matter. An order without a page gives undefined, which `toContain` couldn't check.
  if (leadsTo) expect(orderPageUrl(order)).toContain(leadsTo)
  else expect(orderPageUrl(order)).toBeFalsy()
})

test('the price breakdown leaves out unused discounts', () => {
  // Zero comes as a number, as "0", as "0.00" and as an empty text, because the breakdown tests
  // its fields in different ways: some by truthiness, some as numbers, and `com_dis_price` as
  // text.
  const none = { cardprice: 0, com_dis_price: '0', vipdiscount: '0.00', redpackcount: '', creditmoney: 0, usecredit: 0 }
  // The deposit of 5 is left out because there is no `roomtype`. Shipping stays even at 0.00,
  // since its line depends only on the missing `roomtype` and on having a value.
  expect(priceBreakdown({ goodsprice: '9.00', expressprice: '0.00', deposit: 5, ...none })).toEqual([
    { label: '商品金额', value: '¥9.00' },
    { label: '运费', value: '¥0.00' },
  ])
  // With a `roomtype`, the deposit replaces shipping, although `expressprice` is 8. The price of
  // the goods is missing, so its line is too. `com_dis_price` is compared with the text "0", which
  // "0.00" doesn't equal, so that line stays.
  expect(
    priceBreakdown({ roomtype: '1', expressprice: 8, deposit: 5, com_dis_price: '0.00', redpackcount: '3' }),
  ).toEqual([
    { label: '押金', value: '¥5' },
    { label: '团长优惠', value: '-¥0.00' },
    { label: '红包抵扣', value: '-¥3' },
  ])
})

/** The stand-in city's first member buys these goods and pays for them. */
function buys(city: City, id: number, num: number) {
  // The order gets the fixed id 77, which tests use in page addresses and to find the order in the
  // city afterwards.
  const [buyer] = city.members
  // The payment is taken from the balance, so the balance is set first, whatever the demo data
  // contains.
  buyer.balance = 500
  // An address is passed only for goods that are sent; goods used at the store get none.
  const address = city.goods(id).sent ? buyer.addresses[0] : undefined
  return pay(
    city,
    placeOrder(city, buyer, { id: 77, items: [{ goods: city.goods(id), num }], address, alone: true }),
    buyer,
    'balance',
  )
}

test("a customer needs the store's password to redeem a voucher", async () => {
  const app = await openApp('pages/mainPages/orderWrite/orderWrite?id=77', (city) => void buys(city, 208, 3))
  await app.tap('确认核销')
  await app.tap('确定')
  await app.see('请输入核销密码')
  // The request must wait for the password, so nothing may have been sent while the page still
  // asks for it.
  expect(app.sent('&p=pay&do=useCheckcode')).toEqual([])
  // The store's password here is the last four digits of its mobile number.
  await app.type('核销密码', app.city.store(13).mobile.slice(-4))
  await app.tap('确认核销')
  await app.tap('确定')
  await app.see('核销成功')
  const order = app.city.order(77)
  // One redemption uses up one of the three vouchers. The order stays in `toUse` because two are
  // still free.
  expect(getCodes(app.city, order).map(({ state }) => state)).toEqual(['used', 'free', 'free'])
  expect(order.state).toBe('toUse')
})

// There is no `expect` here: the test can fail only when a step throws, so the last tap is the
// real check.
test('the review form stays usable if the store no longer exists', async () => {
  const app = await openApp('pagesA/comment/comment?plugin=9&goods_id=99&order_id=1')
  await app.tap('确定')
  await app.tap('5星')
})

test('an in-store payment opens from the order list and links to its store', async () => {
  const app = await openApp('pages/subPages/orderList/orderList?type=2')
  // The same text is tapped twice: first in the list, to open the order, then on the order's page,
  // where it leads to the store.
  for (let page = 0; page < 2; page++) await app.tap('周伯面馆到店买单')
  await app.see('商品列表')
})

test("a review can be submitted even if the order's details fail to load", async () => {
  const app = await openApp('pagesA/comment/comment?plugin=citydelivery&a=a&order_id=24021', ({ replies }) => {
    // Only this one request fails, with an error status and an empty body. The rest of the city
    // keeps answering, so the review itself can be sent.
    replies.set('&p=citydelivery&do=orderDetail&id=24021&idstatus=2', () => new Response('', { status: 504 }))
  })
  await app.see('网络请求出错')
  await app.tap('确定')
  await app.tap('5星')
  await app.tap('发表')
  expect(app.sent('&p=pay&do=orderComment')).toMatchObject([{ star: '5' }])
})

test('group goods that a customer bought alone have a usable voucher', async () => {
  const app = await openApp('pages/subPages/orderList/orderList?type=1', (city) => void buys(city, 307, 1))
  await app.tap('电子凭证', '新手羽毛球课四节')
  await app.see('1张可用')
})

test('the switch for all codes selects only codes that are still usable', async () => {
  // This gives the codes 1, 2 and 3 the statuses 2, 1 and 1. The expected ids below show that
  // status 1 means usable and that code 1 must not be sent.
  const checkcodes = [2, 1, 1].map((status, at) => ({ id: at + 1, checkcode: `code ${at + 1}`, status }))
  const app = await openApp('pages/mainPages/orderWrite/orderWrite?id=5', (city) => {
    city.replies.set('&p=pay&do=selfUse', () => Response.json({ errno: 0, data: { checkcodes } }))
  })
  // The first round sends the selection that the page starts with, code 2 alone. The second round
  // taps the switch first and must send 2 and 3, without the used code 1.
  for (const ids of ['2', '2,3']) {
    if (ids !== '2') await app.tap('核销码')
    await app.tap('确认核销')
    await app.tap('确定')
    await app.tap('确定')
    // Both rounds send the same kind of request, so the last one is the one that belongs to this
    // round.
    expect(app.sent('&p=pay&do=useCheckcode').at(-1)?.ids).toBe(ids)
  }
})

test("a code whose id changes from a number to a text isn't reported as redeemed", async () => {
  let id: number | string = 1
  const app = await openApp('pages/mainPages/orderWrite/orderWrite?id=5', ({ replies }) => {
    // A function, so that a later request for the codes sees the current `id` and not the one from
    // the setup.
    const checkcodes = () => [{ id, checkcode: 'code 1', status: 1 }]
    replies.set('&p=pay&do=selfUse', () => Response.json({ errno: 0, data: { checkcodes: checkcodes() } }))
    replies.set('&p=pay&do=useCheckcode', () => {
      // The id changes its type just as the redemption gets an error response. The page must then
      // find out from the reloaded codes what happened; a strict comparison of 1 with "1" would
      // make the code look gone, and so redeemed.
      id = '1'
      return new Response('', { status: 504 })
    })
  })
  await app.tap('确认核销')
  await app.tap('确定')
  await app.see('没有收到结果，请先看看是否成功')
  expect(app.text()).not.toContain('核销成功')
})

test('a refund covers only the selected vouchers that are still unused', async () => {
  const app = await openApp('pages/subPages/orderList/orderDetails/orderDetails?orderid=77', (city) => {
    const order = buys(city, 208, 4)
    // One of the four vouchers is used up before the page opens, so three are left to refund.
    redeemCodes(city, order, [String(getCodes(city, order)[0].id)], 1004, 1)
  })
  const order = app.city.order(77)
  // Skips the voucher that was redeemed in the setup: `codes[0]` is the second of the four,
  // `codes[1]` the third and `codes[2]` the fourth.
  const [, ...codes] = getCodes(app.city, order)
  const [member, store, goods] = [app.city.members[0], app.city.store(order.store), app.city.goods(208)]
  // Taken after the purchase and the first redemption, so the differences at the end come from the
  // refund alone.
  const before = { balance: member.balance, income: store.balance, stock: goods.stock }
  const price = order.price / 4

  await app.see('3张可用')
  await app.tap('申请退款')
  const amount = () => app.text().match(/退款金额：¥([\d.]+)/)?.[1]
  // The switch for all toggles: the first tap selects three vouchers, the second none and the
  // third all three again. The sum must follow, including 0.00.
  for (const pieces of [3, 0, 3]) {
    await app.tap('全选')
    expect(amount()).toBe((pieces * price).toFixed(2))
  }
  // Deselects `codes[1]`, so `codes[0]` and `codes[2]` stay selected.
  await app.tap(`核销码2 ${codes[1].text}`)
  await app.type('问题描述', '买多了')
  // The store redeems a code while the page is open. The code disappears, and nothing is sent until the buyer has seen
  // the new sum.
  redeemCodes(app.city, order, [String(codes[0].id)], 1004, 1)
  await app.tap('提交申请')
  await app.see('有变动，请核对后再提交')
  await app.tap('确定')
  expect(app.text()).not.toContain(codes[0].text)
  // With `codes[0]` redeemed by the store, `codes[2]` is the only selected voucher left, so the
  // sum falls from two prices to one.
  expect(amount()).toBe(price.toFixed(2))
  await app.tap('提交申请')
  await app.see('申请退款成功')
  await app.pass(2000)
  // Of four vouchers, two are redeemed and one is refunded. The one that was deselected remains.
  await app.see('1张可用')

  // The money and the stock are compared after two more minutes, when the city has settled the
  // refund.
  await app.pass(120_000)
  expect(member.balance).toBeCloseTo(before.balance + price, 2)
  expect(store.balance).toBeCloseTo(before.income - price, 2)
  // One piece returns to the stock, and the order stays in `toUse` for its remaining voucher.
  expect([goods.stock, order.state]).toEqual([before.stock + 1, 'toUse'])
})

test('the customer must confirm a refund that has become smaller since the page opened', async () => {
  const app = await openApp('pages/subPages/orderList/afterSale/afterSale?id=77&plugin=hotel', (city) => {
    const [buyer] = city.members
    const start = toTimestamp(formatDate(city.now() + 2 * day))
    const stay = { start, end: start + 2 * day, kind: 1, deposit: 0 }
    const room = { plugin: 'hotel', subject: '湖景房', price: 600, handover: 'store', stay } as const
    pay(city, placeOrder(city, buyer, { id: 77, ...room }), buyer, 'wechat')
    // The clock is set after the purchase, to 6 hours and 10 minutes before the stay begins. The
    // 20 minutes that pass below move it to 5 hours and 50 minutes before, and the refund falls
    // from 600 to 300.
    city.now = () => start - 6 * hour - 10 * minute
  })
  await app.tap('全选')
  await app.see('退款金额：¥600.00')
  await app.type('问题描述', '去不了了')
  await app.pass(20 * minute)
  await app.tap('提交申请')
  await app.see('有变动，请核对后再提交\n¥300.00')
  await app.tap('确定')
  await app.see('退款金额：¥300.00')
  // The first tap only showed the new sum. The request may go out with the second tap, after the
  // buyer has seen it.
  expect(app.sent('&p=pay&do=afterSaleApply')).toEqual([])
  await app.tap('提交申请')
  await app.see('申请退款成功')
})

test("an exchange request isn't sent as a refund if the store has stopped exchanges", async () => {
  let type = [1, 2]
  // A function, so that a repeated request returns the current `type`. The 2 in that list stands
  // for the exchange, which disappears when the list becomes `[1]`.
  const offer = () => ({ goodName: '剪发', allprice: '38.00', usestatus: '2', type })
  const app = await openApp('pages/subPages/orderList/afterSale/afterSale?id=77&plugin=rush', ({ replies }) => {
    replies.set('&p=pay&do=afterSale', () => Response.json({ errno: 0, data: offer() }))
  })
  await app.tap('换货')
  await app.type('问题描述', '大了')
  type = [1]
  await app.tap('提交申请')
  await app.see('请选择服务类型')
  expect(app.sent('&p=pay&do=afterSaleApply')).toEqual([])
})

test('a refused refund can be requested again, and cancelling the request restores the order', async () => {
  const app = await openApp('pages/subPages/afterSale/index')
  await app.tap('查看详情', '证件照')
  await app.see('被驳回')
  await app.see('照片看不清楚')
  await app.tap('重新申请')
  await app.tap('全选')
  await app.tap('提交申请')
  // The description is still empty, so the page must ask for it before it accepts the request.
  await app.see('请输入问题描述')
  await app.type('问题描述', '换了清楚的照片')
  await app.choose('上传图片', 'one.png', 'two.png')
  await app.tap('提交申请')
  await app.pass(2000)
  expect(app.sent('&p=pay&do=afterSaleApply')[0]).toMatchObject({ type: '1', usestatus: '1', num: '' })
  expect(app.city.order(24014).state).toBe('refunding')

  await app.tap('撤销申请', '证件照')
  await app.tap('确定')
  await app.see('撤销成功')
  // Cancelling must bring back the state from before the request, so that the voucher can be used
  // again.
  expect(app.city.order(24014).state).toBe('toUse')
  await app.pass(2000)
  await app.visit('pages/subPages/orderList/orderDetails/orderDetails?orderid=24014&plugin=rush')
  await app.see('1张可用')
})

test('takeout orders from two stores are completed and refunded separately', async () => {
  const app = await openApp('pages/subPages/orderList/orderList')
  await app.tap('片儿川')
  await app.tap('完成', '片儿川')
  await app.see('确认已经收到商品？')
  await app.tap('确定')
  await app.tap('去评论')
  await app.tap('4星')
  await app.type('评论', '汤还是烫的')
  await app.tap('发表')
  await app.see('评价成功')
  await app.pass(1500)
  // Completing and reviewing the first order must not change the second, which is still on its
  // way.
  expect([24021, 24022].map((id) => app.city.order(id).state)).toEqual(['done', 'toReceive'])
  await app.see('骑手正在路上')
  expect(app.sent('&p=pay&do=orderComment')).toMatchObject([{ id: '24021', star: '4', table: 'a' }])

  await app.tap('申请退款', '唐果家的烤箱')
  await app.type('问题描述', '太晚了')
  await app.tap('提交申请')
  await app.see('申请退款成功')
  expect(app.sent('&p=pay&do=afterSaleApply')).toMatchObject([{ id: '24022', type: '1', usestatus: '2' }])
})

test('an open order page shows the order as cancelled when the time to pay runs out', async () => {
  const app = await openApp('pages/subPages/orderList/orderDetails/orderDetails?orderid=77&plugin=rush', (city) => {
    placeOrder(city, city.members[0], { id: 77, items: [{ goods: city.goods(305) }], paymentTimeout: 60_000 })
  })
  await app.see('去支付')
  // Three seconds more than the 60 that the order allows for its payment.
  await app.pass(63_000)
  await app.see('已取消')
  expect(app.text()).not.toContain('去支付')
})

test('a shipping reminder shows as sent only after the server accepts it', async () => {
  const app = await openApp('pages/subPages/orderList/orderList?type=1', (city) => {
    buys(city, 305, 1)
    // The server refuses the first reminder. `remind` must then reset `isRemind`, or the button
    // would stay hidden and the next tap would find nothing.
    city.replies.set('&p=member&do=remindSend', () => Response.json({ errno: 1, message: '稍后再试' }))
  })
  await app.tap('提醒发货', '竹溪高山绿茶')
  await app.see('稍后再试')
  expect(app.text()).not.toContain('已提醒发货')
  await app.tap('确定')
  app.city.replies.clear()
  // The second attempt reaches the city but its response is lost, which has to bring the button
  // back as well. The third attempt succeeds.
  app.loseResponse('&do=remindSend')
  await app.tap('提醒发货', '竹溪高山绿茶')
  await app.tap('确定')
  await app.tap('提醒发货', '竹溪高山绿茶')
  await app.see('已提醒发货')
  await app.pass(21_000)
  expect(app.city.order(77).state).toBe('toReceive')
})
