/*
 * Drives the address book through the running app and checks the result on the screen, in the demo
 * city's data and in the address of the page. The first two tests change a member's addresses,
 * alone and in the middle of an order. The last one starts on the address book with no order page
 * below it, so the target has to come from `orderInfos` or `spid` in storage.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const book = 'pages/subPages/receivingAddress/receivingAddress'
const work = { id: 7, name: '顾青', mobile: '13900000000', areaid: 331303, place: '铁锚弄 3 号' }

test('the address book has one default address, and asks before it deletes an address', async () => {
  // Adds a copy, so that changes to the entry can't reach the shared `work` constant.
  const app = await openApp(book, (city) => city.members[0].addresses.push({ ...work }))
  const { addresses } = app.city.members[0]
  await app.see('浙江省 青澜市 老港区')
  await app.tap('设为默认', '顾青')
  expect(addresses.map((one) => one.standard)).toEqual([false, true])

  await app.tap('删除', '顾青')
  await app.tap('取消')
  expect(addresses).toHaveLength(2)
  for (const name of ['顾青', '林夏']) {
    await app.tap('删除', name)
    await app.tap('确定')
  }
  await app.see('暂无数据，快去逛逛吧~')
  expect(addresses).toEqual([])
})

test("adding the first address during an order keeps the order's other fields", async () => {
  const position = { lat: 30.2741, lng: 120.1551 }
  const app = await openApp('parts?name=Places', (city) => void city.members[0].addresses.splice(0), { position })
  await app.type('详细地址', '少放辣')
  await app.tap('选择地址')
  await app.tap('添加新地址')
  await app.type('收货人', '林夏')
  await app.type('手机号码', '13800001001')
  await app.tap('定位')
  await app.tap('明月小厨')
  await app.tap('确定')
  await app.tap('保存')
  await app.tap('设为默认', '林夏')
  await app.see('林夏 明月小厨')
  expect(app.getFieldValue('详细地址')).toBe('少放辣')
})

const takeout = 'pages/subPages2/businessCenter/foodOrder/foodOrder'
// The rest of `orderInfos` becomes the query. In `[1&2]` the `&` is escaped as `%26`, or it would
// split `param` in two. The last row takes id 4 from `spid`.
test.each([
  ['type=1', { goods_id: 5, group_id: 8 }, 'pages/subPages/submitOrder/submitOrder?goods_id=5&group_id=8'],
  ['type=1', { type: 'foodorder', id: 3, param: '[1&2]' }, `${takeout}?id=3&param=%5B1%262%5D`],
  ['types=ptpsdz', {}, `${takeout}?id=4`],
])('with %s and no open order, the address book opens the stored order %j', async (query, orderInfos, url) => {
  const app = await openApp(`${book}?${query}`, () => {}, { storage: { orderInfos, spid: { id: 4 } } })
  await app.tap('设为默认')
  expect(await app.address()).toBe(url)
})
