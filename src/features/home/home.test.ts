/*
 * Checks how the home page and the designed pages load, reload and keep their state.
 * `fiveSections` replaces the server's design with five titles, so the tests can count which
 * section was requested and when, while other tests use the demo city's own design. `advert` and
 * `openAdvert` build a home page with one advert and, if needed, the time when it was last shown.
 * Replies and clocks are set before the page opens or between two visits, because each load reads
 * them anew.
 */
import { expect, test } from 'vitest'
import { formatDate } from '../../../demo/city/calendar.ts'
import designed from '../../../demo/home/designed.ts'
import { openApp } from '../../../test/app'

const home = 'pages/mainPages/index/index'
const keys = ['一', '二', '三', '四', '五']
type City = Awaited<ReturnType<typeof openApp>>['city']

/** Sets up a home page with five sections, which contain only a title. */
function fiveSections(city: City) {
  city.replies.set('&do=newHomePage', () =>
    Response.json({ errno: 0, data: { adv: [], page: { copytext: ['页脚'] }, item: keys } }),
  )
  // Each title contains the key of its section, so the text on the page shows which sections
  // arrived and in what order.
  city.replies.set('&do=getItemParams', ({ fields }) => {
    const data = { id: 'title2', params: { mainText: `第${fields.item_key}栏` }, style: [] }
    return Response.json({ errno: 0, data })
  })
}

test('a home page section that failed to load can be retried, a disabled section is skipped', async () => {
  const app = await openApp(home, (city) => {
    fiveSections(city)
    // The clock stands ten seconds before midnight, so the 20 seconds that pass below reach the
    // next day.
    city.now = () => Date.parse(`${formatDate(Date.now())}T23:59:50+08:00`)
    const answer = city.replies.get('&do=getItemParams')!
    // Only the first request for the second section fails. Later ones get the normal answer.
    let lost = false
    city.replies.set('&do=getItemParams', (fetchData) => {
      // A reply with an error number means that the section is disabled. It is skipped without a
      // retry, unlike the status 502 below.
      if (fetchData.fields.item_key === '四') return Response.json({ errno: 1, message: '组件已关闭' })
      if (fetchData.fields.item_key !== '二' || lost) return answer(fetchData)
      lost = true
      return new Response('', { status: 502 })
    })
  })
  await app.see('没有加载成功，点击重试')
  // Sections load one after another, so the failed second one holds back the rest. The footer
  // doesn't wait for them.
  expect(app.text().match(/第.栏|页脚/g)).toEqual(['第一栏', '页脚'])
  await app.tap('没有加载成功，点击重试')
  await app.see('第五栏')
  expect(app.text().match(/第.栏|已关闭/g)).toEqual(['第一栏', '第二栏', '第三栏', '第五栏'])
  // The retry repeats only the second section and then goes on. The first isn't requested again.
  expect(app.sent('&do=getItemParams').map((one) => one.item_key)).toEqual(['一', '二', '二', '三', '四', '五'])

  // On the next day the page reloads. The sections that it has already received stay.
  app.city.replies.set('&do=getItemParams', () => Response.json({ errno: 1, message: '系统繁忙' }))
  await app.pass(20_000)
  await app.leaveAndReturn()
  // The six requests from before and one for each of the five sections make 11.
  expect(app.sent('&do=getItemParams')).toHaveLength(11)
  expect(app.text().match(/第.栏|繁忙/g)).toEqual(['第一栏', '第二栏', '第三栏', '第五栏'])
})

test('the home page stops loading its lower sections for half a second after a tap', async () => {
  let arrive = () => {}
  // A promise runs its function at once, so `arrive` is set before the page asks for the third
  // section.
  const third = new Promise<void>((done) => {
    arrive = done
  })
  const app = await openApp(home, (city) => {
    fiveSections(city)
    city.now = () => Date.parse(`${formatDate(Date.now())}T23:59:55+08:00`)
    const answer = city.replies.get('&do=getItemParams')!
    city.replies.set('&do=getItemParams', async (fetchData) => {
      // Holding this answer back keeps the load in the middle while the tap happens.
      if (fetchData.fields.item_key === '三') await third
      return answer(fetchData)
    })
  })
  await app.pass(5000)
  app.window.dispatchEvent(new PointerEvent('pointerdown'))
  arrive()
  await app.see('第三栏')
  // The third section still appears, but the fourth must not be requested yet.
  expect(app.sent('&do=getItemParams')).toHaveLength(3)
  // A reload replaces the unfinished load.
  await app.leaveAndReturn()
  await app.pass(500)
  await app.see('第五栏')
  // Three requests belong to the interrupted load. The reload then starts from the first section,
  // not from the fourth.
  expect(app.sent('&do=getItemParams').map((one) => one.item_key)).toEqual([...keys.slice(0, 3), ...keys])
})

