/*
 * Plays the home-service flows through the app as a customer or provider would: ordering, signing
 * up as a provider, posting demands, refunding and reviewing. `openApp` opens a page, and its
 * optional callback prepares the demo city first. The tests then tap, type and let time pass. They
 * check the visible text, the requests that were sent and the state of the city. The steps of a
 * test build on each other, so their order matters.
 */
import { expect, test } from 'vitest'
import { approveAttestation } from '../../../demo/account/attestation.ts'
import { demands } from '../../../demo/homemaking/demands.ts'
import { findProviderEntry } from '../../../demo/homemaking/providerEntries.ts'
import { services } from '../../../demo/homemaking/services.ts'
import { openApp } from '../../../test/app'
import { mergeReplies } from './reviews'

const folder = 'pages/subPages2/homemaking'
const position = { lat: 30.2741, lng: 120.1551 }
type App = Awaited<ReturnType<typeof openApp>>
/**
 * Taps one after the other and waits for each, because a name may only appear after the tap before
 * it.
 */
const taps = async (app: App, ...names: string[]) => {
  for (const name of names) await app.tap(name)
}

test('a customer orders a home service, pays for it and reviews it', async () => {
  const app = await openApp(`${folder}/homemaSearch/homemaSearch`)
  await app.search('搜索我的服务', '漏水')
  await app.tap('水龙头、马桶漏水')
  await app.see('已售2')
  // Read before the order, as the starting point for the comparison after the payment.
  const { balance } = app.city.store(5)
  // The quantity goes from 1 to 2, back to 1 and to 2 again, hence `num: '2'` below.
  await taps(app, '下单', '增加', '减少', '增加')
  await app.tap('荷风路 18 号 3 幢 602 室')
  await app.goBack()
  await taps(app, '确认', '确认支付', '支付')
  expect(app.sent('&p=housekeep&do=creatOrderApi')).toMatchObject([{ id: '18104', num: '2' }])
  expect(app.city.store(5).balance).toBeCloseTo(balance + 120)

  await app.visit(`${folder}/myorderForm/myorderForm?type=1`)
  await app.see('待服务')
  // Gives the order time to move on from 待服务; the review button needs status 2.
  await app.pass(125_000)
  await app.leaveAndReturn()
  await app.tap('评价', '水龙头')
  await app.tap('5星')
  await app.type('请输入评论', '周日晚上也来。')
  await app.tap('发表')
  await app.pass(2000)
  await app.tap('再来一单', '水龙头')
  await app.see('周日晚上也来。')
  // The 2 sold at the start plus the quantity of 2 ordered here.
  await app.see('已售4')
})

