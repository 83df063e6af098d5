/*
 * Both tests change a frame's globals through the `beforeApp` hook, to imitate browsers that lack
 * features. The first removes functions and `inert`, then checks that a closed keyboard is still
 * out of reach. The second makes each `CSS.supports` check fail and expects an update message
 * instead of the app.
 */
import { expect, onTestFinished, test } from 'vitest'
import { openApp } from '../../test/app'

const hooked = window as unknown as { beforeApp: (frame: Window & typeof globalThis) => void }

test('the app opens on a phone from 2021, where closed panels cannot be focused or tapped', async () => {
  const opened = openApp('pages/subPages2/newBuyOrder/newBuyOrder?sid=2')
  // `openApp` is called but not yet awaited, so its own hook can be wrapped here and still runs
  // first.
  const { beforeApp } = hooked
  hooked.beforeApp = (frame) => {
    beforeApp(frame)
    const missing: [object, ...string[]][] = [
      [frame.Array.prototype, 'at', 'findLast', 'findLastIndex'],
      [frame.Object, 'hasOwn'],
      [frame, 'reportError'],
      [frame.HTMLElement.prototype, 'inert'],
    ]
    // Deleting the properties makes the `in` checks of the replacements see them as missing.
    for (const [from, ...names] of missing) for (const name of names) Reflect.deleteProperty(from, name)
  }
  const app = await opened
  const { document } = app.window
  const keyboard = document.querySelector<HTMLElement>('.keyboard')!
  const key = keyboard.querySelector('button')!
  const reached = () => {
    // Focus is tried anew on each poll, because a closed panel has to give it up again at once.
    key.focus()
    return [document.activeElement === key, app.window.getComputedStyle(key).pointerEvents, keyboard.ariaHidden]
  }
  expect(reached()).toEqual([true, 'auto', 'false'])
  document.querySelector('main')!.click()
  await expect.poll(reached).toEqual([false, 'none', 'true'])
})

test('an unsupported browser shows an update message and hides the launch screen', async () => {
  const told: string[] = []
  hooked.beforeApp = (frame) => {
    frame.CSS.supports = () => false
    // This object takes the place of the native bridge and collects the messages sent to the
    // phone.
    Object.assign(frame, { androidBridge: { postMessage: (text: string) => told.push(text) } })
  }
  const frame = document.createElement('iframe')
  frame.src = '/app/index.html'
  document.body.append(frame)
  onTestFinished(() => frame.remove())
  await expect.poll(() => frame.contentDocument?.body?.innerText).toContain('请更新浏览器')
  // The array has to match in length too, so hiding the launch screen is the single message.
  expect(told.map((text) => JSON.parse(text))).toMatchObject([{ pluginId: 'SplashScreen', methodName: 'hide' }])
})
