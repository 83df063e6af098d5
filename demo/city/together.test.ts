/*
 * Lets several members act in one city and checks that what one of them does shows up correctly
 * for the others, such as on the buyer's and the store's side of an order. Each test builds its
 * own city with `together` and may replace its clock, `city.now`. Requests go through `callAction`
 * with a member's token, while `pay`, `placeOrder`, `getCodes` and direct assignments work on the
 * records without a request.
 */
import { expect, test } from 'vitest'
import { callAction } from '../../test/callAction.ts'
import { createCity } from '../areas.ts'
import { people } from '../dating/data.ts'
import { goodsSection } from '../home/sections.ts'
import { rooms } from '../hotel/rooms.ts'
import { jobs } from '../jobs/jobs.ts'
import { getCodes, redeemCodes, transferOrder } from '../orders/codes.ts'
import { getVisiblePosts } from '../posts/posts.ts'
import { formatDate, minute, toTimestamp } from './calendar.ts'
import type { City } from './city.ts'
import { type Goods, goodsKinds } from './goods.ts'
import { type Order, orderStates, pay, placeOrder } from './orders.ts'
import { isOpen } from './stores.ts'

/**
 * Creates a city in which three members use the app. `linxia`, `friend` and `other` send requests for one member each.
 */
function together() {
  const city = createCity()
  const as = (mid: number) => {
    const member = city.member(mid)
    // Keeps a token that the member already has. Setting one also marks the member as signed in,
    // so `pickSimulatedMember` no longer picks them.
    member.token ??= `t-${mid}`
    const { token } = member
    return async (action: string, fields = {}) => {
      const { errno, message, data } = await callAction(city, action, { token, ...fields })
      // A refusal is returned as its message instead of being thrown, so tests compare either a
      // text or the data. Destructuring a refusal gives undefined fields.
      return errno ? message : data
    }
  }
  return { city, as, linxia: as(1001), friend: as(1003), other: as(1006) }
}
/**
 * Places and pays an order in one step. It takes the first option of each spec, and the buyer's
 * first address if the goods are sent.
 */
function bought(city: City, goods: Goods, num = 1, buyer = city.member(1003)): Order {
  const items = [{ goods, num, options: goods.specs.map(({ options }) => options[0].id) }]
  return pay(
    city,
    placeOrder(city, buyer, { items, address: goods.sent ? buyer.addresses[0] : undefined }),
    buyer,
    'wechat',
  )
}

/**
 * In seconds, unlike `city.now()` and `minute`, which are in milliseconds. Hence `now() / 1000 +
 * day` in requests, but `now() + day * 1000` for the card.
 */
const day = 86_400
const room = (city: City) => ({
  id: rooms(city)[0].id,
  num: 1,
  starttime: city.now() / 1000 + day,
  endtime: city.now() / 1000 + 2 * day,
})
/**
 * Goods are ordered with `placeOrder` and need no more than their kind. The last two rows name the
 * action that creates the order, and the room's dates need the test's city.
 */
const wares: [what: string, action?: string, fields?: (city: City) => object][] = [
  ...Object.keys(goodsKinds).map((kind): [string] => [kind]),
  ['a room', '&p=hotel&do=createOrder', room],
  ['a service', '&p=housekeep&do=creatOrderApi', () => ({ id: 18101, num: 2, expressid: 1003 })],
]
test.each(wares)('buyer and store see the same data for %s, also after a refund', async (kind, action, fields) => {
  const { city, as, friend } = together()
  const buyer = city.member(1003)
  Object.assign(buyer, { balance: 5000, points: 5000, vouchers: 500, card: { ends: city.now() + day * 1000 } })
  const contact = { thname: '陈小满', thmobile: buyer.mobile }
  // The order below is for two pieces, so the goods must allow and stock more than one. The rows
  // with an action don't use `goods`.
  const goods = city.goodsOnSale.find((one) => one.kind === kind && one.limit !== 1 && one.stock > 1 && one.price)!
  const order = action
    ? city.order((await friend(action, { ...contact, ...fields?.(city) })).orderid)
    : placeOrder(city, buyer, { items: [{ goods, num: 2, options: goods.specs.map(({ options }) => options[0].id) }] })
  const store = city.store(order.store)
  // Reads the current values on each call. `before` is taken after ordering but before paying, so
  // the refund has to undo what the payment changed.
  const accounts = () => [buyer.balance, buyer.points, buyer.vouchers, store.balance]
  const before = accounts()
  pay(city, order, buyer, 'balance')
  const same = async () => {
    const { status, actualprice: price, num } = await friend('&p=pay&do=orderDetail', { orderid: order.id })
    const { orderlist } = await as(store.owner)('&p=store&do=orderList', { storeid: store.id, keyword: order.number })
    // The store finds the order by its number. While the order waits, the two statuses aren't
    // compared, and the test ends before the refund.
    expect(orderlist[0]).toMatchObject({ price, num, ...(!order.waits && { status }) })
    return status
  }
  await same()
  if (order.waits) return
  await as(store.owner)('&p=store&do=storeRefund', { id: order.id })
  expect(await same()).toBe(orderStates.refunded)
  expect(accounts()).toEqual(before)
})

