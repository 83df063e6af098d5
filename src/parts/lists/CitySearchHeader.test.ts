/*
 * Checks what the header and the page with all ads ask of the server. The city comes from the
 * stored agent where there is one, and each change of category or search text shows up as one
 * request, which the second test compares in order.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test("the header shows the agent's city, or locates the device if there is no agent", async () => {
  const agencyData = { aid: '1', areaname: '云州市' }
  const prepare: Parameters<typeof openApp>[1] = (city) => Object.assign(city.agents[0], agencyData)
  const member = await openApp('parts?name=CitySearchHeader', prepare, { storage: { agencyData } })
  await member.see('云州市')
  expect(member.sent('&do=cityLocation')).toEqual([])
  await member.tapLast('请输入名称或者内容')
  expect(await member.address()).toBe('pages/subPages/search/search')

  // Neither an agent nor a position is given here, so locating fails and the header says so.
  const lost = await openApp('parts?name=CitySearchHeader', undefined, { storage: { agencyData: null } })
  await lost.see('获取定位失败')
})

test('selecting a category on the page with all ads clears the search text', async () => {
  const app = await openApp('pages/mainPages/pocketIInformant/pocketIInformant')
  const sent = () => app.sent('&p=pocket&do=infoList').map(({ id, two_id, keyword }) => [id, two_id, keyword].join())
  const search = () => app.search('请输入名称或者内容', '台灯')
  await search()
  await app.tapLast('闲置')
  // Each entry is category, subcategory and keyword. The last one has lost 台灯 because a category
  // was selected.
  expect(sent()).toEqual(['0,0,', '0,0,台灯', '1,0,'])
  // The first subcategory looks selected, although the list still shows the whole category. A tap selects it.
  const lit = app.window.document.querySelector<HTMLElement>('.pills [aria-selected=true]')!
  await search()
  await app.tap(lit.innerText)
  await search()
  await app.tapLast('闲置')
  // A search keeps the category, while a tap on a category or subcategory drops the keyword.
  // Selecting 闲置 again also takes the subcategory from 11 back to 0.
  expect(sent().slice(3)).toEqual(['1,0,台灯', '1,11,', '1,11,台灯', '1,0,'])
})
