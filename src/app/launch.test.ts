/*
 * Starts the whole app against a demo city and checks what a launch sends, stores and shows. The
 * tests compare the recorded requests and the storage after launches as a guest or a member, with
 * links to other cities, and with failing replies. Several launch steps depend on time, such as
 * the wait of up to 3 s for another city's agent, so the tests advance the clock with `pass`.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../test/app'

/**
 * Both kinds of launch send these first, in this order.
 */
const settings = ['&do=GetPlatformInfor', '&do=TransformationLink', '&do=CustomerService', '&do=GetimgPrefix']

test('the app sends only the expected requests when a guest or a member starts it', async () => {
  const guest = await openApp('pages/subPages/customer/customer?aid=2&head_id=51', () => {}, {
    guest: true,
    storage: { agencyData: null, cityList: null },
  })
  // Without a stored list of regions, the app requests it 3 s after the launch. That is why
  // "&do=CityInfo" comes last below.
  await guest.pass(3000)
  expect(guest.requests.map((one) => one.action)).toEqual([
    ...settings,
    '&p=Im&do=getSetInfo',
    '&do=TextSubstitution',
    '&do=Shareinfo',
    '&do=GetAid',
    '&do=CustomerService',
    '&do=CityInfo',
  ])
  // The link's city must be set before the first request goes out, or some requests would still
  // carry another one.
  expect(new Set(guest.requests.map((one) => one.fields.aid))).toEqual(new Set(['2']))
  expect([guest.readStorage('head_id'), guest.readStorage('dating_head_id')]).toEqual(['51', '51'])

  const member = await openApp('pages/subPages/customer/customer', () => {}, {
    storage: {
      agencyData: { aid: '1', areaid: '331300' },
      curLoction: { latitude: 30.1, longitude: 120.2 },
    },
  })
  expect(member.requests.map((one) => one.action)).toEqual([
    ...settings,
    '&p=Im&do=getSetInfo',
    '&p=member&do=memberInfo',
    '&do=TextSubstitution',
    '&do=Shareinfo',
    '&do=GetAid',
    '&do=CustomerService',
  ])
  expect(member.sent('&do=GetAid')).toMatchObject([{ lat: '30.1', lng: '120.2', areaid: '331300' }])
  expect(member.readStorage('userinfo').mid).toBe(member.city.members[0].mid)
  // The height keeps the proportions of the record's picture size at the app's width: 390 × 0.48 =
  // 187.2.
  expect(member.readStorage('imgstyle')).toEqual({ width: 390, height: expect.closeTo(187.2) })
})

test.each([
  ['in a browser', undefined],
  ['on a phone', { 'App.getLaunchUrl': () => ({ url: 'quelmio://open?aid=12&head_id=51' }) }],
])('a reload does not apply the city of the launch link again: %s', async (_, phone) => {
  const app = await openApp(`pages/subPages/customer/customer${phone ? '' : '?aid=12&head_id=51'}`, undefined, {
    phone,
  })
  expect([app.requests[0].fields.aid, app.readStorage('head_id')]).toEqual(['12', '51'])
  // The number of requests so far is also the index of the first request after the reload.
  const { length } = app.requests
  await app.reload()
  expect(app.requests[length].fields.aid).toBe('1')
})

test('a second link replaces the inviter, and going back does not restore the first inviter', async () => {
  const page = 'pages/subPages/customer/customer'
  const app = await openApp(`${page}?head_id=51`)
  await app.visit(`${page}?head_id=52`)
  const inviters = () => [app.readStorage('head_id'), app.readStorage('dating_head_id')]
  expect(inviters()).toEqual(['52', '52'])
  // The first page still has head_id=51 in its address, so storing the inviter again on the way
  // back would undo the second link.
  await app.goBack()
  expect(inviters()).toEqual(['52', '52'])
})

