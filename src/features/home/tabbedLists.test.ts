/*
 * Tests the sections whose tabs each load a list. `openLists` serves a page with the given
 * sections and a default reply for stores, which a test can replace through `prepare` or later in
 * `app.city.replies`. The tests check the visible texts together with the requests sent, since
 * only the requests show which pages and filters the app asked for. Two tests hold a reply back
 * until they call `answer`, to force a certain order of events.
 */
import { expect, test } from 'vitest'
import { formatDate } from '../../../demo/city/calendar.ts'
import { openApp } from '../../../test/app'

type App = Awaited<ReturnType<typeof openApp>>
const typed = 'pages/mainPages/index/diypage'
const stores = '&p=store&do=homeList'
const sales = '&p=rush&do=homeList'

/** Opens a page with these sections. Each list of stores has three pages. */
const openLists = (item: object[], storage = {}, prepare = (_city: App['city']) => {}) =>
  openApp(
    typed,
    (city) => {
      city.replies.set('&do=HomePage', () => Response.json({ errno: 0, data: { page: {}, item } }))
      // The names contain page and position, so 店2-0 is the first store of page 2. `total` is the
      // number of pages here, not of items.
      city.replies.set(stores, ({ fields }) => {
        const list = Array.from({ length: 12 }, (_, at) => ({ storename: `店${fields.page}-${at}`, shop_url: `${at}` }))
        return Response.json({ errno: 0, data: { list, total: '3' } })
      })
      // Runs last, so that a test can replace the replies set above.
      prepare(city)
    },
    { storage },
  )

async function toTheEnd(app: App) {
  app.frame.contentDocument!.querySelector('.page-body')!.scrollTo(0, 99_999)
  // The browser reports the scrolling with the next frame. Without this wait, `settle` could
  // return before the app has begun to load anything.
  await new Promise(requestAnimationFrame)
  await app.settle()
}

test('a tab shows only its own items, and loads more at the end', async () => {
  // `C1` has two names, of which only `nickname` may appear. `C3` has no `request_link`, so it
  // must not become a tab.
  const data = {
    C1: { nickname: '好店', name: '别名', type: 'store', request_link: 'p=store&do=homeList' },
    C2: { nickname: '抢购', type: 'rush', request_link: 'p=rush&do=homeList' },
    C3: { nickname: '不全的' },
  }
  const app = await openLists([{ id: 'options', data, style: [] }])
  await app.see('店1-11')
  expect(app.text()).not.toMatch(/不全的|别名/)
  await toTheEnd(app)
  await app.see('店2-0')
  await toTheEnd(app)
  await app.see('店3-0')
  await toTheEnd(app)
  // The last scroll came after page 3 of 3 and must not have requested a fourth page.
  expect(app.sent(stores).map(({ page }) => page)).toEqual(['1', '2', '3'])

  let answer = () => {}
  // The reply waits for `answer()`, which comes only after the return to the first tab. The late
  // goods must not appear among the stores.
  app.city.replies.set(sales, async () => {
    await new Promise<void>((later) => {
      answer = later
    })
    return Response.json({ errno: 0, data: { list: [{ id: 1, goods_name: '面' }], total: 1 } })
  })
  const tabs = [...app.frame.contentDocument!.querySelectorAll<HTMLElement>('[role=tab]')]
  tabs[1].click()
  // The stores have to disappear while the reply for the new tab is still open. The click returns
  // before the page is redrawn, hence the polling.
  await expect.poll(app.text).not.toContain('店1-0')
  tabs[0].click()
  await app.see('店1-0')
  answer()
  await app.settle()
  expect(app.text()).not.toContain('面')
})

test('a tab whose feature is disabled is hidden without an error message', async () => {
  const data = {
    C1: { nickname: '抢购', type: 'rush', request_link: 'p=rush&do=homeList' },
    C2: { nickname: '好店', type: 'store', request_link: 'p=store&do=homeList' },
  }
  const app = await openLists([{ id: 'options', data, style: [] }], {}, (city) => {
    // The city starts at 23:59:50, so the 20 seconds that pass below lead to 00:00:10 of the next
    // day.
    city.now = () => Date.parse(`${formatDate(Date.now())}T23:59:50+08:00`)
    city.replies.set(sales, () => Response.json({ errno: 1, message: '抢购已关闭' }))
  })
  await app.see('店1-11')
  expect(app.text()).not.toContain('抢购')
  // This list has worked before, so its failure is reported, and the old rows stay instead of the
  // tab being hidden.
  app.city.replies.set(stores, () => Response.json({ errno: 1, message: '系统繁忙' }))
  await app.leaveAndReturn()
  await app.see('系统繁忙')
  await app.see('店1-11')

  // On the next day the feature is enabled again.
  app.city.replies.set(sales, () =>
    Response.json({ errno: 0, data: { list: [{ id: 1, goods_name: '面' }], total: 1 } }),
  )
  await app.pass(20_000)
  await app.leaveAndReturn()
  await app.see('店1-11')
  await app.tap('抢购')
  await app.see('面')
})

