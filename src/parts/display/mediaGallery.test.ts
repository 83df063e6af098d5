/*
 * Walks once through the gallery of a sample page, where each step starts from the state that the
 * previous one left.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('the gallery switches between pictures, video and panorama, and removes broken pictures', async () => {
  const app = await openApp('parts?name=Media')
  await app.see('1/2')
  const marked = () =>
    [...app.window.document.querySelectorAll<HTMLElement>('[aria-pressed=true]')].map((one) => one.innerText)
  const film = () => app.window.document.querySelector('video')
  expect(film()).toBeNull()
  await app.tap('视频')
  expect(marked()).toEqual(['视频'])
  expect(film()).not.toBeNull()

  await app.tap('全景')
  await expect.poll(() => app.window.document.querySelector('iframe')?.src).toBe('https://panorama.example/?id=1')
  await app.goBack()
  expect(marked()).toEqual(['视频'])

  await app.tap('图片')
  // A dispatched `error` event has the same effect as a picture that fails to load.
  app.window.document.querySelector('img[alt=图片1]')!.dispatchEvent(new Event('error'))
  await app.see('1/1')
  // This removes the last picture, so the gallery has to fall back to the video.
  app.window.document.querySelector('img[alt=图片1]')!.dispatchEvent(new Event('error'))
  await app.settle()
  expect(marked()).toEqual(['视频'])
})
