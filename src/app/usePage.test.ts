/*
 * Opens pages of the app against a simulated city server and checks what happens when loading or
 * submitting goes wrong. Tests replace single replies in `city.replies`, before the page opens to
 * break its first load, or later to act as a change on the server. A reply is a function that runs
 * for each request, so it can return the current value of a variable that the test changes.
 * `app.sent` accumulates over a whole test, so later counts include the earlier requests.
 */
import { expect, test } from 'vitest'
import type { City } from '../../demo/city/city'
import { openApp } from '../../test/app'

const page = 'pages/mainPages/noticeDetail/noticeDetail?id=1'
const action = '&do=noticeDetail'

test('several taps on the retry button send only one request', async () => {
  const app = await openApp(page, (city) => {
    city.replies.set(action, () => {
      throw new TypeError('offline')
    })
  })
  await app.see('网络请求出错，请重试')
  await app.see('没有加载成功，点击重试')
  let answer!: (reply: Response) => void
  // This reply stays pending until `answer` is called, so all five taps fall within one running
  // retry.
  app.city.replies.set(action, () => new Promise<Response>((done) => (answer = done)))
  const retry = [...app.window.document.querySelectorAll('button')].find((one) => one.innerText.includes('重试'))!
  for (let tap = 0; tap < 5; tap++) retry.click()
  await app.pass(100)
  // The failed first load and one retry. The 100 ms passed are too short for the automatic retry,
  // which comes after a second.
  expect(app.sent(action)).toHaveLength(2)
  expect(app.text()).not.toContain('点击重试')
  answer(Response.json({ errno: 0, data: { title: '停水通知' } }))
  await app.see('停水通知')
})

test('a failed page load is retried automatically, but not while the app is in the background', async () => {
  const app = await openApp(page, (city) => {
    city.replies.set(action, () => Promise.reject(new TypeError('offline')))
  })
  const failure = '网络请求出错，请重试'
  await app.see(failure)
  // Ten seconds cover all automatic retries, which end after 1 + 2 + 4 = 7 seconds.
  for (let second = 0; second < 10; second++) await app.pass(1000)
  // The first request, and retries after 1, 2 and 4 seconds.
  expect(app.sent(action)).toHaveLength(4)
  app.window.dispatchEvent(new Event('online'))
  await app.settle()
  // Coming back online triggers one more request at once. It fails too, but without repeating the
  // message, so only the retry button is left.
  expect(app.sent(action)).toHaveLength(5)
  expect([app.text().includes(failure), app.text().includes('点击重试')]).toEqual([false, true])
  await app.tap('没有加载成功，点击重试')
  await app.see(failure)

  const { document } = app.window
  Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
  document.dispatchEvent(new Event('visibilitychange'))
  await app.pass(600_000)
  // The tap made the sixth request. Ten minutes in the background add none.
  expect(app.sent(action)).toHaveLength(6)
  // Without the replacement, the city answers with its own notices again, so returning to the app
  // is enough to load the page.
  app.city.replies.delete(action)
  await app.leaveAndReturn()
  expect(app.text()).toContain(app.city.notices[0].title)
})

test('two minutes offline do not cause a request loop, and the page loads soon afterwards', async () => {
  const asked = ['&p=pay&do=payOver', '&p=member&do=memberInfo']
  const app = await openApp('pages/subPages/paySuccess/paySuccess?tid=1', (city) => {
    for (const action of asked) city.replies.set(action, () => Promise.reject(new TypeError('offline')))
  })
  // 15 steps of 8 seconds make the two minutes.
  for (let step = 0; step < 15; step++) await app.pass(8000)
  for (const action of asked) expect(app.sent(action).length, action).toBeLessThan(45)
  // Only the first request recovers. `memberInfo` keeps failing, and the page must show the
  // payment result all the same.
  app.city.replies.set(asked[0], () => Response.json({ errno: 0, data: { plugin: 'rush' } }))
  await app.pass(8000)
  await app.see('支付成功')
})

test('if the sign-in has expired, a page shows a sign-in button instead of redirecting', async () => {
  const app = await openApp(page, (city) => {
    city.replies.set(action, () => Response.json({ errno: 2 }))
  })
  await app.tap('登录后查看')
  await app.see('微信登陆')
  // The stored page keeps its query, here the `id` from the address.
  expect(app.readStorage('currentPage')).toMatchObject({ options: { id: '1' } })
  await app.goBack()
  await app.see('登录后查看')
})

