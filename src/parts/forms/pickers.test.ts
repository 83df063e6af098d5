/*
 * Opens the app's "Pickers" page in a frame and uses its fields as a user would, by taps, swipes,
 * keys and the mouse wheel. Each test opens the page anew, changes a picker, usually confirms, and
 * then reads the text on the page, which also shows what would be saved. Tests that depend on the
 * current time set `city.now` before the page opens.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '../../../test/app'

test('the region picker saves ids and shows names, and a cancel changes nothing', async () => {
  const app = await openApp('parts?name=Pickers')
  await app.tap('浙江省 杭州市 西湖区')
  await app.tap('安徽省')
  await app.tap('取消')
  await app.tap('浙江省 杭州市 西湖区')
  // This city belongs to 浙江省, so it can be tapped only if the cancel has dropped the change to
  // 安徽省.
  await app.tap('宁波市')
  await app.tap('江北区')
  await app.tap('确认')
  await app.see('浙江省 宁波市 江北区')
  expect(app.text()).toContain('330000,330200,330205')
  await app.tap('浙江省 宁波市 江北区')
  // The swipe is fast enough to turn the wheel to its end. The other wheels change at once.
  await app.swipe('浙江省', 0, -30)
  await app.see('离岛')
})

test('the date picker opens at a likely date, and limits the days to the selected month', async () => {
  const app = await openApp('parts?name=Pickers')
  await app.tap('请选择出生年月日')
  await app.tap('6月')
  await app.tap('确认')
  // Only the month was tapped. The year and the day come from where the wheels stood, with the day
  // held to 30 because June has no 31st.
  await app.see('1995-06-30')
})

test('a picker can be used with the arrow keys, Enter and the mouse wheel', async () => {
  const app = await openApp('parts?name=Pickers')
  await app.tap('请选择出生年月日')
  const chosen = () => [...app.window.document.querySelectorAll<HTMLElement>('[aria-selected=true]')]
  chosen()[1].focus()
  // Two steps up and one down cover both directions and move the month by one in total. The
  // focused element is looked up again for each key, because the focus may move with the
  // selection.
  for (const key of ['ArrowUp', 'ArrowUp', 'ArrowDown']) {
    app.window.document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
    await app.settle()
  }
  chosen()[0].dispatchEvent(new WheelEvent('wheel', { deltaY: 100, bubbles: true, cancelable: true }))
  await app.settle()
  // The mouse wheel has moved the year on from 1995 to 1996, and April ends on the 30th.
  expect(chosen().map((one) => one.innerText)).toEqual(['1996年', '4月', '30日'])
  // The event must be cancelable, or `defaultPrevented` would stay false whatever the picker does.
  const enter = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true })
  app.window.document.activeElement!.dispatchEvent(enter)
  await app.see('1996-04-30')
  // The browser's default action would press the focused field and open the wheels again.
  expect(enter.defaultPrevented).toBe(true)
})

test('a tap on the title of a row opens its time picker, which offers only the allowed minutes', async () => {
  const app = await openApp('parts?name=Pickers')
  await app.tap('打烊时间，分钟同上')
  expect(app.text()).toContain('30分')
  expect(app.text()).not.toContain('31分')
  await app.tap('确认')
  await app.see('18:30')
})

test('the end date of a period cannot be before its start date', async () => {
  const app = await openApp('parts?name=Pickers', (city) => {
    // A fixed clock keeps the dates below independent of the day on which the test runs.
    city.now = () => Date.parse('2026-06-12T00:00+08:00')
  })
  await app.tap('请选择起止日期')
  // The page shows 7月 more than once, and the last one belongs to the end date.
  await app.tapLast('7月')
  // The swipe is fast enough to turn the wheel to its end.
  await app.swipe('2025年', 0, -88)
  await app.tap('确认')
  // The start year went to 2029. The end year wasn't touched but had to follow, while the end
  // month 7 was still allowed and stayed.
  await app.see('2029-06-12 至 2029-07-12')

  // The user confirms while the second wheel is still turning.
  app.frame.contentDocument!.head.insertAdjacentHTML(
    'beforeend',
    '<style>ul[style] { transition-duration: 9s !important }',
  )
  await app.tap('2029-06-12 至 2029-07-12')
  await app.swipe('8月', 0, -20)
  await app.tap('确认')
  // The saved month is the one the wheel was turning to, not the one it showed at the moment of
  // the tap.
  await app.see('2029-06-12 至 2029-12-12')
})

test('the category picker limits the selection, or selects a single category level by level', async () => {
  const app = await openApp('parts?name=Pickers')
  await app.tap('请选择行业分类')
  for (const name of ['代驾', '餐饮', '面馆', '火锅']) await app.tap(name)
  // Three categories are already selected, so the tap on 火锅 brings only this message. Without 代驾,
  // two remain for the server.
  await app.see('最多选择3项')
  await app.tap('确定')
  await app.tap('删除代驾')
  await app.see('服务器得到 [[2,21],[1,11]]')

  await app.tap('请选择职位')
  await app.pass(1000)
  await app.tap('出行')
  await app.pass(1000)
  await app.tap('出行乙')
  await app.pass(1000)
  await app.tap('出行乙丙')
  await app.see('出行乙丙')
  // Nothing was confirmed here: the tap on the last level is enough to select the category and to
  // take the other choices off the page.
  expect(app.text()).not.toContain('出行乙甲')
})

test('removing a selected category does not open the category picker', async () => {
  const app = await openApp('parts?name=Pickers')
  await app.pass(1)
  // A simulated tap would reach the row before Vue has updated the page, so this needs a real one.
  await page.frameLocator(page.elementLocator(app.frame)).getByRole('button', { name: '删除租车' }).click()
  await app.settle()
  await app.see('服务器得到 []')
  // 确定 is the button that confirms the category picker, so its absence shows that the picker
  // stayed closed.
  expect(app.text()).not.toContain('确定')
})

test('a selected date and time can be stored as a timestamp in seconds', async () => {
  const morning = Date.parse('2026-06-12T09:30:05+08:00')
  const app = await openApp('parts?name=Pickers', (city) => {
    city.now = () => morning
  })
  await app.tap('请选择开售时间')
  // Confirming without turning a wheel takes the current time, down to the second.
  await app.tap('确认')
  await app.see('2026-06-12 09:30:05')
  // `Date.parse` returns milliseconds, but the field stores seconds.
  await app.see(`服务器得到 ${morning / 1000}`)
})

test('the date and time picker cuts off no text on a small phone', async () => {
  const app = await openApp('parts?name=Pickers')
  app.frame.style.width = '320px'
  await app.tap('请选择开售时间')
  const items = [...app.frame.contentDocument!.querySelectorAll('.van-picker-column__item > *')]
  // Without this check, a selector that matches nothing would let the next line pass with an empty
  // list.
  expect(items.length).toBeGreaterThan(100)
  // An item whose content is wider than its box has text that is cut off.
  expect(items.filter(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth)).toEqual([])
})