test('a page opened by a link to another city sends no request for the old city', async () => {
  const app = await openApp('pages/mainPages/store/list?aid=2', (city) => {
    // This reply never arrives, so the page can only open once the launch stops waiting for the
    // agent.
    city.replies.set('&do=GetAid', () => new Promise<Response>(() => {}))
  })
  await app.pass(3000)
  await app.see('松屿鱼面')
  // The expected list has exactly one entry, so an additional request for the old city would fail
  // the test too.
  expect(app.sent('&p=store&do=homeList')).toMatchObject([{ aid: '2', region_id: '331400' }])
})

test('a link to another city makes that city the current city at launch', async () => {
  // The stored region stands for an earlier choice of city. The launch must drop it, because the
  // link names another agent than the stored one.
  const app = await openApp('pages/mainPages/store/list?aid=2', undefined, { storage: { memberCityAreaid: '331300' } })
  await app.see('松屿鱼面')
  expect(app.readStorage('agencyData')).toMatchObject({ aid: '2', areaname: '松屿市' })
  await app.visit('pages/mainPages/pocketIInformant/pocketIInformant')
  await app.see('松屿市')
})

test('requests that fail at launch are retried until they succeed, with only one error message', async () => {
  const actions = ['&do=GetimgPrefix', '&do=CityInfo', '&do=TextSubstitution', '&p=member&do=memberInfo']
  const app = await openApp(
    'pages/subPages/goods/index',
    (city) => {
      for (const action of actions) city.replies.set(action, () => Promise.reject(new TypeError('no connection')))
      // An error page instead of JSON is a different kind of failure from a lost connection, and
      // must be retried as well.
      city.replies.set('&do=GetPlatformInfor', () => new Response('<h1>502</h1>', { status: 502 }))
    },
    { storage: { cityList: null } },
  )
  /** Advances in steps of 5 s, so that responses can arrive in between. */
  async function pass(seconds: number) {
    for (let past = 0; past < seconds; past += 5) await app.pass(5000)
  }
  // Closes the one error message. The retries of the next minute must not bring up another.
  await app.tap('确定')
  await pass(60)
  expect(app.text()).not.toContain('网络请求出错')
  // Retries must be spaced out: ten or more within this minute would be too many.
  expect(app.sent('&do=CityInfo').length).toBeLessThan(10)

  app.city.replies.clear()
  await pass(40)
  for (const key of ['platformInfor', 'imgPrefix', 'cityList', 'TextSubstitution', 'userinfo']) {
    expect(app.readStorage(key), key).toBeTruthy()
  }
  // Once everything has succeeded, the retries must end, so another 40 s may not add a single
  // request.
  const before = app.requests.length
  await pass(40)
  expect(app.requests).toHaveLength(before)
})

test('a missing picture size does not stop the app from storing the other settings', async () => {
  const app = await openApp('', (city) => {
    // Without a size, the computed height is NaN. Only this key is then skipped, and the rest of
    // the record is still stored.
    city.customerService.imgstyle = undefined as never
  })
  expect(app.readStorage('CustomerService').tel).toBe(app.city.customerService.tel)
  expect(app.readStorage('imgstyle')).toBeNull()
  expect(app.readStorage('listimgstyle')).not.toBeNull()
})

test('during an app store review, publishing pages redirect to the home page', async () => {
  const review = (city: { words: { examineing: string } }) => {
    // It must be the text "1", because the number 1 doesn't count as a review.
    city.words.examineing = '1'
  }
  const publishing = await openApp('pages/subPages/postRelease/postRelease', review)
  expect(await publishing.address()).toBe('pages/mainPages/index/index')
  const other = await openApp('pages/subPages/goods/index', review)
  expect(await other.address()).toBe('pages/subPages/goods/index')
})

test("the document title is the page's own title, or else the name of the platform", async () => {
  const app = await openApp('pages/mainPages/agreement/agreement?agremType=user', (city) => {
    city.registration.privacy = '<a href="pages/subPages/customer/customer">联系客服</a>'
  })
  await app.visit('pages/mainPages/agreement/agreement?agremType=user&type=2')
  await app.see('联系客服')
  expect(app.title()).toBe('用户协议')
  await app.tap('联系客服')
  // This page has no title of its own, so the platform's name takes over until the user goes back.
  expect(app.title()).toBe('青澜生活')
  await app.goBack()
  expect(app.title()).toBe('用户协议')
})
