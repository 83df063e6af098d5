/*
 * Checks the rules of the checkout as plain functions, without a page or a server. The table feeds
 * previews and choices to `calculateOrderTotal` and compares the total and the visible lines. The
 * other tests cover the validation and `updateDraft`, which changes the draft in place, so in the
 * last test each step builds on the one before.
 */
import { expect, test } from 'vitest'
import { type CheckoutChoices, calculateOrderTotal } from './amounts'
import { emptyDraft, updateDraft } from './draft'
import type { OrderPreview, TopUpField } from './preview'
import { isIdCardNumber, validateContact, validateTicketHolder } from './validation'

const plain: CheckoutChoices = { num: 1, ships: false, withPoints: false, joins: false, prize: false, forPoints: false }
const year = { id: 7, name: '年卡', price: 10, days: 365, levelid: 2 }
/**
 * Write the pairs as threshold and discount, highest threshold first. `calculateOrderTotal` takes
 * the entry before a tier as its upper bound, so in ascending order several tiers could apply at
 * once.
 */
const tiers = (...list: [number, number][]) => ({
  title: '满减',
  list: list.map(([full_money, cut_money]) => ({ full_money, cut_money })),
})
/**
 * It takes off more than the goods cost in the row that uses it: 50 minus 5, 3 and 60 would be
 * negative, so the goods count as 0 and the shipping fee of 8.50 remains.
 */
const packet = { id: 1, cut_money: '60', full_money: '50' }

// In the first row, the goods cost 150, the card takes off 3 times 2, its price adds 10 and the
// tier takes off 10, which gives 144. The row with 1.005 covers rounding: `toFixed` alone would
// give 1.00, not 1.01.
test.each<
  [what: string, Partial<OrderPreview>, Partial<CheckoutChoices>, total: string, lines: Record<string, string>]
>([
  [
    "a new membership card's price is added once, and its discount applies to each piece",
    {
      goodsprice: 50,
      is_openvip: 1,
      carddiscount: { 2: { vipprice: '2' } },
      // 158 counts for the tiers: the goods (150), minus the card's discount once (2), plus the card (10).
      fullreducelist: tiers([159, 20], [156, 10]),
    },
    { num: 3, card: year },
    '144.00',
    { 商品总金额: '¥150.00', 会员卡金额: '10', 会员优惠: '-6', 满减: '满156减10' },
  ],
  [
    'only the highest discount tier that is reached applies',
    { goodsprice: '250.00', fullreducelist: tiers([300, 50], [200, 30], [100, 10]) },
    {},
    '220.00',
    { 商品总金额: '¥250.00', 满减: '满200减30' },
  ],
  [
    'a price one cent below a discount tier gets no discount',
    { goodsprice: '33.33', fullreducelist: tiers([100, 10]) },
    { num: 3 },
    '99.99',
    { 商品总金额: '¥99.99' },
  ],
  [
    'discounts are limited to the price of the goods, and shipping is still charged',
    { goodsprice: '50', expressprice: '8.50', creditdiscount: '5.00', com_dis_price: 3, is_com_dis: 1 },
    { ships: true, withPoints: true, packet },
    '8.50',
    { 商品总金额: '¥50.00', 运费: '¥8.5', 积分抵扣: '-5.00', 团长优惠: '-3', 红包减免: '-60' },
  ],
  [
    'a customer who joins a group gets no leader discount, and pickup has no shipping fee',
    { goodsprice: 1.005, expressprice: 8, com_dis_price: 1, is_com_dis: 1, halfcardflag: '0', vipdiscount: 0 },
    { joins: true },
    '1.01',
    { 商品总金额: '¥1.01' },
  ],
  [
    'a shipped prize costs only the shipping fee',
    { goodsprice: 0, expressprice: 6 },
    { prize: true, ships: true },
    '6.00',
    { 运费: '¥6' },
  ],
  ['a prize that is picked up costs nothing', {}, { prize: true }, '0', {}],
])('%s', (_, preview, choices, total, lines) => {
  const amounts = calculateOrderTotal(preview, { ...plain, ...choices }, '积分')
  expect(amounts.total).toBe(total)
  // Lines that should be hidden make this comparison fail, too. Lines with the same label would
  // collapse into the last one, and the order of the lines isn't checked.
  expect(Object.fromEntries(amounts.lines.map(({ label, value }) => [label, value]))).toEqual(lines)
})

