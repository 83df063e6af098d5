/*
 * Checks the badge of a live stream by calling `liveBadge` directly, and the memory of the replay
 * player by driving the opened app, where the segment shown is read from the address of the
 * `video` element.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'
import { liveBadge } from './live/liveRoom'

test('the badge of a live stream shows the countdown, the end or the replay', () => {
  // `now` is 1e9 and the start lies `seconds` later: 90,061.5 is 86,400 + 3,600 + 61.5, so 1 day,
  // 1 hour, 1 minute and 1 second, with the half second dropped. Exactly 86,400 already takes the
  // format with days.
  const cases: [seconds: number, text: string, left?: string][] = [
    [90_061.5, '预告', '1天1时1分1秒'],
    [86_400, '预告', '1天0时0分0秒'],
    [3599.2, '预告', '0时59分59秒'],
    [-0.5, '已结束'],
  ]
  for (const [seconds, text, left] of cases) {
    const badge = liveBadge({ roomid: 1, live_status: '102', starttime: 1e9 + seconds }, 1e9)
    expect([badge.text, badge.left]).toEqual([text, left])
  }
  // The live state 101 alone would give 正在直播; `is_playback` is checked first and wins.
  expect(liveBadge({ roomid: 1, live_status: 101, is_playback: '1' }, 0).text).toBe('直播回看')
})

test("a replay resumes at its last segment, and another stream's replay starts at the beginning", async () => {
  const app = await openApp('pages/subPages/live/newLive')
  const playing = () => app.frame.contentDocument!.querySelector('video')?.src.match(/segment=(\d+)/)?.[1]
  const turn = async (name: string, times = 1) => {
    for (; times; times--) await app.tap(name)
    return playing()
  }
  // Open a second page: going back closes the replay only if another page lies below.
  await app.tap('图片1')
  const open = async (name: string) => {
    await app.tap('直播回看', name)
    await app.see('返回')
    await app.settle()
  }
  await open('灯塔客栈的早晨，从海平线开始')
  expect(playing()).toBe('1')
  expect(await turn('下一段', 11)).toBe('12')
  expect(app.frame.contentDocument!.querySelector('[aria-label=下一段]')).toBeNull()
  expect(await turn('上一段')).toBe('11')
  await app.goBack()
  await open('灯塔客栈的早晨，从海平线开始')
  expect(playing()).toBe('11')
  expect(await turn('上一段')).toBe('1')
  await turn('下一段', 10)
  await app.goBack()
  await open('老港的雨伞是怎么修好的')
  expect(playing()).toBe('1')
  await app.tap('返回')
  expect(playing()).toBeUndefined()
})
