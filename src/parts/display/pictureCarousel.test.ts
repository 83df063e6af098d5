import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('pictures take turns, lead on, and wait while their page is covered', async () => {
  const app = await openApp('parts?name=Display')
  await app.see('1/3')
  await app.pass(5000)
  await app.see('2/3')
  await app.tap('图片2')
  await app.see('请选择薪资')
  await app.pass(20_000)
  await app.goBack()
  await app.see('2/3')
  await app.pass(5000)
  await app.see('3/3')
})

test('all pictures stand in the shape of the first', async () => {
  const app = await openApp('parts?name=Display')
  const pictures = [...app.frame.contentDocument!.querySelectorAll<HTMLImageElement>('[alt^="图片"]')]
  await Promise.all(pictures.map((picture) => picture.decode()))
  const [first, second] = pictures.map((picture) => picture.getBoundingClientRect())
  expect(first.width / first.height).toBeCloseTo(pictures[0].naturalWidth / pictures[0].naturalHeight, 1)
  expect([second.width, second.height]).toEqual([first.width, first.height])
})
