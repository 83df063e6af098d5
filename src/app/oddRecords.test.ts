import { test } from 'vitest'
import type { City } from '../../demo/city/city.ts'
import { openApp } from '../../test/app'

const home = 'pages/mainPages/index/index'
const actions = ['GetPlatformInfor', 'TransformationLink', 'CustomerService', 'GetimgPrefix', 'CityInfo']
const more = ['TextSubstitution', 'Shareinfo', 'GetAid', 'BottomMenu', 'Follow']
const asked = [...[...actions, ...more].map((name) => `&do=${name}`), '&p=Im&do=getSetInfo', '&p=member&do=memberInfo']

/** All that any part of the app reads, but for an area: one that nobody knows rightly leads to the choice of a city. */
const sources = import.meta.glob<string>('../**/*.{ts,vue}', { eager: true, query: '?raw', import: 'default' })
const keys = Object.values(sources).flatMap((text) =>
  [...text.matchAll(/\bread\('((?!memberCity)\w+)'\)/g)].map(([, key]) => key),
)

test.each([
  ['an empty text', ''],
  ['null', Number.NaN],
  ['false', false],
  ['0', 0],
  ['another number', 7],
  ['a text', 'text'],
  ['an empty list', []],
  ['an empty record', {}],
  ['a list of nothing', [null]],
])('%s in place of any record, from the server or from storage, keeps nobody from the app', async (_, odd) => {
  const storage = Object.fromEntries(keys.map((key) => [key, odd]))
  const answer = () => Response.json({ errno: 0, data: odd })
  const prepare = ({ replies }: City) => {
    for (const action of asked) replies.set(action, answer)
  }
  const app = await openApp(home, prepare, { storage })
  await app.see('美食外卖')
  app.city.replies.clear()
  await app.reload()
  await app.see('美食外卖')
  await app.tap('我的')
  await app.see('我的工具')
})
