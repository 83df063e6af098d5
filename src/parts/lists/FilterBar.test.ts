/*
 * Checks when a choice in the filter bar becomes a request, and what its tabs and the back step
 * do. The first two tests run the sample list and compare the fields that it sends. The last one
 * mounts the bar alone and calls closeOverlay itself.
 */
import { expect, test } from 'vitest'
import { createApp, nextTick } from 'vue'
import { closeOverlay } from '@/platform/history'
import { type OpenPage, pageKey } from '@/platform/pageStack'
import { openApp } from '../../../test/app'
import FilterBar from './FilterBar.vue'

test('a typed search applies only after it is submitted or another filter is selected', async () => {
  const app = await openApp('parts?name=List', (city) => {
    city.replies.set('&p=citycard&do=homeList', ({ fields: { page } }) => {
      const list = Array.from({ length: 15 }, (_, at) => ({ id: `${page}-${at}`, name: '林夏' }))
      return Response.json({ errno: 0, data: { list, total: 3 } })
    })
  })
  const sent = () => app.sent('&p=citycard&do=homeList').map(({ page, sort, search }) => [page, sort, search].join())
  await app.tap('最新')
  await app.tap('人气最高')
  expect(app.text()).not.toContain('最新')
  await app.search('姓名/职位', '师')
  // This text is typed but not submitted. Scrolling therefore loads page 2 with the old 师.
  await app.type('姓名/职位', '林夏')
  app.frame.contentDocument!.querySelector('.page-body')!.scrollTo(0, 9999)
  // The next page is requested some time after the scroll, so the requests are polled.
  await expect.poll(sent).toEqual(['1,1,', '1,2,', '1,2,师', '2,2,师'])
  // The tab bears the name of its selected option, so this tap only opens the panel. The tap on 最新
  // then sends the one new request, from page 1 and with the typed 林夏.
  await app.tap('人气最高')
  await app.tap('最新')
  expect(sent().slice(4)).toEqual(['1,1,林夏'])
})

test('a region filters the list after it is confirmed, and its name appears on the tab', async () => {
  const app = await openApp('parts?name=List')
  const tab = () => app.frame.contentDocument!.querySelectorAll<HTMLElement>('.tab')[2]
  // Each row holds the taps, the title of the tab afterwards and the city_id of the latest
  // request. The rows share one page and build on each other, so their order matters: 松屿市 关闭
  // leaves whatever the row before it had set.
  for (const [taps, heading, city_id] of [
    // The agent's own region is selected at the start, but it doesn't filter the list.
    ['松屿市 关闭', '青澜市', ''],
    ['重置', '青澜市', ''],
    ['不限', '青澜市', ''],
    ['城市不限', '浙江省', '330000'],
    ['重置', '青澜市', ''],
    ['湖滨区 确认', '湖滨区', '331302'],
    ['松屿市 关闭', '湖滨区', '331302'],
    ['青澜市 湖滨区 确认', '湖滨区', '331302'],
    ['不限', '青澜市', '331300'],
    ['湖滨区 确认', '湖滨区', '331302'],
    ['城市不限', '浙江省', '330000'],
    ['北京市 不限', '北京市', '110000'],
    ['重置', '青澜市', ''],
    ['确认', '青澜市', '331300'],
  ]) {
    tab().click()
    await app.settle()
    for (const name of taps.split(' ')) {
      // 城市不限 is no label on the page. It means the first button of the second column, which
      // selects the whole province.
      if (name === '城市不限')
        app.frame.contentDocument!.querySelectorAll<HTMLElement>('.column')[1].querySelector('button')!.click()
      else await app.tapLast(name)
    }
    await app.settle()
    // Closing the panel need not send anything, so the latest request may stem from an earlier
    // row.
    const asked = app.sent('&p=citycard&do=homeList').at(-1)!.city_id
    expect([taps, tab().innerText.trim(), asked]).toEqual([taps, heading, city_id])
  }
})

test('going back closes an open panel before the page', async () => {
  // The bar gets its page by injection. With no app around it, this object has just the two fields
  // given here.
  const page = { closers: new Set(), handlers: {} } as unknown as OpenPage
  const bar = createApp(FilterBar, { tabs: [{ name: 'sort', title: '排序', options: [{ title: '最新', val: 1 }] }] })
  bar.provide(pageKey, page)
  const root = document.createElement('div')
  bar.mount(root)
  root.querySelector('button')!.click()
  await nextTick()
  expect(root.textContent).toContain('最新')
  // The result tells whether there was something to close. The second call gives false, which
  // leaves the back step to the page.
  expect(closeOverlay(page)).toBe(true)
  await nextTick()
  expect(root.textContent).not.toContain('最新')
  expect(closeOverlay(page)).toBe(false)
  bar.unmount()
})
