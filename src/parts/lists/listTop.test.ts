import { expect, test } from 'vitest'
import { posts } from '../../../demo/posts/posts.ts'
import { openApp } from '../../../test/app'

/** Three pages of ten records, or a single one of kind 2. They say what was asked for; `hold` keeps answers back. */
async function openRecords() {
  let held: Promise<void> | undefined
  let age = '旧'
  const app = await openApp('pages/subPages/writeRecord/index', ({ replies }) => {
    replies.set('&p=member&do=memberVerifList', async ({ fields: { type, page } }) => {
      const kind = `${age}${type || '全'}`
      await held
      const [rows, totalpage] = type === '2' ? [1, 1] : [10, 3]
      const list = Array.from({ length: rows }, (_, at) => ({ nickname: `${kind}-${page}-${at}` }))
      const typelist = [
        { name: '甲类', type: '1' },
        { name: '乙类', type: '2' },
      ]
      return Response.json({ errno: 0, data: { list, totalpage, allnum: `${kind}-${page}-`, allfen: 1, typelist } })
    })
  })
  const body = app.frame.contentDocument!.querySelector<HTMLElement>('.page-body')!
  const scrollTo = async (top: number) => {
    body.scrollTo(0, top)
    await new Promise((later) => setTimeout(later, 100))
    await app.settle()
  }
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

test('another choice shows at once that it waits, and nothing of the former one; its list starts at the top', async () => {
  const { app, body, hold } = await openRecords()
  await app.see('核销总数旧全-3-次')
  for (const [from, to, rows] of [
    ['所有类型', '甲类', '旧1'],
    ['甲类', '乙类', '旧2'],
  ]) {
    const answer = hold()
    await app.tap(from)
    await app.tap(to)
    expect(app.text()).not.toMatch(/旧.-\d/)
    expect(app.text()).toContain('正在加载')
    await answer()
    await app.see(`核销总数${rows}-1-次`)
    const bar = body.querySelector('.filter')!.getBoundingClientRect()
    const total = [...body.querySelectorAll('p')].find((one) => one.innerText.startsWith('核销总数'))!
    expect(total.getBoundingClientRect().top - bar.bottom).toBeGreaterThanOrEqual(0)
    expect(total.getBoundingClientRect().top - bar.bottom).toBeLessThan(40)
  }
})

test('what stands above a list stays out of sight, and all that sticks to the top above its first row', async () => {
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

test('who comes back finds the list where it was, with what has changed meanwhile', async () => {
  const { app, body, scrollTo, renew, hold } = await openRecords()
  await scrollTo(body.scrollHeight / 2)
  const place = body.scrollTop
  renew()
  const answer = hold()
  await app.lookAway()
  await app.see('旧全-3-9')
  await answer()
  await app.see('新全-3-9')
  expect(app.text()).not.toContain('旧')
  expect(body.scrollTop).toBe(place)
})

test('what is new above a row leaves it in its place, also where the engine moves it', async () => {
  const app = await openApp('pages/subPages/balance/balance')
  const { CSS, location } = app.window as Window & typeof globalThis
  CSS.supports = (text: string) => !text.includes('anchor')
  location.hash = '#/pages/mainPages/pocketIInformant/pocketIInformant'
  await app.see('我要发布')
  const body = app.frame.contentDocument!.querySelector<HTMLElement>('.page:not(.covered) .page-body')!
  body.style.overflowAnchor = 'none'
  body.scrollTo(0, 99_999)
  await app.settle()
  const row = [...body.querySelectorAll('.entry')].at(-3)!
  row.scrollIntoView()
  const { top } = row.getBoundingClientRect()
  const all = posts(app.city)
  all.push({ ...all[0], id: 9999, content: '刚刚发布', time: app.city.now() + 1, top: false })
  await app.lookAway()
  await app.see('刚刚发布')
  expect(Math.abs(row.getBoundingClientRect().top - top)).toBeLessThan(2)
})
