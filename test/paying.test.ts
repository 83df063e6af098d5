/*
 * Walks through pages that cost money, points or goods, and checks what is charged, which requests
 * are sent and what the user is told. The setup callback of openApp prepares the demo city, act
 * performs the steps from the tables, and most tests then disturb one request: its response is
 * lost, held back or changed, or the app reloads before it arrives. A disturbance must be in place
 * before the tap that sends the request. The table spends serves two tests, once with a changed
 * form and once with the same form after a reload.
 */
import { expect, test } from 'vitest'
import { getPersonalData } from '../demo/account/personal.ts'
import { drawGames } from '../demo/activities/data.ts'
import { formatDate } from '../demo/city/calendar.ts'
import type { City } from '../demo/city/city.ts'
import { pay, placeOrder } from '../demo/city/orders.ts'
import { handleRequest } from '../demo/handleRequest.ts'
import { getPost } from '../demo/posts/posts.ts'
import { cartItems } from '../demo/takeout/cart.ts'
import { openApp } from './app'

/**
 * A string is a name to tap. A list also contains a text in the same row, and files to select. A record contains the
 * texts to type, by field name.
 */
type Step = string | [name: string, within: string, ...files: string[]] | Record<string, string>
/**
 * Performs the steps strictly in order, because a later tap often needs what an earlier one has
 * opened. The check for a list comes before the record branch: a list is an object too, and its
 * indexes would be typed as field names.
 */
async function act(app: Awaited<ReturnType<typeof openApp>>, ...steps: Step[]) {
  for (const step of steps) {
    if (typeof step === 'string') await app.tap(step)
    else if (Array.isArray(step)) {
      const [name, within, ...files] = step
      // With files, the step selects them instead of tapping. For example, ['上传图片', '',
      // 'lamp.png'] chooses one file, while ['订', '看灯塔的房间'] is a tap in a row.
      await (files.length ? app.choose([name, within], ...files) : app.tap(name, within))
    } else for (const [field, text] of Object.entries(step)) await app.type(field, text)
  }
}
const checkout = 'pages/subPages/submitOrder/submitOrder'