test('a submit without a valid sign-in opens the sign-in page, and keeps the typed text', async () => {
  const app = await openApp('pages/subPages/feedback/feedback?id=20201&type=2')
  await app.type('请输入反馈标题', '价格不对')
  await app.type('请用500字以内提交您的反馈', '挂牌价低了五万')
  // The page has loaded normally. Only the submit finds out that the sign-in has expired.
  app.city.replies.set('&p=house&do=submitFeedback', () => Response.json({ errno: 2 }))
  await app.tap('提交反馈')
  await app.see('微信登陆')
  await app.goBack()
  expect(app.getFieldValue('请输入反馈标题')).toBe('价格不对')
})

test('a page that redirected after a refusal shows the reason when the user goes back', async () => {
  const checkout = 'pages/subPages/submitOrder/submitOrder?goods_id=201&goods_num=1&plugin=2'
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', (city) => {
    city.notices = [{ id: '1', title: '公告', content: `<a href="${checkout}">老鹅汤</a>`, createtime: '2026-06-12' }]
    city.words.flag074 = 1
    city.replies.set('&p=pay&do=orderSubmit', () => Response.json({ errno: 1, message: '请先绑定手机号' }))
  })
  for (const name of ['老鹅汤', '确定', '返回']) await app.tap(name)
  // The first "返回" leads back to the checkout page. Its order was refused, so it shows the
  // server's reason on the retry button instead of an empty page.
  expect(app.text()).toContain('请先绑定手机号，点击重试')
  await app.tap('返回')
  expect(app.text()).toContain('老鹅汤')
  // The checkout page has really closed: only the notice page is left in the document.
  expect(app.window.document.querySelectorAll('.page')).toHaveLength(1)
})

test('a withdrawal needs a second submit if its terms have changed since the page loaded', async () => {
  const app = await openApp('pages/subPages/dealer/withdraw/withdraw')
  await app.type('请输入提现金额', '50')
  const terms = {
    drawPrice: '148',
    payment_set: { we_chat: 0, alipay: 1 },
    user_info: { alipay: 'old', realname: '林' },
  }
  // Set after the page has loaded, so the reload that follows the tap is the first to bring these
  // terms.
  app.city.replies.set('&p=distribution&do=getCashWithdrawalSet', () => Response.json({ errno: 0, data: terms }))
  await app.tap('提现审核')
  await app.see('有变动，请核对后再提交')
  await app.tap('确定')
  expect(app.sent('&p=distribution&do=cashWithdrawalApply')).toEqual([])
  // The first tap has already put the new terms on the page. This time the reload finds no
  // difference, and the request goes out.
  for (const name of ['提现审核', '确定']) await app.tap(name)
  expect(app.sent('&p=distribution&do=cashWithdrawalApply')).toMatchObject([{ payment_type: '1', alipay: 'old' }])
})

test('changes by two people are merged, and a conflict is shown before the form is sent', async () => {
  let clerk = { name: '江远', mobile: '1', ismain: 2, enabled: 1 }
  const action = '&p=store&do=createAdmin'
  const app = await openApp(
    'pages/subPages/merchant/merchantClerkEdit/merchantClerkEdit?adminid=1',
    ({ replies }) => {
      replies.set('&p=store&do=adminInfo', () => Response.json({ errno: 0, data: { admin: clerk } }))
      // The refusal keeps the form open, so the same form can be submitted again below.
      replies.set(action, () => Response.json({ errno: 1, message: '请稍后' }))
    },
    { storage: { checkStoreid: 2 } },
  )
  await app.type('请填写店员姓名', '江小远')
  // Another person changes a field that the user hasn't touched. The merged request contains the
  // user's name and the other person's number.
  clerk = { ...clerk, mobile: '2' }
  await app.tap('保存')
  expect(app.sent(action)).toMatchObject([{ name: '江小远', mobile: '2' }])
  // Now both have changed the name: from "江远" to "江小远" by the user, and to "江远远" by the other
  // person.
  clerk = { ...clerk, name: '江远远' }
  for (const name of ['确定', '保存']) await app.tap(name)
  await app.see('别人刚刚也改了这里')
  await app.see('姓名：江远远')
  // Showing the conflict also removes it from the form's list, so the next "保存" sends the user's
  // name.
  for (const name of ['确定', '保存', '确定']) await app.tap(name)
  expect(app.sent(action)).toMatchObject([{}, { name: '江小远', mobile: '2' }])
})

