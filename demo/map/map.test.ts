/*
 * Sends requests straight to the map handler, without a server, and checks status codes, places
 * and the drawn SVG. Both tests share one city, so the store renamed in the second test keeps that
 * name afterwards.
 */
import { expect, test } from 'vitest'
import { createCity } from '../areas.ts'
import { handleMapRequest } from './map.ts'

const city = createCity()
const get = async (path: string) => (await handleMapRequest(city, new URL(`http://city/map/${path}`)))!

test('the map server responds only to supported tiles and valid positions', async () => {
  // Zoom 10 has 2 ** 10 = 1024 columns, so column 1023 is the last valid one and 1024 below must
  // fail.
  for (const tile of ['10/853/420', '10/1023/0', '18/0/0', '18/218566/107614']) {
    expect((await get(`tiles/${tile}.svg`)).status, tile).toBe(200)
  }
  for (const tile of ['0/0/0', '9/426/210', '10/1024/0', '18/0/999999999999', '19/437132/215228', '99/0/0']) {
    expect((await get(`tiles/${tile}.svg`)).status, tile).toBe(404)
  }
  const near = async (location: string) => (await (await get(`geocoder/v1/?location=${location}`)).json()).result?.pois
  expect(await near('30.2741,120.1551')).toHaveLength(20)
  for (const nowhere of ['30,1e300', '90,0', 'x,y', '']) expect(await near(nowhere), nowhere).toBeUndefined()
})

test('a store name with HTML stays plain text on the map', async () => {
  const { lat, lng } = city.stores[0]
  city.stores[0].name = '半亩 & 书店\u0001<script>alert(1)</script>'
  const size = 2 ** 18
  // The usual Web Mercator formula for the tile that contains the store. Zoom 18 is needed because
  // store names appear only above zoom 16.
  const [column, row] = [
    ((lng + 180) / 360) * size,
    (0.5 - Math.asinh(Math.tan((lat * Math.PI) / 180)) / Math.PI / 2) * size,
  ].map(Math.floor)
  const drawing = await (await get(`tiles/18/${column}/${row}.svg`)).text()
  const tile = new DOMParser().parseFromString(drawing, 'image/svg+xml')
  expect(tile.querySelector('parsererror, script')).toBeNull()
  expect(tile.documentElement.textContent).toContain('半亩 & 书店 <script>')
})