/** Pages where something is paid. The last tap opens the cashier. */
const purchases: [address: string, ...steps: Step[]][] = [
  [`${checkout}?goods_id=302&plugin=3&buystatus=2&goods_num=2`, '可用1张', '满20可用', '提交订单'],
  [`${checkout}?goods_id=102&plugin=1&goods_num=2`, '积分', '可用1张', '关闭', '提交订单'],
  [`${checkout}?goods_id=507&plugin=5&goods_num=1`, '提交订单'],
  [`${checkout}?goods_id=806&plugin=8&goods_num=1`, '提交订单'],
  [`${checkout}?goods_id=901&plugin=11&goods_num=2&specid=2&buystatus=0`, '提交订单'],
  ['pages/subPages2/businessCenter/foodOrder/foodOrder?id=1', '平台配送', '确定', '积分抵扣', '提交订单'],
  [
    'pagesA/hotelhomepage/Hoteldetails/Hoteldetails?hotelid=9',
    ['订', '看灯塔的房间'],
    '增加',
    '积分抵现',
    '请选择时间',
    '确认',
    '提交订单',
  ],
  ['pages/mainPages/memberCard/getMembership/getMembership', '一卡通季卡', { 姓名: '林夏' }, '22.50元开通一卡通'],
  [
    'pages/subPages2/newBuyOrder/buyOrder?sid=2',
    { 输入支付金额: '80' },
    '使用红包',
    '关闭',
    { 输入支付金额: '100' },
    '和店员已确认,立即买单',
  ],
  ['pages/subPages2/newBuyOrder/newBuyOrder?sid=2', '3', '5', '确认\n支付'],
  ['pages/subPages/buyOrder/index?masid=1012', { 消费总金额: '23.5' }, '付款'],
  [
    'pages/subPages2/voucherCenter/voucherCenter',
    '100元',
    '快充',
    '50元',
    { 请输入充值号码: '13800001001' },
    '立即充值',
    '确定',
  ],
  ['pages/subPages/attestationCenter/bond/bond?rzType=1', '¥200', '阅读并同意', '立即缴纳'],
  ['pages/subPages/myPost/myPost', '置顶', '置顶3天(收费8.00元)'],
  ['pages/subPages/postDetails/postDetails?id=2', '我想要', '确定'],
  [
    'pages/subPages2/hirePlatform/recruitmentEnter/recruitmentEnter?sid=2',
    ['更多操作', '书店店员'],
    '置顶',
    '7天/18.00元',
  ],
  ['pages/subPages2/phoneBook/logistics/logistics?id=15001', '查看电话', '确定'],
  ['pages/subPages2/phoneBook/myGoods/myGoods', ['管理', '林夏画室'], '续费', '一年98元', '确认'],
  ['pages/subPages/businesscard/carddetail/renewcarddetail', ['置顶', '设计部'], '小置顶 3天(收费¥3)', '确认'],
  ['pages/subPages2/blindDate/member/open', '季度会员', '立即支付'],
  ['pages/subPages2/blindDate/personal', ['立即开通', '未置顶'], '3天12元'],
  ['pages/subPages2/homemaking/homemakingDetails/homemakingDetails?id=18104', '下单', '增加', '减少', '确认'],
  ['pages/subPages2/homemaking/myDemand/myDemand', ['管理', '整理收纳'], '3元,置顶1天', '确定'],
  ['pages/mainPages/Settled/Settled?page=2', '一年(365天/298.00)', '提交申请'],
  [
    'pages/subPages/postRelease/postRelease?onetype=1&type=11',
    { 内容描述: '绿罩子台灯' },
    ['上传图片', '', 'lamp.png'],
    '自提',
    '确 认 发 布(2.00元)',
  ],
  ['pages/subPages/myPost/myPost', '更多', '刷新', '确定'],
  ['pages/subPages/postDetails/postDetails?id=27001', '付费解锁', '确定'],
  [
    'pages/subPages2/houseproperty/releaserental/releaserental?reltype=1',
    '请选择小区',
    ['选择', '拾光苑'],
    { 请填写详细地址: '望湖路2号', 请输入房源标题: '朝南小屋', 期望租金: '1500' },
    { 房屋户型室: '1', 付款方式押: '1', 付款方式付: '3' },
    ['上传图片', '', ...'123456'],
    ['上传图片', '', 'cover.png'],
    { 期望租金: '1400' },
    '发布信息(5)元',
  ],
  [
    'pages/subPages2/phoneBook/logistics/logistics?id=15003',
    '认领',
    { 请输入认领人姓名: '林夏', 请输入认领人联系方式: '13800001001', 请填写认领说明: '是我家的' },
    '支付认领',
  ],
  [
    'pages/subPages2/blindDate/form/matchmakerApply',
    { 请输入红娘描述: '认识半条街的人' },
    ['上传图片', '红娘头像', 'face.png'],
    ['上传图片', '红娘二维码', 'code.png'],
    '申请',
  ],
]

test.each(purchases)(
  'the price shown on a page is charged to the balance exactly once: %s',
  async (address, ...steps) => {
    const app = await openApp(
      address,
      (city) => {
        // The clock stands at noon of the city's first day, so the time of day is the same
        // whenever the tests run.
        const noon = Date.parse(`${formatDate(city.founded)}T12:00:00+08:00`)
        city.now = () => noon
        // Extend this sale: in a city that starts at night, it would be over by noon.
        city.goods(102).ends = noon + 3600_000
        // The known balance is the basis of the sum at the end. Object.assign also copies
        // undefined, so a card the member had is gone.
        Object.assign(city.members[0], { balance: 5000, card: undefined })
        // Refreshing an ad is free once a day. This ad was refreshed an hour ago, so the next refresh costs money.
        getPost(city, 7).time = noon - 3600_000
        // Keep only the free pictures, so that the payment unlocks only the video.
        getPost(city, 27001).pictures.splice(4)
        // The takeout page in the table has no goods in its address. What is ordered there comes
        // from this cart.
        cartItems(city).push({ id: 1, mid: city.members[0].mid, goods: 1204, option: 0, num: 9 })
      },
      { storage: { checkStoreid: 2 }, position: { lat: 30.2741, lng: 120.1551 } },
    )
    // The last step has to be a plain name, as the cast assumes. It is tapped separately, after
    // the page has been read.
    const last = steps.pop() as string
    await act(app, ...steps)
    // The filled form must survive leaving the app, since the price is read from the page only
    // afterwards.
    await app.leaveAndReturn()
    const typed = [...app.frame.contentDocument!.querySelectorAll('input')].map(({ value }) => value)
    // Typed values aren't part of the page's text, so they are added. The name of the last button
    // is added as well, because it may contain the price, as in 发布信息(5)元.
    const form = [app.text(), ...typed, last].join(' ')
    await app.tap(last)
    await app.tap('余额支付')
    const price = Number(app.text().match(/¥([\d.]+)/)![1])
    // Comparing numbers makes 8.00 and 8 equal. For 置顶3天(收费8.00元), the form yields 3 and 8 among
    // others, and a cashier price of ¥8 is found. The price only has to occur somewhere in the
    // form.
    expect(form.match(/\d+(\.\d\d?)?/g)!.map(Number)).toContain(price)
    await app.leaveAndReturn()
    // The server handles the payment, but the app doesn't learn the result. The app then has to
    // find out without paying again.
    app.loseResponse('do=requestPay')
    for (const name of ['确认支付', '确定', '确定']) await app.tap(name)
    // With a price of 8, the balance must be 4992. A second charge would leave 4984, and no charge
    // 5000. The comparison is approximate because prices have decimals.
    expect(app.city.members[0].balance).toBeCloseTo(5000 - price)
  },
)

