/*
 * The tests open a page of the app and send it synthetic mouse events, to check what the touch
 * emulation makes of them. One counts the resulting `touchmove` events, the other reads how far
 * the page was pulled down.
 */
import { expect, test, vi } from 'vitest'
import { openApp } from '../../test/app'

test('a right click does not start a drag', async () => {
  const { document } = (await openApp('pages/mainPages/pocketIInformant/pocketIInformant')).window
  const touched = vi.fn()
  document.addEventListener('touchmove', touched)
  const send = (type: string, button = 0) =>
    document.body.dispatchEvent(new MouseEvent(type, { bubbles: true, button }))
  const drag = (button: number) => {
    send('mousedown', button)
    send('mousemove')
    return touched.mock.calls.length
  }
  // The emulation is loaded by a dynamic import, so early drags may have no effect. Polling
  // repeats the drag until one counts.
  await expect.poll(() => drag(0)).toBe(1)
  send('mouseup')
  // The count is still 1, so the right button added no `touchmove`.
  expect(drag(2)).toBe(1)
})

test('selecting text with the mouse does not trigger pull-to-refresh', async () => {
  const app = await openApp('pages/mainPages/pocketIInformant/pocketIInformant')
  const page = app.window.document.querySelector<HTMLElement>('.van-pull-refresh')!
  const text = page.querySelector('b')!
  async function pull(marks: boolean) {
    const send = (type: string, clientY: number) =>
      text.dispatchEvent(new MouseEvent(type, { bubbles: true, clientY, buttons: 1 }))
    send('mousedown', 200)
    const place = marks ? text.firstChild! : text
    place.dispatchEvent(new Event('selectstart', { bubbles: true }))
    await app.settle()
    // The pointer ends 40 px below its start at 200, which gives the expected `40px`.
    for (const place of [210, 240]) send('mousemove', place)
    await app.settle()
    // The distance is read before the button is released, while the pull is still going on.
    const pulled = page.style.getPropertyValue('--pulled')
    send('mouseup', 240)
    await app.settle()
    return pulled
  }
  await expect.poll(() => pull(false)).toBe('40px')
  expect(await pull(true)).toBe('0px')
  expect(await pull(false)).toBe('40px')
})
