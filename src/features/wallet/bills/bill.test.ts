/*
 * Checks how a bill paid with the membership card is calculated, typed and submitted. The first
 * two tests call `calculateBill` and `applyKey` directly with worked amounts. The others open the
 * bill pages in the app, where a customer pays or a clerk records a use, and compare the page with
 * the requests and the store's records.
 */
import { expect, test } from 'vitest'
import { getMemberPriceRate } from '../../../../demo/city/stores.ts'
import { createQrCodeFile, openApp } from '../../../../test/app'
import { applyKey } from './amountKeys'
import { calculateBill } from './bill'

const terms = { discount: 8.5, payinrate: 0.1, payintegral: 100, memberintegral: 500 }
/**
 * The tiers go from high to low, because `calculateBill` takes the first one that the bill
 * reaches.
 */
const tiers = [200, 80, 50].map((full_money, at) => ({ full_money, cut_money: [30, 10, 5][at] }))
const packet = { full_money: 50, cut_money: 5 }

test('a bill subtracts the discount, points, red packet and reduction, each within its limits', () => {
  const bill = (choice: object, more: object = {}) =>
    calculateBill({ ...terms, ...more }, { amount: '100', excluded: '20', ...choice })
  // (100 - 20) × 0.85 + 20 = 88. Points could pay 10% of that, 8.80, but 500 points at 100 per
  // yuan cover only 5.
  expect(bill({})).toMatchObject({ discounted: 88, saved: 12, points: 5, total: 88 })
  expect(bill({ withPoints: true }).total).toBe(83)
  expect(bill({ withPoints: true, packet }).total).toBe(78)
  // The tier is chosen by the discounted 88, which reaches 80 but not 200. Points and packet don't
  // lower that base: 88 - 5 - 5 - 10 = 68.
  expect(bill({ withPoints: true, packet }, { fullreducelist: { list: tiers } })).toMatchObject({
    reduction: 10,
    total: 68,
  })
  // With a privilege, the points aren't capped by the member's 500, and the total stays as it was.
  expect(bill({ withPoints: true, privilege: true })).toMatchObject({ points: 8.8, total: 88 })
  // (40 - 20) × 0.85 + 20 = 37, which is below the packet's minimum of 50.
  expect(bill({ amount: '40', packet })).toMatchObject({ takesPacket: false, total: 37 })
  expect(calculateBill({ discount: 8.88 }, { amount: 100 }).total).toBe(88.8)
  for (const discount of [10, 0, '0.00', '', null, undefined]) {
    expect(calculateBill({ discount } as object, { amount: 100 }).total).toBe(100)
  }
  expect(calculateBill({}, { amount: '' })).toMatchObject({ saved: 0, reduction: 0, total: 0 })
})

test('the amount keys accept digits, one decimal point and two decimals', () => {
  // "<" stands for the delete key, so that a whole sequence fits in one string.
  const typed = (keys: string) => [...keys].reduce((text, key) => applyKey(text, key === '<' ? 'delete' : key), '')
  // A digit replaces a lone 0, and a point can't come first. After nine digits the point is
  // refused too. Deleting from an empty text changes nothing.
  expect(['05', '.', '1.2.34', '1234567890.', '0.5', '12<<<7'].map(typed)).toEqual([
    '5',
    '',
    '1.23',
    '123456789',
    '0.5',
    '7',
  ])
})