test.each<[way: string, balance: number, told: string]>([
  ['余额支付', 5000, '支付成功'],
  ['余额支付', 0, '余额不足'],
  ['余额支付', 5, '这次没有付款，未付的订单在“待付款”里'],
  ['微信支付', 0, '这次没有付款，未付的订单在“待付款”里'],
  ['云闪付', 0, '这次没有付款，未付的订单在“待付款”里'],
  ['支付宝账号支付', 0, '这次没有付款，未付的订单在“待付款”里'],
])(
  'the result of a payment shows after the user has left the cashier: %s, balance %s yuan',
  async (way, balance, told) => {
    // The cashier is opened by a link on this notice, so that going back leads to a page that has
    // nothing to do with payments.
    const notice = 'pages/mainPages/noticeDetail/noticeDetail?id=1'
    const app = await openApp(notice, (city) => {
      const [member] = city.members
      member.balance = balance
      const order = placeOrder(city, member, { items: [{ goods: city.goods(302) }] })
      city.notices[0].content = `<a href="pages/mainPages/payment/payment?orderid=${order.id}&plugin=rush">去支付</a>`
    })
    for (const name of ['去支付', way]) await app.tap(name)
    // The response is held from here on, and arrive releases it.
    const arrive = app.holdResponse('&p=pay&do=requestPay')
    await app.tap('确认支付')
    // Only the payment from the balance has this extra confirmation in the app.
    if (way === '余额支付') await app.tap('确定')
    await app.goBack()
    await app.pass(4000)
    // The result arrives four seconds after the user has left the cashier, so the notice page has
    // to show it.
    arrive()
    await app.see(told)
    expect(app.text()).not.toContain('浏览器中的微信替身')
    // The message appears on top of the notice. The app must not move the user to another page,
    // nor open anything outside.
    expect(await app.address()).toBe(notice)
    expect(app.outside).toEqual([])
    // The balance falls exactly when success is reported. It does for 5000, and stays at 0 or 5 in
    // the other rows.
    expect(app.city.members[0].balance < balance).toBe(told === '支付成功')
  },
)

/**
 * Actions that spend or reserve money or points. `sends` are the taps that send the request, `change` is a later change
 * in the form, `place` is where the app shows the result.
 */
