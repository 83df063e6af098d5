/*
 * Fills in and saves the address form, then compares the request that `save` matches with the demo
 * city's data and the next page. The tests cover a new address, an edited one, one taken from
 * WeChat, and the return to a takeout order that had no address.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const book = 'pages/subPages/receivingAddress/receivingAddress'
const form = 'pages/subPages/receivingAddress/addReceivingAddress/addReceivingAddress'
const order = 'pages/subPages2/businessCenter/foodOrder/foodOrder'
const save = '&p=member&do=saveAddress'
const position = { lat: 30.2741, lng: 120.1551 }

test('a new address needs a name, a phone number and a place on the map', async () => {
  const app = await openApp(form, () => {}, { position })
  // The rows follow the order in which the form reports missing fields: a save shows the message,
  // then the field is filled. The door number in the last row doesn't supply the province; the
  // place selected on the map does.
  for (const [missing, field, text] of [
    ['收货人不能为空', '收货人', '林夏'],
    ['收货人电话不能为空', '手机号码', '013800001001'],
    ['请选择省市', '门牌号', '2 幢 301'],
  ]) {
    await app.tap('保存')
    await app.see(missing)
    await app.type(field, text)
  }
  await app.tap('定位')
  await app.tap('明月小厨')
  await app.tap('确定')
  await app.tap('设为默认地址')
  await app.tap('保存')
  // An array of one entry also proves that the three refused saves sent nothing.
  expect(app.sent(save)).toMatchObject([
    {
      id: '',
      tel: '013800001001',
      detailed_address: '明月小厨',
      provinceidName: '浙江省',
      areaidName: '青澜市',
      status: '1',
    },
  ])
  const [before, added] = app.city.members[0].addresses
  expect(added).toMatchObject({ name: '林夏', door: '2 幢 301', standard: true })
  expect(before.standard).toBe(false)
})

test('an edited address keeps its other fields, and an address from WeChat is saved as new', async () => {
  // The stored address loses its coordinates while the device has a position. The edit must send
  // `lat` empty, not the device's position.
  const app = await openApp(
    `${form}?id=1001`,
    ({ members }) => Object.assign(members[0].addresses[0], { lat: undefined, lng: undefined }),
    { position },
  )
  await app.type('收货人', '林小夏')
  await app.tap('保存')
  expect(app.sent(save)[0]).toMatchObject({ id: '1001', name: '林小夏', countyid: '331302', status: '1', lat: '' })
  await app.visit(`${form}?id=1001`)
  await app.tap('一键获得微信地址')
  await app.tap('使用')
  await app.tap('保存')
  expect(app.sent(save)[1]).toMatchObject({
    id: '',
    name: '李小明',
    provinceid: '110000',
    countyid: '110105',
    status: '1',
  })
})

test.each([
  ['the open order', `${order}?id=9`, 'id=9'],
  ['the stored order', book, 'id=3&param=7'],
])('saving an address for a takeout order returns to %s', async (_, below, query) => {
  const app = await openApp(below, () => {}, { storage: { spid: { id: 3, param: 7 } } })
  // Puts the form on top of the tested page; the reload makes the app start from these two pages.
  // `spid` is stored in both rows, so the first row also shows that an open order (id 9) wins over
  // the stored one (id 3).
  app.window.history.replaceState({ urls: [below, `${form}?id=1001&psys=ptpsdz`] }, '')
  await app.reload()
  await app.tap('保存')
  expect(await app.address()).toBe(`${order}?${query}`)
})
