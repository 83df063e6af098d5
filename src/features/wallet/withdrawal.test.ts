/*
 * Tests withdrawals from a member's balance, from the checks in the form to the entry in the
 * records. Several tests replace the reply of `creditCashPage`, whose fields
 * `balanceWithdrawal.terms` turns into limits and open channels. Others let simulated time pass
 * until a withdrawal is decided. Balances and sent requests are compared as well as texts, because
 * a message alone doesn't prove that money moved exactly once.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const page = 'pages/subPages/balance/cash/cash'
/**
 * 800 is available, but one withdrawal may take at most 500, so an amount between the two exceeds
 * only the limit.
 */
const settings = { nowmoney: '800', maxsetmoney: '500', lowsetmoney: '1', syssalepercent: '0.6' }

test('the withdrawal form checks the amount and the account before it sends a request', async () => {
  const app = await openApp(page, (city) => {
    const data = { ...settings, alipaystatus: 1, bankcardstatus: '1', card_number: '123456789012' }
    city.replies.set('&p=member&do=creditCashPage', () => Response.json({ errno: 0, data }))
  })
  // Submits the form, expects the message and lets 2 seconds pass before the next attempt.
  const told = async (text: string) => {
    await app.tap('提交审核')
    await app.see(text)
    await app.pass(2000)
  }
  await told('提现金额不能为空')
  await app.type('请输入金额', '700')
  await told('单次最大提现金额为500')
  // The previous message came with a correction from 700 to 500, so the amount now passes and the
  // account is checked next. Alipay is preselected as the first open channel.
  await told('支付宝账号不能为空')
  await app.type('请输入支付宝账号', 'a@b.cn')
  await told('真实姓名不能为空')
  await app.tap('银行账户')
  await app.type('请输入姓名', '林夏')
  await app.type('请输入开户行名称/地址', '青澜银行')
  // The card number from the settings has 12 digits, and `isBankCardNumber` requires 13 to 25
  // characters.
  await told('银行卡号不能为空')
  // The server is asked for the fee only after the form's own checks have passed.
  expect(app.sent('&p=pay&do=calculationCash')).toEqual([])
})

test('a withdrawal with a wrong account name is refunded, and the records show it', async () => {
  const app = await openApp(page)
  const [member] = app.city.members
  const before = member.balance
  await app.type('请输入金额', '0.5')
  await app.tap('提交审核')
  await app.see('最小实得额不能小于1元,当前实得金额为0.50元')
  await app.pass(2000)

  await app.type('请输入金额', '100')
  // Cancelling the confirmation must leave the form usable and take no money, so the second
  // attempt is the one that counts.
  for (const name of ['提交审核', '取消', '提交审核', '确定']) await app.tap(name)
  await app.see('提现申请成功')
  expect(member.balance).toBeCloseTo(before - 100)
  await app.pass(120_000)
  // The form was opened by a link, so there is no page below it. It must close anyway.
  expect(app.text()).not.toContain('提交审核')

  await app.visit(page)
  await app.type('请输入金额', '50')
  await app.tap('支付宝')
  await app.type('请填写真实姓名', '别人')
  await app.type('请输入支付宝账号', 'a@b.cn')
  for (const name of ['提交审核', '确定']) await app.tap(name)
  await app.pass(130_000)
  await app.visit('pages/mainPages/cashApplication/cashApplication')
  await app.see('提现失败')
  expect(app.text()).toContain('提现成功')
  // The 50 came back after the refusal, so only the first withdrawal of 100 is missing.
  expect(member.balance).toBeCloseTo(before - 100)
  await app.tap('驳回')
  expect(app.text()).not.toContain('提现成功')
})

// Each case has the server's message and the text expected after it is confirmed. The second
// message is a key of `balanceWithdrawal.onRefusal`, which leads back to the balance page.
test.each([
  ['您有一笔提现正在审核中', '您有一笔提现正在审核中，点击重试'],
  ['余额提现已关闭', '余额记录'],
])('the user sees why a withdrawal is refused: %s', async (message, next) => {
  const app = await openApp('pages/subPages/balance/balance', ({ replies }) => {
    replies.set('&p=member&do=creditCashPage', () => Response.json({ errno: 1, message }))
  })
  await app.tap('余额提现')
  await app.see(message)
  await app.tap('确定')
  await app.see(next)
  // The balance page isn't opened a second time.
  expect(app.frame.contentDocument!.querySelectorAll('.page')).toHaveLength(next === '余额记录' ? 1 : 2)
})

test("the withdrawal form shows why the fee can't be calculated", async () => {
  const app = await openApp(page, ({ replies }) => {
    replies.set('&p=pay&do=calculationCash', () => Response.json({ errno: 1, message: '系统维护中' }))
  })
  await app.type('请输入金额', '100')
  await app.tap('提交审核')
  await app.see('系统维护中')
})

test('a withdrawal is sent only once after a lost response, and shows in the records', async () => {
  const app = await openApp('pages/mainPages/cashApplication/cashApplication')
  const before = app.city.members[0].balance
  await app.tap('提现')
  await app.type('请输入金额', '100')
  // Both responses get lost, but the withdrawal itself still reaches the server.
  for (const action of ['do=calculationCash', 'do=creditCashing']) app.loseResponse(action)
  for (const name of ['提交审核', '确定']) await app.tap(name)
  await app.see('请先到余额记录核对')
  // The form shows the reduced balance, which tells the member that the money was taken despite
  // the lost response.
  await app.see(`可提现(元)：${(before - 100).toFixed(2)}`)
  for (const name of ['确定', '提交审核', '确定', '取消']) await app.tap(name)
  // The second attempt was cancelled at the confirmation, so no further request may exist.
  expect(app.sent('&p=member&do=creditCashing')).toHaveLength(1)
  expect(app.city.members[0].balance).toBeCloseTo(before - 100)
  await app.goBack()
  await app.see('审核中...')
})

test('a withdrawal uses only an enabled payment method that the member has selected', async () => {
  // The reply reads this object at each request, so a later change to it acts like a changed
  // server setting.
  const data: Record<string, unknown> = {
    ...settings,
    wechatstatus: 1,
    alipaystatus: 1,
    alipay: 'a@b.cn',
    realname: '林夏',
  }
  const app = await openApp(page, (city) => {
    city.replies.set('&p=member&do=creditCashPage', () => Response.json({ errno: 0, data }))
  })
  await app.type('请输入金额', '100')
  await app.tap('微信零钱')
  // Closes WeChat after the member has chosen it. The form must ask for a new choice instead of
  // switching to Alipay by itself.
  data.wechatstatus = 0
  await app.tap('提交审核')
  await app.see('请选择提现方式')
  for (const name of ['支付宝', '提交审核', '确定']) await app.tap(name)
  expect(app.sent('&p=member&do=creditCashing')).toMatchObject([{ cashtype: '1' }])
})