test("an invited member gets a demo store, but can't read the inviter's store balance", async () => {
  const { city } = together()
  // Logs in with a new openid and `head_id` 1001, which makes 1001 the inviter. `callAction` is
  // used directly, because the token comes from this response.
  const { token } = (await callAction(city, '&p=member&do=login', { token: '', openid: 'new', head_id: 1001 })).data
  const { list } = (await callAction(city, '&p=store&do=userStoreList', { token })).data
  const own = list.filter((one: { ismain: string; status: string }) => one.ismain === '店长' && one.status === '2')
  expect(own).toHaveLength(1)
  // A refused request has no `nowmoney`, so the result is undefined, as the loop expects for the
  // inviter's stores.
  const money = async (storeid: number) =>
    (await callAction(city, '&p=store&do=cashPage', { token, storeid })).data.nowmoney
  expect(Number(await money(own[0].storeid))).toBeGreaterThan(100)
  for (const { id } of city.stores.filter(({ owner }) => owner === 1001)) expect(await money(id)).toBeUndefined()
})

test("an unfinished clerk invitation doesn't block the next clerk", async () => {
  const { linxia, friend, other } = together()
  for (const [mid, scans] of [
    [1003, friend],
    [1006, other],
  ] as const) {
    // Polling the QR code returns an empty id before the scan and the scanning member's id
    // afterwards. No step here completes the first invitation, so it is still open when the second
    // round starts.
    const { qrcode } = await linxia('&p=store&do=adminInfo', { storeid: 2 })
    expect(await linxia('&p=store&do=adminAjax', { qrcode })).toEqual({ id: '' })
    await scans('&p=store&do=adminSureAPI', { codes: qrcode })
    expect(await linxia('&p=store&do=adminAjax', { qrcode })).toEqual({ id: mid })
  }
})

test("using a booked code ends its booking, and the order's second code stays unbooked", async () => {
  const { city, as, friend } = together()
  const order = bought(city, city.goods(203), 2)
  const owner = as(city.store(order.store).owner)
  const [first, second] = getCodes(city, order)
  const { dayArray } = await friend('&p=order&do=getAppointNumber', { orderid: order.id })
  const { date: appdate } = dayArray.find(({ week }: { week: string }) => week !== '周一')
  await friend('&p=order&do=addAppoint', { orderid: order.id, num: 1, appdate, appstarttime: '09:00' })
  const booking = async () => (await owner('&p=order&do=appointList', { sid: order.store })).list[0]
  await owner('&p=order&do=examineAppoint', { id: (await booking()).id, examine: 1 })
  await owner('&p=store&do=checkcodeCash', { storeid: order.store, verifcode: first.text })
  expect(await booking()).toMatchObject({ status: '5', hexiaoflag: 0 })
  const { checkcodes } = await friend('&p=pay&do=orderDetail', { orderid: order.id })
  // An array in `toMatchObject` must match in length and order, so this also proves that the order
  // has exactly two codes.
  expect(checkcodes).toMatchObject([{ status: 2 }, { checkcode: second.text, status: 1, appointstatus: 1 }])
})

