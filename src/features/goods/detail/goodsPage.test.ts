/*
 * Checks how the goods page leads a customer to a purchase. Two tests call the button rules and
 * the duration format directly; the others open the page in a test app and act on a simulated city
 * with its own goods, orders and clock. Much of it is about timing: sales that begin or end while
 * the page is open, stock that changes behind it, hurried taps and lost answers. Time moves on
 * through `pass`, so a test sets up the city's times first and then steps over them.
 */
import { expect, test } from 'vitest'
import { formatDuration } from '@/parts/display/countdown'
import { formatDate } from '../../../../demo/city/calendar.ts'
import type { City } from '../../../../demo/city/city.ts'
import { placeOrder } from '../../../../demo/city/orders.ts'
import { openApp } from '../../../../test/app'
import { buyButtons } from './buttons'

const goodsPage = 'pages/subPages/goods/index'
const checkout = 'pages/subPages/submitOrder/submitOrder'
/**
 * `more` passes on the optional function that prepares the city before the page loads, and the
 * guest option.
 */
const open = (id: number, goodsType: number | string, ...more: [Parameters<typeof openApp>[1]?, { guest: true }?]) =>
  openApp(`${goodsPage}?goods_id=${id}&goodsType=${goodsType}`, ...more)

/** Returns the path and the query parameters of the open page. */
const at = async (app: Awaited<ReturnType<typeof openApp>>) => {
  const [path, query] = (await app.address()).split('?')
  return { path, ...Object.fromEntries(new URLSearchParams(query)) }
}

test('the buy buttons match the type, stock and sale status of the goods', () => {
  const on = { status: '2', sales_status: 2, stk: 5 }
  // Each case lists kind, goods and context, then the expected button texts from left to right.
  // Numbers and texts are mixed on purpose, since the rules must treat '1' and 1 alike. The last
  // two kinds have no rule, so they expect no buttons.
  const cases: [kind: string, goods: object, moment: object, ...says: string[]][] = [
    ['1', { ...on, status: '1', sales_status: 1, is_follow: '1' }, {}, '已关注'],
    ['2', { ...on, status: '1', sales_status: 1 }, {}, '未开始'],
    ['1', { ...on, stk: '0' }, {}, '已售罄'],
    ['1', { ...on, sales_status: '4' }, {}, '今日已售罄'],
    ['2', { ...on, status: 4 }, {}, '已下架'],
    ['2', { ...on, status: '7' }, { agreeing: true }, '同意并且购买'],
    ['5', { ...on, is_charge: 0 }, { agreeing: true }, '同意并领取'],
    ['5', { ...on, is_charge: '1', sales_status: 3 }, {}, '活动已结束'],
    ['3', { ...on, aloneprice_switch: '0', peoplenum: 3 }, { phase: 'on' }, '直接购买', '3人团'],
    ['3', { ...on, sales_status: 1, aloneprice_switch: 1 }, { phase: 'before' }, '未开始'],
    ['3', { ...on, pddfoot: '1', aloneprice_switch: 0 }, { phase: 'over' }, '单独购买', '已结束'],
    ['3', on, { agreeing: true, mode: 'alone' }, '同意并直接购买'],
    ['7', { ...on, is_participate: '8' }, {}, '查看砍价'],
    ['7', { ...on, stk: 0 }, {}, '已售罄'],
    ['4', on, {}],
    ['8', on, {}],
  ]
  const said = cases.map(([kind, goods, moment]) => buyButtons(kind, goods, moment).map(({ text }) => text))
  expect(said).toEqual(cases.map(([, , , ...says]) => says))
})

test('a duration is formatted by the given pattern', () => {
  // This is 273,906 seconds. Lower-case `hh` gives the hours left after whole days, here 04, even
  // if the pattern has no days. Upper-case `HH` counts all hours: 3 × 24 + 4 = 76.
  const seconds = 3 * 86_400 + 4 * 3600 + 5 * 60 + 6
  const written = ['dd天hh:mm:ss', 'hh:mm:ss', 'HH:mm:ss', 'd 天 h 时 m 分 s 秒'].map((one) =>
    formatDuration(seconds, one),
  )
  expect(written).toEqual(['03天04:05:06', '04:05:06', '76:05:06', '3 天 4 时 5 分 6 秒'])
})

test("an order contains the selected variant, and unavailable variants can't be ordered", async () => {
  const app = await open(203, 2)
  await app.tap('立即抢购')
  await app.see('选择 青瓷 · 饭碗')
  // The first variant doesn't exist, the second is sold out. No other variant may replace them.
  for (const [glaze, size] of [
    ['月白', '面碗'],
    ['天目', '饭碗'],
  ]) {
    await app.tap(glaze)
    await app.tap(size)
    await app.see('暂无库存')
  }
  // Only the size changes; the glaze 天目 from the last round stays selected. That variant exists
  // and has its own price.
  await app.tap('面碗')
  await app.see('¥110.00')
  await app.tap('增加')
  // The goods reload while the sheet is open.
  app.city.goods(203).stock = 7
  // Returning to the page reloads the goods. The sheet must show the new stock but keep the chosen
  // variant and the quantity 2, as the address of the checkout proves.
  await app.leaveAndReturn()
  await app.see('库存7件')
  await app.tap('确定')
  expect(await at(app)).toEqual({
    path: checkout,
    goods_id: '203',
    goods_num: '2',
    specid: '3_5',
    plugin: '2',
    buystatus: '',
  })
})

