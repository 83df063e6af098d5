/*
 * Taps on whole pages faster than a user can react, and checks which taps count. `hammer` lets the
 * page rest, fixes one point and taps it repeatedly through `touch`, which hits whatever is there
 * at that moment. Taps that land on something new, or repeat an action such as a like, must be
 * ignored, while steppers, keypads and the back button must count each one.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../test/app'

const notice = (id: number) => `pages/mainPages/noticeDetail/noticeDetail?id=${id}`

/**
 * The whole trimmed text or the `aria-label` must match, so `3` doesn't find a button that shows
 * 13. The first match in the document wins.
 */
const buttonOf = (app: Awaited<ReturnType<typeof openApp>>, name: string) =>
  [...app.window.document.querySelectorAll('button, [role=switch]')].find(
    (one) => one.textContent?.trim() === name || one.getAttribute('aria-label') === name,
  )!

/** Taps several times at the position of a button, even if another element is there by then. */
async function hammer(app: Awaited<ReturnType<typeof openApp>>, name: string, times = 2, gap = 100) {
  // A pause of a second separates this series from earlier taps, so that its first tap counts.
  await app.pass(1000)
  const thing = buttonOf(app, name)
  thing.scrollIntoView({ block: 'center' })
  // Measured once, after scrolling. The taps stay at this point even if the button moves or
  // disappears.
  const place = on(thing)
  // The cover of a loading page may stay up to half a second longer, in real time.
  const isCovered = () => thing.ownerDocument.elementFromPoint(place.clientX, place.clientY)?.matches('.loading')
  while (isCovered()) await new Promise((done) => setTimeout(done, 10))
  for (let time = 0; time < times; time++) await touch(app, place, undefined, gap)
}

/** Returns a point on an element. `part` 0 is the top edge, 1 the bottom edge. */
function on(thing: Element, part = 0.5) {
  // For a top of 100 and a height of 40, `part` 0.9 gives a `clientY` of 136, close to the lower
  // neighbour.
  const { left, top, width, height } = thing.getBoundingClientRect()
  return { clientX: left + width / 2, clientY: top + height * part }
}

async function touch(
  app: Awaited<ReturnType<typeof openApp>>,
  place: ReturnType<typeof on>,
  types = ['pointerdown', 'pointerup', 'click'],
  gap = 300,
) {
  const { document, PointerEvent } = app.window as Window & typeof globalThis
  // Chosen once for each tap, so the click goes to the element that got the `pointerdown`, even if
  // that event changes the page.
  const target = document.elementFromPoint(place.clientX, place.clientY)!
  for (const type of types) {
    // A `detail` of 1 marks a click by a pointer; clicks from the keyboard have 0.
    target.dispatchEvent(new PointerEvent(type, { ...place, bubbles: true, cancelable: true, detail: 1 }))
  }
  await app.pass(gap)
}

test('a button that appears under the finger ignores quick taps at first', async () => {
  const app = await openApp('pages/subPages/balance/balance')
  await app.tap('送5元')
  // The taps come at 0, 240, 480 and 720 ms. Those after the first may land on the payment button
  // that appears, and must not pay.
  await hammer(app, '下一步', 4, 240)
  await app.see('确认支付')
  expect(app.text()).not.toContain('浏览器中的微信替身')
  // The pause at the start of `hammer` is long enough for this single tap to count.
  await hammer(app, '确认支付', 1)
  await app.see('浏览器中的微信替身')
})

test('continuous tapping takes effect again after about a second', async () => {
  const app = await openApp('pages/subPages2/coursegoods/coursegoods?id=901')
  await app.see('立即报名')
  // The last tap comes 1500 ms after the first, so the series outlasts the time in which taps are
  // ignored.
  await hammer(app, '立即报名', 6, 300)
  await app.see('选择名额')
})

