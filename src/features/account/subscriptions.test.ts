/*
 * Runs the subscription page against replies that remember the scene number last saved, so that an
 * accepted request builds on the one before it.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('only an accepted message subscription sends the next scene number', async () => {
  let scene = 9999
  const app = await openApp('pages/subPages2/subscription/subscription', (city) => {
    const template = () => ({
      id: 'a',
      title: '新消息提醒',
      temp_type: 3,
      scene: String(scene),
      num: scene === 9999 ? 0 : 3,
    })
    city.replies.set('&do=getTempList', () => Response.json({ errno: 0, data: { list: [template()] } }))
    city.replies.set('&do=saveFromId', ({ fields }) => {
      scene = JSON.parse(fields.info).scene
      return Response.json({ errno: 0 })
    })
  })
  // The refusal sends nothing, which leaves two requests: 9999 is followed by 10000, and 10000 by
  // 1.
  for (const name of ['订阅', '拒绝', '订阅', '允许', '订阅+3', '允许']) await app.tap(name)
  expect(app.sent('&do=saveFromId').map(({ info }) => JSON.parse(info))).toEqual([
    { form_id: 'a', temp_type: 3, scene: 10000 },
    { form_id: 'a', temp_type: 3, scene: 1 },
  ])
})