const clerkForm = 'pages/subPages/merchant/merchantClerkEdit/merchantClerkEdit?adminid=1'

test('a conflict found while the form reloads is shown when the user submits', async () => {
  let clerk = { name: '江远', mobile: '1', ismain: 2, enabled: 1 }
  const show = ({ replies }: City) =>
    void replies.set('&p=store&do=adminInfo', () => Response.json({ errno: 0, data: { admin: clerk } }))
  const app = await openApp(clerkForm, show, { storage: { checkStoreid: 2 } })
  await app.type('请填写店员姓名', '江小远')
  clerk = { ...clerk, name: '江远远' }
  // The reload on return finds the conflict before any tap. It must stay in the form's list until
  // the submit.
  await app.leaveAndReturn()
  await app.tap('保存')
  await app.see('姓名：江远远')
})

test('a form is submitted only after the newest reload response has arrived', async () => {
  const admin = { name: '江远', mobile: '1', ismain: 2, enabled: 1 }
  const reply = () => Response.json({ errno: 0, data: { admin } })
  const answers: (() => void)[] = []
  const show = ({ replies }: City) => void replies.set('&p=store&do=adminInfo', reply)
  const app = await openApp(clerkForm, show, { storage: { checkStoreid: 2 } })
  await app.type('请填写店员姓名', '江小远')
  admin.mobile = '2'
  // Holds back each response. Its content is built only when it is released, so the two responses
  // differ only in when they arrive.
  const late = () => new Promise<Response>((done) => answers.push(() => done(reply())))
  app.city.replies.set('&p=store&do=adminInfo', late)
  await app.tap('保存')
  await app.leaveAndReturn()
  // Answers the reload started by the tap. Returning to the app has meanwhile started a newer one,
  // so the submit must go on waiting.
  answers[0]()
  await app.settle()
  expect(app.sent('&p=store&do=createAdmin')).toEqual([])
  answers[1]()
  await app.settle()
  expect(app.sent('&p=store&do=createAdmin')).toMatchObject([{ mobile: '2', name: '江小远' }])
})

test("after a lost response, the user's own change is not reported as a conflict", async () => {
  let clerk: object = { name: '江远', mobile: '13800001011', ismain: 2, enabled: 1 }
  const action = '&p=store&do=createAdmin'
  const app = await openApp(
    'pages/subPages/merchant/merchantClerkEdit/merchantClerkEdit?adminid=1',
    ({ replies }) => {
      replies.set('&p=store&do=adminInfo', () => Response.json({ errno: 0, data: { admin: clerk } }))
      // The server saves the change, but the app sees only a failure.
      replies.set(action, () => {
        // The server may return an empty value as null.
        clerk = { ...clerk, mobile: null }
        return new Response('', { status: 504 })
      })
    },
    { storage: { checkStoreid: 2 } },
  )
  await app.type('请填写店员电话', '')
  for (const name of ['保存', '确定', '保存']) await app.tap(name)
  // The form contains "" and the server returns null. If these counted as different, the second
  // "保存" would show a conflict and send nothing.
  expect(app.sent(action)).toHaveLength(2)
})

test('a refused reload blocks a submit only if the form needs the reloaded data', async () => {
  const refuse = () => Response.json({ errno: 1, message: '暂停办理' })
  const app = await openApp('pages/subPages/balance/balance')
  await app.tap('送5元')
  app.city.replies.set('&p=member&do=rechargePage', refuse)
  // The second round shows that a repeated tap doesn't get past the refusal either.
  for (let taps = 0; taps < 2; taps++) {
    for (const name of ['下一步', '确定']) await app.tap(name)
  }
  expect(app.sent('&p=member&do=rechargeOrder')).toEqual([])

  // Refused from the first load on. This form can be sent without that data, so one tap is enough.
  app.city.replies.set('&p=store&do=storeSettled', refuse)
  await app.visit('pages/subPages2/houseproperty/merchantsettlement/merchantsettlement')
  await app.tap('提交信息')
  expect(app.sent('&p=house&do=createStore')).toHaveLength(1)
})
