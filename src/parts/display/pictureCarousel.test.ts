/*
 * Operates the carousel on a sample page by time, focus, mouse and touch. The counter, the dots
 * and the measured sizes show which picture is current and how it is laid out.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('the carousel advances every five seconds, and pauses while another page covers it', async () => {
  const app = await openApp('parts?name=Display')
  await app.see('1/3')
  await app.pass(5000)
  await app.see('2/3')
  await app.tapLast('图片2')
  await app.see('请选择薪资')
  // Without the pause, four steps would lead from 2/3 to 3/3. After 15 seconds the carousel would
  // be back at 2/3, and the test would notice nothing.
  await app.pass(20_000)
  await app.goBack()
  await app.see('2/3')
  await app.pass(5000)
  await app.see('3/3')
})

test('the carousel shows a picture that receives the keyboard focus, and stops there', async () => {
  const app = await openApp('parts?name=Display')
  await app.see('1/3')
  const second = [...app.window.document.querySelectorAll('[alt=图片2]')].at(-1)!.closest('button')!
  second.focus()
  // Calling `focus` sends no key event, so the release of the Tab key is added by hand.
  second.dispatchEvent(new KeyboardEvent('keyup', { key: 'Tab', bubbles: true }))
  await app.pass(20_000)
  await app.see('2/3')
  // Browsers scroll a focused element into view, which would shift the pictures in addition to the
  // carousel's own movement.
  expect(second.closest('.carousel')!.scrollLeft).toBe(0)
})

test('dragging the carousel with the mouse opens no link, and the ticker does not block scrolling', async () => {
  const app = await openApp('parts?name=Display')
  await app.see('1/3')
  await app.drag('图片1', -200, 0)
  const dots = [...app.window.document.querySelectorAll('.low .van-swipe__indicator')]
  expect(dots.map((dot) => dot.matches('[class*=active]'))).toEqual([false, true, false])
  expect(app.text()).toContain('1/3')

  const moves: Event[] = []
  app.window.addEventListener('touchmove', (event) => moves.push(event))
  await app.swipe('环湖路周日步行，请提前安排出行，月牙湾酒店的客人请从学府路进出', 0, -40)
  // Read after the swipe, when the handlers have run. A cancelled move would keep the browser from
  // scrolling.
  expect(moves.map((move) => move.defaultPrevented)).toEqual([false, false, false])
})

test('all pictures of a carousel have the aspect ratio of the first picture', async () => {
  const app = await openApp('parts?name=Display')
  const pictures = [...app.frame.contentDocument!.querySelectorAll<HTMLImageElement>('[alt^="图片"]')]
  // Before a picture is loaded, its natural size is 0.
  await Promise.all(pictures.map((picture) => picture.decode()))
  const [first, second] = pictures.map((picture) => picture.getBoundingClientRect())
  expect(first.width / first.height).toBeCloseTo(pictures[0].naturalWidth / pictures[0].naturalHeight, 1)
  expect([second.width, second.height]).toEqual([first.width, first.height])
})
