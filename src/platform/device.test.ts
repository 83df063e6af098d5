/*
 * Drives the foreground tracking with simulated visibility events, and the copy fallback with a
 * missing clipboard.
 */
import { expect, test, vi } from 'vitest'
import { copyText, onForegroundChange, stayInForeground } from './device'

function turn(visibilityState: 'hidden' | 'visible') {
  // Configurable, because the next call has to redefine the property with another value.
  Object.defineProperty(document, 'visibilityState', { value: visibilityState, configurable: true })
  document.dispatchEvent(new Event('visibilitychange'))
}

test('an open file chooser does not count as a switch to the background', async () => {
  const told: boolean[] = []
  onForegroundChange((inFront) => told.push(inFront))

  let answer = () => {}
  const chooser = () => new Promise<void>((done) => (answer = done))
  const chosen = stayInForeground(chooser)
  turn('hidden')
  answer()
  await chosen
  turn('visible')
  expect(told).toEqual([])

  // Here the app is hidden before the chooser opens, so both changes are reported: an open chooser
  // suppresses only the hiding, not the return.
  turn('hidden')
  void stayInForeground(chooser)
  turn('visible')
  expect(told).toEqual([false, true])
})

test('text can also be copied on a page served by plain HTTP', async () => {
  vi.spyOn(navigator, 'clipboard', 'get').mockReturnValue(undefined as never)
  const copied: unknown[] = []
  vi.spyOn(document, 'execCommand').mockImplementation(
    (command) => copied.push(command, (document.activeElement as HTMLTextAreaElement).value) > 0,
  )
  await copyText('QL-1001')
  expect(copied).toEqual(['copy', 'QL-1001'])
  expect(document.querySelector('textarea')).toBeNull()
})
