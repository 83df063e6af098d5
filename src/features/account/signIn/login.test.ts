/*
 * Checks where guests and members end up after signing in, cancelling a sign-in or renewing an
 * expired one, and which texts and requests survive. To let a sign-in expire, a test usually gives
 * the member another token in `app.city`, so that the token kept by the app no longer matches. If
 * the stored `wechatOpenid` equals the member's `openid`, the next sign-in leads back to the same
 * member, otherwise to somebody else. Sign-ins in other browser tabs are imitated with `storage`
 * events.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../../demo/city/city.ts'
import { clerkInvitations } from '../../../../demo/merchant/clerks.ts'
import { openApp } from '../../../../test/app'

const clerk = 'pages/subPages/merchant/'

test("a WeChat sign-in stores the member's data and opens the home page", async () => {
  const app = await openApp('', () => {}, { guest: true })
  await app.tap('微信登陆')
  await app.tap('允许')
  await app.see('美食外卖')
  expect(app.sent('&p=member&do=login')).toMatchObject([{ source: '3', source1: '4', head_id: '' }])
  // The sign-in has added a new member at the end of the list, so the last entry is the one to
  // compare with.
  expect(app.readStorage('tavrel_user_token')).toBe(app.city.members.at(-1)!.token)
  expect(app.readStorage('userinfo').mid).toBe(app.city.members.at(-1)!.mid)
})

test.each([
  [
    '转赠2.00元',
    'pages/subPages/balance/collectMoney/collectMoney?transfer_id=30601',
    { 请输入你的姓名: '周伯安', 请输入你的手机号: '13800001002' },
    ['确认'],
  ],
  ['阿茉', 'pages/subPages/friendshelp/friendshelp?id=1&recordid=16301', {}, ['帮TA助力']],
  ['剩余：', 'pages/subPages/group/assemble/assemble?id=301&group_id=16003', {}, ['我要参团', '确定']],
  ['的店员?', `${clerk}merchantSuccess/merchantSuccess?codes=invited&storeid=2`, {}, ['确认成为店员']],
  ['绑定信息', `${clerk}bindingClerk/bindingClerk?sid=16`, {}, []],
  ['请填写店铺信息', 'pages/mainPages/Settled/Settled?sale_id=1002', {}, []],
  ['实卡不存在或已绑定', 'pages/mainPages/realCard/realCard?cardsn=1&salt=2', {}, []],
])('a guest returns to the linked page after the sign-in: %s', async (friends, page, fields, wish) => {
  // Only the case with `codes=invited&storeid=2` needs this invitation. It never ends, so the time
  // that passes in the test doesn't matter.
  const invited = { code: 'invited', store: 2, ends: Number.POSITIVE_INFINITY }
  const app = await openApp(page, (city) => void clerkInvitations(city).push(invited), { guest: true })
  for (const [field, text] of Object.entries(fields)) await app.type(field, text)
  // Cases without a wish reach the sign-in page just by opening the link.
  for (const name of [...wish, '微信登陆', '允许']) await app.tap(name)
  await app.see(friends)
  // The parameters must survive the sign-in too, because they say which transfer, group or
  // invitation the link is about.
  expect(await app.address()).toBe(page)
  // Some of these pages show a dialog after the sign-in, which has to be closed before going back.
  if (app.text().includes('确定')) await app.tap('确定')
  await app.goBack()
  await app.see('美食外卖')
})

test("a sign-in doesn't reopen a shared page after the guest has visited the home page", async () => {
  const noPackets = (city: City) =>
    void city.replies.set('&p=redpack&do=newRedPackInfo', () => Response.json({ errno: 0, data: {} }))
  const app = await openApp('pages/subPages/friendshelp/friendshelp?id=1&recordid=16301', noPackets, { guest: true })
  await app.tap('帮TA助力')
  await app.see('微信登陆')
  // The guest gives up this sign-in. The later one starts from the user centre and must not
  // remember the shared page.
  await app.goBack()
  for (const name of ['回到首页', '我的', '去登陆 >', '微信登陆', '允许']) await app.tap(name)
  await app.see('美食外卖')
  expect(await app.address()).toBe('pages/mainPages/index/index')
})

test('a shared draw opens again after a new sign-in, even if the app reloads', async () => {
  const draw = 'pages/subPages2/drawGame/drawGame?id=1&head_id=1002'
  const app = await openApp(draw)
  app.city.members[0].token = 'a newer one'
  await app.tap('立即抽奖')
  await app.see('微信登陆')
  // A reload clears whatever the app holds in memory, so the page to return to must be kept
  // elsewhere.
  await app.reload()
  for (const name of ['微信登陆', '允许']) await app.tap(name)
  await app.see('参加人数')
  expect(await app.address()).toBe(draw)
})

test.each([
  ['pages/subPages2/drawGame/drawGame?id=1', ['立即抽奖'], '参加人数'],
  ['pages/subPages/orderList/orderList', [], '待付款'],
])('a member returns to the same page after renewing an expired sign-in: %s', async (page, taps, place) => {
  const notice = 'pages/mainPages/noticeDetail/noticeDetail?id=1'
  const prepare = (city: City) => {
    // The notice gives the tested page a predecessor, so that going back at the end shows what the
    // sign-in has left behind.
    city.notices[0].content = `<a href="${page}">去看看</a>`
    city.members[0].openid = 'mine'
  }
  const app = await openApp(notice, prepare, { storage: { wechatOpenid: 'mine' } })
  app.city.members[0].token = 'a newer one'
  for (const name of ['去看看', ...taps]) await app.tap(name)
  // If the member has tapped something on the page, the page opens again after the sign-in, even if the app reloads in
  // between.
  if (taps.length) await app.reload()
  for (const name of ['微信登陆', '允许']) await app.tap(name)
  await app.see(place)
  expect(await app.address()).toBe(page)
  // A single step must lead to the notice: neither the sign-in page nor a second copy of the page
  // may remain in between.
  await app.goBack()
  await app.see('去看看')
})

// The last value of each case is a text on the page where the guest should land. A members' page
// opened by a link has no page below it, so the guest lands on the home page, which shows 美食外卖.
test.each([
  ['all orders, opened from the user centre', 'pages/mainPages/userCenter/userCenter', ['查看全部'], '我的工具'],
  ['the orders, opened from the bottom menu', 'pages/mainPages/userCenter/userCenter', ['订单'], '我的工具'],
  ['the orders, opened by a link', 'pages/subPages/orderList/orderList', [], '美食外卖'],
  ['a form for members, opened by a link', 'pages/subPages2/phoneBook/enterForm/enterForm', [], '美食外卖'],
  ['a tab for members on a dating profile', 'pages/subPages2/blindDate/member/detail?id=13102', ['动态'], '登录后查看'],
  ['a like on an ad', 'pages/subPages/postDetails/postDetails?id=11', ['赞'], '全部评论'],
])('a guest who cancels the sign-in returns to a page open to guests: %s', async (_, page, taps, place) => {
  const app = await openApp(page, () => {}, { guest: true })
  for (const name of taps) await app.tap(name)
  await app.see('微信登陆')
  await app.goBack()
  await app.see(place)
  // Leaves time for delayed or repeated requests, which must neither open the sign-in page again
  // nor report a failed load.
  await app.pass(10_000)
  expect([app.text().includes('微信登陆'), app.text().includes('没有加载成功')]).toEqual([false, false])
})

test.each([
  ['the same member can continue to edit it', 'mine'],
  ['another member gets an empty form', "somebody else's"],
])('if the sign-in expires while a form is open, %s', async (_, wechatOpenid) => {
  const form = 'pages/subPages/feedback/feedback?id=20201&type=2'
  const app = await openApp(form, () => {}, { storage: { wechatOpenid, checkStoreid: 3 } })
  // In the second case, the stored `wechatOpenid` differs from this one, so the sign-in doesn't
  // lead back to this member.
  app.city.members[0].openid = 'mine'
  const title = '价格不对'
  await app.type('请输入反馈标题', title)
  await app.type('请用500字以内提交您的反馈', '挂牌价低了五万')
  app.city.members[0].token = 'a newer one'
  for (const name of ['提交反馈', '微信登陆', '允许']) await app.tap(name)
  if (wechatOpenid === 'mine') {
    await app.tap('提交反馈')
    await app.see('提交成功')
    expect(app.sent('&p=house&do=submitFeedback').at(-1)).toMatchObject({ title })
    // The chosen store belongs to the member as well, so it must survive when the same member
    // signs in again.
    expect(app.readStorage('checkStoreid')).toBe(3)
  } else {
    await app.see('提交反馈')
    expect(app.getFieldValue('请输入反馈标题')).toBe('')
    // The form was opened afresh, with the home page below it.
    expect(await app.addresses()).toEqual(['pages/mainPages/index/index', form])
  }
})

/**
 * Imitates a sign-in in a second browser tab. Browsers send `storage` events only to the other
 * tabs, so a change made in the app's own window needs an event dispatched by hand. `userinfo` is
 * written before the event, so that the app already finds the new member's id when it reacts to
 * the token. Stored values are JSON, which is why the token has quotes of its own.
 */