test('a new service provider pays the entry fee only once, even after a rejection', async () => {
  const app = await openApp(`${folder}/homeUser/homeUser`, (city) => approveAttestation(city, 1001), { position })
  expect(app.text()).not.toContain('发布服务')
  await app.tap('我的入驻')
  await taps(app, '定位', '明月小厨', '确定')
  await taps(app, '点击选择所属服务', '居家', '整理收纳', '确定', '湖滨区')
  // Leaves the half-filled form and comes back, so the choices made so far must survive for the
  // submission to succeed.
  await app.leaveAndReturn()
  await taps(app, '先试一个月（免费）', '一年（98元）', '确认', '立即入驻', '确认支付', '支付')
  // A function, because the orders have to be read again after the second submission.
  const paid = () => app.city.orders.filter(({ subject }) => subject.startsWith('服务入驻'))
  expect(paid()).toMatchObject([{ state: 'done', price: 98 }])
  // The application is rejected within this time; the same wait after the second submission ends
  // with an active entry.
  await app.pass(61_000)

  await app.visit(`${folder}/homeUser/homeUser`)
  await app.see('驳回原因:请上传一张看得清脸的头像。')
  await app.tap('我的入驻')
  await app.choose('上传图片', '我.png')
  await app.tap('上传图片', '入驻头像')
  await app.tap('立即入驻')
  await app.pass(61_000)
  // Still the one order from the first submission: applying again with a new picture costs
  // nothing.
  expect(paid()).toHaveLength(1)
  expect(findProviderEntry(app.city, 1001)).toMatchObject({ state: 'active', cates: [61], region: [331302] })

  await app.visit(`${folder}/homeUser/homeUser?`)
  await app.tap('发布服务')
  // The first tap opens the editor, the second submits the empty form and brings up the message
  // about the missing title.
  await app.tap('发布服务')
  await app.see('服务标题不能为空')
  await app.type('服务标题', '理一理衣柜')
  await taps(app, '点击选择所属服务', '居家', '整理收纳', '确定', '面议', '实价', '确认')
  await app.type('支付金额', '60')
  await app.type('计费单位', '小时')
  await app.tap('发布服务')
  await app.see('审核中')
  expect(services(app.city).at(-1)).toMatchObject({ title: '理一理衣柜', price: 60, unit: '小时', pricetype: 2 })
  const { balance } = app.city.member(1001)
  // The test places no order itself; after this wait the provider's list contains one for the new
  // service.
  await app.pass(125_000)

  await app.visit(`${folder}/myorderForm/myorderForm?type=2`)
  await app.see('理一理衣柜')
  await taps(app, '完成', '确定')
  await app.see('待评价')
  await app.pass(61_000)
  // One order at the price of 60 entered above, credited once the provider has finished it and
  // time has passed.
  expect(app.city.member(1001).balance).toBeCloseTo(balance + 60)
  await app.visit(
    `pages/subPages/merchant/merchantComment/merchantComment?type=1&id=${findProviderEntry(app.city, 1001)?.id}`,
  )
  await app.see('准时，干净，下次还找您。')
})

test('a service demand keeps its typed text, and only its owner can manage it', async () => {
  const app = await openApp(`${folder}/myDemand/myDemand`, () => {}, { position })
  await app.tap('发布需求')
  // Typed before the category, the place and the return to the page, each of which could lose it;
  // the stored `detail` is compared further down.
  await app.type('请输入需求说明', '沙发要上四楼')
  await taps(app, '需求类型', '搬家', '居民搬家')
  await taps(app, '定位', '明月小厨', '确定')
  await app.leaveAndReturn()
  await app.tap('发布需求')
  await app.see('上门时间不能为空')
  await taps(app, '请选择上门时间', '确认')
  // One request when the page opened, and one for each of the two returns. The check for missing fields sends none.
  expect(app.sent('&p=housekeep&do=editDemandPage')).toHaveLength(3)
  await app.tap('发布需求')
  await taps(app, '确认支付', '支付')
  // The newest demand comes first here, whereas the newest service is the last one in its list.
  expect(demands(app.city)[0]).toMatchObject({ detail: '沙发要上四楼', cate: 31, state: 'on' })

  await app.visit(`${folder}/customerDemand/customerDemand`)
  await app.see('沙发要上四楼')
  // This page shows the demand without the owner's button, though the same member is looking at
  // it.
  expect(app.text()).not.toContain('管理')
  await app.visit(`${folder}/myDemand/myDemand?`)
  await app.tap('管理', '沙发要上四楼')
  await taps(app, '3元,置顶1天', '确定', '确认支付', '支付')
  await app.goBack()
  await app.tap('下架', '沙发要上四楼')
  await app.tap('确定')
  expect(demands(app.city)[0].state).toBe('closed')
})

test('a service demand whose category was removed needs a new category before it is submitted', async () => {
  const app = await openApp(`${folder}/postDemand/postDemand?id=7`, ({ replies }) => {
    // Category 99 is not among the categories offered below, which only contain 31 within 3.
    const demand = { visitingtime: '1800000000', address: '荷风路 18 号', type: '99' }
    const cate = [{ id: 3, title: '搬家', list: [{ id: 31, title: '居民搬家' }] }]
    replies.set('&p=housekeep&do=editDemandPage', () => Response.json({ errno: 0, data: { cate, demand } }))
  })
  await app.tap('发布需求')
  await app.see('需求类型不能为空')
  // The missing category is noticed in the app, before anything is sent.
  expect(app.sent('&p=housekeep&do=editDemandApi')).toEqual([])
  await taps(app, '需求类型', '居民搬家', '发布需求')
  expect(app.sent('&p=housekeep&do=editDemandApi')).toHaveLength(1)
})

