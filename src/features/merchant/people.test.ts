/*
 * Plays through merchant tasks in the whole app, which runs against the demo data in `city`. Each
 * test opens a page, taps and types by the visible texts, and then checks the screen, the requests
 * from `app.sent` or the demo records. Tests that act for store 2 pass `storage`. A reply put into
 * `city.replies` replaces the demo's answer to a request, and `app.pass` moves time forward by
 * milliseconds, which polling and approval depend on.
 */
import { expect, test } from 'vitest'
import { messages } from '../../../demo/chat/messages.ts'
import type { City } from '../../../demo/city/city.ts'
import { clerks } from '../../../demo/city/staff.ts'
import { getReviews } from '../../../demo/orders/reviews.ts'
import { getStoreProfile } from '../../../demo/stores/profiles.ts'
import { openApp } from '../../../test/app'

/**
 * Fits only paths that repeat the name, so `merchantMsg` becomes
 * `pages/subPages/merchant/merchantMsg/merchantMsg`. Other pages are opened by their full path.
 */
const at = (name: string) => `pages/subPages/merchant/${name}/${name}`
/** Selects store 2, a bookshop that the signed-in member owns. */
const storage = { checkStoreid: 2 }

test('a member who scans the invitation becomes a clerk, and the owner can disable the clerk', async () => {
  const app = await openApp(at('merchantClerkList'), undefined, { storage })
  // The invitation must open again after it was closed.
  for (const name of ['添加店员', '关闭', '添加店员']) await app.tap(name)
  await app.see('用微信扫一扫，成为店员')
  // The invitation is accepted while this time passes. The further 3 seconds leave room for
  // another poll to notice it.
  await app.pass(15_000)
  await app.pass(3000)
  await app.see('店员信息')
  expect(app.sent('&p=store&do=adminInfo').at(-1)).toMatchObject({ storeid: '2', newadminid: '1004' })
  await app.tap('核销员')
  // In `roles`, 核销员 is 2 and 管理员 is 3, so the stored role 3 proves that the later choice was
  // saved.
  await app.tap('管理员')
  await app.tap('保存')
  await app.see('许星野')
  // This must be the demo's own record and not a copy, because the check after the last 停用 reads
  // the new state from the same object.
  const hired = clerks(app.city).at(-1)
  expect(hired).toMatchObject({ store: 2, mid: 1004, role: 3, on: true })
  await app.tap('停用', '许星野')
  await app.see('修改店员状态成功')
  await app.tap('开启', '许星野')
  // The clerk has to end up disabled, as the sign-in below expects the message about a disabled
  // clerk.
  await app.tap('停用', '许星野')
  expect(hired).toMatchObject({ on: false })

  // Sign in as the friend.
  app.city.member(1004).token = 't-friend'
  // The stored value is JSON, hence the quotes inside the string. The new token takes effect with
  // the reload.
  app.window.localStorage.setItem('tavrel_user_token', '"t-friend"')
  await app.reload()
  await app.see('您的店员身份已停用')
})

// `turn` makes the change that the button would make, directly in the demo data. `shown` is the
// text that appears once the page has noticed it.
test.each<[button: string, page: string, turn: (city: City) => unknown, shown: string, action: string]>([
  [
    '休息',
    'merchantUerCenter',
    (city) => Object.assign(city.store(2), { rests: true }),
    '休息中',
    '&p=store&do=temCloseApi',
  ],
  [
    '停用',
    'merchantClerkList',
    (city) => Object.assign(clerks(city).find(({ id }) => id === 23001)!, { on: false }),
    '开启',
    '&p=store&do=changeAdminEnabled',
  ],
  [
    '隐藏评论',
    'merchantComment',
    (city) => Object.assign(getReviews(city, { goods: 306 })[0], { hidden: true }),
    '显示评论',
    '&p=store&do=hideCommnet',
  ],
])('%s sends no request if a colleague has already done the same', async (button, page, turn, shown, action) => {
  const app = await openApp(at(page), undefined, { storage })
  // The page must have loaded before `turn` runs. Otherwise it would show the new state at once,
  // and there would be no outdated button to tap.
  await app.see(button)
  turn(app.city)
  // The comments page needs the review's text to find the right button; the other two pages find
  // it by its name alone.
  await app.tap(button, page === 'merchantComment' ? '折了角' : undefined)
  await app.see(shown)
  expect(app.sent(action)).toEqual([])
})

