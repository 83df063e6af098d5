/*
 * Follows gifts through sending, cancelling and claiming: vouchers in the first test, a red packet
 * in the second. Sender and receiver share one demo city, so a gift gets claimed either by
 * switching members or by moving the city's clock. The counts in the tabs show what each step
 * leaves usable.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../../demo/city/city.ts'
import { pay, placeOrder } from '../../../../demo/city/orders.ts'
import { gifts } from '../../../../demo/goods/gifts.ts'
import { getCodes } from '../../../../demo/orders/codes.ts'
import { openApp } from '../../../../test/app'

const vouchers = 'pages/subPages/coupon/coupon'
const claims = (city: City, goods: number, id: number) => {
  const [member] = city.members
  return pay(city, placeOrder(city, member, { id, items: [{ goods: city.goods(goods) }] }), member, 'balance')
}

test('a voucher can be given to a friend, taken back, and used only by its owner', async () => {
  const app = await openApp('pages/subPages/redpacket/redsquare', (city) => {
    // Show the gift on an empty home page.
    city.replies.set('&do=newHomePage', () => Response.json({ errno: 0, data: { page: {}, item: [] } }))
    // The orders get the ids 71, 72 and 73 in the order of this list, so later steps find the
    // voucher for goods 505 through order 72.
    for (const [at, goods] of [501, 505, 508].entries()) claims(city, goods, 71 + at)
  })
  await app.visit(`${vouchers}?title=我的卡券`)
  expect(app.title()).toBe('我的卡券')
  await app.see('未使用(4)')

  await app.tap('转赠', '满 30 减 5')
  await app.tap('联系人')
  await app.type('请输入转赠号码', '13800009999')
  await app.tap('搜索')
  await app.see('暂未查询到该用户')
  await app.type('请输入转赠号码', '13800001002')
  expect(app.text()).not.toContain('暂未查询到该用户')
  await app.tap('搜索')
  await app.see('周伯安')
  // A changed number hides the previous result.
  await app.type('请输入转赠号码', '13800001003')
  expect(app.text()).not.toContain('周伯安')
  await app.type('请输入转赠号码', '13800001002')
  for (const name of ['搜索', '转赠', '确定']) await app.tap(name)
  await app.pass(1500)
  await app.see('未使用(3)')
  await app.see('已赠送(1)')

  await app.tap('转赠', '生日当天免票')
  await app.tap('微信朋友圈')
  await app.tap('取消')
  await app.tap('取消转赠', '生日当天免票')
  await app.tap('确定')
  await app.see('操作成功')
  expect(app.text()).not.toContain('转赠中')
  await app.pass(1500)

  const before = getCodes(app.city, app.city.order(72))[0].text
  await app.tap('转赠', '酸梅汤')
  await app.tap('微信好友')
  await app.see('送你等位送的酸梅汤')
  await app.tap('发送')
  await app.see('转赠中(不可使用)')

  app.switchMember(1002)
  // The last gift in the city is the one just sent. `isred` carries its id to the home page, which
  // then offers to claim it.
  await app.visit(`pages/mainPages/index/index?isred=${gifts(app.city).at(-1)!.id}`)
  await app.tap('立即领取')
  await app.tap('立即查看 ›')
  await app.see('未使用(2)')
  await app.see('赠送人\n林夏')
  await app.tap('立即使用', '酸梅汤')
  const [code] = getCodes(app.city, app.city.order(72))
  await app.see(`消费码1：${code.text}`)
  // Claiming must change the code; otherwise the sender could still use the one noted before the
  // gift was sent.
  expect(code.text).not.toBe(before)
  app.switchMember(1001)
  // The voucher and its code are still open from the friend's visit. Coming back as the sender
  // must load it again and remove the code.
  await app.leaveAndReturn()
  await app.see('已转赠给好友')
  expect(app.text()).not.toContain(code.text)
})

test('a claimed red packet can be used at the checkout until it is given away', async () => {
  const mine = 'pages/subPages/redpacket/myredpacket'
  const app = await openApp(mine)
  // Later counts are compared with the number at the start, so packets that the demo member
  // already holds don't matter.
  const free = () => Number(app.text().match(/未使用\((\d+)\)/)?.[1])
  const before = free()
  await app.tap('红包广场')
  await app.tap('立即领取', '湖边喝茶红包')
  await app.see('领取成功')
  await app.pass(1500)
  await app.tap('我的红包')
  await app.see(`未使用(${before + 1})`)
  await app.tap('小满茶事', '湖边喝茶红包')
  await app.see('前往')

  const atCheckout = async (packets: string) => {
    await app.visit(`pages/subPages/submitOrder/submitOrder?goods_id=102&plugin=1&goods_num=2&for=${packets}`)
    await app.see(packets)
  }
  await atCheckout('可用2张')
  await app.visit(mine)
  await app.tap('转赠', '湖边喝茶红包')
  await app.tap('微信好友')
  await app.tap('发送')
  await app.see('转赠中(不可使用)')
  // A packet that waits to be claimed is already unusable, so the checkout's count falls from 2 to
  // 1 before anyone takes it.
  await atCheckout('可用1张')

  // Three minutes later, a member of the chat has claimed the packet.
  const later = app.city.now() + 190_000
  app.city.now = () => later
  await app.visit(mine)
  await app.see(`未使用(${before})`)
  await app.tap('已赠送(1)')
  await app.see('领取对象')
})
