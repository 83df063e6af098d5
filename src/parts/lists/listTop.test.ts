/*
 * Runs pages of the app in a frame, and measures where rows end up after a filter is selected or
 * the user returns. The tests script the server's replies or add orders to the demo city, so that
 * rows change while others are on the screen. Positions are compared in px of the viewport,
 * because that is where the user sees and taps them.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../demo/city/city.ts'
import { type Order, pay, placeOrder } from '../../../demo/city/orders.ts'
import { openApp } from '../../../test/app'

/**
 * Opens a list with three pages of ten records. Type 2 has only one record. The name of each record contains the
 * requested type and page. `hold` delays the responses.
 */
async function openRecords() {
  // Responses are delayed only while this is a pending promise. Undefined or resolved, it lets
  // them through.
  let held: Promise<void> | undefined
  let age = '旧'
  const app = await openApp('pages/subPages/writeRecord/index', ({ replies }) => {
    replies.set('&p=member&do=memberVerifList', async ({ fields: { type, page } }) => {
      const kind = `${age}${type || '全'}`
      // The name is already fixed here, so a delayed response shows the state at the time of its
      // request.
      await held
      const [rows, totalpage] = type === '2' ? [1, 1] : [10, 3]
      const list = Array.from({ length: rows }, (_, at) => ({ nickname: `${kind}-${page}-${at}` }))
      const typelist = [
        { name: '甲类', type: '1' },
        { name: '乙类', type: '2' },
      ]
      // The total contains the type and the page too, so it shows which response came last: 旧全-3-
      // after the third page of the unfiltered list.
      return Response.json({ errno: 0, data: { list, totalpage, allnum: `${kind}-${page}-`, allfen: 1, typelist } })
    })
  })
  const body = app.frame.contentDocument!.querySelector<HTMLElement>('.page-body')!
  const scrollTo = async (top: number) => {
    body.scrollTo(0, top)
    await new Promise((later) => setTimeout(later, 100))
    await app.settle()
  }
  // Page 1 is loaded on opening, so this scrolls to the end more often than the other two pages
  // need. The last row of page 3 then confirms that all of them are there.
  for (let page = 0; page < 4; page++) await scrollTo(99_999)
  await app.see('旧全-3-9')
  return {
    app,
    body,
    scrollTo,
    renew() {
      age = '新'
    },
    hold() {
      let answer = () => {}
      // A promise runs its function at once, so `answer` is already replaced when `hold` returns.
      held = new Promise((done) => {
        answer = done
      })
      return async () => {
        answer()
        await app.settle()
      }
    },
  }
}

test('a new filter replaces the old rows with a loading text, and scrolls to the top', async () => {
  const { app, body, hold } = await openRecords()
  await app.see('核销总数旧全-3-次')
  for (const [from, to, rows] of [
    ['所有类型', '甲类', '旧1'],
    ['甲类', '乙类', '旧2'],
  ]) {
    // Delay the response before tapping, because the loading text is checked before it arrives.
    const answer = hold()
    await app.tap(from)
    await app.tap(to)
    // This pattern matches the old total, such as 旧全-3-, as well as the row names, so both must be
    // gone.
    expect(app.text()).not.toMatch(/旧.-\d/)
    expect(app.text()).toContain('正在加载')
    await answer()
    await app.see(`核销总数${rows}-1-次`)
    const bar = body.querySelector('.filter')!.getBoundingClientRect()
    const total = [...body.querySelectorAll('p')].find((one) => one.innerText.startsWith('核销总数'))!
    // The total must not be hidden behind the filter bar, nor be far below it.
    expect(total.getBoundingClientRect().top - bar.bottom).toBeGreaterThanOrEqual(0)
    expect(total.getBoundingClientRect().top - bar.bottom).toBeLessThan(40)
  }
})

test('after a category is selected, the first row appears directly below the sticky tabs', async () => {
  const app = await openApp('pages/mainPages/pocketIInformant/pocketIInformant')
  const body = app.frame.contentDocument!.querySelector<HTMLElement>('.page-body')!
  body.scrollTo(0, 99_999)
  await app.settle()
  await app.tapLast('闲置')
  await app.settle()
  const bar = body.querySelector('[role=tablist].pills')!.getBoundingClientRect()
  const distance = body.querySelector('.entry')!.getBoundingClientRect().top - bar.bottom
  expect(distance).toBeGreaterThanOrEqual(0)
  expect(distance).toBeLessThan(40)
})

test('a list keeps its scroll position and updates its rows when the user returns', async () => {
  const { app, body, scrollTo, renew, hold } = await openRecords()
  await scrollTo(body.scrollHeight / 2)
  const place = body.scrollTop
  renew()
  const answer = hold()
  await app.leaveAndReturn()
  // The old rows stay on the screen while the response is delayed.
  await app.see('旧全-3-9')
  await answer()
  await app.see('新全-3-9')
  // All three pages must be updated, including the rows outside the visible area.
  expect(app.text()).not.toContain('旧')
  expect(body.scrollTop).toBe(place)
})