test("the quantity can't exceed the stock, the purchase limit or the current price tier", async () => {
  const app = await open(105, 1, (city) => {
    city.goods(105).limit = 8
  })
  await app.tap('立即抢购')
  const type = async (number: string) => {
    // Setting the value from a script fires no event, so the `input` event has to be sent by hand
    // for the page to notice the number.
    const field = app.window.document.querySelector<HTMLInputElement>('[aria-label=购买数量]')!
    field.value = number
    field.dispatchEvent(new Event('input'))
    await app.tap('确定')
  }
  // 26 exceeds the stock and also the limit of 8, so the stock must be checked first. 9 breaks the
  // limit, and 6 passes both but goes beyond the current price tier.
  const cases: [typed: string, told: string][] = [
    ['26', '购买数量不能超过库存'],
    ['0', '购买数量不能为0'],
    ['9', '您最多可购买8件商品'],
    ['2.5', '无法识别“2.5”'],
    ['6', '抢购数量已达上限'],
  ]
  for (const [typed, told] of cases) {
    await type(typed)
    await app.see(told)
  }
  // Closes the message of the last case; the sheet has a button with the same text. Then "5." is
  // read as 5, unlike 2.5, and is accepted.
  await app.tap('确定', '抢购数量已达上限')
  await type('5.')
  expect(await at(app)).toMatchObject({ path: checkout, goods_num: '5' })
})

test('an open sale page updates itself when the sale begins and ends', async () => {
  const app = await open(104, 1, (city) => {
    const goods = city.goods(104)
    // The sale runs from 60 s to 120 s after this moment. The waits below add up to 62.5 s, when
    // it is running, and then to 122.5 s, when it is over.
    goods.starts = city.now() + 60_000
    goods.ends = goods.starts + 60_000
  })
  await app.see('距离开始还剩:')
  await app.tap('提醒我')
  await app.pass(1500)
  await app.see('已关注')
  await app.pass(61_000)
  await app.see('距离结束还剩:')
  await app.see('立即抢购')
  await app.pass(60_000)
  await app.see('活动已结束')
  await app.see('已结束')
})

/**
 * Adding a second to 23:59:59 gives the next midnight in China's time without having to work out
 * the next date.
 */
const midnight = Date.parse(`${formatDate(Date.now())}T23:59:59+08:00`) + 1000
/** Opens the city 10 s before midnight. The daily stock of the goods has been sold. */
const sellOutForToday = (id: number) => (city: City) => {
  // The clock is set before the order is placed, so the order counts for the day that is about to
  // end.
  city.now = () => midnight - 10_000
  const goods = city.goods(id)
  Object.assign(goods, { ends: midnight + 60_000, limit: 0 })
  placeOrder(city, city.members[1], { items: [{ goods }] })
  // One piece has been sold, so a daily stock of one is used up until midnight. The sale itself
  // ends a minute later.
  goods.perDay = 1
}

test('a tap right after the start of a sale or after midnight buys', async () => {
  // `button` is the text that was right before the start and is still shown. The tap must
  // nevertheless lead to a purchase.
  const buys = async (app: Awaited<ReturnType<typeof open>>, button: string) => {
    // Click at once: the page reloads by itself 2 s after the start of a sale.
    ;[...app.window.document.querySelectorAll('button')].find((one) => one.innerText === button)!.click()
    await app.tap('确定')
    await app.see('提交订单')
  }
  const openAtStart = async (id: number) => {
    const app = await open(id, 1, (city) => {
      // Rounds the start up to a full second: at 1000.4 s it becomes 1061 s. The wait below then
      // ends exactly at the start.
      city.goods(id).starts = Math.ceil(city.now() / 1000 + 60) * 1000
    })
    await app.pass(app.city.goods(id).starts - app.city.now())
    return app
  }
  const sale = await openAtStart(104)
  await buys(sale, '提醒我')
  // The tapped button still offered a reminder, but no reminder may have been requested.
  expect(sale.sent('&p=rush&do=follow')).toEqual([])

  const daily = await open(101, 1, sellOutForToday(101))
  await daily.see('今日已售罄')
  await daily.pass(midnight - daily.city.now())
  await buys(daily, '今日已售罄')

  const withoutTimes = await open(204, 2, (city) => {
    let loads = 0
    // Only the first load says that the goods are sold out for today. No times are sent, so the
    // page can learn of the change only by loading again after the tap.
    const data = () => ({ type: '2', status: '2', stk: 5, sales_status: loads++ ? 2 : 4 })
    city.replies.set('&p=goods&do=getGoodsDetail', () => Response.json({ errno: 0, data: data() }))
  })
  await buys(withoutTimes, '今日已售罄')

  const early = await openAtStart(104)
  const { now } = early.city
  // Sets the city's clock back by half a second once the page has reached the start. `now` was
  // saved first, because the new function would otherwise call itself without end.
  early.city.now = () => now() - 500
  await buys(early, '提醒我')

  const lost = await openAtStart(104)
  // If the reload after the tap fails, the page has to report the error.
  lost.loseResponse('getGoodsDetail')
  await lost.tap('提醒我')
  await lost.see('网络请求出错')
})

