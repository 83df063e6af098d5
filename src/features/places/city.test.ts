/*
 * Checks how the app switches to another city, from the list of cities, from the search and from a
 * place within a city. A switch asks `GetAid` for the city's operator, and its effects are read
 * from storage (`agencyData`, `locationArray1`) and from the page that opens. Other tests replace
 * or hold back server replies to cover a missing operator, an unknown position, a failed list and
 * a late response.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../demo/city/city.ts'
import { openApp } from '../../../test/app'

const cityPage = 'pages/subPages/city/city'
const home = 'pages/mainPages/index/index'

test('a selected city stays selected after a reload, and the search finds its stores', async () => {
  const app = await openApp(cityPage)
  await app.type('输入城市名或拼音查询', 'song')
  await app.tap('搜索')
  await app.see('目前搜索的城市')
  await app.tap('松屿市')
  expect(await app.address()).toBe(home)
  expect(app.readStorage('locationArray1')).toMatchObject([
    { ad_info: { adcode: '331400', city: '松屿市' }, title: '松屿市' },
  ])

  await app.visit('pages/subPages/search/search')
  // The reload discards what is held in memory, so the selected city has to survive in storage for
  // the store search below to find it.
  await app.reload()
  expect(app.readStorage('agencyData')).toMatchObject({ aid: '2', areaname: '松屿市' })
  await app.type('商品/头条/店铺', '鱼面')
  await app.tap('确定')
  await app.tap('店铺')
  await app.see('松屿鱼面')
})

test('a city without an operator offers a call to the platform', async () => {
  const app = await openApp(cityPage)
  await app.tapLast('云渡市')
  await app.see('共赢未来')
  await app.tap('申请成为城市代理')
  expect(app.outside).toEqual([`tel:${app.city.platformInfor.phone}`])
  await app.tapLast('云渡市')
  await app.tapLast('松屿市')
  expect(await app.address()).toBe(home)
})

// The server may send the flag as a number, as a string or not at all. The string '0' is truthy in
// JavaScript, so a plain truth test of `location` would open the wrong page in that row.
test.each([
  [1, 'selectAddress'],
  ['1', 'selectAddress'],
  [0, 'hotellist'],
  ['0', 'hotellist'],
  [undefined, 'hotellist'],
])('with location %j, a tap on a city opens %s even if the device position is unknown', async (location, page) => {
  // The city that was chosen last is stored without a position.
  const storage = { locationArray1: [{ name: '云渡市', location: null }] }
  const prepare = ({ replies }: City) => {
    const list = { citylist: { S: [{ id: '331400', name: '松屿市' }] }, hotcity: [], location }
    replies.set('&do=cityList', () => Response.json({ errno: 0, data: list }))
    // This reply fails, which leaves the device position unknown.
    replies.set('&do=cityLocation', () => Response.json({ errno: 1 }))
  }
  const app = await openApp(`${cityPage}?types=hotelsit`, prepare, { storage })
  await app.tap('松屿市')
  expect(await app.address()).toContain(page)
})

test('a search reloads the list of cities after an error and shows its results', async () => {
  const app = await openApp(cityPage, ({ replies }) => {
    replies.set('&do=cityList', () => Response.json({ errno: 1, message: '稍后再来' }))
  })
  await app.tap('确定')
  await app.see('稍后再来，点击重试')
  // Without the replaced reply, the demo city answers again. The test doesn't tap the retry text,
  // so the search itself has to load the list.
  app.city.replies.delete('&do=cityList')
  await app.type('输入城市名或拼音查询', 'song')
  await app.tap('搜索')
  await app.see('目前搜索的城市')
  await app.tap('松屿市')
  expect(await app.address()).toBe(home)
})

test('selecting a place in a city loads the operator of the city', async () => {
  const app = await openApp('pages/subPages/city/selectAddress?id=331400&lat=29.8362&lng=121.3378')
  await app.type('请输入当前位置', '渡口')
  await app.tap('松屿渡口书屋')
  // The page was opened with id 331400, yet `areaid` is sent empty: the operator is found by the
  // name and position of the place. The latitude is that of the place, not the 29.8362 from the
  // page address.
  expect(app.sent('&do=GetAid')).toContainEqual(
    expect.objectContaining({ cityname: '松屿渡口书屋', areaid: '', lat: '29.8349' }),
  )
  expect(await app.address()).toBe(home)
  expect(app.readStorage('agencyData').areaname).toBe('松屿市')
})

test("a late response for a city doesn't move a user who has left the page", async () => {
  const app = await openApp(cityPage)
  // The response must be held before the tap, or it could arrive while the city page is still
  // open.
  const arrive = app.holdResponse('GetAid')
  await app.tapLast('松屿市')
  for (const page of [home, 'pages/subPages/search/search']) await app.visit(page)
  arrive()
  // Gives the late response time to take effect. Without this wait, the checks below could pass
  // before a wrong move happens.
  await app.settle()
  expect(await app.address()).toContain('search')
  expect(app.readStorage('agencyData').areaname).not.toBe('松屿市')
})
