import { expect, test, vi } from 'vitest'
import { prompts, showToast, whileLoading } from './prompts'

test('the time of a hint begins once nothing covers it', async () => {
  vi.useFakeTimers()
  let loaded!: () => void
  const loading = whileLoading('加载中', () => new Promise<void>((done) => (loaded = done)))
  showToast('超出可预订的房间数量')
  vi.advanceTimersByTime(60_000)
  loaded()
  await loading
  vi.advanceTimersByTime(1900)
  expect(prompts.toast?.text).toBe('超出可预订的房间数量')
  vi.advanceTimersByTime(200)
  expect(prompts.toast).toBeUndefined()
  vi.useRealTimers()
})