test('new rows in a list never receive a tap that was meant for an older row', async () => {
  let sold!: Order
  const sell = (city: City, id: number) => {
    const buyer = city.member(1004)
    const order = placeOrder(city, buyer, { id, items: [{ goods: city.goods(502) }] })
    pay(city, order, buyer, 'wechat')
    // A higher id counts as paid later, even if two orders are placed at the same moment: 9024
    // gets 1000 more than 9023.
    order.paid!.time += id * 1000
    return order
  }
  // Browsers on iPhones have no scroll anchoring, so test with and without it.
  for (const anchor of ['auto', 'none']) {
    const app = await openApp(
      'pages/subPages/merchant/merchantOrderList/merchantOrderList',
      (city) => {
        city.store(2).owner = 1001
        city.goods(502).limit = 0
        for (let id = 9000; id < 9025; id++) sold = sell(city, id)
      },
      { storage: { checkStoreid: 2 } },
    )
    const { document } = app.window
    const body = document.querySelector<HTMLElement>('.page-body')!
    body.style.overflowAnchor = anchor
    const refund = ({ number }: Order) =>
      [...document.querySelectorAll('article')]
        .find((one) => one.textContent.includes(number))!
        .querySelector<HTMLElement>('footer button:last-child')!
    // `elementFromPoint` skips elements with `pointer-events: none`, so this finds no button while
    // the list ignores taps.
    const under = (x: number, y: number) => document.elementFromPoint(x, y)?.closest('button')

    const { left, top } = refund(sold).getBoundingClientRect()
    expect(under(left + 5, top + 5)).toBe(refund(sold))
    const newer = sell(app.city, 9100)
    // Checks the old position of the button as soon as the newer order is in the page. A mutation
    // observer is called after the running update has finished, so the list can already have
    // blocked taps by then. Only the first call of `tell` counts.
    const hit = new Promise((tell) => {
      const { MutationObserver } = app.window as Window & typeof globalThis
      new MutationObserver(() => body.textContent.includes(newer.number) && tell(under(left + 5, top + 5))).observe(
        body,
        {
          childList: true,
          subtree: true,
        },
      )
    })
    await app.leaveAndReturn()
    expect(await hit).toBeFalsy()
    // The block is temporary. Afterwards, a button can be tapped there again.
    await expect.poll(() => under(left + 5, top + 5)).toBeTruthy()

    const deep = app.city.order(9010)
    while (!app.text().includes(deep.number)) {
      body.scrollTo(0, 99_999)
      await app.settle()
    }
    refund(deep).scrollIntoView({ block: 'center' })
    await app.settle()
    const place = refund(deep).getBoundingClientRect()
    const newest = sell(app.city, 9200)
    await app.leaveAndReturn()
    await app.see(newest.number)
    // The beginning of the list is out of sight now, so the row has to stay in place and accept
    // taps at once.
    expect(Math.abs(refund(deep).getBoundingClientRect().top - place.top)).toBeLessThan(2)
    expect(under(place.left + 5, place.top + 5)).toBe(refund(deep))
  }
})

test.each([
  ["a store's goods", 'pages/mainPages/store/index?sid=1', '&p=store&do=getStoreDetailGoods'],
  ["a store's reviews", 'pages/mainPages/store/index?sid=1', '&p=store&do=getStoreComment', '评价'],
  ['the merchants of the phone book', 'pages/subPages2/phoneBook/phoneBook', '&p=yellowpage&do=homeList'],
])('%s keep their position when a new item appears above them', async (_, page, action, tab?: string) => {
  let ids = Array.from({ length: 12 }, (_, at) => at + 1)
  const app = await openApp(page, ({ replies }) => {
    replies.set(action, () => {
      // The text is in three fields, so that the same rows serve all three pages.
      const list = ids.map((id) => ({ id, type: '1', goods_name: `第${id}件`, name: `第${id}件`, text: `第${id}件` }))
      return Response.json({ errno: 0, data: { list, total: 1 } })
    })
  })
  if (tab) await app.tap(tab)
  const { document } = app.window
  // Browsers on iPhones have no scroll anchoring.
  document.querySelector<HTMLElement>('.page-body')!.style.overflowAnchor = 'none'
  // Ancestors come before their descendants in the document, so the last match is the innermost
  // element. 第99件 doesn't match, because 第 must stand directly before the 9.
  const row = () => [...document.querySelectorAll('*')].findLast((one) => one.textContent.trim().endsWith('第9件'))!
  row().scrollIntoView({ block: 'center' })
  const { top } = row().getBoundingClientRect()
  ids = [99, ...ids]
  await app.leaveAndReturn()
  await app.see('第99件')
  // With zero digits, the difference must be below 0.5 px.
  expect(row().getBoundingClientRect().top).toBeCloseTo(top, 0)
})
