/*
 * Takes orders through the checkout in a running app, from the page's address to the order that
 * the simulated city stores. The tests tap what the buyer sees, then compare the screen, the sent
 * requests and the city's data. The page and the city hold separate states, so a change to
 * `app.city` after the page has opened acts as a change on the server that the page hasn't loaded
 * yet. Prices come from `orderSubmit`, which also runs without a submit, while `createOrder`
 * places the order. That is why several tests count the `createOrder` requests.
 */
import { expect, test } from 'vitest'
import { pay, placeOrder } from '../../../../demo/city/orders.ts'
import { registerAgreedPrice } from '../../../../demo/orders/buy.ts'
import { getRedPacketState, redPackets } from '../../../../demo/orders/packets.ts'
import { openApp } from '../../../../test/app'

const checkout = 'pages/subPages/submitOrder/submitOrder'

test('the checkout, the cashier and the order show the same total after all discounts', async () => {
  const app = await openApp(`${checkout}?goods_id=102&plugin=1&goods_num=2`, (city) => {
    // A buyer who already has a card isn't offered one (see `canBuyCard`), and this test has to
    // buy one.
    city.members[0].card = undefined
  })
  await app.see('立减¥6.00')
  await app.tap('全部')
  await app.tap('有效期：90天')
  await app.tap('积分')
  await app.tap('可用1张')
  // The sheet selects the first red packet. Once the buyer has deselected it, it stays deselected.
  await app.tap('满20可用')
  // The card list fails to load on the return. The card selected before must still count, and the
  // bill below has its price of 25.
  app.loseResponse('&p=halfcard&do=cardList')
  await app.leaveAndReturn()
  // The sheet is opened and closed once without a tap on the packet. If that selected the packet
  // again, the last tap would deselect it and 已选1张 would be missing.
  for (const name of ['可用1张', '关闭', '可用1张', '满20可用']) await app.tap(name)
  // The card takes ¥6.00 off each of the two pieces, which gives the -12.
  for (const text of ['已选1张', '满100减8', '-12', '-10.00', '¥126.00']) await app.see(text)
  await app.tap('提交订单')
  await expect.poll(app.address).toMatch(/^pages\/mainPages\/payment\/payment\?orderid=\d+&plugin=rush$/)
  await app.see('126.00')

  const order = app.city.orders.at(-1)!
  expect(order).toMatchObject({ price: 126, points: 1000, contact: { name: '林夏' }, bill: { card: 25, fullOff: 8 } })
  const packet = redPackets(app.city).find(({ id }) => id === order.packet)!
  expect(getRedPacketState(app.city, packet)).toBe('used')
  // The time is read before `now` is replaced, because the new function would otherwise call
  // itself. Moving the clock doesn't cancel anything yet: `runDueEvents` has to run, and it
  // cancels the unpaid order and frees its red packet.
  const later = app.city.now() + 2 * 24 * 3_600_000
  app.city.now = () => later
  app.city.runDueEvents()
  expect([order.state, getRedPacketState(app.city, packet)]).toEqual(['cancelled', 'free'])
})

test("adding an address during the checkout keeps the order's message, red packet and group", async () => {
  const app = await openApp(`${checkout}?goods_id=302&plugin=3&buystatus=1&group_id=9001&goods_num=1`, (city) => {
    const [, friend] = city.members
    // A friend's paid order starts group 9001, which the page's address then joins. As the buyer
    // joins and doesn't lead, `leaderOff` has to be 0 in the bill.
    pay(city, placeOrder(city, friend, { id: 9001, items: [{ goods: city.goods(302) }] }), friend, 'wechat')
  })
  await app.type('请输入留言信息给商家', '少放黄瓜')
  await app.tap('可用1张')
  await app.tap('关闭')
  for (const name of ['默认', '添加新地址', '一键获得微信地址', '使用', '保存']) await app.tap(name)
  await app.tap('设为默认', '李小明')
  for (const text of ['李小明 13800138000', '已选1张']) await app.see(text)
  const chosen = app.city.members[0].addresses.find(({ standard }) => standard)!
  // The new default address has to reach the preview request before the submit, or the prices
  // would belong to the old address.
  expect(app.sent('&p=pay&do=orderSubmit').at(-1)?.addressid).toBe(String(chosen.id))
  await app.tap('提交订单')
  await expect.poll(app.address).toContain('payment')
  expect(app.readStorage('orderInfos')).toMatchObject({ goods_id: '302', group_id: '9001' })
  expect(app.city.orders.at(-1)).toMatchObject({
    address: { name: '李小明' },
    remark: '少放黄瓜',
    group: 9001,
    bill: { leaderOff: 0, packetOff: 5 },
  })
})

