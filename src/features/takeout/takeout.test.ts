/*
 * Plays a customer's taps through the takeout menu, cart, checkout and cashier, and compares what
 * the pages show with the orders and balances of a simulated city. Most tests pass `openApp` a
 * setup function that changes the city, then act through `app` and read or change `app.city`
 * between the steps, as a server or another device would. Entries in `city.replies` replace the
 * answer to a matching request, so a test can force a refusal or an error. The last test skips the
 * app and checks the arithmetic of totals and red packets directly.
 */
import { expect, test } from 'vitest'
import { formatDate } from '../../../demo/city/calendar.ts'
import type { City } from '../../../demo/city/city.ts'
import { decideReturn, returnRequests } from '../../../demo/orders/returns.ts'
import { cartItems } from '../../../demo/takeout/cart.ts'
import { openApp } from '../../../test/app'
import { calculateTakeoutTotal, packetsForStore } from './preview'

const pages = 'pages/subPages2/businessCenter'
/**
 * Sets the clock to a time on the city's first day. Also hides the floating service button, which could cover what a
 * test taps.
 */
const at = (time: string) => (city: City) => {
  city.customerService.suspension = '0'
  // The fixed +08:00 offset makes "12:00" the same instant on a machine in any time zone.
  const now = Date.parse(`${formatDate(city.founded)}T${time}:00+08:00`)
  // Returns one fixed instant at each call, so the city's clock stands still while the pages run.
  city.now = () => now
}
/**
 * Returns the first amount after a ¥ sign as a string: "-¥5.00 ¥31.00" gives "5.00". Callers that
 * want the total cut the text at 合计： first. Without an amount the result is undefined.
 */
const amount = (text = '') => text.match(/¥\s*([\d.]+)/)?.[1]

test('a takeout order costs the same in the menu, at the checkout and at the cashier', async () => {
  const app = await openApp(`${pages}/businessCenter`, at('23:40'))
  await app.tap('长明面档')
  await app.tap('选规格', '雪菜肉丝汤面')
  await app.tap('大碗')
  await app.tap('加入购物车')
  await app.tap('关闭')
  await app.tap('喝的')
  await app.tap('增加', '冰豆浆')
  expect(app.sent('&p=citydelivery&do=addShopCart&goodid=29101&specid=2&addtype=1')).toHaveLength(1)
  // The lookahead picks the price that stands right before 包装配送费, because the menu also shows
  // other prices.
  const total = amount(app.text().match(/¥\S+(?=\s+包装配送费)/)?.[0])
  await app.tap('去结算')
  await app.see('提交订单')
  expect(amount(app.text().split('合计：')[1])).toBe(total)
  await app.tap('提交订单')
  await app.see('确认支付')
  expect(amount(app.text())).toBe(total)
  const order = app.city.orders.at(-1)!
  // The comparison with a number also proves that an amount was found: the string checks above
  // would accept undefined on both sides, but Number(undefined) is NaN and matches no price.
  expect(order).toMatchObject({ store: 29001, state: 'unpaid', price: Number(total) })
  expect(order.lines.map(({ name, option }) => name + option)).toEqual(['雪菜肉丝汤面大碗', '冰豆浆'])
})

