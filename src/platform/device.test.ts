import { expect, test } from 'vitest'
import { onFrontChange, withoutLeaving } from './device'

function turn(visibilityState: 'hidden' | 'visible') {
  Object.defineProperty(document, 'visibilityState', { value: visibilityState, configurable: true })
  document.dispatchEvent(new Event('visibilitychange'))
}

test('a chooser of the app is no leaving, and every leaving has its return', async () => {
  const told: boolean[] = []
  onFrontChange((inFront) => told.push(inFront))

  let answer = () => {}
  const chooser = () => new Promise<void>((done) => (answer = done))
  const chosen = withoutLeaving(chooser)
  turn('hidden')
  answer()
  await chosen
  turn('visible')
  expect(told).toEqual([])

  turn('hidden')
  void withoutLeaving(chooser)
  turn('visible')
  expect(told).toEqual([false, true])
})
