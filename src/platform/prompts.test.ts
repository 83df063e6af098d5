import { expect, onTestFinished, test, vi } from 'vitest'
import { naming, prompts, showToast, whileLoading } from './prompts'

test('the time of a hint runs only while nothing covers it', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const load = (ms: number) => {
    const loading = whileLoading('加载中', () => new Promise((done) => setTimeout(done, ms)))
    return [loading, vi.advanceTimersByTimeAsync(ms)]
  }
  const first = load(60_000)
  showToast('超出可预订的房间数量')
  await Promise.all(first)
  vi.advanceTimersByTime(1500)
  await Promise.all(load(60_000))
  vi.advanceTimersByTime(400)
  expect(prompts.toast?.text).toBe('超出可预订的房间数量')
  vi.advanceTimersByTime(200)
  expect(prompts.toast).toBeUndefined()
})

test.each([
  ['empty lines', '小周，共¥1\n\n\n\n。', '小周，共¥1 。，共¥50'],
  ['signs that turn the writing around', '小周\u202e', '小周 ，共¥50'],
])('a name hides no sum behind %s', (_, name, told) => {
  expect(naming('确认发起退款？', name, 50)).toBe(`确认发起退款？\n${told}`)
})
