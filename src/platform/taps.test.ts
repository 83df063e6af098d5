import { expect, test } from 'vitest'
import { openApp } from '../../test/app'

const notice = (id: number) => `pages/mainPages/noticeDetail/noticeDetail?id=${id}`

/** A finger that comes down so many times where something stands, whatever lies there by then. */
async function hammer(app: Awaited<ReturnType<typeof openApp>>, name: string, times = 2) {
  const { document, PointerEvent } = app.window as Window & typeof globalThis
  const thing = [...document.querySelectorAll('button, [role=switch]')].findLast(
    (one) => one.textContent?.trim() === name || one.getAttribute('aria-label') === name,
  )
  thing!.scrollIntoView({ block: 'center' })
  const { left, top, width, height } = thing!.getBoundingClientRect()
  const place = { clientX: left + width / 2, clientY: top + height / 2, bubbles: true, cancelable: true, detail: 1 }
  for (let time = 0; time < times; time++) {
    const target = document.elementFromPoint(place.clientX, place.clientY)!
    for (const type of ['pointerdown', 'pointerup', 'click']) {
      const event = new PointerEvent(type, place)
      Object.defineProperty(event, 'timeStamp', { value: 1e6 + time * 600 })
      target.dispatchEvent(event)
    }
    await app.settle()
  }
}

test('the second of two quick taps does nothing to what the first has brought up', async () => {
  const app = await openApp('pages/subPages/balance/balance')
  await app.tap('送5元')
  await hammer(app, '下一步')
  await app.see('确认支付')
  expect(app.text()).not.toContain('浏览器中的微信替身')
  await hammer(app, '确认支付', 1)
  await app.see('浏览器中的微信替身')
})

test('a button that says something else by then waits for a tap of its own', async () => {
  const app = await openApp('pages/subPages/merchant/merchantClerkList/merchantClerkList', () => {}, {
    storage: { checkStoreid: 2 },
  })
  await hammer(app, '停用')
  await app.see('修改店员状态成功')
  expect(app.sent('&p=store&do=changeAdminEnabled')).toHaveLength(1)
})

test('whoever taps quickly on purpose is heard each time', async () => {
  const app = await openApp('parts')
  const amount = () => Number(app.typed('数量'))
  const before = amount()
  await hammer(app, '增加', 4)
  expect(amount()).toBe(before + 4)

  const pages = await openApp(notice(0), (city) => {
    city.notices = ['0', '1', '2'].map((id) => ({
      id,
      title: `公告${id}`,
      content: `<a href="${notice(Number(id) + 1)}">下一篇</a>`,
      createtime: '2026-06-12',
    }))
  })
  await pages.tap('下一篇')
  await pages.tap('下一篇')
  await pages.see('公告2')
  await hammer(pages, '返回')
  expect(pages.text()).toContain('公告0')
})
