/*
 * Checks two pages through the app: the points mall must combine its filters in one request, and a
 * button that lies on a linked picture must not follow the link.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../../test/app'

test('a search in the points mall keeps the selected category and sort order', async () => {
  const app = await openApp('pages/subPages/special/rushspeci/rushspeci', (city) => {
    city.words.credittext = '青币'
  })
  await app.visit('pages/subPages/integral/integralShop/integralShop')
  expect(app.title()).toBe('青币')
  await app.see(String(app.city.members[0].points))
  await app.tap('综合')
  await app.tap('积分从高到低')
  await app.tap('分类')
  await app.tap('居家')
  await app.search('请输入商品名称', '水壶')
  await app.see('500青币+9.9元')
  expect(app.text()).not.toContain('帆布书袋')
  const asked = app.sent('&p=consumption&do=homeList')
  // The last request must carry all three choices together. `page` is 1 because a new search
  // starts the list again.
  expect(asked.at(-1)).toMatchObject({ page: '1', sort: '3', cate_id: '1', search: '水壶' })
  await app.tap('骑行水壶')
  await app.see('立即兑换')
})

test("the rules button of a sale topic doesn't open the link of its picture", async () => {
  const app = await openApp('pages/subPages/special/rushspeci/rushspeci')
  expect(app.sent('&p=rush&do=specialInfo')).toMatchObject([{ id: '3' }])
  const address = await app.address()
  await app.tap('规则')
  await app.tap('知道了')
  // The address is compared after the rules are closed, so a link opened by the same tap would
  // show up here.
  expect(await app.address()).toBe(address)
  await app.tap('提醒我')
  await app.pass(1500)
  await app.see('已关注')
})
