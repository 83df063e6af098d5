/*
 * Drives the activity, booking, draw, lottery and check-in pages by their visible labels, with the
 * demo city answering as the server. The tests then compare what the page shows with the requests
 * sent or with the state of the city. Some tests also change the city directly, for instance its
 * clock, stock or replies, to create a situation that the page has to notice. The order of these
 * steps matters: a change made after the page has opened tests stale data, while one made in the
 * callback of `openApp` sets the starting point.
 */
import { expect, test } from 'vitest'
import { bookings } from '../../../demo/activities/bookings'
import { drawGames, draws } from '../../../demo/activities/data'
import { lotteryCodes } from '../../../demo/activities/lottery'
import { listPrice } from '../../../demo/city/goods'
import { credit } from '../../../demo/city/money'
import { type Order, pay, placeOrder, refund } from '../../../demo/city/orders'
import { getCodes } from '../../../demo/orders/codes'
import { decideReturn, requestReturn } from '../../../demo/orders/returns'
import { openApp } from '../../../test/app'
import { selectedTicketType } from './outings/activity'

const pages = 'pages/subPages2'

test('an order for an activity contains the selected ticket type and number of places', async () => {
  const app = await openApp(`${pages}/coursegoods/coursegoods?id=901`)
  await app.tap('立即报名')
  await app.see('来不了请提前一天退款')
  await app.tapLast('同意')
  await app.tap('下午场 ¥98.00')
  await app.tap('增加')
  // An emptied quantity counts as 1, so the next tap on 增加 gives the 2 that the order must
  // contain.
  await app.type('数量', '')
  await app.see('下午场 1件')
  await app.tap('增加')
  await app.tapLast('立即报名')
  await app.see('提交订单')
  expect(app.sent('&p=pay&do=orderSubmit')[0]).toMatchObject({ id: '901', num: '2', specid: '2', plugin: '11' })
})

test('a selected ticket type that the store has removed counts as sold out', () => {
  const specarray = [{ id: 1, name: '上午场', surplus: 5 }]
  // Without a selection the first type is taken. A selected id that is missing from the list keeps
  // its id with 0 left, rather than switching to another type.
  expect(selectedTicketType({ specarray })).toMatchObject({ id: 1, left: 5 })
  expect(selectedTicketType({ specarray }, 2)).toMatchObject({ id: 2, left: 0 })
})

test("an activity can't be booked beyond its free places or after its end", async () => {
  const app = await openApp(`${pages}/coursegoods/coursegoods?id=902`, (city) => {
    // With one free place, a single tap on 增加 already asks for too many.
    Object.assign(city.goods(902), { stock: 1 })
  })
  for (const name of ['立即报名', '同意', '增加', '立即报名']) await app.tapLast(name)
  await app.see('当前剩余报名人数为1人')
  // An end time of 0 lies in the past. The trailing & in the next address keeps the parameters but
  // makes the address differ from the open one.
  app.city.goods(902).ends = 0
  await app.visit(`${pages}/coursegoods/coursegoods?id=902&`)
  await app.see('已结束')
})

test('an open activity page lets members sign up from the start to the end of the sign-up', async () => {
  const minute = 60_000
  const app = await openApp(`${pages}/coursegoods/coursegoods?id=902`, (city) => {
    // The start falls on a full minute, between one and two minutes ahead: at minute 10.3 it is
    // ceil(11.3) = 12. So 2.1 minutes later the sign-up has started, and after 5 more, 7.1 in all,
    // it is past its end, which comes at most 7 minutes from now.
    const starts = Math.ceil(city.now() / minute + 1) * minute
    Object.assign(city.goods(902), { starts, ends: starts + 5 * minute })
  })
  await app.see('未开始')
  await app.pass(2.1 * minute)
  await app.see('立即报名')
  await app.pass(5 * minute)
  await app.see('已结束')
})

