/*
 * Launches the app with refusals or odd values as replies to its launch requests, and checks that
 * pages still open. The second test also fills the storage with the odd value, under the keys
 * collected from the sources.
 */
import { expect, test } from 'vitest'
import type { City } from '../../demo/city/city.ts'
import { openApp } from '../../test/app'

const home = 'pages/mainPages/index/index'
const actions = ['GetPlatformInfor', 'TransformationLink', 'CustomerService', 'GetimgPrefix', 'CityInfo']
const more = ['TextSubstitution', 'Shareinfo', 'GetAid', 'BottomMenu', 'Follow']
const asked = [...[...actions, ...more].map((name) => `&do=${name}`), '&p=Im&do=getSetInfo', '&p=member&do=memberInfo']

/**
 * Creates a new response for each request, because a body can be read only once.
 */
const answerWith = (reply: object) => (city: City) => {
  for (const action of asked) city.replies.set(action, () => Response.json(reply))
}

test('refused launch requests neither block a shared page nor show a message', async () => {
  const refusal = { errno: 1, message: '聊天已关闭', url: home }
  const app = await openApp('pages/subPages2/drawGame/drawGame?id=1', answerWith(refusal))
  await app.see('参加人数')
  expect(app.text()).not.toContain('聊天已关闭')
})

/**
 * Collects all storage keys from the source code, except those of the chosen city: with an unknown city, the app
 * rightly opens the city page.
 */
const sources = import.meta.glob<string>('../**/*.{ts,vue}', { eager: true, query: '?raw', import: 'default' })
const keys = Object.values(sources).flatMap((text) =>
  [...text.matchAll(/\bread(?:Tab)?Storage\('((?!memberCity)\w+)'\)/g)].map(([, key]) => key),
)

// JSON turns `NaN` into null.
test.each([
  ['an empty string', ''],
  ['null', Number.NaN],
  ['false', false],
  ['0', 0],
  ['7', 7],
  ['a string', 'text'],
  ['an empty array', []],
  ['an empty object', {}],
  ['an array that contains null', [null]],
])('the app opens even if the server and the storage return %s for every record', async (_, odd) => {
  // If the pattern above stopped matching, the storage would stay empty, and the test could pass
  // without covering it.
  expect(keys.length).toBeGreaterThan(10)
  const storage = Object.fromEntries(keys.map((key) => [key, odd]))
  const app = await openApp(home, answerWith({ errno: 0, data: odd }), { storage })
  await app.see('美食外卖')
  // With the odd replies removed, the app must also open with whatever the first launch has left
  // behind.
  app.city.replies.clear()
  await app.reload()
  await app.see('美食外卖')
  await app.tap('我的')
  await app.see('我的工具')
})