async function signInElsewhere(app: Awaited<ReturnType<typeof openApp>>, mid: number) {
  app.city.member(mid).token = 'newest'
  app.window.localStorage.setItem('userinfo', JSON.stringify({ mid }))
  const [key, newValue] = ['tavrel_user_token', '"newest"']
  app.window.localStorage.setItem(key, newValue)
  app.window.dispatchEvent(new StorageEvent('storage', { key, newValue }))
  await app.settle()
}

test.each([
  ['a form keeps its text for the same member', 1001],
  ['a form closes for another member', 1004],
])('after another browser tab has signed in, %s', async (_, mid) => {
  const app = await openApp('pages/subPages/feedback/feedback?id=20201&type=2')
  await app.type('请输入反馈标题', '灯不亮')
  await signInElsewhere(app, mid)
  if (mid === 1001) expect(app.getFieldValue('请输入反馈标题')).toBe('灯不亮')
  else {
    await app.see('美食外卖')
    expect(app.text()).not.toContain('反馈')
  }
  expect(app.readStorage('userinfo').mid).toBe(mid)
})

test.each([
  ['is sent for the same member', 1001, 1],
  ["isn't sent for another member", 1004, 0],
])('after another browser tab has signed in, a post that waits for a WeChat dialog %s', async (_, mid, times) => {
  // With this setting, the page opens a WeChat dialog before it sends the post, which leaves a
  // moment for the other sign-in.
  const set = { wxapptip: 1, tempId: 'told' }
  const app = await openApp('pages/subPages/postRelease/postRelease?onetype=1&type=11', (city) => {
    city.replies.set('&p=pocket&do=preparation', () => Response.json({ errno: 0, data: { set } }))
  })
  await app.type('内容描述', '绿罩子台灯')
  await app.tap('确 认 发 布')
  await app.see('浏览器中的微信替身')
  await signInElsewhere(app, mid)
  // For the same member, the post goes out even though the dialog is answered with 拒绝. For another
  // member, nobody answers the dialog, and nothing may be sent.
  if (times) await app.tap('拒绝')
  expect(app.sent('&p=pocket&do=release')).toHaveLength(times)
})