test('a new filter column ignores a quick tap that was meant for the previous column', async () => {
  const app = await openApp('pages/mainPages/store/list')
  await app.tap('分类')
  await app.see('购物')
  await app.pass(1000)
  // Both points keep the height of their category, but share an x of 280, where the next column
  // appears.
  const [food, shopping] = ['美食', '购物'].map((name) => ({ ...on(buttonOf(app, name)), clientX: 280 }))
  await touch(app, food)
  await touch(app, shopping)
  await app.see('面馆小吃')
  await app.pass(1000)
  // The same point as before, but after a rest, so this tap does choose in the new column.
  await touch(app, shopping)
  expect(app.text()).not.toContain('面馆小吃')
})

test('a quick double tap changes a switch, checkbox or like only once', async () => {
  const app = await openApp('pages/subPages/merchant/merchantClerkList/merchantClerkList', () => {}, {
    storage: { checkStoreid: 2 },
  })
  await hammer(app, '停用')
  await app.see('修改店员状态成功')
  // The success message looks the same after one change or two, so the requests are counted.
  expect(app.sent('&p=store&do=changeAdminEnabled')).toHaveLength(1)

  const form = await openApp('parts?name=Forms')
  const tick = form.window.document.querySelector<HTMLInputElement>('label > [type=checkbox]')!
  const before = tick.checked
  tick.scrollIntoView({ block: 'center' })
  // One tap for each of the two characters, 300 ms apart. If both counted, the checkbox would be
  // back in its first state.
  for (const _ of '12') await touch(form, on(tick.parentElement!))
  expect(tick.checked).toBe(!before)

  const feed = await openApp('pages/subPages2/blindDate/dynamics/index')
  await hammer(feed, '3')
  expect(feed.sent('&p=dating&do=dynamicFabulous')).toHaveLength(1)

  const post = await openApp('pages/subPages/postDetails/postDetails?id=11')
  await hammer(post, '赞')
  expect(post.sent('&p=pocket&do=fabulous')).toHaveLength(1)
})

test('a quick double tap deletes or dials only once, and does not close a new popup', async () => {
  const app = await openApp('parts?name=Forms')
  const count = (what: string) => app.window.document.querySelectorAll(what).length
  const pictures = count('[aria-label=删除图片]')
  await hammer(app, '删除图片')
  // If another picture moves into the gap, the second tap falls on its delete button, and must not
  // remove it too.
  expect(count('[aria-label=删除图片]')).toBe(pictures - 1)
  await hammer(app, '请选择活动')
  // The second tap must neither close the new popup nor open another one.
  expect(count('.van-overlay')).toBe(1)
  // The buttons of the sheet cover the edge of the row that opens the sheet.
  await app.visit('parts?name=Forms&')
  await app.see('请选择活动')
  const row = [...app.window.document.querySelectorAll('.row')].find((one) => one.textContent!.includes('开业活动'))
  // Makes the row at least 1600 px high, so that it lies behind the options of the sheet.
  row!.setAttribute('style', 'padding: 800px 0')
  await app.tap('请选择活动')
  const edge = on(buttonOf(app, '买一送一'), 0)
  await hammer(app, '买一送一')
  // If the second tap reached the row behind the closed sheet, the sheet would open again and show
  // this option.
  expect(app.text()).not.toContain('全场八折')
  // The second tap lands a little higher, on the option above.
  await app.pass(1000)
  // The sheet is closed now, so this tap hits the row and opens it again. The next one lands 12 px
  // higher, across the upper edge of the option, and must not choose its neighbour.
  await touch(app, { ...edge, clientY: edge.clientY + 3 }, undefined, 250)
  await touch(app, { ...edge, clientY: edge.clientY - 9 })
  expect(app.text()).toContain('买一送一')
  await app.visit('parts?name=CardWithMenu')
  await hammer(app, '更多操作')
  expect(count('[aria-expanded=true]')).toBe(1)
  await app.visit('pagesA/hotelhomepage/Hoteldetails/Hoteldetails?hotelid=10')
  await hammer(app, '导航')
  expect(app.outside).toHaveLength(1)
})