test.each([0, 1])(
  'the cashier asks for the total that is shown on the bill (keyboard page: %s)',
  async (newpayonline) => {
    const page = newpayonline ? 'newBuyOrder' : 'buyOrder'
    const app = await openApp(`pages/subPages2/newBuyOrder/${page}?sid=2`, (city) => {
      // Make the discount 8.8 on every weekday.
      const store = city.store(2)
      // Shifts the store's base by the gap between 8.8 and today's rate: a rate of 8 today would
      // raise it by 0.8.
      store.cardDiscount! += 8.8 - getMemberPriceRate(store, city.now())
    })
    if (newpayonline) {
      await app.see('林夏')
      await app.tap('9')
      // Backspace removes the 9 tapped on the screen, so both kinds of keys must edit the same
      // amount.
      for (const key of ['Backspace', '1', '0', '0']) {
        // The event has to bubble to reach a listener above the body.
        app.frame.contentDocument!.body.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
      }
    } else {
      await app.type('输入支付金额', '100')
      await app.tap('使用红包')
      await app.tap('关闭')
    }
    // 100 at 8.8 is 88. The other page takes off 6 yuan more.
    const total = newpayonline ? '88' : '82'
    await app.see(`¥${total}`)
    if (!newpayonline) await app.see('-¥12.00')
    const button = [...app.frame.contentDocument!.querySelectorAll('button')].find((one) =>
      /立即买单|确认/.test(one.innerText),
    )!
    button.click()
    // The second click comes before any response, and must not submit the bill twice.
    button.click()
    await app.see(`${total}.00`)
    expect(app.sent('&p=halfcard&do=usePayOnline')).toHaveLength(1)
    for (const name of ['余额支付', '确认支付', '确定']) await app.tap(name)
    await app.pass(1500)
    const [store] = app.city.stores.filter(({ id }) => id === 2)
    expect(store.records[0].amount).toBe(Number(total))
    await app.visit('pages/subPages/consumptionRecords/consumptionRecords')
    await app.tap('半亩书店', `¥${total}.00`)
    await app.see('8.8折')
    for (const name of ['未评价 ›', '5星', '发表']) await app.tap(name)
    await app.see('评价成功')
  },
)

test("without a discount, a bill shows the full price and the server's reason", async () => {
  const app = await openApp('pages/subPages2/newBuyOrder/buyOrder?sid=2', ({ replies }) => {
    const data = { name: '半亩书店', discount: null, tip: '今日优惠已用完' }
    replies.set('&p=halfcard&do=getPayOnlineInfo', () => Response.json({ errno: 0, data }))
  })
  await app.type('输入支付金额', '100')
  await app.see('¥100')
  expect(app.text()).toContain('今日优惠已用完')
})

test('a bill can be submitted again after a refused request', async () => {
  const app = await openApp('pages/subPages2/newBuyOrder/buyOrder?sid=2', (city) => {
    city.replies.set('&do=Follow', () => Response.json({ errno: 1, message: '请稍后再试' }))
  })
  await app.type('输入支付金额', '10')
  await app.tap('和店员已确认,立即买单')
  await app.tap('确定')
  // Removing the entry restores the city's own reply, so the second tap shows that the button
  // works again after the refusal.
  app.city.replies.delete('&do=Follow')
  await app.tap('和店员已确认,立即买单')
  await app.see('确认支付')
})

test("a clerk can record a member's bill and the use of a gift pack", async () => {
  const app = await openApp('pages/subPages2/newBuyOrder/buyOrder?type=1&mid=1004')
  await app.tap('望湖路 63 号')
  // The selected branch must survive leaving the page, because the bill is submitted without
  // selecting it again.
  await app.leaveAndReturn()
  await app.type('输入支付金额', '100')
  await app.tap('确认核销使用')
  await app.see('消费成功')
  await app.visit('pages/subPages/merchant/merchantVerification/merchantVerification')
  const pack = 'pages/subPages2/newBuyOrder/buyOrder?type=3&sid=3&pack_id=30203&mid=1004'
  // The QR code holds the address of an app page, and scanning it opens that page.
  await app.choose('扫码验证', createQrCodeFile(pack))
  await app.see('每月4次,剩余4次')
  await app.tap('续水加一碟茶点')
  await app.tap('点击使用礼包')
  await app.pass(2000)
  await app.see('扫码验证')
  await app.visit(pack)
  await app.see('每月4次,剩余3次')
})

test("members who aren't clerks of the store can't record card uses", async () => {
  const app = await openApp('pages/subPages2/newBuyOrder/buyOrder?type=2&sid=1&mid=1004')
  await app.see('非核销员')
  await app.tap('确定')
  // Polls, because the page may change some time after the tap.
  await expect.poll(app.address).toContain('userCenter')
})
