/*
 * Plays through the dealer pages in an opened app that talks to a simulated city. The tests tap
 * and type by visible texts, then check the page, the requests that were sent and the city's own
 * data. `switchMember` changes who uses the app, and entries in `replies` stand in for the
 * server's answer to requests whose address contains the key. Purchases by other members are made
 * directly in the city, so that a test can concentrate on what the dealer sees.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../demo/city/city.ts'
import { pay, placeOrder, refund } from '../../../demo/city/orders.ts'
import { findInviter, invitations } from '../../../demo/dealer/dealers.ts'
import { openApp } from '../../../test/app'

const centre = 'pages/subPages/dealer/index/index'
/**
 * Takes the path below the dealer folder, with a query if needed: `own('gener/gener?1')` gives
 * `pages/subPages/dealer/gener/gener?1`.
 */
const own = (name: string) => `pages/subPages/dealer/${name}`

test('a new dealer needs a phone number and a membership card, and keeps the selected upline', async () => {
  const app = await openApp()
  const member = app.switchMember(1013)
  // Both requirements are removed, so the first attempt stops at the phone number and the second,
  // after binding it, at the card.
  member.mobile = ''
  member.card = undefined
  await app.visit('pages/subPages/goods/index?goods_id=14001&goodsType=2')
  await app.tap('立即加入')
  await app.see('当前上级')
  await app.tap('切换')
  await app.type('请输入上级昵称或MID搜索', '阿茉')
  // The upline must be selected and the search closed before applying, because the checks below
  // rely on this selection.
  for (const name of ['搜索', '阿茉', '关闭', '申请推广员', '允许']) await app.tap(name)
  await app.see('请先绑定手机号再申请')
  for (const name of ['确定', '确定', '允许', '确定']) await app.tap(name)
  expect(member.mobile).toBe('13800001013')
  await app.passAllRetries()
  for (const name of ['申请推广员', '允许']) await app.tap(name)
  await app.see('持有一卡通才能申请')
  await app.tap('确定')
  expect(await app.address()).toContain('getMembership?card=nhave')
  // The card is added while the membership page is open, so the next application after going back
  // finds it valid.
  member.card = { ends: app.city.now() + 1e9 }
  await app.goBack()
  // The selected upline has to survive both refusals and the detour to the membership page.
  expect(app.text()).toContain('阿茉')
  for (const name of ['申请推广员', '允许']) await app.tap(name)
  // The button has been tapped several times by now, so the last request is the one to check. Its
  // `choseleadid` is the id of the selected dealer, as text.
  expect(app.sent('&p=distribution&do=disApply').at(-1)).toMatchObject({ choseleadid: '1006' })
  await app.pass(1500)
  await app.see('已申请，请等待审核')
  // Within this minute the application gets accepted: the link that led to the form before now
  // leads to the withdrawable amount.
  await app.pass(60_000)
  await app.goBack()
  await app.tap('立即加入')
  await app.see('可提现金额(元)')
})

test('the dealer application page says when applications are closed', async () => {
  const app = await openApp(own('apply/apply'), ({ replies }) => {
    const closed = { errno: 1, message: '暂未开放申请', data: { url: 'pages/mainPages/index/index' } }
    // A function creates the response for each request, because the body of a `Response` can be
    // read only once.
    replies.set('&p=distribution&do=applyCondition', () => Response.json(closed))
  })
  await app.pass(3000)
  await app.see('暂未开放申请')
})

test('the reason for a rejected dealer application is shown only once', async () => {
  const app = await openApp(own('apply/apply'), ({ replies }) => {
    const rejected = { errno: 0, data: { status: '2', reason: '资料不全' } }
    replies.set('&p=distribution&do=applyCondition', () => Response.json(rejected))
  })
  await app.pass(3000)
  await app.see('申请驳回原因:资料不全')
  await app.tap('确定')
  // The server still answers with the same rejection, so the app itself has to remember that the
  // member has seen the reason.
  await app.leaveAndReturn()
  expect(app.text()).not.toContain('驳回')
})

test("a member who opened a dealer's link gets this dealer as upline", async () => {
  // The stored invitations are emptied first, so that the upline can come only from `head_id` in
  // the app's storage.
  const app = await openApp('', (city) => invitations(city).splice(0), { storage: { head_id: '1006' } })
  app.switchMember(1005).card = { ends: app.city.now() + 1e9 }
  await app.visit(own('apply/apply'))
  await app.see('阿茉')
  for (const name of ['申请推广员', '允许']) await app.tap(name)
  expect(findInviter(app.city, 1005)).toBe(1006)
})

/**
 * Places and pays an order without using the app. The buyer's first address is used, so the member
 * should have one. The result is the order, whose state the test changes later.
 */
const buy = (city: City, mid: number) => {
  const buyer = city.member(mid)
  const order = placeOrder(city, buyer, { items: [{ goods: city.goods(14001) }], address: buyer.addresses[0] })
  return pay(city, order, buyer, 'wechat')
}