test('a cancelled service order is refunded only once', async () => {
  const app = await openApp(`${folder}/myorderForm/myorderForm?type=1`)
  // Read when the order is already paid, since 退款 is only offered to a buyer at status 1. The
  // refund is expected to leave this balance as it is.
  const before = app.city.member(1001).balance
  await app.tap('退款', '接孩子放学')
  await app.type('问题描述', '孩子病了')
  await app.tap('提交申请')
  await app.pass(2100)
  await app.see('退款申请中')
  const { token } = app.city.member(1001)
  app.switchMember(1003)
  await app.visit(`${folder}/myorderForm/myorderForm?type=2`)
  await taps(app, '退款', '确定')
  await app.see('已退款')
  await app.pass(120_000)
  // The app goes on with the same token, which now belongs to the provider, so no new sign-in is
  // needed.
  expect(app.city.member(1003).token).toBe(token)
  expect(app.city.order(18317)).toMatchObject({ state: 'refunded' })
  // Checked after two minutes, so that a repeated refund would show up as a further record.
  expect(app.city.member(1003).records.filter(({ order }) => order === 18317)).toHaveLength(2)
  expect(app.city.member(1001).balance).toBe(before)
})

test('after a lost response, a service order shows its current status', async () => {
  const app = await openApp(`${folder}/myorderForm/myorderForm?type=1`)
  // Changes the order and then fails, like a server whose answer gets lost after the work is done.
  app.city.replies.set('&p=housekeep&do=finishOrder', () => {
    app.city.order(18317).state = 'toReview'
    return new Response('', { status: 502 })
  })
  await app.tap('确认订单', '接孩子放学')
  await taps(app, '确定')
  // This button requires status 2, so it can only be tapped if the list was loaded again after the
  // failure.
  await app.tap('评价', '接孩子放学')
})

test('only customers with a membership card can contact a service provider', async () => {
  const app = await openApp(`${folder}/homemakingDetails/homemakingDetails?id=18112`, (city) => {
    city.members[0].card = undefined
  })
  for (const name of ['联系TA', '下单', '聊天']) {
    await app.tap(name)
    await app.see('仅限会员才可进行联系')
    await app.tap('取 消')
  }
  expect(app.outside).toEqual([])
  await taps(app, '联系TA', '立即开通')
  // Puts the card in place directly instead of buying it; going back to the service must be enough
  // for the app to notice it.
  app.city.members[0].card = { ends: app.city.now() + 1e9 }
  await app.goBack()
  await app.tap('联系TA')
  expect(app.outside).toHaveLength(1)
})

test('an order uses an existing address after the selected address was deleted', async () => {
  const app = await openApp(
    `${folder}/homemakingDetails/homemakingDetails?id=18104`,
    ({ members: [{ addresses }] }) => {
      // A second address with its own id, which the test makes the default, selects and then
      // deletes.
      addresses.push({ ...addresses[0], id: 777, place: '望湖路 3 号', door: '二楼', standard: false })
    },
  )
  await taps(app, '下单', '荷风路 18 号 3 幢 602 室')
  await app.tap('设为默认', '望湖路 3 号 二楼')
  await app.tap('望湖路 3 号 二楼')
  await app.tap('删除', '望湖路 3 号 二楼')
  await app.tap('确定')
  await app.goBack()
  await taps(app, '荷风路 18 号 3 幢 602 室')
  await app.goBack()
  app.loseResponse('creatOrderApi')
  await taps(app, '确认', '确定')
  // The array has one element, so this also proves that the order was not sent again after its
  // response was lost.
  expect(app.sent('&p=housekeep&do=creatOrderApi')).toMatchObject([{ expressid: '1001' }])
  await taps(app, '关闭')

  // Reads the number beside the last like icon from the page each time it is called.
  const likes = () =>
    Number([...app.frame.contentDocument!.querySelectorAll('[alt=点赞]')].at(-1)!.parentElement!.innerText)
  const before = likes()
  app.loseResponse('clickPraise')
  // With the details failing as well, the app can't find out the real count until the replies are
  // cleared.
  app.city.replies.set('&p=housekeep&do=serviceDetail', () => new Response('', { status: 504 }))
  await app.tapLast('点赞')
  // The app sends the request two more times, with pauses.
  for (const ms of [500, 1500]) await app.pass(ms)
  app.city.replies.clear()
  await app.pass(5000)
  // Exactly one more: the repeated requests must neither undo the like nor count it twice.
  expect(likes()).toBe(before + 1)
})

