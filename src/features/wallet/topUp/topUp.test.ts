/*
 * Checks what must hold before phone credit can be ordered, and which price applies. The tests
 * select an amount by clicking a tile in the app's frame, then inspect the visible text or the
 * requests that were sent. Server replies and the member's card are changed where a test needs a
 * special case.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../../test/app'

const page = 'pages/subPages2/voucherCenter/voucherCenter'

test('phone credit can be ordered only with a selected amount and a valid number', async () => {
  const app = await openApp(page)
  await app.tap('立即充值')
  await app.see('请选择充值金额')
  await app.tap('确定')
  // Looks the tile up anew on every call, so a click never goes to an element that a new rendering
  // has replaced.
  const tile = () => app.frame.contentDocument!.querySelectorAll<HTMLElement>('.tiles button')[1]
  tile().click()
  await app.settle()
  await app.tap('特快充')
  await app.tap('立即充值')
  // Choosing another speed has cleared the selected amount, so the tile must be clicked again.
  await app.see('请选择充值金额')
  await app.tap('确定')
  tile().click()
  // The first number has 11 digits but starts with 12, and the second has only 10 digits.
  for (const number of ['12800001001', '1380000100']) {
    await app.type('请输入充值号码', number)
    await app.tap('立即充值')
    await app.see('请填写正确的手机号码')
    await app.tap('确定')
  }
  await app.type('请输入充值号码', '13800001001')
  await app.tap('立即充值')
  await app.see('选择充值方式为特快充')
  for (const name of ['确定', '微信支付', '确认支付', '支付']) await app.tap(name)
  await app.pass(1500)
  await app.see('充值号：13800001001')
  expect(app.text()).toContain('充值中')
  // The type '3' is the id of 特快充 in `topUpSpeeds`, which shows that the chosen speed reaches the
  // server.
  expect(app.sent('&p=mobilerecharge&do=createMrechargeOrder')).toMatchObject([{ money: '50', type: '3' }])
  await app.pass(60_000)
  await app.tap('已到账')
  await app.see('充值号：13800001001')
})

test("members who must follow the account first can't order phone credit yet", async () => {
  const app = await openApp(page, (city) => {
    city.replies.set('&do=Follow', () => Response.json({ errno: 0, data: { status: '1', gzimage: '' } }))
  })
  app.frame.contentDocument!.querySelector<HTMLElement>('.tiles button')!.click()
  await app.type('请输入充值号码', '13800001001')
  await app.tap('立即充值')
  // The order stops at this check: the question that asks to confirm the number must not appear.
  expect(app.sent('&do=Follow').at(-1)).toMatchObject({ type: '11', id: '' })
  expect(app.text()).not.toContain('请确认号码是否无误')
})

test('an expired membership card gives no discount on phone credit', async () => {
  const app = await openApp('pages/subPages2/voucherCenter/phoneOrders')
  // The app starts on the orders page so that the card can expire before the top-up page is
  // opened. An end equal to the current time already counts as expired.
  app.city.members[0].card!.ends = app.city.now()
  await app.visit(page)
  const [tile] = app.frame.contentDocument!.querySelectorAll<HTMLElement>('.tiles button')
  tile.click()
  await app.settle()
  const [, price] = tile.innerText.match(/非会员价([\d.]+)元/)!
  expect(app.frame.contentDocument!.querySelector<HTMLElement>('.sum')!.innerText).toBe(`¥${price}`)
})