test('an open page offers a voucher again at midnight if it was sold out for the day', async () => {
  const app = await open(508, 5, sellOutForToday(508))
  await app.see('已售罄')
  // The clock moves from 10 s before midnight to 10 s after it. The button must change without a
  // tap or a new visit.
  await app.pass(20_000)
  await app.tap('立即领取')
  await app.see('领取成功')
})

test('a sale without an end time is over, even if its start is still to come', async () => {
  const app = await open(104, 1, (city) => {
    // `starttime` is in Unix seconds, a minute ahead. The empty end time outweighs it, so neither
    // countdown may appear.
    const data = { type: '1', status: '1', sales_status: 1, starttime: city.now() / 1000 + 60, endtime: '' }
    city.replies.set('&p=goods&do=getGoodsDetail', () => Response.json({ errno: 0, data }))
  })
  await app.see('活动已结束')
  expect(app.text()).not.toContain('距离')
})

test('the purchase notice must be accepted before a group purchase', async () => {
  const app = await open(304, 3)
  // The text has two lines because the button shows its price above the name.
  await app.tapLast('¥99.00\n5人团')
  await app.see('购买须知')
  await app.tap('同意拼团')
  await app.tap('去参团')
  expect(await at(app)).toMatchObject({ path: checkout, goods_id: '304', plugin: '3', buystatus: '1' })
})

test('a hurried second tap changes nothing about how the customer buys', async () => {
  const app = await open(304, 3)
  // Collects the buttons before the first click. Both clicks then follow without a pause, so the
  // second still hits the old button while the notice is opening. The first choice has to win.
  const buttons = [...app.window.document.querySelectorAll('button')]
  for (const name of ['直接购买', '5人团']) buttons.find((one) => one.innerText.endsWith(name))!.click()
  await app.see('同意并直接购买')
})

test('a customer learns before the payment that the last item has been sold', async () => {
  const app = await open(204, 2, (city) => {
    city.goods(204).stock = 1
  })
  await app.tap('立即抢购')
  const [, neighbour] = app.city.members
  // A neighbour buys the only piece while the sheet is open. The page still holds the old stock,
  // so the refusal comes at the checkout, and going back must show the new state.
  placeOrder(app.city, neighbour, { items: [{ goods: app.city.goods(204) }] })
  await app.tap('确定')
  await app.tap('提交订单')
  await app.tap('确定', '已售罄')
  await app.goBack()
  await app.see('仅剩0')
  await app.see('已售罄')
})

test('a double tap claims a free voucher only once', async () => {
  const app = await open(508, 5)
  const button = [...app.window.document.querySelectorAll('button')].find((one) => one.innerText === '立即领取')!
  // Nothing is awaited between the two clicks, so the page has to block the second one itself. The
  // expected array allows just one order.
  button.click()
  button.click()
  await app.see('领取成功')
  expect(app.sent('&p=pay&do=createOrder')).toMatchObject([{ id: '508', num: '1', usestatus: '0', plugin: 'coupon' }])
  await app.pass(1500)
  const [{ id, state }] = app.city.orders.slice(-1)
  expect(state).toBe('toUse')
  expect(await at(app)).toMatchObject({
    path: 'pages/subPages/coupon/couponDetails/couponDetails',
    order_id: String(id),
  })
})

test('after a lost response, claiming a voucher again needs a confirmation', async () => {
  const app = await open(508, 5)
  // The city receives the order but its answer is lost. The voucher may already be claimed, so the
  // next tap must only ask and not send a second order.
  app.loseResponse('createOrder')
  await app.tap('立即领取')
  await app.see('请先到我的订单核对')
  for (const name of ['确定', '立即领取']) await app.tap(name)
  await app.see('仍要再次提交吗')
  expect(app.sent('&p=pay&do=createOrder')).toHaveLength(1)
})

test('one step back leaves all recommended goods that a guest has opened', async () => {
  const app = await openApp('pages/mainPages/index/diypage?type=3', undefined, { guest: true })
  await app.tap('高山橘子五斤装')
  // Each of these goods is opened from the page of the previous one. A single step back must still
  // reach the start page, so they may not pile up in the history.
  for (const name of ['一周蔬菜箱', '手撕吐司两条']) await app.tap(name)
  expect(app.sent('&p=member&do=userData')).toEqual([])
  await app.goBack()
  expect(await at(app)).toEqual({ path: 'pages/mainPages/index/diypage', type: '3' })
})
