/*
 * Runs the share functions against a stubbed `fetch`. The first test sends three requests whose
 * order matters: the second response deletes `head_id`, so the third request goes out without it.
 * The second test builds a link from `appState`, then answers the modal of `sendShareCard` once
 * with true and once with false.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { openInitialPages } from '@/platform/history'
import { relaunch } from '@/platform/pageStack'
import { answerModal, prompts } from '@/platform/prompts'
import { readStorage, writeStorage } from '@/platform/storage'
import { createEmptyPages } from '../../test/emptyPages'
import { loadPageShareInfo, sendShareCard, shareUrl } from './share'
import { appState } from './state'

const renewal = 'pages/subPages/businesscard/carddetail/renewcarddetail'

test('the share texts of a page are loaded, and the server can delete the stored inviter', async () => {
  openInitialPages(createEmptyPages(renewal), renewal)
  relaunch(`${renewal}?id=3`)
  writeStorage('head_id', '51')
  writeStorage('dating_head_id', '51')
  const asked: (string | null)[] = []
  const ask = (envelope: object, other?: string) => {
    vi.stubGlobal('fetch', async (_: string, { body }: { body: URLSearchParams }) => {
      asked.push(body.get('pageinfo'), body.get('head_id'))
      return Response.json({ errno: 0, ...envelope })
    })
    return loadPageShareInfo(other)
  }

  const card = 'pages/subPages/businesscard/carddetail/carddetail?cardid=8'
  // The text '0' is truthy, yet it must keep the inviter: the second request still sends '51'.
  const game = { title: '抽奖', mpurl: 'pages/subPages2/drawGame/drawGame?id=1', cleanheadid: '0' }
  expect(await ask({ data: game })).toEqual(game)
  const points = { title: '攒积分', mpurl: 'pages/subPages2/drawGame/gameIntegral', cleanheadid: 1 }
  // The call for `card` still returns the earlier `game`, while its own response, `points`, goes
  // to storage.
  expect(await ask({ data: points }, card)).toEqual(game)
  expect(readStorage('AppShareData')).toEqual(points)
  expect([readStorage('head_id'), readStorage('dating_head_id')]).toEqual([undefined, '51'])
  expect(await ask({ errno: 2 })).toBeUndefined()

  expect(asked).toEqual([`${renewal}?id=3`, '51', card, '51', `${renewal}?id=3`, null])
})

test('a share link contains the page, city and inviter, and a cancelled share is not a failure', async () => {
  Object.assign(appState, { member: { mid: 51 }, aid: '7' })
  // Runs even if an assertion fails, so that later tests don't inherit this member.
  onTestFinished(() => void Object.assign(appState, { member: undefined, aid: '' }))
  expect(shareUrl('shop?sid=3&head_id=9')).toBe(`${location.origin}#/shop?sid=3&head_id=51&aid=7`)

  const failed = vi.fn()
  vi.stubGlobal('fetch', async () => Response.json({ errno: 0, data: { title: '明月小厨' } }))
  for (const sent of [true, false]) {
    // Awaited only after `answerModal`, because the result depends on that answer.
    const done = sendShareCard('moments', undefined, failed)
    await expect.poll(() => prompts.modals[0]?.text).toContain('明月小厨')
    answerModal(sent)
    expect(await done).toBe(sent)
  }
  expect(failed).not.toHaveBeenCalled()
})
