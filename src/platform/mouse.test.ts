import { expect, test } from 'vitest'
import { openApp } from '../../test/app'

test('a mouse pushes a row of tabs aside, which chooses none', async () => {
  const app = await openApp('pages/mainPages/pocketIInformant/pocketIInformant')
  const row = () => app.window.document.querySelector('[role=tablist]')!
  const chosen = () => row().querySelector<HTMLElement>('[aria-selected=true]')!.innerText
  await app.drag('一起玩', -200, 0)
  expect([row().scrollLeft > 50, chosen()]).toEqual([true, '全部'])
  await app.tapLast('一起玩')
  expect(chosen()).toBe('一起玩')
})