test('a reminder for a sale updates the home page without removing its sections', async () => {
  const app = await openApp(home)
  await app.see('青澜吃货群')
  await app.tap('提醒我')
  await app.see('开抢前五分钟提醒您')
  expect(app.sent('&p=rush&do=follow')).toMatchObject([{ id: '104' }])
  // The reload must wait until the success message has been shown, so there is still only one
  // request for the page.
  expect(app.sent('&do=newHomePage')).toHaveLength(1)

  let goOn = () => {}
  const wait = new Promise<void>((done) => {
    goOn = done
  })
  // The answers for the sections wait for `goOn`, which leaves time to see that the old sections
  // stay during the reload.
  app.city.replies.set('&do=getItemParams', async (fetchData) => {
    await wait
    return Response.json({ errno: 0, data: designed.platform.getItemParams(fetchData) })
  })
  // `useReminder` waits 1500 milliseconds before it calls `onChanged`, which leads to the second
  // request.
  await app.pass(1500)
  expect(app.sent('&do=newHomePage')).toHaveLength(2)
  expect(app.text()).toContain('青澜吃货群')
  goOn()
  await app.see('已关注')
  expect(await app.address()).toBe(home)
})

test('the stored gift is deleted when the user leaves the home page', async () => {
  const redItem = { recordid: 5 }
  const sharing = await openApp(`${home}?isRedShare=1&isRedId=5`, fiveSections, { storage: { redItem } })
  await sharing.tap('关闭')
  // Closing the hint isn't enough to delete the gift. It must stay until another page opens.
  expect(sharing.readStorage('redItem')).toEqual(redItem)
  await sharing.tap('联系与分享')
  await sharing.visit('pages/subPages/customer/customer')
  await sharing.see('客服')
  expect(sharing.readStorage('redItem')).toBeNull()

  // With `isred` in the address, the stored gift goes as soon as the page opens, and no hint to
  // share appears.
  const claiming = await openApp(`${home}?isRedShare=1&isred=5`, fiveSections, { storage: { redItem } })
  expect(claiming.readStorage('redItem')).toBeNull()
  expect(claiming.text()).not.toContain('点击右上角分享')
})

test('a designed page keeps the selected city, whatever the position of the phone', async () => {
  // The phone is far from the stored city at latitude 30.27, so a lookup by the phone's position
  // would start with 39.
  const position = { lat: 39.9, lng: 116.4 }
  const agencyData = { aid: '1', areaid: '331300', areaname: '青澜市', lat: '30.27', lng: '120.15' }
  const app = await openApp('pages/mainPages/index/diypage?type=2&id=15', () => {}, {
    position,
    storage: { agencyData },
  })
  await app.see('正在抢购')
  expect(app.sent('&do=GetAid').filter((one) => one.lat.startsWith('39'))).toEqual([])
  expect(app.sent('&do=HomePage')).toMatchObject([{ aid: '1', type: '2', page_id: '15' }])
})

test('a designed page that failed to load can be loaded again', async () => {
  const app = await openApp('pages/subPages/callpge/index', (city) => {
    city.replies.set('&do=HomePage', () => Response.json({ errno: 1, message: '稍后再试' }))
  })
  await app.tap('确定')
  app.city.replies.clear()
  await app.tap('稍后再试，点击重试')
  await app.see('附近吃什么')
  expect(app.title()).toBe('吃在青澜')
})

test('the list of business cards keeps its filters after a reload on the next day', async () => {
  const app = await openApp('pages/mainPages/index/diypage?type=13', (city) => {
    city.now = () => Date.parse(`${formatDate(Date.now())}T23:59:50+08:00`)
  })
  await app.see('林夏')
  await app.tap('最新')
  await app.tap('人气最高')
  // The `s` flag lets the dot match line breaks, so the pattern checks the order of the two names
  // in the list.
  await expect.poll(app.text).toMatch(/唐果.*沈渔舟/s)

  for (const name of ['青澜市', '湖滨区']) await app.tap(name)
  await app.pass(20_000)
  await app.leaveAndReturn()
  await app.see('湖滨区')
  // The district must be in the request that follows the reload, not only in the label on the
  // page.
  expect(app.sent('&p=citycard&do=homeList').at(-1)).toMatchObject({ city_id: '331302' })
})

test('changed customer service settings apply as soon as the home page has loaded', async () => {
  const app = await openApp(home)
  app.city.customerService.suspension = '0'
  // The page below stays in the document after a visit, so the buttons of covered pages are left
  // out.
  const buttons = () => app.window.document.querySelectorAll('.page:not(.covered) .icon').length
  expect(buttons()).toBe(1)
  await app.visit(`${home}?2`)
  expect(buttons()).toBe(0)
})