test('scrolling to the end during a reload still loads the next page', async () => {
  const data = { C1: { nickname: '好店', type: 'store', request_link: 'p=store&do=homeList' } }
  // The tall blank section keeps the end of the list off the first screen, so that it is reached
  // only by scrolling.
  const app = await openLists([
    { id: 'blank', style: { height: 2000 } },
    { id: 'options', data, style: [] },
  ])
  await app.see('店1-11')
  const reply = app.city.replies.get(stores)!
  let answer = () => {}
  app.city.replies.set(stores, async (fetchData) => {
    await new Promise<void>((later) => {
      answer = later
    })
    return reply(fetchData)
  })
  await app.leaveAndReturn()
  await toTheEnd(app)
  // Both requests are for page 1: the first load and the reload. The scroll must not ask for page
  // 2 yet, but it must not be forgotten either, as page 2 follows below without another scroll.
  expect(app.sent(stores).map(({ page }) => page)).toEqual(['1', '1'])
  // The normal reply has to be back before `answer()`, or the request for page 2 would be held
  // too.
  app.city.replies.set(stores, reply)
  answer()
  await app.see('店2-0')
})

test('the request of a tab contains the filters of its section', async () => {
  // Fills all three name fields, so that the cases needn't care which one a section reads.
  const tab = (link: string, more = {}) => ({ name: '一', nickname: '一', title: '一', request_link: link, ...more })
  // Each case lists a section, the request that its tab must send and the fields expected in it.
  // Names and values can change on the way: `orders: 3` is sent as `sort: '3'`, and `status: 4` as
  // `status: '1'`. A tab with an empty link asks for stores.
  const cases: [section: object, action: string, fields: object][] = [
    [{ id: 'options3', data: { 1: tab('', { order: 2 }) } }, stores, { order: '2', is_total: '1' }],
    [{ id: 'options2', data: { 1: tab('p=rush&do=homeList', { orders: 3 }) } }, sales, { sort: '3', cate_id: '0' }],
    [
      { id: 'options2', data: { 1: tab('p=housekeep&do=getServicelist', { status: 4 }) } },
      '&p=housekeep&do=getServicelist',
      { status: '1' },
    ],
    [
      { id: 'options2', data: { 1: tab('p=dating&do=homeList', { gneder: 2 }) } },
      '&p=dating&do=homeList',
      { gneder: '2' },
    ],
  ]
  const app = await openLists(cases.map(([section]) => ({ style: [], params: '', ...section })))
  for (const [, action, fields] of cases) expect(app.sent(action)[0], action).toMatchObject(fields)
})

test('a reminder reloads the page but not the lists in its tabs', async () => {
  const sale = { id: 104, goods_name: '雨伞', status: '1', is_follow: 0 }
  const class_list = [{ id: 7, title: '面馆' }]
  const tabs = { C1: { name: '最近', request_link: 'p=store&do=homeList' } }
  const app = await openLists([
    { id: 'blank', style: { height: 60 } },
    { id: 'rush_goods', data: [sale], style: [] },
    { id: 'options2', params: { goods_type: 'store', class_list }, data: tabs, style: [] },
  ])
  app.city.replies.set('&p=rush&do=follow', () => {
    // The page's section holds this same object, so the next page response reports the reminder as
    // set.
    sale.is_follow = 1
    return Response.json({ errno: 0, data: '' })
  })
  await app.tap('面馆')
  await app.see('店1-0')
  await app.tap('提醒我')
  await app.pass(1500)
  expect(app.sent('&do=HomePage')).toHaveLength(2)
  const begun = app.sent(stores).filter(({ page }) => page === '1')
  // The first request has no category, and the tap on 面馆 causes the one with 7. A third entry
  // would mean that the reload of the page had also restarted the list.
  expect(begun.map(({ cate_id }) => cate_id)).toEqual([undefined, '7'])
})