test('one payment covers takeout from two stores, and deselected dishes stay in the cart', async () => {
  const app = await openApp(`${pages}/foodList/foodList?id=20&storeid=20`, at('12:00'))
  await app.tap('增加', '当季水果拼盘')
  await app.visit(`${pages}/foodList/foodList?id=1&storeid=1`)
  await app.tap('增加', '鲜肉小馄饨')
  await app.tap('增加', '卤蛋')
  await app.visit(`${pages}/foodShopping/foodShopping`)
  const ticks = [...app.frame.contentDocument!.querySelectorAll<HTMLInputElement>('[type=checkbox]')]
  // The boxes are store 20, its fruit, store 1, its dumplings, its egg, and one last box.
  // Deselecting the egg (index 4) must also clear the box of store 1 (index 2) and the last one,
  // but not the dumplings.
  ticks[4].parentElement!.click()
  await app.leaveAndReturn()
  expect(ticks.map(({ checked }) => checked)).toEqual([true, true, false, true, false, false])
  await app.tap('结算')
  await app.tap('确定')
  const remarks = [
    ...app.frame.contentDocument!.querySelectorAll<HTMLInputElement>('[placeholder=请输入留言信息给卖家]'),
  ]
  expect(remarks).toHaveLength(2)
  remarks.forEach((field, at) => {
    field.value = ['多放西瓜', '不要葱'][at]
    // Setting `value` from a script fires no event, so the page learns of the remark only through
    // this one. It doesn't bubble, so it has to be dispatched on the field itself.
    field.dispatchEvent(new Event('input'))
  })
  await app.tap('到店自取')
  await app.tap('确定')
  await app.tap('提交订单')
  await app.see('确认支付')
  // Checkout adds one order per store, in cart order, and then a joint order that carries the sum
  // for the cashier.
  const [fruit, dumplings, both] = app.city.orders.slice(-3)
  expect([fruit, dumplings].map(({ store, remark }) => [store, remark])).toEqual([
    [20, '多放西瓜'],
    [1, '不要葱'],
  ])
  expect(both.price).toBe(fruit.price + dumplings.price)
  await app.reload()
  await app.see('确认支付')
  // `toBe` compares identity: after the reload the newest order must be the same object, so
  // reloading the cashier must not add an order.
  expect(app.city.orders.at(-1)).toBe(both)
  // Copies the number now, because paying changes the member object.
  const { balance } = app.city.members[0]
  await app.visit('pages/subPages/orderList/orderList?type=0')
  await app.tap('早市果铺等 2 家外卖')
  await app.see(`¥${both.price.toFixed(2)}`)
  for (const name of ['去支付', '余额支付', '确认支付', '确定']) await app.tap(name)
  await app.see('支付成功')
  // Paying the joint order must move the order of each store on to the next state.
  expect([fruit, dumplings].map(({ state }) => state)).toEqual(['toUse', 'toUse'])
  expect(app.city.members[0].balance).toBeCloseTo(balance - both.price)
  await app.visit(`${pages}/foodShopping/foodShopping`)
  await app.see('共1件商品')
  expect(app.text()).toContain('卤蛋')
})

test('a dish that goes off sale during the checkout is removed from the order and its total', async () => {
  const app = await openApp(`${pages}/foodList/foodList?id=1&storeid=1`, at('12:00'))
  await app.tap('增加', '鲜肉小馄饨')
  await app.tap('增加', '卤蛋')
  await app.tap('去结算')
  // Changes the city only after the checkout was opened with the dish in it, so the submission is
  // what meets the change.
  app.city.goods(1204).shelf = 'off'
  await app.tap('提交订单')
  await app.see('卤蛋已经下架')
  await app.tap('确定')
  // Read after the notice is confirmed, so this is the total without the egg, and the cashier must
  // ask for exactly that.
  const total = amount(app.text().split('合计：')[1])
  expect(app.text()).not.toContain('卤蛋')
  await app.tap('提交订单')
  await app.see('确认支付')
  expect(amount(app.text())).toBe(total)
})

test('the checkout tells the customer that a dish in the cart is no longer on the menu', async () => {
  const app = await openApp(`${pages}/foodList/foodList?id=1&storeid=1`, at('12:00'))
  await app.tap('增加', '鲜肉小馄饨')
  await app.tap('增加', '卤蛋')
  // The key is the store's id, a space and the name of the menu section. Closing the section takes
  // the egg off the menu although it stays in the cart.
  app.city.closedSections.add('1 加一点')
  await app.visit(`${pages}/foodShopping/foodShopping`)
  await app.see('共1件商品')
  await app.tap('结算')
  await app.tap('确定')
  await app.see('卤蛋已经下架')
})

