/*
 * Drives forms in the running app through the time between the selection of a place and the
 * arrival of its region. The response to lng2areaid is held back and released by hand, once after
 * the user has picked another district and once after the submit button was tapped. What counts is
 * the text on the page in the first case and the requests sent in the second.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test("a place fills in its region, but a late response does not replace the user's selection", async () => {
  const app = await openApp('parts?name=Places', () => {}, { position: { lat: 30.2741, lng: 120.1551 } })
  const locate = async () => {
    await app.tap('定位')
    await app.tap('明月小厨')
    await app.tap('确定')
  }
  await locate()
  await app.see('浙江省 青澜市')

  // The first selection has sent this request already, so its full action serves as the key for
  // holding back the same request of the second selection.
  const { action } = app.requests.find((one) => one.action.startsWith('&p=member&do=lng2areaid'))!
  let answer = () => {}
  app.city.replies.set(action, () => {
    const reply = Response.json({ errno: 0, data: { provinceid: 330000, cityid: 331300, countyid: 331302 } })
    return new Promise((done) => (answer = () => done(reply)))
  })
  await locate()
  await app.see('请选择省市区')
  // The user doesn't wait for the region: 取消 (cancel) closes the loading cover.
  await app.tap('取消')
  // The picker opens at the app's current city, so the user selects only the district.
  await app.tap('请选择省市区')
  await app.tap('老港区')
  await app.tap('确认')
  await app.see('浙江省 青澜市 老港区')
  answer()
  await app.settle()
  expect(app.text()).toContain('浙江省 青澜市 老港区')
})

const position = { lat: 30.2741, lng: 120.1551 }
const agency = 'pages/subPages2/houseproperty/merchantsettlement/merchantsettlement'
const save = '&p=house&do=createStore'

test('a form is submitted only after the region of the selected place has loaded', async () => {
  const app = await openApp(agency, () => {}, { position })
  const arrive = app.holdResponse('lng2areaid')
  for (const name of ['定位', '明月小厨', '确定']) await app.tap(name)
  // The tap is awaited only after arrive(), so that the test can see that nothing is saved while
  // the region is pending.
  const button = app.tap('提交信息')
  await app.settle()
  expect(app.sent(save)).toEqual([])
  arrive()
  await button
  expect(app.sent(save)).toMatchObject([{ current_province: '330000', current_city: '331300' }])
})