test.each([
  ['pages/mainPages/userCenter/userCenter', 'MID:1001'],
  ['pages/mainPages/Settled/Settled', '恭喜您,入驻成功'],
])("a page shows the member's own data after an expired sign-in is renewed: %s", async (page, theirs) => {
  // The stored token matches no member on the server, so the app starts with a sign-in that has
  // already expired.
  const storage = { wechatOpenid: 'mine', tavrel_user_token: 'an older one', userinfo: { mid: 1001 } }
  const isTheirs = (city: City) => void Object.assign(city.members[0], { openid: 'mine' })
  const app = await openApp(page, isTheirs, { guest: true, storage })
  for (const name of ['微信登陆', '允许']) await app.tap(name)
  await app.see(theirs)
})

test('opening the current page from its bottom menu adds no second copy after a sign-in', async () => {
  const checkin = 'pages/subPages/signdesk/index/index'
  const app = await openApp(checkin, () => {}, { storage: { wechatOpenid: 'mine' } })
  Object.assign(app.city.members[0], { openid: 'mine', token: 'a newer one' })
  // The bottom menu comes last on the page, so its entry is the last element with this label.
  await app.tapLast('签到')
  for (const name of ['微信登陆', '允许']) await app.tap(name)
  await app.see('您已签到共')
  expect(await app.addresses()).toEqual([checkin])
})

test('the sign-in page closes when another browser tab has signed in', async () => {
  const post = 'pages/subPages/postDetails/postDetails?id=11'
  const app = await openApp(post)
  app.city.members[0].token = 'a newer one'
  await app.tap('赞')
  await app.see('微信登陆')
  // Nobody taps anything in this app after that, so the sign-in page has to close on its own.
  await signInElsewhere(app, 1001)
  await app.see('全部评论')
  expect(await app.addresses()).toEqual([post])
})

