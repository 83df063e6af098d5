/*
 * Withdraws commission through the form, first with the city's own rules and then with settings
 * and failures supplied by the test. The checks cover both the page and the money in the city.
 */
import { expect, test } from 'vitest'
import { dealers } from '../../../demo/dealer/dealers.ts'
import { openApp } from '../../../test/app'

const page = 'pages/subPages/dealer/withdraw/withdraw'
/**
 * The available 800 exceeds the maximum of 500, so withdrawing everything has to run into the
 * limit.
 */
const settings = {
  drawPrice: '800',
  withdrawcharge: '0',
  min_money: '10',
  max_money: '500',
  user_info: { alipay: 'a@b.cn' },
}

test('a withdrawn commission is added to the balance, and its record replaces the form', async () => {
  const app = await openApp(page)
  const [member] = app.city.members
  const [dealer] = dealers(app.city)
  const before = { commission: dealer.balance, balance: member.balance }
  await app.type('请输入提现金额', '100')
  for (const name of ['账户余额', '提现审核', '确定']) await app.tap(name)
  await app.see('申请提现成功')
  await app.pass(1500)
  await app.see('审核中')
  // Of the 100 withdrawn, 0.60 is kept as a charge, which leaves 99.40.
  expect(app.text()).toContain('¥99.40')
  // The full 100 leaves the commission at once, whereas the 99.40 reaches the balance only after
  // the review.
  expect(dealer.balance).toBeCloseTo(before.commission - 100)
  await app.pass(120_000)
  expect(member.balance).toBeCloseTo(before.balance + 99.4)
})

test("the withdrawal form follows the server's settings and warns after a lost response", async () => {
  // The reply below reads this variable at each request, so a later assignment changes the
  // settings for the next visit.
  let payment_set: unknown = { bank_card: '1', alipay: '1', we_chat: '0' }
  const app = await openApp(page, (city) => {
    city.words.examineing = '1'
    city.replies.set('&p=distribution&do=getCashWithdrawalSet', () =>
      Response.json({ errno: 0, data: { ...settings, payment_set } }),
    )
    city.replies.set('&p=distribution&do=cashWithdrawalApply', () => Promise.reject(new TypeError('lost')))
  })
  expect(app.text()).not.toMatch(/支付宝|银行|微信零钱/)
  await app.tap('全部提现')
  await app.see('单次最大可提现金额为500')
  await app.tap('提现审核')
  await app.see('请输入真实姓名')
  await app.tap('渠道2账户')
  await app.type('请输入姓名', '林夏')
  await app.type('请输入开户渠道2', '青澜')
  await app.type('请输入渠道2号', '123456789012')
  await app.tap('提现审核')
  // The number with 12 digits is refused, the one with 13 is accepted.
  await app.see('请输入渠道2号')
  await app.type('请输入渠道2号', '1234567890123')
  for (const name of ['提现审核', '确定']) await app.tap(name)
  await app.see('没有收到结果，可能已经成功，请先到收益明细核对，以免重复')
  // A single request proves that the app doesn't repeat a withdrawal by itself. The amount was
  // lowered from 800 to 500.
  expect(app.sent('&p=distribution&do=cashWithdrawalApply')).toMatchObject([{ payment_type: '3', sapplymoney: '500' }])

  // JSON omits undefined fields, so the next reply has no payment methods and the button must be
  // disabled.
  payment_set = undefined
  await app.tap('确定')
  await app.visit('pages/subPages/dealer/withdraw/withdraw?again')
  // The earlier form may still lie beneath in the page stack, so covered pages are excluded.
  const button = app.frame.contentDocument?.querySelector<HTMLButtonElement>('.page:not(.covered) .button')
  expect(button).toMatchObject({ innerText: '提现审核', disabled: true })
})