const spends: [action: string, address: string, before: Step[], sends: string[], change: Step, place: string][] = [
  [
    '&p=pay&do=createOrder',
    `${checkout}?goods_id=801&plugin=8&goods_num=1`,
    [],
    ['提交订单'],
    { 请输入留言信息给商家: '放门口' },
    '我的订单',
  ],
  [
    '&p=pay&do=createOrder',
    `${checkout}?goods_id=302&plugin=3&buystatus=2&goods_num=2`,
    ['可用1张', '满20可用'],
    ['提交订单'],
    { 请输入留言信息给商家: '放门口' },
    '“待付款”',
  ],
  [
    '&p=halfcard&do=usePayOnline',
    'pages/subPages2/newBuyOrder/buyOrder?sid=2',
    [{ 输入支付金额: '80' }, '使用红包', '关闭'],
    ['和店员已确认,立即买单'],
    '积分抵扣',
    '“待付款”',
  ],
  [
    '&p=member&do=creditCashing',
    'pages/subPages/balance/cash/cash',
    [{ 请输入金额: '100' }],
    ['提交审核', '确定'],
    { 请输入金额: '90' },
    '余额记录',
  ],
  [
    '&p=member&do=createTransfer',
    'pages/subPages/balance/presentMoney/presentMoney',
    [{ 请输入活动标题: '汤圆', 填写人数: '3', '0.00': '1' }],
    ['创建活动', '确定'],
    { 填写人数: '4' },
    '往期活动',
  ],
  [
    '&p=Member&do=integralApi',
    'pages/subPages2/cleanCustom/cleanCustom',
    [{ 对方手机号码: '13800001002', 转赠数量: '10', 支付密码: '123456' }],
    ['确认转赠', '确定'],
    { 转赠数量: '11' },
    '积分记录',
  ],
]

test.each(spends)(
  'after a lost response, paying with a changed form needs a confirmation: %s, %s',
  async (action, address, before, sends, change, place) => {
    const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', (city) => {
      // The transfer of points asks for this password, and its row in spends types the same one.
      getPersonalData(city, city.members[0]).payPassword = '123456'
      // Coming from a link gives goBack a page to return to. Its text 去看看 is how the end of the
      // test recognizes it.
      city.notices[0].content = `<a href="${address}">去看看</a>`
    })
    await act(app, '去看看', ...before)
    app.loseResponse(action.slice(1))
    await act(app, ...sends)
    await app.see(`没有收到结果，可能已经成功，请先到${place}核对`)
    // After the message is closed, one field changes and the same taps follow. A differing form
    // must not pass as an unrelated new payment.
    await act(app, '确定', change, ...sends)
    await app.see('仍要再次提交吗')
    // The question has to come before the second request, not after it. So far the server has seen
    // only the first.
    expect(app.sent(action)).toHaveLength(1)

    // After the user confirms, the app sends the request again. It shows the result even on another page.
    const arrive = app.holdResponse(action)
    await app.tap('再次提交')
    await app.goBack()
    await app.pass(4000)
    arrive()
    await app.see(`可到${place}查看`)
    expect(app.text()).toContain('去看看')
  },
)

const book = `${checkout}?goods_id=302&plugin=3&buystatus=2&goods_num=2`

// The rows of spends are used without their change, so the second form equals the first here. The
// cast satisfies the tuple type, although more steps follow the two strings.
test.each<[action: string, address: string, ...steps: Step[]]>([
  ...spends.map(([action, address, before, sends]) => [action, address, ...before, ...sends] as [string, string]),
  ['&p=pay&do=requestPay', book, '提交订单', '余额支付', '确认支付', '确定'],
  ['&p=pay&do=requestPay', 'pages/subPages/balance/balance', '送5元', '下一步', '确认支付'],
  [
    '&p=store&do=cashApply',
    'pages/subPages/merchant/merchantCash/merchantCash',
    { 请输入金额: '100' },
    '提交审核',
    '确定',
  ],
  ['&p=draw&do=draw&id=2', 'pages/subPages2/drawGame/drawGame?id=2', '立即抽奖', '积分抽奖'],
])(
  'if the app closes before the response to %s, a second payment needs a confirmation: %s',
  async (action, address, ...steps) => {
    const app = await openApp(
      address,
      (city) => {
        getPersonalData(city, city.members[0]).payPassword = '123456'
        // Without free draws, this game has to be paid for with points.
        drawGames(city)[1].free = 0
      },
      { storage: { checkStoreid: 2 } },
    )
    // The returned function is ignored, so the response stays held. The request has been sent, but
    // the app never gets its answer.
    app.holdResponse(action.slice(1))
    await act(app, ...steps)
    // A reload discards what the app had in memory. The later question must rest on something that
    // was kept elsewhere.
    await app.reload()
    // The address gets one more character but keeps its parameters. One that ends in ?id=2 becomes
    // ?id=2&, and one without a query gets a bare ?.
    await app.visit(`${address}${address.includes('?') ? '&' : '?'}`)
    await act(app, ...steps)
    await app.see('仍要再次提交吗')
    expect(app.sent(action)).toHaveLength(1)
  },
)