test('every quick tap counts on steppers, keypads, pickers and the back button', async () => {
  const app = await openApp('parts?name=Forms')
  const amount = () => Number(app.getFieldValue('数量'))
  const before = amount()
  await hammer(app, '增加', 4)
  expect(amount()).toBe(before + 4)

  const bill = await openApp('pages/subPages2/newBuyOrder/newBuyOrder?sid=2')
  await bill.see('林夏')
  for (const key of '1280') await bill.tap(key)
  // Two deletions turn 1280 into 12, so neither may be dropped.
  await hammer(bill, '退格', 2, 200)
  await bill.see('金额: 12x')
  // Two neighbouring keys, tapped near their common edge.
  await touch(bill, on(buttonOf(bill, '4'), 0.9))
  await touch(bill, on(buttonOf(bill, '7'), 0.1))
  await bill.see('金额: 1247x')

  const post = await openApp('pages/subPages2/hirePlatform/postRecruitment/postRecruitment')
  await post.see('包住')
  await hammer(post, '包住')
  await touch(post, on(buttonOf(post, '五险一金')))
  // Two taps bring the first button back to its earlier state, the single tap switches its
  // neighbour on, and the third stays untouched.
  expect(['包住', '五险一金', '包吃'].map((name) => buttonOf(post, name).ariaPressed)).toEqual([
    'true',
    'true',
    'false',
  ])

  await app.visit('parts?name=Pickers')
  await app.tap('请选择出生年月日')
  await app.see('1995年')
  const years = app.window.document.querySelector('[role=listbox]')!
  // The wheel turns under a fixed point: each tap there selects the following year, so three taps
  // lead from 1995 to 1998.
  const next = on(years.querySelector('[aria-selected=true]')!.nextElementSibling!)
  for (let time = 0; time < 3; time++) {
    await touch(app, next)
    // The picker's wheel turns in real time, which the test can't speed up.
    while (years.getAnimations().length) await new Promise(requestAnimationFrame)
  }
  await app.pass(300)
  expect(years.querySelector('[aria-selected=true]')!.textContent).toBe('1998年')

  const pages = await openApp(notice(0), (city) => {
    city.notices = ['0', '1', '2'].map((id) => ({
      id,
      title: `公告${id}`,
      content: `<a href="${notice(Number(id) + 1)}">下一篇</a>`,
      createtime: '2026-06-12',
    }))
  })
  for (const title of ['公告1', '公告2']) {
    await pages.tap('下一篇')
    await pages.see(title)
  }
  // Two steps back from notice 2 end at notice 0. If one tap were ignored, notice 1 would still be
  // open.
  await hammer(pages, '返回')
  expect(pages.text()).toContain('公告0')
})

test('after a switch to another tab, a list still loads its next page', async () => {
  const link = 'p=store&do=homeList'
  const tab = { type: 'store', request_link: link }
  const data = { C1: { nickname: '附近', ...tab }, C2: { nickname: '最新', ...tab } }
  const app = await openApp('pages/mainPages/index/diypage', ({ replies }) => {
    const item = [{ id: 'options', data, style: [] }]
    replies.set('&do=HomePage', () => Response.json({ errno: 0, data: { page: {}, item } }))
    replies.set(`&${link}`, ({ fields }) => {
      // The names carry the requested page: `店1-11` is the last store of page 1, and `店2-0` can
      // only come from a request for page 2.
      const list = Array.from({ length: 12 }, (_, at) => ({ storename: `店${fields.page}-${at}`, shop_url: `${at}` }))
      return Response.json({ errno: 0, data: { list, total: 2 } })
    })
  })
  await app.see('店1-11')
  // Holds back the answer for the new tab, so that it arrives only after the switch.
  const answer = app.holdResponse(link)
  await touch(app, on(app.window.document.querySelectorAll('[role=tab]')[1]), undefined, 200)
  answer()
  await app.settle()
  await app.pass(1000)
  // Far beyond the end of the list, so the page scrolls to its bottom, where the next page is due.
  app.window.document.querySelector('.page-body')!.scrollTo(0, 99_999)
  await app.see('店2-0')
})