test('saving an activity without changes keeps its name, pictures, prices and times', async () => {
  const app = await openApp(`${pages}/coursegoods/establishDoods/establishDoods?sid=3`)
  await app.tap('提 交')
  await app.see('请完善活动资料1')
  await app.tap('规格设置')
  for (const [name, price] of [
    ['上午', '20'],
    ['下午', '30'],
  ]) {
    await app.tap('添加规格')
    await app.type('请输入规格名字', name)
    await app.type('请输入报名费', price)
    await app.type('请输入最小报名人数', '2')
    await app.type('请输入最大报名人数', '8')
    await app.tapLast('确定')
  }
  await app.tapLast('关闭')
  expect(app.text()).not.toContain('请填写最大报名人数')
  const form = `${pages}/coursegoods/establishDoods/establishDoods?sid=15&id=901`
  // The form of store 15 is opened as the owner of that store, since the page edits an existing
  // activity.
  app.switchMember(app.city.store(15).owner)
  const said = () => {
    const goods = app.city.goods(901)
    const prices = [1, 2].map((option) => listPrice(goods, { options: [option] }))
    const { name, pictures, starts, ends } = goods
    // Times are compared in whole seconds, so a save may drop the milliseconds: 1500 and 1000 both
    // count as 1.
    const times = [starts, ends].map((time) => Math.floor(time / 1000))
    return { name, pictures, prices, times }
  }
  const before = said()
  await app.visit(form)
  await app.tap('提 交')
  await app.see('修改成功')
  expect(said()).toEqual(before)
})

test('sold places stay sold when the store saves the activity again', async () => {
  const app = await openApp('')
  const { city } = app
  const goods = city.goods(901)
  app.switchMember(city.store(15).owner)
  // Both addresses carry the same parameters. The different order makes the second visit a new
  // address and tells the two rounds apart.
  for (const address of ['?sid=15&id=901', '?id=901&sid=15']) {
    await app.visit(`${pages}/coursegoods/establishDoods/establishDoods${address}`)
    await app.tap('提 交')
    await app.see('修改成功')
    // The first save leaves 5 places. The order below takes 2, so the second save must keep 3 and
    // not write back the 5 from before.
    expect(goods.variants[2].stock).toBe(address.startsWith('?sid') ? 5 : 3)
    if (address.startsWith('?sid')) placeOrder(city, city.member(1004), { items: [{ goods, num: 2, options: [2] }] })
  }
})

test('saving a new ticket type again after a lost response adds no copy', async () => {
  const app = await openApp('', (city) => {
    // Member 1001 becomes the owner, so the test can edit the activity without switching members.
    city.store(15).owner = 1001
  })
  await app.visit(`${pages}/coursegoods/establishDoods/establishDoods?sid=15&id=901`)
  const names = () => app.city.goods(901).specs[0].options.map(({ title }) => title)
  const before = names()
  for (const name of ['规格设置(2)', '添加规格']) await app.tap(name)
  const group = { 请输入规格名字: '夜场', 请输入报名费: '20', 请输入最小报名人数: '2', 请输入最大报名人数: '8' }
  for (const [field, text] of Object.entries(group)) await app.type(field, text)
  // The form gets no answer to this save, so it can't know whether the ticket type has been
  // stored.
  app.loseResponse('createActivityApi')
  await app.tapLast('确定')
  // The count in the label rises from 2 to 3, which shows that the form keeps the new type
  // although the response was lost.
  for (const name of ['关闭', '提 交', '确定', '规格设置(3)']) await app.tap(name)
  await app.tap('规格名字:夜场')
  await app.type('请输入规格名字', '夜场加开')
  // The new name must survive leaving the page while the ticket type is still being edited.
  await app.leaveAndReturn()
  await app.tapLast('确定')
  for (const name of ['关闭', '提 交']) await app.tap(name)
  await app.see('修改成功')
  // One name has been added, and it is the later one: neither 夜场 nor a second copy may remain.
  expect(names()).toEqual([...before, '夜场加开'])
})

/** Opens the booking form for an order of two pieces. */
async function bookingPage() {
  const app = await openApp('', (city) => {
    const [member] = city.members
    const goods = city.goods(203)
    // The fixed id lets the address of the booking page name this order. The options are the first
    // one of each spec.
    const order = placeOrder(city, member, {
      id: 11999,
      items: [{ goods, num: 2, options: goods.specs.map((one) => one.options[0].id) }],
    })
    pay(city, order, member, 'wechat')
  })
  await app.visit(`${pages}/booked/bookedTime/bookedTime?id=203&type=2&orderid=11999&num=2`)
  // The first day may be a Monday, on which nothing can be booked.
  await app.tap('周五')
  return app
}