test('a new order needs no confirmation if the last result is known or the goods differ', async () => {
  const app = await openApp(book)
  app.loseResponse('do=createOrder')
  // The result of this order stays unknown. The next order is for other goods, so it must go
  // through without a question.
  await act(app, '提交订单', '确定')
  const other = `${checkout}?goods_id=102&plugin=1&goods_num=1`
  // Inside this test, the name pay stands for these taps and hides the imported function.
  const pay = ['提交订单', '余额支付', '确认支付', '确定']
  await app.visit(other)
  app.loseResponse('do=requestPay')
  await act(app, ...pay)
  await app.see('没有收到支付结果')
  await app.tap('确定')
  await app.see('支付成功')
  // These are the same goods again, but the last payment is known to have succeeded. If the app
  // asked for a confirmation, these taps wouldn't lead to the success message.
  await app.visit(`${other}&`)
  await act(app, ...pay)
  await app.see('支付成功')
})

test('the order list shows a payment that completes after the buyer has gone back', async () => {
  const app = await openApp('pages/subPages/orderList/orderList?type=0', (city) => {
    // With a single order in the list, 去付款 is unambiguous, and its absence at the end means that
    // this order was updated.
    city.orders = [placeOrder(city, city.members[0], { items: [{ goods: city.goods(302) }] })]
  })
  // Until the request arrives, this does nothing. The handler below then replaces it with the
  // function that lets the payment continue.
  let pays = () => {}
  app.city.replies.set('&p=pay&do=requestPay', async () => {
    await new Promise<void>((done) => {
      pays = done
    })
    // The order becomes paid only after the release. The list that opens in the meantime therefore
    // still gets an unpaid order from the server.
    pay(app.city, app.city.orders[0], app.city.members[0], 'balance')
    return Response.json({ errno: 0, data: { status: 1 } })
  })
  await act(app, '去付款', '余额支付', '确认支付', '确定')
  await app.goBack()
  await app.see('去付款')
  pays()
  await app.see('支付成功')
  await expect.poll(app.text).not.toContain('去付款')
})

/** Changes all further responses to an action. */
// biome-ignore lint/suspicious/noExplicitAny: the response differs for each action
function changeResponse({ replies }: City, action: string, change: (data: any) => unknown) {
  replies.set(action, async ({ city, serverUrl, fields }) => {
    // The handler removes itself first. Otherwise handleRequest would find it again for the same
    // action and never reach the regular answer.
    replies.delete(action)
    const request = new Request(`${serverUrl}?i=1${action}`, { method: 'POST', body: new URLSearchParams(fields) })
    const reply = await (await handleRequest(city, request))!.json()
    // It is registered again once the regular answer is there, so that later requests get the
    // change too.
    changeResponse(city, action, change)
    // The change edits the data in place, and its return value is ignored. That is why a bare
    // assignment is enough in the tables.
    change(reply.data)
    return Response.json(reply)
  })
}
const order = (query: string) => `${checkout}?goods_num=1&${query}`
const preview = '&p=pay&do=orderSubmit'
const bill = 'pages/subPages2/newBuyOrder'

/**
 * Actions that send money, points or goods. After the steps in `fills`, `change` changes the response to the action
 * `asks`.
 */
test.each<
  // biome-ignore lint/suspicious/noExplicitAny: the response differs for each action
  [sends: string, address: string, fills: Step[], asks: string, change: (data: any) => unknown, ...taps: string[]]
