/*
 * Tests the store list and the store page by what they show and by the list requests they send.
 * Some tests use the simulated city's own stores, while others put a fixed reply in `city.replies`
 * to control the exact fields. List requests are counted as well, since an extra one would mean an
 * unwanted reload.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const list = 'pages/mainPages/store/list'
/**
 * Serves both as the key for replacing the list's reply and as the filter for recorded requests.
 */
const asked = '&p=store&do=homeList'
const position = { lat: 30.2741, lng: 120.1551 }

test('the store list matches the selected category, district and search text', async () => {
  const app = await openApp('pages/subPages2/storeClass/storeClass?id=1', () => {}, {
    storage: { curLoction: { latitude: position.lat, longitude: position.lng } },
  })
  await app.tap('搜索')
  await app.type('请输入搜索内容', '锅')
  await app.tap('搜索')
  await app.see('胖鹅火锅')
  expect(app.text()).not.toContain('周伯面馆')
  const first = { cate_one: '1', cate_two: '', search: '锅', page: '1', is_total: '1', order: '1', region_id: '331300' }
  // The array has one item, so typing and searching may cause just one list request. Numbers
  // arrive as text, such as '30.2741'.
  expect(app.sent(asked)).toMatchObject([{ ...first, lat: '30.2741' }])

  await app.tap('青澜市')
  await app.tap('老港区')
  await app.see('暂无数据，快去逛逛吧~')
  // Choosing a district resets the category from 1 to 0 but keeps the search text. The district's
  // 331303 replaces the city's 331300.
  expect(app.sent(asked).at(-1)).toMatchObject({ ...first, cate_one: '0', region_id: '331303' })

  // Closing the panel after a tap on a category selects the whole category.
  await app.tap('全部')
  await app.tap('玩乐')
  await app.tap('离我最近')
  expect(app.sent(asked).at(-1)).toMatchObject({ cate_one: '4', cate_two: '', search: '锅' })
})

test('three or more offers of a store are collapsed, and only one store is expanded at a time', async () => {
  const offer = (name: string) => ({ name })
  // Covers the edge cases: an empty offer (`active`), types without a label (`odd`, `constructor`)
  // and `goods` as an empty array. `constructor` also exists on every plain object, so a careless
  // label lookup would find a function.
  const rows: object[] = [
    {
      id: 1,
      storename: '一',
      goods: { coupon: offer('甲券'), groupon: offer('甲团'), bargain: offer('甲砍'), active: '' },
    },
    { id: 2, storename: '二', goods: { coupon: offer('乙券'), odd: offer('乙怪'), constructor: offer('乙构') } },
    { id: 3, storename: '三', goods: { packages: offer('丙礼'), halfcard: offer('丙卡') }, panorama: '1', videourl: 1 },
    { id: 4, storename: '四', goods: [] },
  ]
  const app = await openApp(list, (city) => {
    city.replies.set(asked, () => Response.json({ errno: 0, data: { list: rows, total: 1 } }))
  })
  const strips = () =>
    [...app.frame.contentDocument!.querySelectorAll<HTMLElement>('.offers')].map((one) =>
      one.innerText.split(/\s+/).join(' '),
    )
  // Three offers collapse to the first one in full, then labels. Unlabelled types vanish while
  // collapsed, two offers stay complete, and the fourth store has no strip.
  expect(strips()).toEqual(['券甲券 团 砍', '券乙券', '礼丙礼 卡丙卡'])
  await app.tap('券甲券')
  expect(strips()).toEqual(['券甲券 团甲团 砍甲砍', '券乙券', '礼丙礼 卡丙卡'])
  await app.tap('券乙券')
  expect(strips()).toEqual(['券甲券 团 砍', '券乙券 乙怪 乙构', '礼丙礼 卡丙卡'])
  // The third store has both a video and a panorama, yet the whole list shows one icon.
  expect(app.frame.contentDocument!.querySelectorAll('[alt=视频], [alt=全景]')).toHaveLength(1)
})

test("a store can be saved and called, and going back doesn't reload the store list", async () => {
  const app = await openApp(`${list}?cate_one=1`, () => {}, { position })
  await app.tap('小满茶事')
  await app.see('人喜欢')
  // Read after the page has loaded with the store already saved, so removing it gives `likes - 1`
  // and saving it again restores `likes`.
  const likes = app.city.store(3).likes
  await app.pass(600)
  expect(app.frame.contentDocument!.querySelector('video')?.getAttribute('src')).toBe('/pictures/film.webm')
  await app.tap('取消收藏')
  await app.pass(2000)
  expect(app.text()).toContain(`${likes - 1}\n人喜欢`)
  await app.tap('收藏')
  await app.see('收藏成功')
  expect(app.city.store(3).likes).toBe(likes)
  await app.pass(2000)
  await app.tap('电话')
  expect(app.outside.at(-1)).toContain('tel:')

  await app.tap('招聘')
  await app.tap('后厨点心')
  await app.goBack()
  await app.see('商家招聘')
  await app.goBack()
  // Only the first opening of the list may send a request, despite two pages opened above it and
  // two steps back.
  expect(app.sent(asked)).toHaveLength(1)
})

test("scripts in a store's data never run, and missing fields don't break the page", async () => {
  // Combines an event handler, a script element and a `javascript:` address. The app runs in a
  // frame, so `parent` is the test's window, which is checked below.
  const evil = '<img src=x onerror="parent.hurt=1"><script>parent.hurt=1</script>javascript:parent.hurt=1'
  const fields = 'storename storehours address distance mobile introduction panorama videourl logo wxapp_qrcode score'
  const record: Record<string, unknown> = Object.fromEntries(fields.split(' ').map((name) => [name, evil]))
  // The titles equal the types, so the loop below can tap the tabs by type.
  const order = ['detail', 'certification', 'photo'].map((type) => ({ type, title: type, status: 1 }))
  Object.assign(record, {
    order,
    tags: [evil],
    tagslist: [{ title: evil }],
    album: [evil],
    moreinfo: { [evil]: { value: [evil] } },
  })
  record.community = { name: evil, introduce: evil, community_id: evil }
  // The reply reads this variable at each request, so assigning it later changes the next store
  // page without opening a new app.
  let detail: object = record
  const app = await openApp('pages/mainPages/store/index?sid=3', (city) => {
    city.replies.set('&p=store&do=detail', () => Response.json({ errno: 0, data: detail }))
    // The empty second row checks that the list copes with a store without any fields.
    city.replies.set(asked, () =>
      Response.json({ errno: 0, data: { list: [{ ...record, shop_url: evil }, {}], total: 1 } }),
    )
  })
  await app.see('商家详情')
  for (const tab of ['certification', 'photo']) await app.tap(tab)
  await app.visit(list)
  await app.see('javascript:parent.hurt')
  expect(window).not.toHaveProperty('hurt')

  detail = { storename: '只有名字' }
  await app.visit('pages/mainPages/store/index?sid=4')
  await app.see('只有名字')
  expect(app.text()).toContain('未定位')
  expect(app.text()).toContain('商品列表')
})

test('a shared store opens even if the user ignores the location prompt', async () => {
  const app = await openApp('parts', () => {}, { guest: true, storage: { agencyData: null } })
  // Calls neither callback, like a prompt left unanswered. It must be replaced before the store
  // page is visited.
  app.window.navigator.geolocation.getCurrentPosition = () => {}
  await app.visit('pages/mainPages/store/index?sid=1')
  expect(app.text()).not.toContain('周伯面馆')
  // The page first waits for a position, but must give up within ten seconds and show the store
  // without one.
  await app.pass(10_000)
  await app.see('周伯面馆')
})