test('a store and a provider can call a customer whose account has no phone number', async () => {
  const { city, as, friend } = together()
  const buyer = city.member(1003)
  const { mobile } = buyer.addresses[0]
  // Without a number in the account, both lists must fall back to the one in the buyer's first
  // address.
  buyer.mobile = ''
  const order = async (id: number) => {
    const { orderid } = await friend('&p=housekeep&do=creatOrderApi', { id, num: 1, expressid: 1003 })
    return pay(city, city.order(orderid), buyer, 'wechat')
  }
  const { store, number } = await order(18101)
  const { orderlist } = await as(city.store(store).owner)('&p=store&do=orderList', { storeid: store, keyword: number })
  expect(orderlist[0].mobile).toBe(mobile)
  const { worker = 0 } = await order(18112)
  expect((await as(worker)('&p=housekeep&do=artificerOrderList')).list[0].mobile).toBe(mobile)
})

test('buyers no longer see a purchase notice that the merchant has deleted', async () => {
  const { city, as, friend } = together()
  const { id, store } = city.goods(201)
  const owner = as(city.store(store).owner)
  const about = { id, storeid: store, type: 'groupon' }
  const { goods } = await owner('&p=Store&do=createGoods', about)
  const notice = async () => (await friend('&p=goods&do=getGoodsDetail', { id })).describe
  expect(await notice()).toBe(goods.describe)
  // `describe` comes last and overrides the loaded text. The empty string has to be kept as a
  // deletion rather than replaced by a default notice.
  await owner('&p=Store&do=saveGoods', { ...goods, ...about, describe: '' })
  expect(await notice()).toBe('')
})

test('a sale reminder belongs to one member, and a shipping reminder reaches the store', async () => {
  const { city, as, linxia, friend } = together()
  const sale = city.goodsOnSale.find(({ starts }) => starts > city.now())!
  await friend('&p=rush&do=follow', { id: sale.id })
  const reminded = async (who: typeof friend) => (await who('&p=goods&do=getGoodsDetail', { id: sale.id })).is_follow
  expect([await reminded(friend), await reminded(linxia)]).toEqual([1, 0])

  const goods = city.goodsOnSale.find(({ sent, kind }) => sent && kind === 'groupon')!
  const owner = as(city.store(goods.store).owner)
  const order = bought(city, goods)
  // Sets the clock to one minute after the purchase, so the reminder is later than the order
  // itself. The check then expects it first in the store's notices.
  city.now = () => order.placed + minute
  await friend('&p=member&do=remindSend', { orderid: order.id })
  const { list } = await owner('&p=store&do=sysNoticeList', { storeid: goods.store })
  expect(list[0]).toMatchObject({ head: '提醒发货', title: order.subject })
})

test("only the first buyer can pay for a second-hand item or claim a merchant's listing", async () => {
  const { city, friend, other } = together()
  const wanted = {
    '&p=pocket&do=createOrder': { id: 2, payfor: 7 },
    '&p=yellowpage&do=pageClaim': { id: 15003 },
  }
  for (const [action, fields] of Object.entries(wanted)) {
    // Both members place their order before either pays, so two unpaid orders compete for the same
    // item.
    const [first, second] = [
      await friend(action, { ...fields, addressid: 1003 }),
      await other(action, { ...fields, addressid: 1006 }),
    ]
    pay(city, city.order(first.orderid), city.member(1003), 'wechat')
    // The competing order can't be opened for payment any more, and the next line shows that a new
    // one can't be placed either. The pattern covers both kinds of item in the loop.
    expect(await other('&p=pay&do=getOrderInfo', { orderid: second.orderid })).toMatch(/已经卖出|已经有人认领/)
    expect(await other(action, fields)).toMatch(/已经卖出|已经有人认领/)
  }
})