>([
  ['&p=pay&do=createOrder', order('goods_id=801&plugin=8'), [], preview, (data) => (data.credit = 700), '提交订单'],
  [
    '&p=pay&do=createOrder',
    order('goods_id=102&plugin=1'),
    [],
    preview,
    (data) => (data.realname = '外婆'),
    '提交订单',
  ],
  [
    '&p=pay&do=createOrder',
    order('goods_id=24001&plugin=2'),
    [{ 请输入充值手机号: '13800001001' }, '请选择运营商', '确认'],
    preview,
    ({ template }) => template.push({ type: 'input', txt: '户名', value: '林夏' }),
    '提交订单',
    '确定',
  ],
  [
    '&p=pay&do=afterSaleApply',
    'pages/subPages/orderList/afterSale/afterSale?id=77&plugin=rush',
    ['全选', { 问题描述: '大了' }],
    '&p=pay&do=afterSale',
    (data) => (data.allprice = '0.50'),
    '提交申请',
  ],
  [
    '&p=pay&do=useCheckcode',
    'pages/mainPages/orderWrite/orderWrite?id=77',
    ['核销码'],
    '&p=pay&do=selfUse',
    ({ checkcodes }) => (checkcodes[0].status = 2),
    '确认核销',
    '确定',
  ],
  [
    '&p=halfcard&do=usePayOnline',
    `${bill}/buyOrder?sid=2`,
    [{ 输入支付金额: '80' }],
    '&p=halfcard&do=getPayOnlineInfo',
    (data) => (data.discount = 9.5),
    '和店员已确认,立即买单',
  ],
  [
    '&p=halfcard&do=usePrivileged',
    `${bill}/buyOrder?type=2&sid=3&mid=1004`,
    [{ 输入支付金额: '80' }],
    '&p=halfcard&do=useInfo',
    (data) => (data.discount = 9.5),
    '确认核销使用',
  ],
  [
    '&p=member&do=creditCashing',
    'pages/subPages/balance/cash/cash',
    [{ 请输入金额: '100' }],
    '&p=member&do=creditCashPage',
    (data) => Object.assign(data, { wechatstatus: 0, alipay: 'a@b.cn', realname: '林夏' }),
    '提交审核',
    '确定',
  ],
  [
    '&p=Member&do=integralApi',
    'pages/subPages2/cleanCustom/cleanCustom',
    [{ 对方手机号码: '13800001002', 转赠数量: '10', 支付密码: '123456' }],
    '&p=Member&do=integralPage',
    (data) => (data.integralsxf = '50'),
    '确认转赠',
    '确定',
  ],
])('a change on the server is shown to the user before the form is submitted: %s, %s', async (...row) => {
  const [sends, address, fills, asks, change, ...taps] = row
  const app = await openApp(
    address,
    (city) => {
      const noon = Date.parse(`${formatDate(city.founded)}T12:00:00+08:00`)
      city.now = () => noon
      city.goods(102).ends = noon + 3600_000
      const [member] = city.members
      Object.assign(member, { balance: 5000, card: undefined })
      getPersonalData(city, member).payPassword = '123456'
      cartItems(city).push({ id: 1, mid: member.mid, goods: 1204, option: 0, num: 9 })
      // Two rows open order 77, for a refund and for redeeming a code. The balance must be set
      // before this, because the order is paid from it.
      pay(city, placeOrder(city, member, { id: 77, items: [{ goods: city.goods(102), num: 2 }] }), member, 'balance')
    },
    { storage: { checkStoreid: 2 } },
  )
  await act(app, ...fills)
  // The page has already loaded and been filled in with the old data. The first tap makes the app
  // ask again, and only then does the answer differ, for example with a discount of 9.5.
  changeResponse(app.city, asks, change)
  await app.tap(taps[0])
  await app.see('有变动，请核对后再提交')
  expect(app.sent(sends)).toEqual([])
  // The warning stops the whole submission, so all taps are repeated, including the first. The
  // server still sends the changed data, which now matches what the page shows, and exactly one
  // request goes out.
  await act(app, '确定', ...taps)
  expect(app.sent(sends)).toHaveLength(1)
})

test('a purchase without a sign-in shows the sign-in, not a warning about changes', async () => {
  const app = await openApp('pages/mainPages/memberCard/getMembership/getMembership')
  // The page was opened while signed in, and the token disappears only now. The tap on the price
  // is the first to notice.
  app.window.localStorage.removeItem('tavrel_user_token')
  await app.tap('9.90元续费一卡通')
  await app.see('微信登陆')
  expect(app.text()).not.toContain('有变动')
})

test('accepting a notice claims the free goods, even on a slow connection', async () => {
  const asks = '&p=goods&do=getGoodsDetail'
  const app = await openApp('pages/subPages/goods/index?goods_id=508&goodsType=5', (city) =>
    changeResponse(city, asks, (data) => Object.assign(data, { is_describe_tip: 1, describe: '陪同的大人10元一位' })),
  )
  await app.tap('立即领取')
  // Set up between the two taps, this holds the request for the details that follows the consent.
  // The claim has to wait for it rather than get lost.
  const arrive = app.holdResponse(asks)
  await app.tap('同意并领取')
  await app.pass(1000)
  arrive()
  await app.see('领取成功')
})