test('a service order ignores the address text and the negative quantity of its link', async () => {
  const query = 'id=18104&deviceshow=true&num=-5&address=望湖路 9 号&expressid=777'
  const app = await openApp(
    `${folder}/homemakingDetails/homemakingDetails?${query}`,
    ({ members: [{ addresses }] }) => {
      addresses.push({ ...addresses[0], id: 777, place: '望湖路 3 号', door: '二楼', standard: false })
    },
  )
  await app.see('望湖路 3 号 二楼')
  expect(app.text()).not.toContain('望湖路 9 号')
  await app.tap('确认')
  // The id from the link is kept, while -5 becomes a quantity of 1.
  expect(app.sent('&p=housekeep&do=creatOrderApi')).toMatchObject([{ expressid: '777', num: '1' }])
})

test('a service order keeps its address after a new sign-in', async () => {
  const app = await openApp(`${folder}/homemakingDetails/homemakingDetails?id=18104`)
  const token = 'a newer one'
  // Replaces the member's token in the city, so the one the app holds is out of date and
  // confirming the order leads to a sign-in.
  app.city.members[0].token = token
  app.city.replies.set('&p=member&do=login', () => Response.json({ errno: 0, data: { token } }))
  await taps(app, '下单', '确认', '微信登陆', '允许')
  await app.see('荷风路 18 号 3 幢 602 室')
  await taps(app, '确认', '确认支付')
})

test('merging the replies to a review adds no duplicates', () => {
  // All three have the same nickname, so only the content tells them apart.
  const [one, two, three] = ['一', '二', '三'].map((content) => ({ nickname: '邻居', content }))
  expect(mergeReplies([one, two], [one, two, three])).toEqual([one, two, three])
  // When the server brings all replies, its order wins over the one shown.
  expect(mergeReplies([one, two], [three, two, one])).toEqual([three, two, one])
  expect(mergeReplies([one, two], [three])).toEqual([one, two, three])
  // Two identical replies in the full list are both kept, since they are separate replies.
  expect(mergeReplies([one], [one, one])).toEqual([one, one])
})

test('a service order is submitted only after the customer has seen the changed price', async () => {
  const app = await openApp(`${folder}/homemakingDetails/homemakingDetails?id=18104`)
  await taps(app, '下单')
  // The price changes while the order form is already open, so the app still shows the old one.
  Object.assign(services(app.city).find(({ id }) => id === 18104)!, { pricetype: 0, price: 0 })
  await taps(app, '确认')
  await app.see('¥0 × 1')
  expect(app.sent('&p=housekeep&do=creatOrderApi')).toEqual([])
  // The first tap accepts the new price, the second submits. At price 0 the order succeeds without
  // a payment step.
  await taps(app, '确定', '确认')
  await app.see('下单成功')
})

test('the description of a service keeps its line breaks', async () => {
  const app = await openApp(`${folder}/homemakingDetails/homemakingDetails?id=18104`, (city) => {
    services(city).find(({ id }) => id === 18104)!.detail = '擦窗 30元\n洗地 50元'
  })
  await app.see('擦窗 30元\n洗地 50元')
})