test('a customer books a time slot, and the store approves the booking', async () => {
  const app = await bookingPage()
  // The quantity starts at 1. The first tap makes it 2, the number of pieces in the order, and the
  // second tap is refused.
  await app.tap('增加')
  await app.tap('增加')
  await app.see('预约数量不能超过当前可预约数量')
  await app.tap('确认')
  await app.see('预约成功')
  // The array must match in length too, so this also proves that there is just one booking.
  expect(bookings(app.city)).toMatchObject([{ order: 11999, num: 2, state: 'asked' }])
  await app.visit(`${pages}/booked/bookedInformation/bookedInformation?id=203&type=2&orderid=11999`)
  await app.see('待审核')

  const store = app.city.order(11999).store!
  const buyer = app.city.members[0]
  app.switchMember(app.city.store(store).owner)
  await app.visit(`${pages}/booked/reservationList/reservationList?sid=${store}`)
  await app.tap('同意')
  await app.tap('确定')
  await app.see('已审核')
  expect(bookings(app.city)[0].state).toBe('agreed')
  app.switchMember(buyer.mid)
  await app.goBack()
  await app.see('请按时到店')

  const order = app.city.order(11999)
  // The two pieces are returned one after the other. After the first return the booking stays
  // agreed for 1 piece, and after the second nothing is left, so it is withdrawn.
  for (const [at, left] of [{ state: 'agreed', num: 1 }, { state: 'withdrawn' }].entries()) {
    const code = getCodes(app.city, order)[at]
    // The last argument accepts the return at once, and the booking has to follow without any
    // action on its page.
    decideReturn(app.city, requestReturn(app.city, order, { codes: [code.text], reason: '没时间', detail: '' }), true)
    expect(bookings(app.city)).toMatchObject([left])
  }
})

test('after a lost response, a second booking of the same time slot needs a confirmation', async () => {
  const app = await bookingPage()
  // Reads the selected time slot from the page itself, because the selection has to survive the
  // failed submit.
  const chosen = () => app.frame.contentDocument!.querySelector<HTMLElement>('[aria-pressed=true]')?.innerText
  await app.tap('库存:4')
  // The booking reaches the city, but the page doesn't learn of it. A plain repeat would therefore
  // book the slot twice.
  app.loseResponse('do=addAppoint')
  await app.tap('确认')
  await app.tap('确定')
  expect(chosen()).toContain('15:30-17:00')
  await app.tap('确认')
  await app.see('仍要再次提交吗')
  await app.tap('取消')
  // Cancelling the question leaves the one booking from the first submit.
  expect(bookings(app.city)).toMatchObject([{ start: '15:30' }])

  const store = app.city.order(11999).store!
  app.switchMember(app.city.store(store).owner)
  await app.visit(`${pages}/booked/reservationList/reservationList?sid=${store}`)
  for (const name of ['同意', '确定', '核销', '确定']) await app.tap(name)
  await app.see('已核销')
})

test('a customer who returns after a week learns that the selected day has expired', async () => {
  const app = await bookingPage()
  await app.tap('库存:4')
  // After exactly seven days the weekday is the same again, but the selected date has passed. A
  // page that compared only weekdays would miss this.
  await app.pass(7 * 86_400_000)
  await app.leaveAndReturn()
  await app.see('可预约的时间有变动，请重新确认')
})

test('a submit says that the selected time slot is gone, even if an earlier tap has just shown a toast', async () => {
  const app = await bookingPage()
  await app.tap('增加')
  await app.tap('增加')
  await app.see('预约数量不能超过当前可预约数量')
  // From here on the day has no slots, while the page still shows the earlier ones. The submit has
  // to ask again to find out.
  app.city.replies.set('&p=order&do=getAppointNumber', () => Response.json({ errno: 0, data: { appointarray: [] } }))
  await app.tap('确认')
  await app.see('有变动，请核对后再提交')
})

test('no time slot can be booked if the slots of the day fail to load', async () => {
  const app = await bookingPage()
  // The replies for the slots fail until `clear` below, so repeated attempts fail as well.
  app.city.replies.set('&p=order&do=getAppointNumber', () => new Response('', { status: 502 }))
  await app.tap('周六')
  await app.passAllRetries()
  await app.see('没有加载成功')
  // The slots of Friday must not stay on the page under Saturday, where they could be booked by
  // mistake.
  expect(app.text()).not.toContain('库存:')
  app.city.replies.clear()
  await app.tap('确定')
  await app.tap('周五')
  await app.see('库存:')
})