/**
 * The defaults give a countdown of five seconds, a close button and a picture that doesn't open
 * its link. `click` "0" makes the picture open it.
 */
const advert = (params: object, click = '1') => ({
  id: 7,
  params: { style: 'default', autoclose: '5', canclose: '1', ...params },
  data: { C1: { imgurl: '/pictures/scenes/lake.png', linkurl: 'pages/subPages/customer/customer', click } },
})

/**
 * `last` is in seconds. The 7 in its storage key is the advert's `id`, so both must change
 * together.
 */
const openAdvert = (record: object, last?: number) =>
  openApp(home, (city) => void Object.assign(city, { advert: record }), { storage: last ? { timeStamp7: last } : {} })

test('an advert closes after its countdown, or by a tap if that is allowed', async () => {
  const closing = await openAdvert(advert({}))
  // The number and the word are joined by a no-break space, which an ordinary space in the test
  // wouldn't match.
  await closing.see('5\u00a0关闭')
  await closing.pass(4000)
  expect(closing.text()).toContain('1\u00a0关闭')
  await closing.pass(1000)
  expect(closing.text()).not.toContain('\u00a0关闭')

  const lasting = await openAdvert(advert({ canclose: '0' }))
  // A tap on the picture must not close this advert, and the countdown shows seconds instead of
  // the word for closing.
  await lasting.tap('广告')
  expect(lasting.text()).toContain('5\u00a0秒')

  const below = await openAdvert(advert({ style: 'small-bot' }, '0'))
  await below.tap('关闭')
  // Without a countdown, a close button or a link, the user could never get rid of the advert, so
  // it must not appear at all.
  const locked = await openAdvert(advert({ canclose: '0', autoclose: '0' }))
  // Here the link is a way out, so the advert appears. It must be gone after the user comes back.
  const leading = await openAdvert(advert({ canclose: '0', autoclose: '0' }, '0'))
  await leading.tap('广告')
  await leading.goBack()
  for (const app of [below, locked, leading])
    expect(app.frame.contentDocument!.querySelector('[alt="广告"]')).toBeNull()
})

test('an advert appears only once in its interval', async () => {
  const once = { showtype: '1', showtime: 30 }
  const now = Math.floor(Date.now() / 1000)
  // `showtime` 30 means 30 minutes, or 1800 seconds: after 1700 the advert stays hidden, after
  // 1801 it is due.
  expect((await openAdvert(advert(once), now - 1700)).text()).not.toContain('关闭')
  const due = await openAdvert(advert(once), now - 1801)
  await due.tap('广告')
  expect(due.text()).not.toContain('\u00a0关闭')
  expect(due.readStorage('timeStamp7')).toBeGreaterThan(now - 100)

  // The interval has ended by the city's clock, but not by the phone's.
  const later = due.city.now() + 1_801_000
  // 1,801,000 milliseconds are one second more than the interval. `later` is computed beforehand,
  // as the new function would otherwise call itself.
  due.city.now = () => later
  await due.visit('pages/subPages/customer/customer')
  await due.visit(home)
  await due.see('5\u00a0关闭')
})

test('selecting another category clears the selected subcategory', async () => {
  const app = await openApp('pages/mainPages/index/diypage?type=13')
  for (const choice of ['关闭', '分类', '餐饮', '面馆', '面馆', '设计', '关闭', '最新', '离我最近'])
    await app.tap(choice)
  const last = app.sent('&p=citycard&do=homeList').at(-1)
  // The subcategory 面馆 belongs to the first category, so it must be empty after the change to 设计.
  expect(last).toMatchObject({ cate_one: '2', cate_two: '', sort: '3' })
})

test("the home page asks only once whether to switch to the phone's city", async () => {
  const app = await openApp(home, ({ replies }) => {
    const data = { status: 1, memberCityName: '松屿市', memberCityAid: 2, memberCityAreaid: '331400' }
    replies.set('&do=Aidtip', () => Response.json({ errno: 0, data }))
  })
  // Leaves the home page for three minutes and comes back, which is what makes the page check the
  // phone's city again.
  const lookAway = async () => {
    await app.tap('联系客服')
    await app.pass(180_000)
    await app.goBack()
    await app.pass(1000)
  }
  await lookAway()
  await app.see('定位到您在松屿市,是否切换到该地区?')
  await app.tap('取消')
  // Counted after the refusal, so the second absence must not add a single request.
  const { length } = app.sent('&do=Aidtip')
  await lookAway()
  expect(app.sent('&do=Aidtip')).toHaveLength(length)
})
