import { expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { closeOverlay } from '@/platform/overlays'
import { type OpenPage, pageKey } from '@/platform/pages'
import { openApp } from '../../../test/app'
import FilterBar from './FilterBar.vue'

test('a list starts again with each choice and each search, and keeps to them on its later pages', async () => {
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
  await app.type('姓名/职位', '师')
  const field = app.frame.contentDocument!.querySelector<HTMLInputElement>('input[type=search]')!
  field.value = '林夏'
  field.dispatchEvent(new Event('input'))
  app.frame.contentDocument!.querySelector('.page-body')!.scrollTo(0, 9999)
  await vi.waitFor(() => expect(sent()).toEqual(['1,1,', '1,2,', '1,2,师', '2,2,师']))
})

test('going back closes an open panel before the page', async () => {
  const page = { closers: new Set(), handlers: {} } as unknown as OpenPage
  const bar = createApp(FilterBar, { tabs: [{ name: 'sort', title: '排序', options: [{ title: '最新', val: 1 }] }] })
  bar.provide(pageKey, page)
  const root = document.createElement('div')
  bar.mount(root)
  root.querySelector('button')!.click()
  await nextTick()
  expect(root.textContent).toContain('最新')
  expect(closeOverlay(page)).toBe(true)
  await nextTick()
  expect(root.textContent).not.toContain('最新')
  expect(closeOverlay(page)).toBe(false)
  bar.unmount()
})