test('a member whose sign-in has expired can register and then returns to the user centre', async () => {
  const app = await openApp('pages/mainPages/userCenter/userCenter', () => {}, { storage: { wechatOpenid: 'mine' } })
  Object.assign(app.city.members[0], { openid: 'mine', token: 'a newer one' })
  await app.leaveAndReturn()
  await app.pass(1000)
  await app.tap('注册账号')
  await app.type('请输入手机号', '13900000457')
  for (const name of ['登录注册表示同意', '注册']) await app.tap(name)
  for (const field of ['请输入密码', '请再次输入密码']) await app.type(field, 'secret')
  for (const name of ['提交', '去登陆', '微信登陆', '允许']) await app.tap(name)
  // The newly registered number doesn't decide who is signed in: the last step goes through
  // WeChat, and its id belongs to member 1001.
  await app.see('MID:1001')
})

test('a confirmation dialog closes when another browser tab signs in a different member', async () => {
  const app = await openApp('pages/mainPages/userset/userset')
  await app.tap('注销')
  await app.see('注销后会失去所有的用户数据及订单数据，确认注销吗？')
  await signInElsewhere(app, 1004)
  await app.see('美食外卖')
  expect(app.text()).not.toContain('确认注销')
})

test('a sign-out in one browser tab closes the open form and picture in another tab', async () => {
  const app = await openApp('pages/mainPages/userset/userset')
  const other = await openApp('pages/subPages/feedback/feedback?id=20201&type=2')
  await other.choose('上传图片', 'card.png')
  await other.tap('查看图片')
  // Closing the preview hides its element but doesn't remove it. The last check relies on this:
  // for a removed element, the result would be undefined and not false.
  const picture = () => other.window.document.querySelector('.van-image-preview')?.checkVisibility()
  await expect.poll(picture).toBe(true)
  // The token goes first: when the second app learns of the sign-out, its storage must already be
  // without it.
  other.window.localStorage.removeItem('tavrel_user_token')
  app.window.localStorage.setItem = (key, newValue) =>
    void other.window.dispatchEvent(new StorageEvent('storage', { key, newValue }))
  await app.tap('退出登录')
  await other.see('美食外卖')
  expect(other.text()).not.toContain('提交反馈')
  await expect.poll(picture).toBe(false)
})

test('an expired sign-in opens the sign-in page on a tap, not when going back', async () => {
  const app = await openApp('pages/mainPages/userCenter/userCenter')
  for (const name of ['收货地址', '添加新地址']) await app.tap(name)
  app.city.members[0].token = 'a newer one'
  await app.goBack()
  // The old token is no longer valid at this point, but the member has only gone back and hasn't
  // asked for anything.
  expect(app.text()).not.toContain('微信登陆')
  for (const name of ['删除', '确定']) await app.tap(name)
  await app.see('微信登陆')
  await app.goBack()
  // The first step back closed the sign-in page. This one closes the address list and reaches the
  // user centre.
  await app.goBack()
  await app.see('我的订单')
  expect(app.text()).not.toContain('微信登陆')
})

test("a sign-in without the member's data fails, and the open form keeps its text", async () => {
  const form = 'pages/subPages/feedback/feedback?id=20201&type=2'
  const app = await openApp(form, () => {}, { storage: { wechatOpenid: 'mine' } })
  Object.assign(app.city.members[0], { openid: 'mine', token: 'a newer one' })
  await app.type('请输入反馈标题', '灯不亮')
  await app.type('请用500字以内提交您的反馈', '已经三天')
  await app.tap('提交反馈')
  // Only the request for the member's data fails. Without that data, the sign-in must count as
  // failed as a whole.
  app.city.replies.set('&p=member&do=memberInfo', () => new Response('', { status: 502 }))
  for (const name of ['微信登陆', '允许']) await app.tap(name)
  // The error appears only after the automatic retries have run out.
  await app.passAllRetries()
  await app.see('网络请求出错')
  await app.tap('确定')
  // Removes the failing reply, so that the second attempt gets the member's data.
  app.city.replies.clear()
  // Nothing is typed again, so the form is sent with the title and text from before both attempts.
  for (const name of ['微信登陆', '允许', '提交反馈']) await app.tap(name)
  await app.see('提交成功')
})
