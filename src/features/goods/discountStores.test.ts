/*
 * Checks what a store's discount card says with and without a membership card, and where taps on
 * it lead. `openCards` replaces the server's reply with cards built from one base card, so a case
 * names just the fields that differ.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const card = {
  sid: 3,
  id: 9,
  type: 2,
  name: '小满茶事',
  discount: 8,
  activediscount: 7,
  is_link: '1',
  payonline: '1',
  shop_url: 'pages/mainPages/store/index?sid=3',
  url: 'pages/subPages/customer/customer',
}

/** Opens a page with these cards. `holds`: the member has a membership card. */
const openCards = (holds: boolean, newpayonline: number, ...cards: object[]) =>
  openApp('pages/mainPages/index/diypage', (city) => {
    if (!holds) city.members[0].card = undefined
    Object.assign(city.platformInfor, { newpayonline })
    const item = [
      { id: 'blank', style: { height: 60 } },
      { id: 'discount_card', data: cards.map((more) => ({ ...card, ...more })), style: [] },
    ]
    city.replies.set('&do=HomePage', () => Response.json({ errno: 0, data: { page: {}, item } }))
  })

test("the discount on a store's card depends on the viewer's membership card", async () => {
  const cases: [holds: boolean, newBills: number, said: string][] = [
    [true, 1, '8折'],
    [false, 1, '8折会员立享7折'],
    [true, 0, '会员立享8折'],
  ]
  for (const [holds, newBills, said] of cases) {
    const app = await openCards(holds, newBills, {})
    await app.see('小满茶事')
    // The match is greedy and runs to the last 折 in an unbroken stretch of text, so 8折会员立享7折 is
    // compared as a whole and not cut to 8折.
    expect(app.text().match(/\S*折/)![0]).toBe(said)
  }
})

test('a discount card opens the store, and its button opens the bill payment', async () => {
  const app = await openCards(false, 1, {}, { name: '半亩书店', payonline: '0' }, { name: '胖鹅火锅', is_link: '0' })
  // The cards share the button text 去买单, so `within` picks the card. With `payonline` '0', the
  // button leads to the membership card, using `id` 9 and `type` 2 of the base card.
  const cases: [tap: string, card: string | undefined, opened: string][] = [
    ['去买单', '小满茶事', 'pages/subPages2/newBuyOrder/newBuyOrder?sid=3'],
    ['去买单', '半亩书店', 'pages/mainPages/memberCard/memberCard?id=9&type=2'],
    ['胖鹅火锅', undefined, card.shop_url],
  ]
  for (const [name, within, opened] of cases) {
    await app.tap(name, within)
    expect(await app.address()).toBe(opened)
    await app.goBack()
  }
  await app.tap('去买单', '胖鹅火锅')
  await app.see('对不起，您不符合使用要求')
})