test('the dish quantity counts every quick tap, and matches the server after an error', async () => {
  const app = await openApp(`${pages}/foodList/foodList?id=1&storeid=1`, (city) => {
    at('12:00')(city)
    city.goods(1204).stock = 4
  })
  const number = () => app.getFieldValue('数量')
  await app.tap('增加', '卤蛋')
  // Keeps the button element so that the loops can click it without waiting in between, faster
  // than `app.tap` allows.
  const plus = [...app.frame.contentDocument!.querySelectorAll<HTMLElement>('[aria-label=增加]')].at(-1)!
  for (let taps = 0; taps < 3; taps++) plus.click()
  await app.settle()
  expect(number()).toBe('4')
  for (let taps = 0; taps < 3; taps++) plus.click()
  await app.see('只剩 4 份了')
  await app.tap('确定')
  expect(number()).toBe('4')
  // One first tap, three quick taps up to the stock of 4, and one refused request make 5. The
  // other two taps beyond the stock must not reach the server.
  expect(app.requests.filter(({ action }) => action.includes('addShopCart'))).toHaveLength(5)

  // The cart can't be loaded while the new quantity is typed. The typed 2 must still be there
  // after the wait, not the earlier 4.
  app.city.replies.set('&p=citydelivery&do=cartinfo', () => Promise.reject(new Error('no line')))
  await app.type('数量', '2')
  app.city.replies.clear()
  await app.pass(5000)
  expect(number()).toBe('2')
  // 减少 uses the same addShopCart request as 增加. Its response gets lost, yet the field must end at
  // 1.
  app.loseResponse('addShopCart')
  await app.tap('减少', '卤蛋')
  await app.see('请先看看是否成功')
  expect(number()).toBe('1')
  // Matching against a list of one also checks the count: the typed quantity is sent once, as the
  // final number and not as steps.
  expect(app.sent('&p=citydelivery&do=changeShopCart')).toMatchObject([{ goodid: '1204', specid: '0', num: '2' }])

  // Holds the cart's response back until the customer has closed the cart. When it arrives late,
  // it must not open the dialog again.
  const arrive = app.holdResponse('cartinfo')
  app.frame.contentDocument!.querySelector<HTMLElement>('[data-cart]')!.click()
  await app.tap('关闭')
  arrive()
  await app.settle()
  expect(app.frame.contentDocument!.querySelector('[role=dialog]')).toBeNull()
})

test("adding a dish starts from the quantity in the menu if the cart can't load", async () => {
  const app = await openApp(`${pages}/foodList/foodList?id=1&storeid=1`, (city) => {
    at('12:00')(city)
    cartItems(city).push({ id: 1, mid: city.members[0].mid, goods: 1204, option: 0, num: 3 })
    city.replies.set('&p=citydelivery&do=cartinfo', () => Promise.reject(new Error('no line')))
  })
  await app.tap('增加', '卤蛋')
  // The cart holds 3, so one more makes 4. Counting from an empty cart would show 1.
  expect(app.getFieldValue('数量')).toBe('4')
})

test('the remove button removes the selected open store before a closed store', async () => {
  const app = await openApp(`${pages}/foodShopping/foodShopping`, (city) => {
    at('12:00')(city)
    const { mid } = city.members[0]
    // Goods 29101 belongs to the stall that the first test orders from at 23:40, and at 12:00 it
    // is closed. Goods 1204 belongs to store 1, which is open.
    cartItems(city).push(
      { id: 1, mid, goods: 29101, option: 2, num: 1 },
      { id: 2, mid, goods: 1204, option: 0, num: 1 },
    )
  })
  const [store, line] = app.frame.contentDocument!.querySelectorAll('[type=checkbox]')
  // The store's box is clicked last, so its state decides the selection. Each click settles before
  // the next one.
  for (const box of [line, store]) {
    box.parentElement!.click()
    await app.settle()
  }
  await app.tap('移除')
  await app.see('及所属商品?')
  await app.tap('确定')
  await app.see('共1件商品')
  // Only the closed store's item is left now, so the same button asks about emptying the whole
  // cart.
  await app.tap('移除')
  await app.see('确定清空购物车?')
})

test('guests are asked to sign in when they open a cart for members only', async () => {
  // The reply is a function because the body of a Response can be read only once, so each request
  // needs a new one.
  const membersOnly = ({ replies }: City) =>
    replies.set('&p=citydelivery&do=cartinfo', () => new Response('{"errno":5}'))
  const app = await openApp(`${pages}/foodShopping/foodShopping`, membersOnly, { guest: true })
  await app.see('登录')
})

test("the cart shows the server's message if the total can't be calculated", async () => {
  // The request carries the selection as base64 of a JSON list. For an empty list that is "W10=",
  // and the "=" has to be escaped in a query.
  const priced = `&p=citydelivery&do=CalculationPrice&goodsinfo=${encodeURIComponent(btoa('[]'))}`
  const app = await openApp(`${pages}/foodShopping/foodShopping`, ({ replies }) =>
    replies.set(priced, () => Response.json({ errno: 1, message: '请稍后再试', data: '' })),
  )
  await app.see('请稍后再试')
})

