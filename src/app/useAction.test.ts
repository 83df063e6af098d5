/*
 * Fires bursts of simultaneous taps at one action, to check the lock during and after a run.
 */
import { expect, test } from 'vitest'
import { useAction } from './useAction'

test('quick taps run an action only once, and it stays locked after a success', async () => {
  const outcomes = [undefined, 'reply', 'reply']
  const sent: unknown[] = []
  const order = useAction(
    async () => {
      const outcome = outcomes[sent.length]
      sent.push(outcome)
      return outcome
    },
    { lockOnSuccess: true },
  )
  const taps = () => Promise.all(Array.from({ length: 10 }, () => order.run()))
  await taps()
  expect([sent.length, order.pending]).toEqual([1, false])
  await taps()
  // The second burst returned 'reply', which keeps the lock, so this third burst sends nothing.
  await taps()
  expect([sent.length, order.pending]).toEqual([2, true])
})