test('a changed address or price must be confirmed before the order is placed', async () => {
  const app = await openApp(`${checkout}?goods_id=302&plugin=3&buystatus=2&goods_num=1`, (city) => {
    const [buyer] = city.members
    buyer.addresses.push({ ...buyer.addresses[0], id: 5, place: '办公室', standard: false })
  })
  await app.tap('默认')
  await app.tap('设为默认', '办公室')
  await app.see('办公室')
  // On another phone, the buyer deletes the address. The price rises, too.
  const [buyer] = app.city.members
  buyer.addresses = buyer.addresses.filter(({ place }) => place !== '办公室')
  app.city.goods(302).alonePrice += 1
  await app.tap('提交订单')
  await app.see('有变动，请核对后再提交')
  await app.tap('确定')
  // The address that the buyer had chosen is gone, so the draft holds null. The checkout doesn't
  // switch to another address by itself, and the buyer has to choose again.
  await app.tap('请选择地址')
  await app.tap('设为默认', buyer.addresses[0].place)
  expect(app.sent('&p=pay&do=createOrder')).toEqual([])
  await app.tap('提交订单')
  await expect.poll(app.address).toContain('payment')
  expect(app.city.orders.at(-1)?.address).toBe(buyer.addresses[0])
})

test("the message about a changed pickup order doesn't show the home address", async () => {
  const app = await openApp(`${checkout}?goods_id=201&plugin=2&goods_num=1`)
  app.city.goods(201).price += 1
  await app.tap('提交订单')
  await app.see('有变动，请核对后再提交')
  expect(app.text()).not.toContain(app.city.members[0].addresses[0].place)
})

test("an order that is cancelled during its submit isn't placed", async () => {
  const app = await openApp(`${checkout}?goods_id=802&plugin=8&goods_num=1`)
  // Held from here on, so it is the price check of the submit that waits. The buyer cancels in the
  // meantime, and calling `arrive` delivers the reply too late. The second passed afterwards gives
  // a wrongly continued submit time to show up.
  const arrive = app.holdResponse('orderSubmit')
  await app.tap('提交订单')
  await app.tap('取消')
  arrive()
  await app.pass(1000)
  expect(app.sent('&p=pay&do=createOrder')).toEqual([])
  await app.tap('提交订单')
  await app.see('支付成功')
})

test('a prize is free and can be claimed only once', async () => {
  // The agreed price holds for member 1001 and draw 7. Any other pair gets undefined, which means
  // no agreed price.
  registerAgreedPrice('drawid', (_, { mid }, id) => (mid === 1001 && id === '7' ? { goods: 801, price: 0 } : undefined))
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1')
  const prize = `${checkout}?goods_id=801&plugin=8&goods_num=1&drawid=7`
  await app.visit(prize)
  expect(app.title()).toBe('奖品领取')
  expect(app.text()).not.toContain('¥')
  await app.tap('立即领取')
  await expect.poll(app.address).toMatch(/paySuccess\?tid=\d+&plugin=consumption&draw=7&callid=$/)
  expect(app.city.orders.at(-1)).toMatchObject({ price: 0, points: 0 })
  await app.goBack()
  await app.see(app.city.notices[0].title)
  await app.pass(61_000)
  await app.visit(prize)
  await app.tap('立即领取')
  await app.see('奖品已经领取过了')
})