test.each([1, 2, 3])("draw game %s stops at the server's prize, and a double tap draws once", async (id) => {
  const app = await openApp(`${pages}/drawGame/drawGame?id=${id}`)
  const before = draws(app.city).length
  // The element is clicked directly because two calls of `click` leave no pause between them. An
  // awaited tap would give the page time to react to the first one.
  const button = app.frame.contentDocument!.querySelector<HTMLElement>('[aria-label=立即抽奖]')!
  button.click()
  button.click()
  await app.settle()
  // Time passes in steps of one second, so that the game can work through its timers until it
  // stops.
  for (let second = 0; second < 12; second++) await app.pass(1000)
  expect(draws(app.city)).toHaveLength(before + 1)
  // Game ids start at 1 and the list at 0. The place of the newest draw gives the prize, and a
  // place without a title means that nothing was won.
  const { title } = drawGames(app.city)[id - 1].gifts[draws(app.city).at(-1)!.place]
  await app.see(title ? '恭喜你抽中了' : '没有中奖哦！')
})

test('a draw can be repeated after a lost response or a wrong draw code', async () => {
  const app = await openApp(`${pages}/drawGame/drawGame?id=2`, (city) => {
    // Index 1 is game 2. Without free draws, the page has to ask for points or a draw code.
    drawGames(city)[1].free = 0
    city.replies.set('&p=draw&do=draw&id=2', () => new Response('', { status: 502 }))
  })
  await app.tap('立即抽奖')
  await app.type('请输入抽奖码', '1234567')
  await app.tapLast('立即抽奖')
  await app.see('输入错误请重新输入')
  await app.tap('积分抽奖')
  await app.pass(3000)
  await app.see('请到我的奖品查看')
  await app.tap('确定')
  app.city.replies.clear()
  await app.tap('立即抽奖')
  await app.type('请输入抽奖码', '20260102')
  await app.tapLast('立即抽奖')
  await app.see('抽奖码不正确')
  await app.tap('确定')
  // The refused code stays in the field, so the user can correct it instead of typing it again.
  expect(app.getFieldValue('请输入抽奖码')).toBe('20260102')
  for (const name of ['积分抽奖', '再次提交']) await app.tap(name)
  // The three requests are the failed draw with points, the draw with the code 20260102 and the
  // repeated draw with points. The code with seven digits was refused without a request.
  expect(app.sent('&p=draw&do=draw&id=2')).toHaveLength(3)
})

test.each([2, 3])('draw game %s asks for the payment method when no free draw is left', async (id) => {
  const app = await openApp(`${pages}/drawGame/drawGame?id=${id}`)
  const before = draws(app.city).length
  for (const name of ['立即抽奖', '继续抽奖']) {
    await app.tap(name)
    for (let second = 0; second < 12; second++) await app.pass(1000)
  }
  // The first tap used up the free draw. The second one only opens the choice of payment, with an
  // empty code field, so the number of draws grows by one.
  expect(app.getFieldValue('请输入抽奖码')).toBe('')
  expect(draws(app.city)).toHaveLength(before + 1)
})

test('a draw whose price has risen shows the new price before it takes points', async () => {
  const app = await openApp(`${pages}/drawGame/drawGame?id=1`, (city) => {
    drawGames(city)[0].free = 0
  })
  const before = draws(app.city).length
  // The price changes after the page has loaded, so the page still holds the old one when the user
  // taps.
  drawGames(app.city)[0].cost = 12
  await app.tap('立即抽奖')
  await app.see('每消耗12积分抽1次')
  expect(draws(app.city)).toHaveLength(before)
  credit(app.city.members[0], 5, '好友助力', app.city.now(), 'points')
  for (const name of ['确定', '立即抽奖']) await app.tap(name)
  expect(draws(app.city)).toHaveLength(before + 1)
})

test('the sender of a shared draw gets points only once for the same visitor', async () => {
  const app = await openApp('')
  // This copies the number before the visits, because the member object itself is changed later.
  const { points } = app.city.members[0]
  app.switchMember(1006)
  await app.visit(`${pages}/drawGame/drawGame?id=2&head_id=1001`)
  // The same visitor opens the same share again. The sender must end up with 5 more points, not
  // 10.
  await app.visit(`${pages}/drawGame/drawGame?id=2&head_id=1001&`)
  expect(app.city.members[0].points).toBe(points + 5)
})

test('a lottery winner can close the prize popup and claim the prize later', async () => {
  const app = await openApp(`${pages}/lottery/lotteryIndex/lotteryIndex?id=1&recordid=11502&head_id=1004`)
  await app.tap('关闭', '恭喜你获得了')
  // Returning to the open page must not bring the closed popup back, whereas a new visit below
  // shows it again as long as the prize is unclaimed.
  await app.leaveAndReturn()
  expect(app.text()).not.toContain('恭喜你获得了')
  await app.visit(`${pages}/lottery/lotteryIndex/lotteryIndex?id=1&recordid=11502&`)
  await app.see('恭喜你获得了')
  // Opening the link with `head_id=1004` has earned the sharer a code, not the visitor.
  expect(lotteryCodes(app.city).at(-1)).toMatchObject({ mid: 1004, plugin: 'drawshare' })
  await app.tap('领取奖品')
  await app.see('奖品领取')
  expect(app.sent('&p=pay&do=orderSubmit')[0]).toMatchObject({ luckydrawid: '11602', num: '1' })
})