// Covers both ways to become a clerk: confirming an invitation code, and applying to a store by
// its `sid`.
test.each([
  [`${at('merchantSuccess')}?codes=old`, '&p=store&do=adminSurePage', '确认成为店员'],
  ['pages/subPages/merchant/bindingClerk/bindingClerk?sid=2', '&p=store&do=storeAdminApply', '提交绑定信息'],
])(
  'an expired clerk invitation shows the reason, but no button to accept the invitation: %s',
  async (url, action, button) => {
    const app = await openApp(url, (city) => {
      // Set before the page opens, so that its first request already fails.
      city.replies.set(action, () => Response.json({ errno: 1, message: '邀请已失效' }))
    })
    await app.tap('确定')
    await app.see('邀请已失效，点击重试')
    expect(app.text()).not.toContain(button)
  },
)

test('a link with the ids of a clerk and another member edits only the clerk', async () => {
  const app = await openApp(`${at('merchantClerkEdit')}?adminid=23001&newadminid=1004`, undefined, { storage })
  await app.tap('保存')
  // The array also fixes the number of requests at one. The empty `mid` shows that `newadminid`
  // from the link was dropped in favour of `adminid`.
  expect(app.sent('&p=store&do=createAdmin')).toMatchObject([{ adminid: '23001', mid: '' }])
})

test('polling stops when a clerk invitation expires, and starts again with a new invitation', async () => {
  const app = await openApp(
    at('merchantClerkList'),
    (city) => city.replies.set('&p=store&do=adminAjax', () => Response.json({ errno: 1, message: '二维码已过期' })),
    { storage },
  )
  // Counts anew on each call, so the same function serves before and after each wait.
  const asked = () => app.sent('&p=store&do=adminAjax').length
  await app.tap('添加店员')
  await app.pass(3000)
  await app.see('二维码已过期')
  await app.tap('确定')
  // Long enough for three more polls at 3 seconds each, yet the count must stay at 1.
  await app.pass(9000)
  expect(asked()).toBe(1)
  // A 502 without a body stands for a passing failure, unlike the `errno` reply above, which ends
  // the polling.
  app.city.replies.set('&p=store&do=adminAjax', () => new Response('', { status: 502 }))
  for (const name of ['关闭', '添加店员']) await app.tap(name)
  // Two waits of 3 seconds give two polls, which raise the count from 1 to 3.
  await app.pass(3000)
  await app.pass(3000)
  // Polling continues after a server error.
  expect(asked()).toBe(3)
  await app.tap('关闭')
  await app.pass(9000)
  expect(asked()).toBe(3)
})

test('an application to become a clerk creates a disabled clerk', async () => {
  const app = await openApp(`${at('bindingClerk')}?sid=16`)
  await app.type('请输入真实姓名', '林夏')
  // The phone number is still empty here, so the form must refuse and keep the typed name for the
  // second attempt.
  await app.tap('提交绑定信息')
  await app.see('请输入正确的手机号')
  await app.tap('确定')
  await app.type('请输入手机联系方式', '13800001001')
  await app.tap('提交绑定信息')
  await app.see('操作成功')
  expect(clerks(app.city).at(-1)).toMatchObject({ store: 16, mid: 1001, on: false })
})

test("a merchant replies to a review, and pays the customer from the store's balance", async () => {
  const app = await openApp(at('merchantComment'), undefined, { storage })
  const { city } = app
  await app.tap('中评')
  await app.tap('回复', '折了角')
  await app.see('夏知')
  await app.type('请输入回复内容', '对不起，给您换一本。')
  await app.tap('回复')
  await app.see('商家回复:对不起，给您换一本。')
  expect(getReviews(city, { goods: 306 })[0].reply).toBe('对不起，给您换一本。')
  await app.tap('隐藏评论')
  await app.see('显示评论')
  // A hidden review stays in the store's data; it is not deleted.
  expect(getReviews(city, { goods: 306 })).toHaveLength(1)

  await app.visit(at('merchantMsg'))
  await app.tap('夏知')
  await app.type('请输入内容...', '书也给您留好了。')
  await app.tap('发送')
  // The sender is the store and not the member who is signed in.
  expect(messages(city).at(-1)).toMatchObject({ from: { store: 2 }, to: { member: 1013 } })

  const [store, customer] = [city.store(2), city.member(1013)]
  // The numbers are copied now, while `store` and `customer` stay live objects that show the
  // balances after the payment.
  const before = [store.balance, customer.balance]
  await app.visit(at('merchantChat'))
  await app.tap('更多操作', '夏知')
  await app.tap('余额')
  expect(app.window.document.querySelector('[role=dialog]')?.textContent).toContain('夏知')
  await app.tap('确定')
  await app.see('请输入调整金额')
  await app.type('请输入调整金额', '12.5.0')
  await app.tap('确定')
  await app.see('无法识别“12.5.0”')
  // A full-width comma counts as the decimal point: the request below carries `price=12.5`.
  await app.type('请输入调整金额', '12，5')
  await app.type('请输入备注', '书角&折痕=抱歉')
  // After a lost response the form shows a message and keeps the typed values.
  const remark = encodeURIComponent('书角&折痕=抱歉')
  // The key spells out the whole query, so a wrong price or a badly encoded remark would miss this
  // 502 and the expected message would not appear.
  city.replies.set(`&p=store&do=changeUserCredit&mid=1013&sid=2&type=1&price=12.5&remark=${remark}`, () => {
    return new Response('', { status: 502 })
  })
  await app.tap('确定')
  await app.see('请先到交易明细核对')
  await app.tap('确定')
  // Removes the 502, so that the repeated request reaches the demo's own handling.
  city.replies.clear()
  await app.tap('确定')
  await app.tap('再次提交')
  await app.see('调整成功')
  // The amount moves exactly once, although the form was submitted twice.
  expect([store.balance, customer.balance]).toEqual([before[0] - 12.5, before[1] + 12.5])
  expect(customer.records[0].text).toContain('书角&折痕=抱歉')
  // A store can't deduct more than it has added before.
  await app.tap('更多操作', '夏知')
  await app.tap('余额')
  await app.tap('减少')
  // The store has added 12.5 so far, so 13 is too much by 0.5.
  await app.type('请输入调整金额', '13')
  await app.tap('确定')
  await app.see('只能减少店铺增加过')
})

