/*
 * Opens pages, leaves the app and returns, and checks what the reload on return keeps, repeats or
 * leaves alone. The first two tests run once for each listed page: one compares the selected
 * choices before and after, the other counts requests by their action. The last two follow a
 * single page, where a reminder must not pile up and an expired sign-in must not interrupt the
 * user.
 */
import { expect, test } from 'vitest'
import { openApp } from './app'

/** Pages that reload when the user returns. `marked` is selected after the taps, and must stay selected. */
const choices: [address: string, marked: string, ...taps: string[]][] = [
  ['pages/subPages/dealer/contactway/contactway', '我的微信', '我的微信', '修改', '确定'],
  ['pages/subPages2/coursegoods/localindex/localindex?type=3&cate_id=1', '全部', '全部'],
  ['pages/subPages2/houseproperty/residentialdetails/residentialdetails?id=20001', '租房', '租房', '2人收藏'],
  ['pages/mainPages/Settled/Settled?merchatype=1', '购物', '请选择行业分类', '购物'],
]

test.each(choices)('%s keeps "%s" selected when the user returns to the app', async (address, marked, ...taps) => {
  const app = await openApp(address)
  for (const name of taps) await app.tap(name)
  // Queries the document anew on each call, because a reload may replace the elements.
  const marks = () =>
    [...app.frame.contentDocument!.querySelectorAll('[aria-selected=true], [aria-pressed=true]')].map(
      ({ textContent }) => textContent!.trim(),
    )
  // Shows that the taps did select it, so that the check after the return means something.
  expect(marks()).toContain(marked)
  await app.leaveAndReturn()
  expect(marks()).toContain(marked)
})

test.each([
  'pages/mainPages/userCenter/userCenter',
  'pages/subPages/attestationCenter/index?rzType=1',
  'pages/subPages/postDetails/postDetails?id=7',
  'pages/mainPages/store/index?sid=2',
  'pages/subPages2/businessCenter/foodList/foodList?id=1&storeid=1',
  'pages/subPages/orderList/orderDetails/orderDetails?orderid=24014&plugin=rush',
  'pages/subPages2/newBuyOrder/newBuyOrder?sid=2',
  'pages/subPages/orderList/orderList?type=0',
  'pages/subPages2/hitchRide/hitchList/hitchList?flag=issue',
])('%s repeats each request whose response is lost on return to the app', async (address) => {
  const app = await openApp(address)
  const askedOnReturn = async () => {
    // Only requests after this point belong to the return. The two seconds below leave time for a
    // repeat.
    const before = app.requests.length
    await app.leaveAndReturn()
    await app.pass(2000)
    return app.requests.slice(before).map(({ action }) => action)
  }
  const asked = await askedOnReturn()
  // With an empty list, the loop below would pass without checking anything.
  expect(asked).not.toEqual([])
  for (const action of asked) {
    app.loseResponse(action)
    const again = await askedOnReturn()
    // One request is the lost one and the other its repeat: if A and B are asked and A is lost, A
    // must appear twice.
    expect(again.filter((one) => one === action)).toHaveLength(2)
  }
})

test("an open reminder isn't shown again each time the user returns to the app", async () => {
  const app = await openApp('pages/subPages2/newBuyOrder/newBuyOrder?sid=2', (city) => {
    city.replies.set('&p=halfcard&do=getPayOnlineInfo', () => Response.json({ errno: 0, data: { overflag: 1 } }))
  })
  await app.see('会员即将到期')
  for (let looks = 0; looks < 3; looks++) await app.leaveAndReturn()
  // One tap has to be enough after three returns. A second reminder underneath would still show
  // its text.
  await app.tap('我知道了')
  expect(app.text()).not.toContain('会员即将到期')
  // The next return to the app shows the reminder again, but opening the cashier doesn't.
  await app.leaveAndReturn()
  for (const name of ['我知道了', '9', '确认\n支付']) await app.tap(name)
  await app.see('余额支付')
  expect(app.text()).not.toContain('会员即将到期')
})

test('an expired sign-in opens the sign-in page on a tap, not on return to the app', async () => {
  const app = await openApp('pages/subPages/balance/balance')
  await app.tap('送5元')
  // The app still holds the old token, so the city no longer accepts its sign-in.
  app.city.members[0].token = 'a newer one'
  await app.leaveAndReturn()
  expect(app.text()).not.toContain('微信登陆')
  await app.tap('下一步')
  await app.see('微信登陆')
})
