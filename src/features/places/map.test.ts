/*
 * Moves the map picker and checks which place is selected and how many requests for nearby places
 * (`near`) were sent. With a known device position, opening the picker sends the first request, so
 * the counts below start at one. A move sends another after a pause of 200 ms, which is why the
 * tests let time pass with `app.pass`. The remaining tests cover the start position when the
 * device gives none, and a failing map service.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const picker = 'pages/subPages2/map/index'
const near = '/map/geocoder/v1/'
const position = { lat: 30.2741, lng: 120.1551 }

test('a place selected on the map fills the address field, and going back keeps the field', async () => {
  const app = await openApp('parts?name=Places', () => {}, { position })
  const field = () => app.getFieldValue('详细地址')
  await app.tap('定位')
  await app.tap('明月小厨')
  await app.type('补充详细地址：门牌号、楼房、房间号', '2楼')
  await app.tap('确定')
  expect(field()).toBe('明月小厨2楼')
  await app.tap('导航')
  expect(app.outside).toHaveLength(1)

  await app.type('详细地址', '后门')
  await app.tap('定位')
  await app.goBack()
  expect(field()).toBe('后门')
})

test('a place from the search stays selected until the user moves the map', async () => {
  const pois = [{ title: '旁边', address: '', location: { lat: 30, lng: 120 } }]
  // Builds a new response for each request, because the body of a `Response` can be read just
  // once.
  const nextDoor = () => Response.json({ status: 0, result: { pois } })
  const app = await openApp(picker, (city) => void city.replies.set(near, nextDoor), { position })
  await app.tap('搜索地址')
  await app.type('请输入地址', '青澜大学')
  await app.tap('青澜大学')
  await app.pass(2000)
  expect(app.text()).toContain('[当前]青澜大学')
  expect(app.title()).toBe('搜索地址')
  // One request comes from opening the map and one from the jump to the found place. The second
  // reply lists 旁边, which must not replace the selected 青澜大学.
  expect(app.sent(near)).toHaveLength(2)

  await app.swipe('地图', -150, 0)
  await app.pass(200)
  expect(app.sent(near)).toHaveLength(3)
  expect(app.text()).toContain('[当前]旁边')
})

test('a place from the list stays selected, and two moves within 200 ms send one request', async () => {
  const app = await openApp(picker, () => {}, { position })
  await app.swipe('地图', 60, 0)
  await app.pass(100)
  await app.swipe('地图', 60, 0)
  await app.pass(200)
  // The second swipe comes after 100 ms and restarts the wait, so the two swipes add one request
  // to the one from opening.
  expect(app.sent(near)).toHaveLength(2)
  await app.swipe('地图', 60, 0)
  const [, second] = app.frame.contentDocument!.querySelectorAll<HTMLElement>('.list .title')
  await app.tap(second.innerText)
  await app.pass(2000)
  expect(app.text()).toContain(`[当前]${second.innerText}`)
  // The tap came before the third swipe had waited 200 ms, so that swipe's request must not be
  // sent, even after 2000 ms.
  expect(app.sent(near)).toHaveLength(2)
})

const before = { curLoction: { latitude: 30.1, longitude: 120.2 } }
// The rows go from the strongest source to the weakest: the page address wins although `before` is
// stored too, then the last known position, then the city's.
test.each([
  ['the position in the page address', `${picker}?lat=31.2&lng=121.4`, before, [31.2, 121.4]],
  ['the last known position', picker, before, [30.1, 120.2]],
  ["the city's position", picker, {}, [30.2741, 120.1551]],
  ["the city's position on a first launch", picker, { agencyData: null }, [30.2741, 120.1551]],
])('without a position, the map starts at %s and lists no places until it is moved', async (...row) => {
  const [, url, storage, start] = row
  const app = await openApp(url, () => {}, { storage })
  expect(app.sent(near)).toEqual([])
  await app.swipe('地图', 20, 0)
  await app.pass(200)
  const [lat, lng] = app.sent(near)[0].location.split(',').map(Number)
  // The swipe of 20 pixels shifts the centre a little, so two decimals are compared, which allows
  // a difference below 0.005.
  expect(lat).toBeCloseTo(start[0], 2)
  expect(lng).toBeCloseTo(start[1], 2)
})

test.each([
  ['the position of the city is known', { errno: 0, data: { lat: '31.2', lng: '121.4' } }, [31.2, 121.4]],
  ['its request has failed', { errno: 1 }, [34.7667, 113.7693]],
])('on a first launch, the map appears once %s', async (_, reply, [lat, lng]) => {
  // The promise's executor runs at once, so `arrive` is set before it is used; the `!` tells
  // TypeScript so.
  let arrive!: (reply: Response) => void
  const held = new Promise<Response>((done) => (arrive = done))
  const app = await openApp(picker, (city) => void city.replies.set('&do=GetAid', () => held), {
    storage: { agencyData: null },
  })
  const map = () => app.frame.contentDocument!.querySelector('[aria-label=地图]')
  expect(map()).toBeNull()
  arrive(Response.json(reply))
  await expect.poll(map).not.toBeNull()
  await app.swipe('地图', 20, 0)
  await app.pass(200)
  const asked = app.sent(near)[0].location.split(',').map(Number)
  expect(asked[0]).toBeCloseTo(lat, 2)
  expect(asked[1]).toBeCloseTo(lng, 2)
})

test('the listed places stay on the screen when the map service fails', async () => {
  const app = await openApp(picker, () => {}, { position })
  const before = app.text()
  app.city.replies.set(near, () => Response.json({ status: 121 }))
  await app.swipe('地图', -150, 0)
  await app.pass(200)
  // Proves that the failing request was really sent; otherwise the unchanged text would prove
  // nothing.
  expect(app.sent(near)).toHaveLength(2)
  expect(app.text()).toBe(before)
})