test("a remark from a link's query isn't sent with the takeout order", async () => {
  // `parseSelection` keeps only `sid` and `cartid`, so this remark must not get past the address.
  // Both remarks are ASCII, because `btoa` and `atob` treat each character as one byte.
  const selection = btoa(JSON.stringify([{ sid: 7, cartid: [1], remark: 'leave it next door' }]))
  const app = await openApp(`${pages}/foodOrder/foodOrder?param=${encodeURIComponent(selection)}`, (city) => {
    at('12:00')(city)
    cartItems(city).push({ id: 1, mid: city.members[0].mid, goods: 1205, option: 0, num: 2 })
  })
  await app.type('请输入留言信息给卖家', 'hot')
  await app.tap('提交订单')
  const [{ goodsinfo }] = app.sent('&p=citydelivery&do=createDeliveryOrder')
  expect(JSON.parse(atob(goodsinfo))).toMatchObject([{ cartid: [1], remark: 'hot' }])
})

test('the takeout checkout keeps all entries after a change, and charges the displayed total', async () => {
  const app = await openApp(`${pages}/foodOrder/foodOrder?id=7`, (city) => {
    at('12:00')(city)
    const [buyer] = city.members
    const { lat, lng } = city.store(7)
    // The office has the store's own coordinates, so delivery there costs less than delivery to
    // the home address. That difference shows whether the total was calculated again for the new
    // address.
    buyer.addresses.push({ ...buyer.addresses[0], id: 5, place: '办公室', lat, lng, standard: false })
    cartItems(city).push({ id: 1, mid: buyer.mid, goods: 1205, option: 0, num: 2 })
  })
  const total = () => Number(amount(app.text().split('合计：')[1]))
  // Splitting a request by this prefix leaves its type as the second part. Other requests have no
  // second part and drop out of the list, so the check below sees the types in the order of
  // sending.
  const preview = '&p=citydelivery&do=deliveryOrderSubmit&goodsinfo=&addressid=&sid=7&type='
  // The store has no riders, so the page asks for mode 2 (the platform's riders) after mode 1.
  expect(app.requests.flatMap(({ action }) => action.split(preview)[1] ?? [])).toEqual(['1', '2'])
  const home = total()
  await app.tap('可用1张')
  await app.reload()
  // The red packets must still be open for selection after the reload, as nothing opens them again
  // here.
  await app.tap('满20可用')
  await app.see('-¥5')
  expect(total()).toBe(home - 5)
  await app.type('请输入留言信息给卖家', '热一下')
  await app.tap('荷风路 18 号 3 幢 602 室')
  await app.tap('设为默认', '办公室')
  await app.see('办公室')
  const office = total()
  expect(office).toBeLessThan(home - 5)

  // Type 0 is the mode that 到店自取 asks for. Only its preview fails, so the page has to return to
  // delivery.
  app.city.replies.set(`${preview}0`, () => Response.json({ errno: 1, message: '请稍后再试', data: '' }))
  await app.tap('积分抵扣')
  expect(total()).toBe(office - 3)
  await app.tap('到店自取')
  await app.tap('确定')
  await app.see('请稍后再试')
  await app.tap('确定')
  // The failed change keeps the address and the red packet but takes the points off again, so the
  // total is `office`, not `office - 3`. That is why the points are selected once more below.
  expect(total()).toBe(office)

  await app.tap('积分抵扣')
  await app.tap('提交订单')
  await app.see('确认支付')
  const order = app.city.orders.at(-1)!
  expect(order).toMatchObject({ price: office - 3, remark: '热一下', packet: 24101, address: { place: '办公室' } })
  expect(amount(app.text())).toBe((office - 3).toFixed(2))
})

test('the takeout checkout keeps the selected red packet, but not a deleted address', async () => {
  const app = await openApp(`${pages}/foodShopping/foodShopping`, (city) => {
    at('12:00')(city)
    const [buyer] = city.members
    buyer.addresses.push({ ...buyer.addresses[0], id: 5, place: '办公室', standard: false })
    cartItems(city).push(
      { id: 1, mid: buyer.mid, goods: 1204, option: 0, num: 3 },
      { id: 2, mid: buyer.mid, goods: 1205, option: 0, num: 2 },
    )
  })
  // `checked` is read right before each click, so a box that an earlier click has already selected
  // isn't switched off again.
  for (const box of app.frame.contentDocument!.querySelectorAll<HTMLInputElement>('[type=checkbox]'))
    if (!box.checked) box.parentElement!.click()
  await app.tap('结算')
  await app.tap('确定')
  await app.tap('可用1张')
  await app.tap('满20可用')
  await app.see('-¥5')
  // Without the sold-out dish the rest of the order still qualifies for the packet (满20可用), so the
  // page must keep it.
  app.city.goods(1204).stock = 0
  await app.tap('提交订单')
  await app.see('今天卖完了')
  await app.tap('确定')
  await app.see('-¥5')

  await app.tap('荷风路 18 号 3 幢 602 室')
  await app.tap('设为默认', '办公室')
  await app.see('办公室')
  // The member deletes the address on another phone.
  const [buyer] = app.city.members
  buyer.addresses = buyer.addresses.filter(({ place }) => place !== '办公室')
  await app.leaveAndReturn()
  await app.tap('提交订单')
  await app.see('请选择收货地址')
  await app.tap('请选择地址')
  await app.tap('设为默认', '荷风路')
  await app.tap('提交订单')
  await app.see('确认支付')
  expect(app.city.orders.at(-1)).toMatchObject({ packet: 24101, address: { place: buyer.addresses[0].place } })
})

