/*
 * Runs the app against a simulated server and checks what happens to a member's account: phone
 * number, passwords, sign-out, deletion, attestation, deposit and registration. Each test opens
 * its own app with `openApp`, acts through visible labels, and then compares page text, browser
 * storage or recorded requests with what it expects. Where timing matters, a test holds back or
 * loses a response and lets time go by with `pass`.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../demo/city/city'
import { pay } from '../../../demo/city/orders'
import { uploads } from '../../../demo/platform/uploads'
import { cartItems } from '../../../demo/takeout/cart'
import { openApp } from '../../../test/app'

const centre = 'pages/mainPages/userCenter/userCenter'

test('the code for the payment password goes to the newly bound phone number', async () => {
  const app = await openApp(centre)
  for (const name of ['设置', '修改手机号码']) await app.tap(name)
  await app.type('手机号:', '13900005678')
  // The simulated server accepts the last four digits of the phone number as the code, here 5678
  // for 13900005678.
  await app.type('验证码:', '5678')
  await app.tap('绑定手机号')
  await app.tap('修改支付密码')
  await app.tap('发送验证码')
  await app.see('请等待59s')
  // `toMatchObject` also compares the length of an array, so exactly one code was requested, and
  // for the new number.
  expect(app.sent('&do=PIN')).toMatchObject([{ phone: '13900005678', type: '2' }])
  await app.type('请输入支付密码', 'secret')
  await app.type('请输入验证码', '5678')
  await app.tap('提交')
  await app.see('操作成功')
})

test("a sign-out removes the member's data from pages, storage and requests", async () => {
  const app = await openApp(centre)
  const [first] = app.city.members
  for (const name of ['设置', '个人资料']) await app.tap(name)
  await app.type('请输入姓名', '林小夏')
  await app.type('请输入支付宝账号', 'linxia@example.com')
  await app.tap('保存')
  await app.pass(1600)
  await app.tap('退出登录')
  await app.see('去登陆 >')
  expect([app.readStorage('tavrel_user_token'), app.readStorage('userinfo')]).toEqual([null, null])
  await app.pass(1600)
  // Only requests from here on are searched, because the earlier ones rightly carry the first
  // member's data.
  const before = app.requests.length

  for (const name of ['授权登录', '授权登录', '允许']) await app.tap(name)
  await app.see('微信用户')
  for (const name of ['设置', '个人资料']) await app.tap(name)
  await app.see('支付宝账号')
  // What a field contains isn't part of the page's text, so the values are collected separately.
  const inputs = [...app.window.document.querySelectorAll('input')].map((one) => one.value)
  const seen = app.text() + JSON.stringify([inputs, app.requests.slice(before)])
  const traces = [first.nickname, '林小夏', 'linxia@example.com', first.mobile, first.token!]
  // Comparing the found traces with an empty list makes a failure name the values that were left
  // over.
  expect(traces.filter((trace) => seen.includes(trace))).toEqual([])
  // Match the whole number: a token may contain the same digits.
  expect(seen).not.toMatch(new RegExp(`\\b${first.mid}\\b`))
})

test("late responses and waiting requests of one member don't affect the next member", async () => {
  const change = '&p=member&do=changeMobile'
  const app = await openApp('pages/subPages2/businessCenter/foodList/foodList?id=20&storeid=20')
  const [first, other] = app.city.members
  // The answer is held until another member has signed in, so it arrives in a session that it
  // doesn't belong to.
  const cartAnswers = app.holdResponse('do=addShopCart')
  for (let tap = 0; tap < 2; tap++) await app.tap('增加', '当季水果拼盘')
  await app.visit('pages/subPages/homepage/chat/chat?other_party_id=1003&other_party_type=1&type=1&id=')
  const chatAnswer = app.holdResponse('&p=im&do=send')
  for (const text of ['在吗', '钥匙在花盆下面']) {
    await app.type('请输入内容', text)
    await app.tap('发送')
  }
  await app.visit('pages/mainPages/userset/userset')
  await app.tap('修改手机号码')
  await app.type('手机号:', other.mobile)
  await app.type('验证码:', other.mobile.slice(-4))
  await app.tap('绑定手机号')
  await app.see('是否合并')
  // This is held only now, because the first request for the action has already been answered. The
  // request after the confirmation must still be pending when the member signs out.
  const merged = app.holdResponse(change)
  for (const name of ['确定', '关闭', '退出登录']) await app.tap(name)
  await app.pass(1600)
  for (const name of ['授权登录', '授权登录', '允许']) await app.tap(name)
  await app.see('微信用户')
  merged()
  cartAnswers()
  chatAnswer()
  await app.pass(100)
  // Two messages were typed, but the answer to the first was held back. The second had to wait for
  // it, and must be dropped once somebody else is signed in.
  expect(app.sent('&p=im&do=send')).toHaveLength(1)
  // One request led to the question about merging, the other followed the confirmation. The late
  // answer must not cause a third.
  expect(app.sent(change)).toHaveLength(2)
  expect(app.readStorage('tavrel_user_token')).not.toBe(first.token)
  expect(app.readStorage('userinfo')).toMatchObject({ nickname: '微信用户' })
  const news = app.city.members.at(-1)!
  // Neither the late answer nor a tap that was still waiting may put the fruit into the new
  // member's cart.
  expect(cartItems(app.city).filter(({ mid }) => mid === news.mid)).toEqual([])
})

test('a form keeps its text while the member binds a phone number', async () => {
  const app = await openApp('pages/subPages/feedback/feedback?id=20201&type=2', (city) => {
    city.members[0].mobile = ''
    // The reply stays in place for the whole test, so the form is never accepted. What counts is
    // its text after the binding.
    city.replies.set('&p=house&do=submitFeedback', () => Response.json({ errno: 1, message: '请先绑定手机号' }))
  })
  await app.type('请输入反馈标题', '价格不对')
  await app.type('请用500字以内提交您的反馈', '挂牌价低了五万')
  for (const name of ['提交反馈', '确定']) await app.tap(name)
  await app.type('请输入手机号', '13800001234')
  await app.type('请输入验证码', '1234')
  await app.tap('绑 定')
  await app.see('绑定成功')
  await app.pass(1000)
  expect(app.getFieldValue('请输入反馈标题')).toBe('价格不对')
})

test('deleting an account reports success only after the server confirms it', async () => {
  const app = await openApp('pages/mainPages/userset/userset', (city) => {
    // In these replies `errno` 0 means success. A 2 without a message must not be taken for one.
    city.replies.set('&p=member&do=cancellation', () => Response.json({ errno: 2 }))
  })
  for (const name of ['注销', '确定']) await app.tap(name)
  await app.see('微信登陆')
  expect(app.text()).not.toContain('注销成功')
})

test('deleting an account signs the member out even if the response is lost', async () => {
  const app = await openApp('pages/mainPages/userset/userset')
  // The server may have deleted the account although its answer got lost. Keeping the token could
  // leave the app signed in to an account that no longer exists.
  app.loseResponse('&p=member&do=cancellation')
  await app.tap('注销')
  await app.tap('确定')
  await app.see('去登陆 >')
  expect(app.readStorage('tavrel_user_token')).toBeNull()
})

test('the success message for a deleted account appears even after the member leaves the page', async () => {
  const app = await openApp(centre)
  await app.tap('设置')
  const answer = app.holdResponse('&p=member&do=cancellation')
  for (const name of ['注销', '确定']) await app.tap(name)
  // The settings page closes while its request is pending, so the message must not depend on that
  // page being open.
  await app.goBack()
  answer()
  await app.see('注销成功')
  expect(app.readStorage('tavrel_user_token')).toBeNull()
})

test('a rejected identity attestation can be corrected and approved', async () => {
  const app = await openApp('pages/subPages/attestationCenter/index?rzType=1')
  await app.tap('个人认证')
  await app.tap('提交')
  await app.see('姓名不能为空')
  await app.type('请输入真实姓名', '林夏')
  await app.type('请输入正确的身份证号码', '12345')
  await app.type('请输入联系电话', '13800001001')
  await app.choose('身份证反面', 'back.png')
  await app.tap('提交')
  await app.see('请上传证件正反面')
  // Two files are offered for one side of the card, but `pic` below holds a single front picture.
  await app.choose('身份证正面', 'one.png', 'two.png')
  // Uploads are listed in the order in which they were made, and the back was chosen first. The
  // request must still name the front before the back.
  const [back, front] = uploads(app.city).keys()
  await app.tap('提交')
  await app.see('待审核')
  // `rzType=1` stands for a person, so `sid` is the member's id and not that of a store.
  const sent = { operation: 'set', type: '1', sid: '1001', pic: `${front},${back}` }
  expect(app.sent('&p=attestation&do=infoSet').at(-1)).toMatchObject(sent)

  // The simulated decision takes some time. After 10 s and a return to the page, the number 12345
  // has been rejected. The corrected number goes through the same wait and is approved.
  await app.pass(10_000)
  await app.leaveAndReturn()
  await app.tap('被驳回')
  await app.type('请输入正确的身份证号码', '330102199001011234')
  await app.tap('提交')
  await app.pass(10_000)
  await app.leaveAndReturn()
  await app.see('已审核')
})

test("a store's attestation sends the licence and the extra fields from the server", async () => {
  const action = '&p=attestation&do=infoSet'
  const moreset = [
    { type: 'pic', value: '' },
    { type: 'pics', value: '' },
    { type: 'text', value: 'kept' },
  ]
  // `name` is null, which the form must treat as empty: the first tap on 提交 has to ask for it.
  const data = { name: null, level: '3', agreement: '<p>terms</p>', moreset }
  const form = 'pages/subPages/attestationCenter/enterpriseAttestation/enterpriseAttestation?rzType=2'
  const prepare = (city: City) => void city.replies.set(action, () => Response.json({ errno: 0, data }))
  // `rzType=2` stands for a store, so the id comes from the current store. The 2 stored here must
  // turn up as `sid` in the request.
  const app = await openApp(form, prepare, { storage: { checkStoreid: 2 } })
  await app.tap('提交')
  await app.see('主体名称不能为空')
  await app.type('主体名称', '青澜半亩书店')
  await app.type('执照注册号', '92330000MA2BQ12L3T')
  await app.type('联系电话', '13800001001')
  await app.tap('提交')
  await app.see('请上传营业执照')
  await app.choose('营业执照', 'licence.png')
  await app.tap('提交')
  const sent = app.sent(action).at(-1)!
  const [pic] = uploads(app.city).keys()
  // Extra fields are sent under their position in `moreset`: the third one, at index 2, becomes
  // `m2` and keeps the value it came with.
  expect(sent).toMatchObject({ type: '2', sid: '2', operation: 'set', pic, level: '3', m0: '', m1: '', m2: 'kept' })
  // The terms and the raw list came from the server and must not be sent back to it.
  expect([sent.agreement, sent.moreset]).toEqual([undefined, undefined])
})

test("a paid deposit shows as paid on every page and can't be paid again", async () => {
  const app = await openApp('pages/subPages/attestationCenter/index?rzType=1')
  await app.tap('诚信保证金')
  for (const name of ['¥200', '阅读并同意', '立即缴纳']) await app.tap(name)
  const [order] = app.city.orders.filter((one) => one.plugin === 'attestation')
  // The field is called `storeid`, but for `rzType=1` it carries the member's id.
  expect([order.price, app.sent('&p=attestation&do=bondOrder')]).toMatchObject([200, [{ type: '1', storeid: '1001' }]])
  // The payment happens on the server's side, not through the page. The app can learn of it only
  // by loading its data again.
  pay(app.city, order, app.city.members[0], 'wechat')
  await app.goBack()
  await app.see('已缴费')
  await app.visit('pages/subPages/attestationCenter/bond/bond?rzType=1')
  await app.see('已缴纳')
  // The label alone isn't enough: a button that still worked could start a second payment.
  expect(app.window.document.querySelector<HTMLButtonElement>('main > .button')!.disabled).toBe(true)
})

test('registration checks that both passwords match, with and without an SMS code', async () => {
  const page = 'pages/subPages/register/register'
  // With these switches, the page asks for a picture code and later for an SMS code. The second
  // half of the test keeps the usual settings and reaches the password check without either.
  const app = await openApp(page, (city) => Object.assign(city.registration, { sms_switch: 0, img_switch: 1 }), {
    guest: true,
  })
  await app.tap('注册')
  await app.see('图形验证码不能为空')
  // The picture is a data address whose markup holds each digit between two tags, so ">7<" gives
  // 7. The digits are then joined in their order.
  const code = decodeURIComponent(app.window.document.querySelector<HTMLImageElement>('img[src^=data]')!.src)
  await app.type('请输入图形验证码', [...code.matchAll(/>(\d)</g)].map(([, digit]) => digit).join(''))
  // The hyphens must be dropped and the leading 0 kept: the request below carries 01000000456.
  await app.type('请输入手机号', '010-0000-0456')
  await app.tap('注册')
  await app.see('请阅读用户协议并勾选')
  await app.tap('登录注册表示同意')
  await app.tap('注册')
  await app.type('请输入密码', 'secret')
  await app.tap('下一步')
  await app.see('输入的密码不能为空')
  await app.type('请再次输入密码', 'secret')
  await app.tap('下一步')
  // While a keyboard composes the digits, the field must not change them.
  const field = app.window.document.querySelector<HTMLInputElement>('[aria-label=短信验证码]')!
  for (const text of ['0', '04']) {
    field.value = text
    field.dispatchEvent(new InputEvent('input', { isComposing: true }))
    expect(field.value).toBe(text)
  }
  // The last digit was typed twice. The fifth digit is dropped, because it has no box.
  await app.type('短信验证码', '04566')
  await app.tap('确认')
  await app.see('恭喜您，注册成功！')
  expect(app.sent('&p=member&do=register')).toMatchObject([{ phone: '01000000456', password: 'secret', code: '0456' }])

  const plain = await openApp(page, () => {}, { guest: true })
  await plain.type('请输入手机号', '13900000457')
  for (const name of ['登录注册表示同意', '注册']) await plain.tap(name)
  await plain.type('请输入密码', 'secret')
  await plain.type('请再次输入密码', 'other')
  await plain.tap('提交')
  await plain.see('两次输入的密码不一致')
  // The passwords are compared before anything is sent, so there must be no registration at all.
  expect(plain.sent('&p=member&do=register')).toEqual([])
})

test('a new password can be set only after the correct SMS code', async () => {
  const app = await openApp('pages/mainPages/userset/userset')
  await app.tap('修改密码')
  await app.type('请输入手机号', '13800001001')
  // The pasted message contains two numbers, 1001 and 4821. The field can't tell which one is the
  // code, so it has to ask for the code alone.
  await app.type('请输入短信验证码', '尾号1001，验证码4821')
  await app.see('请只输入验证码')
  await app.tap('获取验证码')
  expect(app.sent('&do=PIN')).toMatchObject([{ phone: '13800001001' }])
  await app.type('请输入短信验证码', '9999')
  await app.tap('下一步')
  // This closes the dialog about the wrong code. The page must stay at the same step, so that
  // another code can be typed.
  await app.tap('确定')
  await app.type('请输入短信验证码', '1001')
  await app.tap('下一步')
  await app.type('请输入新密码', 'secret')
  await app.type('请再次输入密码', 'secret')
  for (const name of ['确认', '确定']) await app.tap(name)
  await app.see('退出登录')
  expect(app.sent('&p=member&do=resetPassword')).toMatchObject([{ phone: '13800001001', password: 'secret' }])
})
