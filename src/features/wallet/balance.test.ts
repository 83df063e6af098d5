/*
 * Tops up a member's balance through the app and checks the cashier, the records and the requests
 * that were sent. The first test uses the city's own replies. The later ones mostly replace the
 * reply of rechargePage or rechargeOrder, to change the offers, delay an answer or refuse. Where a
 * reply reads variables of the test, changing them takes effect at the next request.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const balancePage = 'pages/subPages/balance/balance'

test('a top-up by WeChat Pay shows in the result, the balance and the records', async () => {
  const app = await openApp('pages/mainPages/userCenter/userCenter')
  await app.visit(balancePage)
  const [member] = app.city.members
  const before = member.balance
  await app.tap('送5元')
  await app.tap('下一步')
  await app.tap('确认支付')
  await app.tap('支付')
  await app.see('支付成功!')
  expect(app.text()).toContain('实付 100.00')
  expect(app.text()).toContain('获得5.00元')
  await app.goBack()
  await app.visit(balancePage)
  // 100 paid plus the bonus of 5 makes 105.
  await app.see(`¥${(before + 105).toFixed(2)}`)
  await app.tap('余额记录')
  await app.see('+100.00')
})

test('the typed top-up amount is kept after going back, and is ordered only once', async () => {
  const app = await openApp(balancePage)
  await app.type('请输入充值金额', '')
  await app.tap('下一步')
  await app.see('充值金额不能为空')
  await app.type('请输入充值金额', '88.5')
  await app.tap('余额记录')
  await app.goBack()
  const button = [...app.frame.contentDocument!.querySelectorAll('button')].find((one) => one.innerText === '下一步')!
  // The clicks run without a pause, so all ten come before a response can be handled.
  for (let tap = 0; tap < 10; tap++) button.click()
  await app.see('¥88.50')
  expect(app.sent('&p=member&do=rechargeOrder').map((one) => one.money)).toEqual(['88.5'])
})

test('the selected top-up amount stays selected when the server adds another amount', async () => {
  let tiers = ['50', '100']
  let bonus = 0
  const app = await openApp(balancePage, (city) => {
    city.replies.set('&p=member&do=rechargePage', () => {
      // `kilometre` is the amount to pay and `kilmoney` its bonus. The function reads `tiers` and
      // `bonus` at each request.
      const activity = tiers.map((kilometre) => ({ kilometre, kilmoney: kilometre === '100' ? bonus : 0 }))
      return Response.json({ errno: 0, data: { credit: '1.00', diymoney: '1', activity } })
    })
  })
  await app.tap('100元')
  // The new first amount moves 100 from index 1 to index 2, so the selection has to follow the
  // amount and not the position.
  tiers = ['20', '50', '100']
  await app.leaveAndReturn()
  expect(app.frame.contentDocument!.querySelector('[aria-pressed=true]')?.textContent).toContain('100元')
  bonus = 5
  await app.tap('下一步')
  await app.see('有变动，请核对后再提交\n充值满100元即送5元')
  await app.tap('确定')
  await app.tap('下一步')
  // The list has one entry, so the tap that showed the changed bonus sent no order.
  expect(app.sent('&p=member&do=rechargeOrder')).toMatchObject([{ money: '100' }])
})

test("a late response to a top-up doesn't open the cashier over another page", async () => {
  let answer!: (reply: Response) => void
  const app = await openApp(balancePage, (city) => {
    // Keeps the promise's `done` function, so the test decides when the server answers.
    city.replies.set('&p=member&do=rechargeOrder', () => new Promise<Response>((done) => (answer = done)))
  })
  await app.tap('下一步')
  await app.tap('余额记录')
  answer(Response.json({ errno: 0, data: { orderid: 1, plugin: 'member' } }))
  // Gives the late answer time to do harm. Without the wait the check could pass before the page
  // has handled it.
  await app.pass(100)
  expect(await app.address()).toContain('balanceRecord')
})

test('the balance records stay available while top-ups are disabled', async () => {
  const app = await openApp(balancePage, ({ replies }) => {
    replies.set('&p=member&do=rechargePage', () => Response.json({ errno: 1, message: '充值维护中' }))
  })
  await app.tap('确定')
  await app.see('充值维护中，点击重试')
  expect(app.text()).not.toMatch(/¥|余额提现|下一步/)
  await app.tap('余额记录')
  expect(await app.address()).toContain('balanceRecord')
})

test('the balance page shows only the features that the server enables', async () => {
  const open = async (switches: object) => {
    const data = { credit: '1.00', activity: [{ kilometre: '50', kilmoney: 0 }], ...switches }
    const app = await openApp(balancePage, (city) => {
      city.replies.set('&p=member&do=rechargePage', () => Response.json({ errno: 0, data }))
    })
    // Returns the labels in the order of this list, not of the page. 送 must be missing in each
    // case, as the bonus is 0.
    return ['余额提现', '余额转赠', '输入金额', '下一步', '送'].filter((text) => app.text().includes(text))
  }
  // The type of a switch matters: the string "1" in `nowithdrawals` leaves withdrawals on, while
  // the number 1 below turns them off.
  expect(await open({ credit: 0, norecharge: 0, nowithdrawals: '1', transfer: 0 })).toEqual([
    '余额提现',
    '输入金额',
    '下一步',
  ])
  expect(await open({ norecharge: '', nowithdrawals: 1, transfer: '1', diymoney: '1' })).toEqual(['余额转赠', '下一步'])
  // The string "0" in `norecharge` turns top-ups off, unlike 0 and "" above.
  expect(await open({ norecharge: '0', nowithdrawals: 1 })).toEqual([])
})