test('the checkout validates ID card numbers, phone numbers and the visit time', () => {
  // Months count from 0, so this is 1 June 2026. A fixed time keeps the check of birth dates
  // independent of the day on which the test runs.
  const now = Date.UTC(2026, 5, 1)
  // The check character for the digits of the first number is X, in upper or lower case. The same
  // digits with a 1 at the end are refused.
  const numbers = {
    '11010519491231002X': true,
    '11010519491231002x': true,
    '110105194912310021': false,
    '91010519491231002X': false,
    '110105194902300021': false,
    '110105209912310022': false,
    '1101051949123100': false,
  }
  for (const [number, good] of Object.entries(numbers)) expect(isIdCardNumber(number, now), number).toBe(good)
  const visitor = { name: '林夏', phone: '16600001111', idNumber: '11010519491231002X' }
  expect(validateContact({ name: '林夏', mobile: visitor.phone }, false)).toBeUndefined()
  expect(validateContact({ name: '林夏', mobile: visitor.phone }, true)).toBe('请选择使用时间')
  expect(validateTicketHolder(visitor)).toBeUndefined()
  expect(validateTicketHolder({ ...visitor, phone: '12800001111' })).toBe('手机号码格式不正确')
})

test("a new preview updates only the fields that the customer hasn't changed", () => {
  const draft = emptyDraft()
  const home = { id: 1, name: '林夏', tel: '1', province: '', city: '', county: '', detailed_address: '家' }
  const office = { ...home, id: 2, detailed_address: '店里' }
  const small = { id: 5, cut_money: 5, full_money: 20 }
  const first = {
    realname: '林夏',
    mobile: '138',
    address: home,
    pftid: 3,
    UUtourist_info: '2',
    redpacklist: { list: [small] },
  }
  // On the first load there is no earlier preview. The empty name and number count as unchanged
  // and are filled in. 2 asks for one holder per ticket, and two tickets give two empty entries.
  updateDraft(draft, 2, first, {})
  expect(draft).toMatchObject({
    name: '林夏',
    mobile: '138',
    address: home,
    ticketHolders: [{ name: '' }, { name: '' }],
  })

  Object.assign(draft, { name: '周伯安', packet: small, address: office })
  draft.ticketHolders[1].name = '阿茉'
  const second = { ...first, mobile: '139', realname: '林小夏' }
  // The name differs from the earlier preview's, so it stays. The number still equals the earlier
  // 138, so it becomes 139.
  updateDraft(draft, 2, second, first)
  expect(draft).toMatchObject({ name: '周伯安', mobile: '139', address: office, packet: small })
  expect(draft.ticketHolders[1].name).toBe('阿茉')

  updateDraft(draft, 2, { ...second, redpacklist: { list: [] } }, second)
  expect(draft.packet).toBeUndefined()

  const [number, name] = ['号码', '姓名'].map((txt) => ({ type: 'input', txt }) as const)
  const carrier: TopUpField = { type: 'select', txt: '运营商', selectData: [{ label: '移动', value: 1 }] }
  updateDraft(draft, 2, { threestatus: 1, template: [number, number, carrier] }, second)
  for (const [at, value] of ['138', '139', '1'].entries()) draft.topUp[at].value = value
  // Typed values follow their label, not their position. The two fields labelled 号码 take 138 and
  // 139 in turn, the carrier keeps 1, and the new name field starts empty.
  updateDraft(draft, 2, { threestatus: 1, template: [name, carrier, number, number] }, second)
  expect(draft.topUp.map(({ value }) => value)).toEqual(['', '1', '138', '139'])
  // A selected option is cleared when it no longer exists.
  updateDraft(draft, 2, { threestatus: 1, template: [{ ...carrier, selectData: [] }] }, second)
  expect(draft.topUp).toMatchObject([{ value: '' }])
})