test("an open lottery page shows the winners after the draw and keeps the member's codes", async () => {
  const app = await openApp('pages/subPages2/lottery/lotteryIndex/lotteryIndex?id=1', (city) => {
    // The clock starts five seconds before the moment 2.4 days after the city was founded. The ten
    // seconds below cross it while the page stays open.
    const soon = city.founded + 2.4 * 86_400_000 - 5000
    city.now = () => soon
  })
  await app.see('获取更多抽奖码')
  await app.pass(10_000)
  await app.see('抽奖已结束')
  // The `s` flag lets the pattern run across line breaks. The winners have to come before the
  // member's own codes.
  expect(app.text()).toMatch(/中奖者名单.*我的抽奖码/s)
})

test('a purchase adds lottery codes, and the winner sees the prize until it is claimed', async () => {
  const app = await openApp('')
  const member = app.switchMember(1005)
  const buy = () => {
    const items = [{ goods: app.city.goods(14001), num: 12 }]
    return pay(app.city, placeOrder(app.city, member, { items, address: member.addresses[0] }), member, 'wechat')
  }
  const codes = (order: Order) => lotteryCodes(app.city).filter((one) => one.order === order.id)
  const returned = buy()
  // Twelve pieces give twelve codes, and the refund takes all of them away again.
  expect(codes(returned)).toHaveLength(12)
  refund(app.city, returned)
  expect(codes(returned)).toHaveLength(0)

  // The old clock is kept under its own name, since a new clock that called `app.city.now` would
  // call itself without end.
  const { now } = app.city
  app.city.now = () => now() + 3 * 24 * 3_600_000
  const kept = buy()
  await app.visit(`${pages}/lottery/lotteryIndex/lotteryIndex?id=1`)
  await app.see('恭喜你获得了')
  expect(codes(kept).filter(({ tier }) => tier)).toHaveLength(1)
  for (const name of ['领取奖品', '立即领取']) await app.tap(name)
  await app.visit(`${pages}/lottery/lotteryIndex/lotteryIndex?id=1&`)
  expect(app.text()).not.toContain('恭喜你获得了')
})

test('a check-in page that stays open past midnight checks in once for the new day', async () => {
  const signIn = '&p=tvsign&do=signIn'
  const info = '&p=tvsign&do=getSignInfo'
  const app = await openApp('pages/subPages/signdesk/index/index', (city) => {
    // Ten seconds before midnight at the end of February, so the 20 seconds below change both the
    // day and the month.
    city.now = () => Date.parse('2027-02-28T23:59:50+08:00')
    city.replies.set(info, () => Response.json({ errno: 0, data: { is_auto: '1', is_sign: 1 } }))
  })
  await app.see('2027年2月')
  app.city.replies.set(info, () => {
    // The new day counts as not checked in until the page has sent a check-in. A fixed 0 would
    // invite another one when the user returns.
    const is_sign = app.sent(signIn).length ? 1 : 0
    return Response.json({ errno: 0, data: { is_auto: '1', is_sign } })
  })
  await app.pass(20_000)
  await app.see('2027年3月')
  await app.leaveAndReturn()
  expect(app.sent(signIn)).toHaveLength(1)
})

test('a daily check-in adds points once, and the check-in record shows the correct total', async () => {
  const app = await openApp('pages/subPages/signdesk/index/index')
  const { points } = app.city.members[0]
  await app.tap('签到', '活动规则')
  await app.pass(1500)
  await app.see('恭喜您获得+5积分')
  await app.tap('知道了')
  await app.pass(5000)
  await app.see('已签到')
  expect(app.city.members[0].points).toBe(points + 5)
  expect(app.sent('&p=tvsign&do=signIn')).toHaveLength(1)
  const earned = app.city.members[0].records.filter(({ text }) => text === '今日签到')
  // Makes sure that the total below covers many earlier check-ins and not just the one from this
  // test.
  expect(earned.length).toBeGreaterThan(20)
  await app.visit('pages/subPages/signdesk/record/record')
  await app.see(`签到积分:${earned.reduce((sum, { amount }) => sum + amount, 0)}`)
})