test('buyer and store see the same data for a pending group purchase and a transferred voucher', async () => {
  const { city, as, friend } = together()
  const read = async (order: Order) => {
    const { myorder } = await friend('&p=member&do=orderList', { status: 10, page: 1 })
    const fields = { storeid: order.store, keyword: order.number }
    const { orderlist } = await as(city.store(order.store).owner)('&p=store&do=orderList', fields)
    return { own: myorder.find(({ id }: Order) => id === order.id), there: orderlist[0] }
  }
  const group = await read(bought(city, city.goods(304)))
  expect([group.own.statusName, group.there.statusname]).toEqual(['待成团', '待成团'])

  // Bought by 1006 and handed to 1003. The store must see the recipient's name in its order list
  // and, after redeeming, among its verifications.
  const voucher = bought(city, city.goods(504), 1, city.member(1006))
  transferOrder(city, voucher, 1003)
  const { nickname, mobile } = city.member(1003)
  expect((await read(voucher)).there).toMatchObject({ nickname, mobile })
  const [code] = getCodes(city, voucher)
  redeemCodes(city, voucher, [String(code.id)], city.store(voucher.store).owner, 1)
  const { list } = await as(city.store(voucher.store).owner)('&p=member&do=memberVerifList')
  expect(list[0]).toMatchObject({ nickname })
})

test('a transferred voucher accepts only its new code and its new QR code', async () => {
  const { city, as, friend, other } = together()
  const order = bought(city, city.goods(504))
  const owner = as(city.store(order.store).owner)
  const picture = async (who: typeof friend) => {
    const { url } = await who('&p=tvcoupon&do=detail', { order_id: order.id })
    // The address of the picture carries a second address in `text`, whose query has the id. For
    // `text=page%3Fid%3D7`, `get` decodes `page?id=7`, the split leaves `id=7`, and the result is
    // `7`.
    return new URLSearchParams(new URL(url).searchParams.get('text')!.split('?')[1]).get('id')!
  }
  // Must be read before the transfer, since the store has to refuse the old code later.
  const former = await picture(friend)
  const { checkcodes } = await owner('&p=pay&do=selfUse', { id: former })
  await friend('&p=order&do=transferApi', { type: 1, id: order.id, mobile: city.member(1006).mobile })
  const uses = { '&p=pay&do=selfUse': 'id', '&p=pay&do=useCheckcode': 'ids', '&p=store&do=checkcodeCash': 'verifcode' }
  for (const [action, field] of Object.entries(uses)) {
    expect(await owner(action, { storeid: order.store, [field]: checkcodes[0].id }), action).toContain('没有找到')
  }
  expect(order.state).toBe('toUse')
  await owner('&p=pay&do=useCheckcode', { ids: await picture(other) })
  expect(order.state).toBe('toReview')
})

test('the store is warned before it refunds an order whose refund request was cancelled', async () => {
  const { city, as, friend } = together()
  const order = bought(city, city.goods(203))
  const owner = as(city.store(order.store).owner)
  // Called twice: the first call returns the warning and leaves the order at `toUse`, and the
  // repeated call carries out the refund.
  const refund = () => owner('&p=store&do=storeRefund', { id: order.id })
  const [{ text }] = getCodes(city, order)
  await friend('&p=pay&do=afterSaleApply', { id: order.id, checkcodes: text, reason: '不想要了', detail: '' })
  const { list } = await friend('&p=pay&do=saleAfterList', { status: 0 })
  await friend('&p=pay&do=revokeSaleAfter', { id: list[0].id })
  expect(await refund()).toContain('撤销了退款申请')
  expect(order.state).toBe('toUse')
  await refund()
  expect(order.state).toBe('refunded')
})