test('after a lost response, only a repeated payment to the same customer asks for confirmation', async () => {
  const app = await openApp(at('merchantChat'), undefined, { storage })
  async function give(name: string) {
    await app.tap('更多操作', name)
    await app.tap('余额')
    await app.type('请输入调整金额', '5')
    await app.tap('确定')
  }
  app.loseResponse('do=changeUserCredit')
  await give('夏知')
  await app.see('请先到交易明细核对')
  // Closes the message and then the form, so the warning for 夏知 has to outlive the form.
  for (const name of ['确定', '取消']) await app.tap(name)
  await give('苏晚晴')
  await app.see('调整成功')
  // The payment to 苏晚晴 in between must not clear the warning for 夏知.
  await give('夏知')
  await app.see('仍要再次提交吗')
})

test("a store's news item is visible to customers once it is approved", async () => {
  const app = await openApp(at('merchantTips'), undefined, { storage })
  await app.tap('写一条动态，让客人知道店里有什么新鲜事')
  // Five characters repeated 11 times make 55, enough for the list to shorten the text and offer
  // 全文.
  const text = '新书到了。'.repeat(11)
  await app.type('动态内容', text)
  await app.choose('上传图片', 'a.png', 'b.png')
  await app.tap('确认发布')
  await app.visit(at('dynamicList'))
  await app.see('待审核')
  expect(app.sent('&p=store&do=addDynamic')).toMatchObject([{ storeid: '2', content: text }])
  await app.tap('全文')
  await app.see('收起')
  // The item is approved during these two minutes; before that it is shown as 待审核.
  await app.pass(120_000)
  await app.visit('pages/mainPages/store/index?sid=2')
  await app.tap('动态')
  await app.see(text)
})

test("deleting a news item doesn't skip the first news item of the next page", async () => {
  const app = await openApp(
    at('dynamicList'),
    (city) => {
      // Twelve items fill more than one page, and item 11 opens the second. Once item 1 is gone,
      // item 11 moves up to place 10, so simply asking for page 2 would skip it.
      getStoreProfile(city, 2).news = Array.from({ length: 12 }, (_, index) => {
        return { id: index + 1, time: city.now(), content: `第${index + 1}条。`, pictures: [], state: 'sent' }
      })
    },
    { storage },
  )
  await app.tap('删除', '第1条。')
  await app.see('确认删除，数据将无法恢复')
  await app.tap('确定')
  await app.see('删除成功')
  await app.see('第11条。')
  expect(getStoreProfile(app.city, 2).news).toHaveLength(11)
})

test('a clerk can filter the redeemed codes by store and by date', async () => {
  const app = await openApp('pages/subPages/writeRecord/index')
  // Reads the latest request on each call, because every filter change sends a new one.
  const sent = () => app.sent('&p=member&do=memberVerifList').at(-1)
  await app.see('小满茶事')
  expect(sent()).toMatchObject({ page: '1', getlistflag: '1', type: '', storeid: '', time: '' })
  await app.tap('所有店铺')
  await app.tap('小满茶事')
  expect(sent()).toMatchObject({ storeid: '3' })
  await app.tap('筛选')
  await app.tap('确认')
  const now = Math.floor(app.city.now() / 1000)
  // Confirming the untouched date filter sends the current time in whole seconds as both start and
  // end.
  expect(sent()).toMatchObject({ storeid: '3', time: `${now},${now}` })
  await app.see('核销总数0次，共0件商品!')
})
