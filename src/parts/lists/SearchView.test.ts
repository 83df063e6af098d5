/*
 * Checks which city the search view shows and where its field leads. One test runs the whole app
 * against a prepared server, while the other mounts the component alone with a provided page, so
 * that its `getChild` events can be counted.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { type OpenPage, pageKey } from '@/platform/pages'
import { openApp } from '../../../test/app'
import SearchView from './SearchView.vue'

test('the city is that of the agent, else the one around the device', async () => {
  const agencyData = { aid: '1', areaname: '云州市' }
  const prepare: Parameters<typeof openApp>[1] = (city) => Object.assign(city.agents[0], agencyData)
  const member = await openApp('parts?name=SearchView', prepare, { storage: { agencyData } })
  await member.see('云州市')
  // A stored agent with an `areaname` is enough: no request for the location may go out.
  expect(member.sent('&do=cityLocation')).toEqual([])
  await member.tapLast('请输入名称或者内容')
  expect(member.window.location.hash).toBe('#/pages/subPages/search/search')

  const lost = await openApp('parts?name=SearchView', undefined, { storage: { agencyData: null } })
  await lost.see('获取定位失败')
})

test('on the posts square the field searches the square', () => {
  const search = vi.fn()
  const page = createApp(SearchView, { onGetChild: search })
  page.provide(pageKey, { path: 'pages/mainPages/pocketIInformant/pocketIInformant', handlers: {} } as OpenPage)
  const root = document.createElement('div')
  document.body.append(root)
  page.mount(root)
  const field = root.querySelector('input')!
  field.click()
  field.value = '自行车'
  field.dispatchEvent(new Event('input'))
  root.querySelector<HTMLElement>('[type="submit"]')!.click()
  // Three actions lead to two reports, first an empty text and then the typed one. A report on
  // each action would fail here.
  expect(search.mock.calls).toEqual([[''], ['自行车']])
  page.unmount()
})
