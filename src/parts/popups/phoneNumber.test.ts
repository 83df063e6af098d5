/*
 * Opens the app for each test, works through the forms that bind a phone number, and checks both
 * what the user reads and which requests the server got. The server is changed through `app.city`
 * or `app.loseResponse` before the tap whose request should meet the change, so the order of steps
 * matters. The first four tests bind through the SMS form; the last two start at a refusal and
 * take the number from WeChat.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const change = '&p=member&do=changeMobile'
type City = Awaited<ReturnType<typeof openApp>>['city']

/** The member has no phone number yet. Another member has 13900000002. */
function prepare(city: City) {
  city.members[0].mobile = ''
  // The copy gets its own id, token, openid and number; all else is the same as in the first
  // account.
  city.members.push({ ...city.members[0], mid: 1002, token: 't-2', openid: 'o-2', mobile: '13900000002' })
}

test('a phone number is bound with an SMS code, even if the response is lost', async () => {
  const app = await openApp('parts?name=Prompts', prepare)
  await app.tap('短信绑定手机')
  await app.type('手机号:', '1380000123')
  await app.tap('获取验证码')
  await app.see('请输入正确的手机号')
  await app.type('手机号:', '13800001234')
  const send = [...app.window.document.querySelectorAll('button')].find((one) => one.innerText === '获取验证码')!
  // Nothing is awaited between the two clicks, so the second comes while the first request is
  // under way. The list below has one entry: neither the second click nor the ten-digit number
  // sent a request.
  send.click()
  send.click()
  await app.pass(1000)
  await app.see('59s后重试')
  expect(app.sent('&do=PIN')).toMatchObject([{ phone: '13800001234', type: '2', code: '' }])
  // With the second that has already passed, this makes the full 60, so the button offers a code
  // again.
  await app.pass(59_000)
  await app.see('获取验证码')

  await app.tap('绑定手机号')
  await app.see('请输入验证码')
  await app.tap('确定')
  await app.type('验证码:', '1234')
  // The server binds the number but its answer is lost. The form then loads the member again and
  // finds the number there, so one request is enough.
  app.loseResponse(change)
  await app.tap('绑定手机号')
  await app.see('绑定成功')
  expect(app.sent(change)).toMatchObject([{ mobile: '13800001234', mergeflag: '', code: '1234' }])
  expect(app.city.members[0].mobile).toBe('13800001234')
})

test('the phone number form loads a new captcha each time it opens, and keeps the typed text', async () => {
  const app = await openApp('parts?name=Prompts', (city) => {
    Object.assign(city.platformInfor, { verifycode: 1, smsver: 1 })
  })
  await app.tap('短信绑定手机')
  await app.type('手机号:', '13800001234')
  await app.tap('关闭')
  await app.tap('短信绑定手机')
  // One captcha for each of the two openings.
  expect(app.sent('&do=GVC')).toHaveLength(2)
  expect(app.text()).not.toContain('获取验证码')
  await app.tap('绑定手机号')
  await app.see('请输入验证码')
  await app.tap('确定')
  await app.type('图形验证码:', '0000')
  await app.tap('绑定手机号')
  await app.see('绑定成功')
  expect(app.sent(change)).toMatchObject([{ mobile: '13800001234', code: '' }])
})

test('accounts are merged only when the number is taken and the member agrees', async () => {
  const app = await openApp('parts?name=Prompts', prepare)
  await app.tap('短信绑定手机')
  await app.type('手机号:', '13900000002')
  await app.type('验证码:', '9999')
  await app.tap('绑定手机号')
  await app.see('验证码错误')
  await app.tap('确定')
  await app.type('验证码:', '0002')
  await app.tap('绑定手机号')
  await app.see('是否合并')
  await app.tap('取消')
  // One request had the code 9999, the other 0002. Cancelling the merge adds none.
  expect(app.sent(change)).toHaveLength(2)
  await app.tap('绑定手机号')
  // Set after the tap, because the request before it still has to lead to the question about
  // merging.
  app.city.replies.set(change, () => Response.json({ errno: 0, data: { token: 't-2' } }))
  await app.tap('确定')
  await app.see('绑定成功')
  expect(app.sent(change).at(-1)).toMatchObject({ mobile: '13900000002', mergeflag: '1', code: '0002' })
  expect(app.readStorage('tavrel_user_token')).toBe('t-2')
})

test('a lost response after merging two accounts still shows the phone number as bound', async () => {
  const app = await openApp('parts?name=Prompts', prepare)
  await app.tap('短信绑定手机')
  await app.type('手机号:', '13900000002')
  await app.type('验证码:', '0002')
  await app.tap('绑定手机号')
  await app.see('是否合并')
  app.loseResponse(change)
  await app.tap('确定')
  await app.see('绑定成功')
})

test('a refusal because of a missing phone number offers to bind the number from WeChat', async () => {
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', (city) => {
    prepare(city)
    city.replies.set('&do=noticeDetail', () => Response.json({ errno: 1, message: '未绑定手机号' }))
    // The number comes as a number, not as text. It must become text before digits 1 to 3 and 8 to
    // 11 can be cut out for the question: 139 and 0002.
    city.replies.set('&p=member&do=phoneDecrypt', () => Response.json({ errno: 0, data: { phone: 13900000002 } }))
  })
  await app.see('未绑定手机号')
  await app.tap('确定')
  await app.see('请确认授权绑定手机号')
  await app.tap('确定')
  await app.tap('允许')
  await app.see('确定绑定手机139****0002?')
  await app.tap('确定')
  await app.see('是否合并')
  app.city.replies.set(change, () => Response.json({ errno: 0, data: { token: 't-2' } }))
  await app.tap('确定')
  await app.see('修改成功')
  // WeChat binding passes the number alone, so the first request has neither a flag nor a code.
  // The SMS form sends an empty flag instead.
  expect(app.sent(change).map((one) => [one.mobile, one.mergeflag, one.code])).toEqual([
    ['13900000002', undefined, undefined],
    ['13900000002', '1', undefined],
  ])
  expect(app.readStorage('tavrel_user_token')).toBe('t-2')
  expect(app.text()).not.toContain('请确认授权')
})

test('a form that requires a phone number opens as soon as the number is bound', async () => {
  const app = await openApp('pages/subPages2/homemaking/postDemand/postDemand', (city) => {
    city.members[0].mobile = ''
  })
  await app.see('未绑定手机号')
  // The taps accept the offer, the popup, WeChat's own question and the masked number.
  for (const name of ['确定', '确定', '允许', '确定']) await app.tap(name)
  await app.see('需求类型')
})