test('the id of a deleted record is never reused', async () => {
  const { linxia } = together()
  const comment = async () => (await linxia('&p=pocket&do=comment', { id: 1, text: '还在吗？' })).cid
  // The parent of the replies below. It survives the loop, which deletes a comment that it has
  // created itself.
  const cid = await comment()
  const records: [create: () => Promise<number>, remove: string, fields?: object][] = [
    [comment, '&p=pocket&do=changeComment', { type: 2 }],
    [
      () => linxia('&p=pocket&do=reply', { id: 1, cid, amid: 1001, text: '在' }),
      '&p=pocket&do=changeReply',
      { type: 2 },
    ],
    [
      async () => {
        await linxia('&p=store&do=addDynamic', { storeid: 2, content: '明天休息' })
        return (await linxia('&p=store&do=dynamicList', { storeid: 2 })).list[0].id
      },
      '&p=store&do=deleteDynamic',
    ],
    [
      async () => {
        const address = { name: '林夏', tel: '13800001001', detailed_address: '荷风路', cityid: 331300 }
        await linxia('&p=member&do=saveAddress', address)
        return (await linxia('&p=member&do=addressList')).at(-1).id
      },
      '&p=member&do=deleteAddress',
    ],
  ]
  for (const [create, remove, fields] of records) {
    // Deletes the newest record and creates another. If a new id were the highest existing one
    // plus 1, then deleting 5 from 1 to 5 would give 5 again, and the check would fail.
    const id = await create()
    await linxia(remove, { id, ...fields })
    expect(await create(), remove).toBeGreaterThan(id)
  }
})

test('selecting another plan for a pinned job replaces the unpaid order', async () => {
  const { city, as } = together()
  const { id, store } = jobs(city).find((job) => job.store && job.state === 'open')!
  const pin = async (days: number) => {
    const fields = { type: 'post', recruit_id: id, top_day: days }
    return city.order((await as(city.store(store).owner)('&p=recruit&do=recruitTop', fields)).orderid)
  }
  // The plans are requested one after the other. `three` is the stored order, so its state, read
  // afterwards, shows the cancellation by the second request.
  const [three, seven] = [await pin(3), await pin(7)]
  expect([three.state, seven.state]).toEqual(['cancelled', 'unpaid'])
})

test('videos earn points once for each post, even if two posts begin with the same text', async () => {
  const { city, friend } = together()
  const [first, second] = getVisiblePosts(city)
  // With the same text in both posts, points recorded by text would give the second post 0. It
  // should get 3 at first and 0 when repeated.
  second.content = first.content
  const points = []
  for (const { id } of [first, second, second])
    points.push((await friend('&p=pocket&do=getVideoCredit', { id, minute: 3 })).credit)
  expect(points).toEqual([3, 3, 0])
})

test("a dealer's list of earnings links to each withdrawal", async () => {
  const { city, linxia } = together()
  // The clock advances while the request runs.
  let time = city.now()
  // Each reading is 1 ms later than the last, so records of the same withdrawal can have different
  // times. The link must not depend on equal times.
  city.now = () => time++
  const { id } = await linxia('&p=distribution&do=cashWithdrawalApply', { sapplymoney: 5, payment_type: 2 })
  const { detail_list } = await linxia('&p=distribution&do=detailedCommission')
  expect(detail_list[0]).toMatchObject({ is_cash_withdrawal: 1, disorderid: id })
})

test("the QR code contains the whole WeChat name of the dealer's adviser", async () => {
  const { as, linxia } = together()
  // If they weren't encoded, `&` would end the parameter and `#` would start the fragment, and
  // `text` would be read as `liang`.
  const name = 'liang&shen#1'
  await as(1014)('&p=distribution&do=setContactInformation', { wechat_number: name })
  const { head_info } = await linxia('&p=distribution&do=getContactInformation')
  expect(new URL(head_info.wechat_qrcode, 'http://city').searchParams.get('text')).toBe(name)
})

test('a customer can book again after a missed appointment', async () => {
  const { city, friend } = together()
  const order = bought(city, city.goods(203))
  const book = async () => {
    const { dayArray } = await friend('&p=order&do=getAppointNumber', { orderid: order.id })
    // Books the last day offered that isn't a Monday. It must be less than 8 days away, or it
    // wouldn't be in the past after the clock moves.
    const { date: appdate } = dayArray.findLast(({ week }: { week: string }) => week !== '周一')
    return friend('&p=order&do=addAppoint', { orderid: order.id, num: 1, appdate, appstarttime: '09:00' })
  }
  expect(await book()).toEqual({ status: 1 })
  expect(await book()).toContain('超过可预约数量')
  // Calculated before `city.now` is replaced. Inside the new function, `city.now()` would call
  // itself endlessly.
  const later = city.now() + 8 * day * 1000
  city.now = () => later
  expect(await book()).toEqual({ status: 1 })
})

