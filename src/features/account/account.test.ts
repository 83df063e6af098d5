import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const centre = 'pages/mainPages/userCenter/userCenter'

test('two people share a phone: after the first has signed out nothing of them is shown, stored or sent', async () => {
  const app = await openApp(centre, (city) => {
    city.members[0].mobile = ''
  })
  const [first] = app.city.members
  await app.see(first.nickname)
  for (const name of ['设置', '修改手机号码']) await app.tap(name)
  await app.type('手机号:', '13900005678')
  await app.type('验证码:', '5678')
  await app.tap('绑定手机号')
  await app.see('绑定成功')

  await app.tap('修改支付密码')
  await app.type('请输入支付密码', 'secret')
  await app.tap('发送验证码')
  expect(app.sent('&do=PIN')).toMatchObject([{ phone: '13900005678', type: '2' }])
  await app.see('请等待59s')
  await app.type('请输入验证码', '5678')
  await app.tap('提交')
  await app.see('操作成功')
  await app.tap('关闭')

  await app.tap('个人资料')
  await app.type('请输入姓名', '林小夏')
  await app.type('请输入支付宝账号', 'linxia@example.com')
  await app.tap('保存')
  await app.pass(1600)
  await app.tap('个人资料')
  await app.see('支付宝账号')
  expect(app.window.document.body.querySelector<HTMLInputElement>('.page:not(.covered) input')!.value).toBe('林小夏')
  await app.goBack()

  await app.tap('退出登录')
  await app.see('去登陆 >')
  await app.pass(1600)
  expect([app.stored('tavrel_user_token'), app.stored('userinfo')]).toEqual([null, null])
  const before = app.requests.length

  for (const name of ['去登陆 >', '微信登陆', '允许']) await app.tap(name)
  await app.visit(centre)
  await app.see('微信用户')
  for (const name of ['设置', '个人资料']) await app.tap(name)
  await app.see('支付宝账号')
  const fields = [...app.window.document.body.querySelectorAll('input')].map((one) => one.value)
  expect(fields.filter(Boolean)).toEqual([])
  const traces = [first.nickname, '林小夏', 'linxia@example.com', '13900005678', first.token!, String(first.mid)]
  const seen = app.text() + JSON.stringify(app.requests.slice(before))
  expect(traces.filter((trace) => seen.includes(trace))).toEqual([])
})

test('an attestation is refused, corrected and approved, the deposit paid once; every page agrees', async () => {
  const app = await openApp(centre)
  await app.tap('实名认证')
  await app.see('未缴费')
  await app.tap('未认证')

  await app.tap('提交')
  await app.see('姓名不能为空')
  await app.type('请输入真实姓名', '林夏')
  await app.type('请输入正确的身份证号码', '12345')
  await app.type('请输入联系电话', '13800001001')
  await app.choose('身份证反面', 'back.png')
  await app.tap('提交')
  await app.see('请上传证件正反面')
  await app.choose('身份证正面', 'one.png', 'two.png')
  const [back, , front] = await uploaded(app)
  await app.tap('提交')
  await app.see('待审核')
  expect(app.sent('&p=attestation&do=infoSet').at(-1)).toMatchObject({
    operation: 'set',
    type: '1',
    pic: `${front},${back}`,
  })

  await app.pass(10_000)
  await app.lookAway()
  await app.see('身份证号应为 18 位')
  await app.tap('被驳回')
  await app.type('请输入正确的身份证号码', '330102199001011234')
  await app.tap('提交')
  await app.pass(10_000)
  await app.lookAway()
  await app.see('已审核')

  await app.tap('诚信保证金')
  await app.tap('¥200')
  await app.tap('阅读并同意')
  await app.tap('立即缴纳')
  expect(app.sent('&p=attestation&do=bondOrder')).toMatchObject([{ type: '1', storeid: '1001', money: '200' }])
  for (const name of ['确认支付', '支付']) await app.tap(name)
  await app.see('支付成功!')
  await app.visit('pages/subPages/attestationCenter/index?rzType=1')
  await app.see('￥200')
  expect(app.text()).toContain('已缴费')
  await app.visit('pages/subPages/attestationCenter/bond/bond?rzType=1')
  await app.tap('阅读并同意')
  await expect(app.tap('已缴纳', '阅读并同意')).rejects.toThrow('is not there')
})

/** Stored paths of the pictures, in the order in which they were sent. */
async function uploaded(app: Awaited<ReturnType<typeof openApp>>) {
  const { uploads } = await import('../../../demo/platform/uploads')
  return [...uploads(app.city).keys()]
}

test('registering checks both passwords, with and without a code, and sends the code as typed', async () => {
  const page = 'pages/subPages/register/register'
  const app = await openApp(page, (city) => Object.assign(city.registration, { sms_switch: 0, img_switch: 1 }), {
    guest: true,
  })
  await app.tap('注册')
  await app.see('图形验证码不能为空')
  const code = decodeURIComponent(app.window.document.querySelector<HTMLImageElement>('img[src^=data]')!.src)
  await app.type('请输入图形验证码', [...code.matchAll(/>(\d)</g)].map(([, digit]) => digit).join(''))
  await app.type('请输入手机号', '13900000456')
  await app.tap('注册')
  await app.see('请阅读用户协议并勾选')
  await app.tap('登录注册表示同意')
  await app.tap('注册')
  await app.type('请输入密码', 'secret')
  await app.tap('下一步')
  await app.see('输入的密码不能为空')
  await app.type('请再次输入密码', 'secret')
  await app.tap('下一步')
  await app.type('短信验证码', '0456')
  await app.tap('确认')
  await app.see('恭喜您，注册成功！')
  expect(app.sent('&p=member&do=register')).toMatchObject([{ phone: '13900000456', password: 'secret', code: '0456' }])

  const plain = await openApp(page, () => {}, { guest: true })
  await plain.type('请输入手机号', '13900000457')
  for (const name of ['登录注册表示同意', '注册']) await plain.tap(name)
  await plain.type('请输入密码', 'secret')
  await plain.type('请再次输入密码', 'other')
  await plain.tap('提交')
  await plain.see('两次输入的密码不一致')
  expect(plain.sent('&p=member&do=register')).toEqual([])
})

test('a password is reset only after the code for that phone; then the settings show again', async () => {
  const app = await openApp('pages/mainPages/userset/userset')
  await app.tap('修改密码')
  await app.type('请输入手机号', '13800001001')
  await app.type('请输入短信验证码', '9999')
  await app.tap('下一步')
  await app.tap('确定')
  await app.type('请输入短信验证码', '1001')
  await app.tap('下一步')
  await app.type('请输入新密码', 'secret')
  await app.type('请再次输入密码', 'secret')
  for (const name of ['确认', '确定']) await app.tap(name)
  await app.see('退出登录')
  expect(app.sent('&p=member&do=resetPassword')).toMatchObject([{ phone: '13800001001', password: 'secret' }])
})
