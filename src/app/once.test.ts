/*
 * Counts how often `once` runs its function when ten taps come together.
 */
import { expect, test } from 'vitest'
import { once } from './once'

test('ten taps are one order, and one that went well stays the only one', async () => {
  // The first run returns nothing, which frees the lock. The second returns a reply, so `forGood`
  // keeps it, and the third round sends nothing.
  const outcomes = [undefined, 'reply', 'reply']
  const sent: unknown[] = []
  const order = once(
    async () => {
      const outcome = outcomes[sent.length]
      sent.push(outcome)
      return outcome
    },
    { forGood: true },
  )
  const taps = () => Promise.all(Array.from({ length: 10 }, () => order.go()))
  await taps()
  expect([sent.length, order.busy]).toEqual([1, false])
  await taps()
  await taps()
  expect([sent.length, order.busy]).toEqual([2, true])
})