test('a refunded takeout order restores all balances and points', async () => {
  const app = await openApp(`${pages}/foodOrder/foodOrder?id=3`, (city) => {
    at('12:00')(city)
    city.members[0].balance = 200
    cartItems(city).push({ id: 1, mid: city.members[0].mid, goods: 1209, option: 0, num: 7 })
  })
  const [buyer, store] = [app.city.members[0], app.city.store(3)]
  // Reads the live objects at each call, so `before` stays a snapshot that later calls can be
  // compared with.
  const books = () => [buyer.balance, buyer.points, store.balance]
  const before = books()
  for (const name of ['可用1张', '满20可用', '积分抵扣']) await app.tap(name)
  const drink = app.city.goods(1209)
  drink.price += 1
  await app.tap('提交订单')
  await app.see('有变动，请核对后再提交')
  expect(app.text()).not.toContain(buyer.addresses[0].place)
  // The page has already met the higher price, so going back is a second change. The taps below
  // therefore confirm and submit twice.
  drink.price -= 1
  for (const name of ['确定', '提交订单', '确定', '提交订单', '余额支付', '确认支付', '确定']) await app.tap(name)
  // Yuan: 126 - 8 - 5 - 3 = 110. Points: 300 spent, 110 earned.
  expect(books()).toEqual([before[0] - 110, before[1] - 190, before[2] + 110])

  const { id } = app.city.orders.at(-1)!
  await app.visit(`pages/subPages/orderList/orderTakeout/orderTakeout?orderid=${id}&plugin=citydelivery&state=2`)
  for (const text of ['¥110.00', '-¥8.00', '-¥5.00', '-¥3.00']) await app.see(text)
  await app.tap('申请退款')
  await app.type('问题描述', '不想喝了')
  await app.tap('提交申请')
  await app.pass(2000)
  await app.tap('退款详情')
  // The store decides while the refund page is open, so the page still offers to withdraw the
  // request.
  decideReturn(app.city, returnRequests(app.city).at(-1)!, true)
  expect(books()).toEqual(before)
  // The store has already approved the refund.
  for (const name of ['撤销申请', '确定', '确定']) await app.tap(name)
  await app.see('已完成')
})

test('red packets and points lower the takeout total, but never below zero', () => {
  const packets = [
    { id: 1, cut_money: '5.5', full_money: 20 },
    { id: 2, cut_money: 90, full_money: 20 },
  ]
  const preview = { statistics: { toatlprice: '31.00', creditdiscount: '30.00' } }
  expect(calculateTakeoutTotal(preview, [], false)).toEqual({ packetsOff: '0.00', total: '31.00' })
  expect(calculateTakeoutTotal({ statistics: { toatlprice: '31.50' } }, [], true).total).toBe('31.50')
  expect(calculateTakeoutTotal(preview, [packets[0]], false)).toEqual({ packetsOff: '5.5', total: '25.5' })
  // 31 - 5.5 - 30 is -4.5, which becomes 0.00.
  expect(calculateTakeoutTotal(preview, [packets[0]], true).total).toBe('0.00')
  // `packetsOff` is the full 5.5 + 90 even though the total was only 31.
  expect(calculateTakeoutTotal(preview, packets, false)).toEqual({ packetsOff: '95.5', total: '0.00' })

  // Packet 1 is taken by store 20. That store still sees it as its choice, but store 1 is no
  // longer offered it. The ids are strings here and numbers in the packets, and must match all the
  // same.
  const choices = [{ id: '1', index: '20' }]
  expect(packetsForStore(packets, 20, choices)).toEqual({ offered: packets, chosen: packets[0] })
  expect(packetsForStore(packets, 1, choices)).toEqual({ offered: [packets[1]], chosen: undefined })
})
