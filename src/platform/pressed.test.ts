/*
 * Checks on a real page which element dims during a press, by looking for running or held
 * animations.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../test/app'

test('what a finger is on is dimmed, the whole card for a title that opens it, until the finger scrolls away', async () => {
  const app = await openApp('pages/subPages2/hirePlatform/companiesList/companiesList')
  const { document, PointerEvent } = app.window as Window & typeof globalThis
  const dimmed = () => document.getAnimations().map(({ effect }) => (effect as KeyframeEffect).target)
  const title = document.querySelector('article h3 button')!
  const touch = (type: string) => title.dispatchEvent(new PointerEvent(type, { bubbles: true, isPrimary: true }))
  touch('pointerdown')
  // The title's button spreads over its card, so the card is animated instead of the button.
  expect(dimmed()).toContain(title.closest('article'))
  touch('pointercancel')
  // A release removes the dimming only after 100 ms.
  await app.pass(100)
  expect(dimmed()).not.toContain(title.closest('article'))
})
