/*
 * Opens the editor on a sample page, changes its text or pastes a picture, and compares the HTML
 * that results. Upload replies are set per test, so no real server is needed.
 */
import { expect, test } from 'vitest'
import { dot, openApp } from '../../../test/app'

test('what is written counts however the editor closes; what nobody has changed stays to the letter', async () => {
  const app = await openApp('parts?name=JinEdit')
  const document = app.frame.contentDocument!
  const shown = () => document.querySelector('.rich')!.innerHTML
  const before = shown()
  await app.tap('详情编辑')
  await app.tap('完成')
  // Opening and confirming alone must not replace the HTML with the editor's own version of it.
  expect(shown()).toBe(before)

  let after = before
  // The first way is a click beside the editor, the second is its button. Both must keep the text.
  for (const close of [() => document.querySelector<HTMLElement>('.mask')!.click(), () => app.tap('完成')]) {
    await app.tap('详情编辑')
    await app.see('完成')
    document.querySelector('.ql-editor p')!.append('欢迎到店品尝')
    await app.settle()
    await close()
    await app.settle()
    // The changes add up: after the second round, the sentence stands there twice.
    after = after.replace('</strong>。', '</strong>。欢迎到店品尝')
    expect(shown()).toBe(after)
  }
})

test('a pasted picture is uploaded and shown by its address; a refused one leaves the text alone', async () => {
  const app = await openApp('parts?name=JinEdit', (city) => {
    const data = { img: '/pictures/goods/berry.png', image: 'images/berry.png' }
    city.replies.set('&do=uploadFiles', () => Response.json({ errno: 0, data }))
  })
  await app.tap('详情编辑')
  await app.see('完成')
  const text = app.frame.contentDocument!.querySelector<HTMLElement>('.ql-editor')!
  async function paste() {
    const clipboardData = new DataTransfer()
    clipboardData.items.add(new File([dot], 'berry.png', { type: 'image/png' }))
    // A dispatched paste event inserts nothing by itself, so a picture can only come from a
    // handler.
    text.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
    await app.settle()
  }
  const pictures = () => [...text.querySelectorAll('img')].map((one) => one.outerHTML)
  await paste()
  // Of the two addresses in the reply, the text uses `img`.
  expect(pictures()).toEqual(['<img src="/pictures/goods/berry.png" alt="图片">'])

  app.city.replies.set('&do=uploadFiles', () => Response.json({ errno: 1, message: '图片太大' }))
  await paste()
  await app.see('图片太大')
  expect(pictures()).toHaveLength(1)
})