test.each([
  ['pages/subPages2/businessCenter/foodOrder/foodOrder?id=1', '提交订单'],
  ['pages/subPages/postDetails/postDetails?id=2', '我想要', '确定'],
])('no order is placed if the delivery address was changed on another device: %s', async (address, ...taps) => {
  const app = await openApp(address, (city) => {
    const noon = Date.parse(`${formatDate(city.founded)}T12:00:00+08:00`)
    city.now = () => noon
    cartItems(city).push({ id: 1, mid: city.members[0].mid, goods: 1204, option: 0, num: 9 })
  })
  const before = app.city.orders.length
  // All taps but the last come before the address changes. For the takeout page that is none, and
  // for the post it is 我想要, which opens the form showing the old address.
  await act(app, ...taps.slice(0, -1))
  app.city.members[0].addresses[0].place = '机场路 1 号'
  await act(app, ...taps.slice(-1))
  await app.see('有变动，请核对后再提交')
  expect(app.city.orders).toHaveLength(before)
})

test('the app asks before a second payment if the phone closed the app during WeChat Pay', async () => {
  const paid: object[] = []
  // This promise never settles, like a call to WeChat during which the app is closed. It only
  // records that the call was made.
  const pay = (order: object) => new Promise(() => paid.push(order))
  const app = await openApp(book, undefined, { phone: { 'CapacitorWechat.sendPaymentRequest': pay } })
  await act(app, '提交订单', '微信支付', '确认支付')
  // The reload must come after the handover to WeChat. Otherwise the test would cover a payment
  // that hadn't started.
  await expect.poll(() => paid).toHaveLength(1)
  // Simulate that the web view hasn't saved this record to the disk yet.
  app.window.localStorage.removeItem('unsure')
  await app.reload()
  await app.visit(`${book}&`)
  await act(app, '提交订单', '微信支付', '确认支付')
  await app.see('仍要再次提交吗')
  expect(app.sent('&p=pay&do=requestPay')).toHaveLength(1)
})

test('a second Alipay payment needs a confirmation while the first result is unknown', async () => {
  const pay = ['支付宝账号支付', '确认支付']
  const app = await openApp(book)
  await act(app, '提交订单', ...pay)
  await app.see('请在打开的页面中完成支付')
  await app.reload()
  await app.visit(`${book}&`)
  await act(app, '提交订单', ...pay)
  await app.see('仍要再次提交吗')
  // Declining the question settles nothing, so the next attempt must ask again. No second payment
  // request may have been sent by then.
  await act(app, '取消', '确认支付')
  await app.see('仍要再次提交吗')
  await app.tap('取消')
  expect(app.sent('&p=pay&do=requestPay')).toHaveLength(1)

  // The server reports that the first order is still unpaid.
  await app.visit(`pages/mainPages/payment/payment?orderid=${app.city.orders.at(-2)!.id}`)
  await act(app, ...pay)
  await app.see('请在打开的页面中完成支付')
  await app.goBack()
  await app.see('确认支付')
  // One more & makes this address differ from both earlier ones. The first order is now known to
  // be unpaid, so the new payment starts without a question.
  await app.visit(`${book}&&`)
  await act(app, '提交订单', ...pay)
  await app.see('请在打开的页面中完成支付')
})

test('a new takeout order needs no confirmation if the last order is known to be unpaid', async () => {
  const food = 'pages/subPages2/businessCenter/foodOrder/foodOrder?id=1'
  const order = (city: City) =>
    cartItems(city).push({ id: 1, mid: city.members[0].mid, goods: 1204, option: 0, num: 9 })
  const app = await openApp(food, (city) => {
    const noon = Date.parse(`${formatDate(city.founded)}T12:00:00+08:00`)
    city.now = () => noon
    order(city)
  })
  const pay = ['提交订单', '支付宝账号支付', '确认支付']
  await act(app, ...pay)
  await app.see('请在打开的页面中完成支付')
  await app.goBack()
  // The page shows that the order still awaits payment. From this the app knows the result, and
  // the next order needs no confirmation.
  await app.see('去付款')
  // The second order needs goods in the cart as well.
  order(app.city)
  await app.visit(food)
  await act(app, ...pay)
  await app.see('请在打开的页面中完成支付')
})