test.each([
  ['&p=dating&do=homeList', 1004],
  ['&p=recruit&do=resumeList', 1004],
  ['&p=citycard&do=homeList', 1003],
  ['&p=vehicle&do=homeList&type=2&transport_type=0', 1005],
])('a member who has deleted their account no longer appears in the list: %s', async (action, mid) => {
  const { city, as, linxia } = together()
  const seen = async () => {
    const pages = []
    for (let page = 1; page < 6; page++) pages.push(await linxia(action, { page }))
    return JSON.stringify(pages)
  }
  // Saved first, because the record may lose it on deletion. The next check proves that the member
  // was listed before.
  const { nickname } = city.member(mid)
  expect(await seen()).toContain(nickname)
  await as(mid)('&p=member&do=cancellation')
  expect(await seen()).not.toMatch(new RegExp(`${nickname}|已注销`))
})

test('a matchmaker sees refused profiles, all possible matches and the correct commission', async () => {
  const { city, as } = together()
  const liang = as(1014)
  const list = (fields: object) => liang('&p=dating&do=homeList', { page: 1, matchmaker_id: 13201, ...fields })
  const person = people(city).find(({ matchmaker }) => matchmaker === 13201)!
  Object.assign(person, { state: 'refused', reason: '文字里留了号码' })
  expect(JSON.stringify(await list({}))).toContain('（未通过）')
  expect(await liang('&p=dating&do=getMemberInfo', { id: person.id })).toContain('文字里留了号码')

  const others = people(city).filter(
    ({ state, profile }) => state === 'shown' && profile.gneder !== person.profile.gneder,
  )
  // With more than ten candidates, a list cut to ten entries would fail the next check.
  expect(others.length).toBeGreaterThan(10)
  expect(await list({ is_recommend: 1, member_id: person.id })).toHaveLength(others.length)

  const cash = { sapplymoney: 100, payment_type: 1, realname: '别人', alipay: '1' }
  await liang('&p=dating&do=matchmakerWithdrawal', cash)
  // Three minutes after the request for 100, both figures must be equal, so the amount isn't
  // missing from `commission` at that time.
  const later = city.now() + 3 * minute
  city.now = () => later
  const { commission, total_commission } = await liang('&p=dating&do=matchmakerCenter')
  expect([commission, total_commission]).toEqual(['186.00', '186.00'])
})

test('responses depend on the member who sends the request, and on the time', async () => {
  const { city, linxia, friend } = together()
  for (const who of [linxia, friend]) {
    // Both members use the same code. It works once for each, so its use must be recorded by
    // member.
    const draw = () => who('&p=draw&do=draw', { id: 2, code: '20260606' })
    expect(await draw()).toMatchObject({ serial_number: expect.any(Number) })
    expect(await draw()).toContain('已经用过')
  }

  const { token } = await linxia('&p=member&do=login', { openid: 'o-new' })
  // The passed token replaces that of 1001, because `as` spreads the fields last. The new member
  // asks here, and 1001 in the next line.
  expect(await linxia('&p=store&do=storeSettled', { token })).toMatchObject({ havestore: 0 })
  expect(await linxia('&p=store&do=storeSettled')).toMatchObject({ havestore: 1 })

  const home = { house_id: 20201 }
  expect(await friend('&p=house&do=houseInfo', home)).toHaveProperty('house')
  expect(await friend('&p=house&do=houseInfo', { ...home, editflag: 1 })).toContain('不是您发布的')

  // Checks at night and at noon, because the first goods in the section must come from a store
  // that is open at the current time.
  for (const clock of ['03:00', '12:00']) {
    city.now = () => toTimestamp(formatDate(city.founded), clock)
    const { data } = goodsSection({ city, fields: {}, serverUrl: '' }, 'citydelivery_goods', 'citydelivery')
    const [{ storename }] = Object.values(data)
    expect(isOpen(city.stores.find(({ name }) => name === storename)!, city.now()), clock).toBe(true)
  }
})