test('a ticket order keeps the typed data after errors, and is placed only once', async () => {
  const app = await openApp(`${checkout}?goods_id=24002&plugin=2&goods_num=1`)
  const before = app.city.orders.length
  await app.type('联系电话', '13900002222')
  await app.type('请输入购票人姓名', '林夏')
  await app.type('请输入购票人联系方式', '13800001001')
  await app.type('请输入购票人身份证号码', '11010519491231002X')
  await app.leaveAndReturn()
  await app.tap('提交订单')
  await app.see('请选择使用时间')
  await app.tap('确定')
  await app.tap('请选择使用时间')
  await app.tap('确认')

  // The number is removed in the city after the page has loaded, so the refusal comes during the
  // submit. The typed contact number must survive it, and the order is checked for it at the end.
  app.city.members[0].mobile = ''
  await app.tap('提交订单')
  await app.see('未绑定手机号')
  await app.tap('确定')
  await app.tap('取消')
  app.city.members[0].mobile = '13800001001'

  // The order arrives, but its response gets lost.
  app.loseResponse('createOrder')
  await app.tap('提交订单')
  await app.see('请先到“待付款”核对')
  for (const name of ['确定', '提交订单', '再次提交']) await app.tap(name)
  await expect.poll(app.address).toContain('pages/mainPages/payment/payment')
  // The first submit did place an order, although the page never learned of it. The repeated
  // submit has to lead to that same order, so the count grows by one and not by two.
  expect(app.city.orders.length).toBe(before + 1)
  expect(app.city.orders.at(-1)).toMatchObject({
    contact: { mobile: '13900002222' },
    visitors: [{ name: '林夏', idNumber: '11010519491231002X' }],
  })
})

test('the submit message closes after a lost response, even while the prices reload', async () => {
  const app = await openApp(`${checkout}?goods_id=102&plugin=1&goods_num=2`)
  await app.see('提交订单')
  // The hold is set inside the reply so that it catches the reload after the failed submit, not
  // the price check before it. The loading message has to close although that reload is still
  // waiting.
  app.city.replies.set('&p=pay&do=createOrder', () => {
    app.holdResponse('orderSubmit')
    return new Response('', { status: 504 })
  })
  for (const name of ['提交订单', '确定']) await app.tap(name)
  await app.pass(3000)
  expect(app.text()).not.toContain('正在提交订单')
  await app.tap('提交订单')
  await app.see('仍要再次提交吗')
})

test("the order's form keeps its answers and picture while the first address is added", async () => {
  const app = await openApp(`${checkout}?goods_id=306&plugin=3&buystatus=1&goods_num=1`, (city) => {
    city.members[0].addresses = []
  })
  await app.tap('提交订单')
  await app.see('请填写三个词')
  await app.type('三个词', '雨天、外婆、远方')
  await app.choose('上传图片', 'shelf.png')
  await app.tap('提交订单')
  await app.see('请先设置配送地址')
  for (const name of ['确定', '添加新地址', '一键获得微信地址', '使用', '保存']) await app.tap(name)
  await app.see('李小明 13800138000')
  await app.tap('提交订单')
  await expect.poll(app.address).toContain('payment')
  // The second field is left blank, and the empty object accepts whatever is stored for it. The
  // picture must have become a path, which the slash shows.
  expect(app.city.orders.at(-1)).toMatchObject({
    price: 54,
    handover: 'parcel',
    answers: [{ data: '雨天、外婆、远方' }, {}, { data: [expect.stringContaining('/')] }],
  })
})

test('a free order skips the cashier, and a phone top-up asks for confirmation', async () => {
  const free = await openApp(`${checkout}?goods_id=505&plugin=5&goods_num=1`)
  await free.tap('提交订单')
  // `placeOrder` turns both ids into text, so a missing one would appear in the address as
  // `undefined`. The pattern requires them to be blank.
  await expect
    .poll(free.address)
    .toMatch(/^pages\/subPages\/paySuccess\/paySuccess\?tid=\d+&plugin=coupon&draw=&callid=$/)

  const topUp = await openApp(`${checkout}?goods_id=24001&plugin=2&goods_num=1`)
  await topUp.type('请输入充值手机号', '13800001001')
  await topUp.tap('提交订单')
  await topUp.see('请选择运营商')
  await topUp.tap('请选择运营商')
  await topUp.tap('确认')
  await topUp.tap('提交订单')
  await topUp.tap('取消')
  expect(topUp.sent('&p=pay&do=createOrder')).toEqual([])
  await topUp.tap('提交订单')
  await topUp.tap('确定')
  // The template joins the field values with commas in the order of the fields. The carrier is
  // sent as its id, 1, and not as its label.
  expect(topUp.sent('&p=pay&do=createOrder')).toMatchObject([{ template: '13800001001,1', plugin: 'groupon' }])
})