test('all dealer pages show the same commission for completed and refunded orders', async () => {
  const app = await openApp(centre)
  // Reads the number in front of the label for total earnings. If the label is missing, the result
  // is NaN, which fails the later comparison.
  const earned = () => Number(app.text().match(/([\d.]+)\s+累计收益\(元\)/)?.[1])
  const before = earned()
  const [used, returned] = [buy(app.city, 1011), buy(app.city, 1013)]
  await app.visit(own('gener/gener?1'))
  await app.tap('未结算')
  expect(app.text()).toContain(used.number)
  expect(app.text()).toContain(returned.number)

  // One order is completed and the other refunded, so only the first may add to the earnings.
  used.state = 'toReview'
  refund(app.city, returned)
  await app.visit(own('gener/gener?2'))
  await app.tap('已退款')
  expect(app.text()).toContain(returned.number)
  await app.visit(`${centre}?2`)
  // Two orders were paid, but the total grows by the commission of one, 2.34. `toBeCloseTo` allows
  // for rounding errors in the sum.
  expect(earned()).toBeCloseTo(before + 2.34)
  await app.visit(own('earnings/earnings'))
  await app.tap('苏晚晴', '推荐下单：橘皮手工皂三块')
  await app.see(used.number)
  // The refunded order must be missing from the buyer's valid orders and appear only after the
  // switch to the refunded ones.
  expect(app.text()).not.toContain(returned.number)
  await app.tap('已退款')
  await app.see(returned.number)
  await app.visit(own('rank/rank'))
  await app.see('位于排行榜第1名')
})

test('a new driver is paid through the QR code and sees the fare', async () => {
  const app = await openApp(centre)
  await app.tap('成为司机')
  await app.type('请输入您的姓名', '林夏')
  await app.type('请输入您的手机号', '12800001001')
  // Phone number and plate are both unacceptable here. The form complains about the phone number
  // first, and about the plate once the number is corrected.
  await app.type('请输入车牌号码', 'q1 23')
  await app.tap('提交')
  await app.see('请输入正确手机号码')
  await app.type('请输入您的手机号', '13800001001')
  await app.tap('提交')
  await app.see('请输入正确车牌号')
  await app.tap('取消')
  // Only the plate is typed again after this, so the form must have kept the name and the phone
  // number.
  await app.leaveAndReturn()
  await app.tap('成为司机')
  await app.type('请输入车牌号码', 'q123')
  await app.tap('提交')
  await app.see('今日收款(0笔)')
  // `toMatchObject` also compares the length of the list, so the two refused attempts must not
  // have sent anything. The province and the letter of the plate come from the form's preset
  // values.
  expect(app.sent('&p=taxipay&do=applyDriver')).toMatchObject([
    { plate1: '京', plate2: 'A', plate_number: 'q123', cid: '1' },
  ])

  await app.pass(1500)
  await app.tap('收款二维码')
  await app.see('公众号')
  await app.settle()
  // Looks up the image anew at each call, because switching the kind of code replaces or removes
  // it.
  const code = () => app.frame.contentDocument?.querySelector<HTMLImageElement>('[role=dialog] img')
  expect(code()).toMatchObject({ alt: '小程序' })
  expect(decodeURIComponent(code()!.src)).toContain('text=pages/subPages/buyOrder/index?masid=1001')
  // `fetch` rejects with a `TypeError` when the connection fails, so this imitates a lost
  // connection.
  app.city.replies.set('&p=taxipay&do=driverQr', () => Promise.reject(new TypeError('lost')))
  await app.tap('公众号')
  await app.passAllRetries()
  // After the failure, no code may remain, or the previous one would appear under the newly
  // selected kind.
  expect(code()).toBeNull()

  // The passenger pays 23.5 on the page from the QR code. Back as the driver, the count rises from
  // 0 to 1 and the fare reads 23.50.
  app.switchMember(1003)
  await app.visit('pages/subPages/buyOrder/index?masid=1001')
  await app.type('消费总金额', '23.5')
  for (const name of ['付款', '确认支付', '支付']) await app.tap(name)
  app.switchMember(1001)
  await app.visit(`${centre}?2`)
  await app.see('今日收款(1笔)')
  expect(app.text()).toContain('23.50')
})

test('the commission figures are hidden if the selected dealer level fails to load', async () => {
  const app = await openApp(own('level/level'))
  await app.see('已结算总佣金20元')
  app.city.replies.set('&p=distribution&do=disLvInfo', () => Promise.reject(new TypeError('lost')))
  await app.tap('金牌推广员')
  // The figures of the previously selected level must not stay under the name of the new one.
  expect(app.text()).not.toContain('一级佣金')
  app.city.replies.clear()
  await app.tap('金牌推广员')
  await app.see('已结算总佣金500元')
})

test("dealer pages use the operator's wording, and promotions need a valid membership card", async () => {
  const app = await openApp(centre, (city) => {
    // Replaces the words for dealer, commission and team, so the default words must disappear from
    // the pages below.
    Object.assign(city.words, { fxstext: '掌柜', yjtext: '红利', xxtext: '伙伴' })
    city.members[0].card = { ends: 0 }
  })
  await app.see('否则无法获取分销商红利')
  await app.tap('取消')
  expect(app.text()).toContain('我的伙伴')
  expect(app.text()).not.toContain('推广商品赚赏金')
  for (const name of [
    'earnings/earnings',
    'client/client',
    'gener/gener',
    'level/level',
    'setshop/setshop',
    'myStoreDetails/myStoreDetails?id=16',
  ]) {
    await app.visit(own(name))
    // The page with the customers has no text about commission, so its filter shows that it has
    // loaded.
    expect(app.text()).toContain(name === 'client/client' ? '全部类型' : '红利')
    expect(app.text()).not.toContain('佣金')
  }
  // With a card that ends in the future, the promotions that were missing above come back.
  app.city.members[0].card = { ends: app.city.now() + 1e9 }
  await app.visit(`${centre}?2`)
  await app.see('推广商品赚赏金')
})

test('a salesman sees his own merchants only', async () => {
  const app = await openApp(own('myStore/myStore'))
  await app.tap('早市果铺')
  await app.see('到期时间')
  await app.visit(own('myStoreDetails/myStoreDetails?id=3'))
  await app.see('这不是您的商户')
  // The refusal must not reveal the merchant's name either.
  expect(app.text()).not.toContain('小满茶事')
})
