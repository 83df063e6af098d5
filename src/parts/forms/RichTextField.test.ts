/*
 * Checks what the editor on a sample page does with typed text, pasted files and pasted HTML.
 * Uploads get prepared replies, and the tests read the result from the page or from the editor's
 * own element. Pasted HTML may bring its pictures inside the text, in an RTF version beside it, or
 * not at all.
 */
import { expect, test } from 'vitest'
import { onePixelPng, openApp } from '../../../test/app'

test('the editor saves changes however it is closed, and leaves unchanged text as it was', async () => {
  const app = await openApp('parts?name=RichTextField')
  const document = app.frame.contentDocument!
  const shown = () => document.querySelector('.rich')!.innerHTML
  const before = shown()
  await app.tap('详情编辑')
  await app.tap('完成')
  // The HTML must be the same to the letter, although the editor has loaded it.
  expect(shown()).toBe(before)

  let after = before
  for (const close of ['关闭', '完成']) {
    await app.tap('详情编辑')
    await app.see('完成')
    document.querySelector('.ql-editor p')!.append('欢迎到店品尝')
    await app.settle()
    await app.tap(close)
    // `after` keeps the sentence from the first round, so the second round expects it twice.
    after = after.replace('</strong>。', '</strong>。欢迎到店品尝')
    expect(shown()).toBe(after)
  }
})

test('a pasted picture is uploaded, and a refused upload leaves the text unchanged', async () => {
  const app = await openApp('parts?name=RichTextField', (city) => {
    const data = { img: '/pictures/goods/berry.png', image: 'images/berry.png' }
    city.replies.set('&do=uploadFiles', () => Response.json({ errno: 0, data }))
  })
  await app.tap('详情编辑')
  await app.see('完成')
  const text = app.frame.contentDocument!.querySelector<HTMLElement>('.ql-editor')!
  async function paste() {
    const clipboardData = new DataTransfer()
    clipboardData.items.add(new File([onePixelPng], 'berry.png', { type: 'image/png' }))
    text.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
    await app.settle()
  }
  const pictures = () => [...text.querySelectorAll('img')].map((one) => one.outerHTML)
  await paste()
  expect(pictures()).toEqual(['<img src="/pictures/goods/berry.png" alt="图片">'])

  app.city.replies.set('&do=uploadFiles', () => Response.json({ errno: 1, message: '图片太大' }))
  // The reply now reports an error, so the message appears and the picture from the first paste
  // remains the only one.
  await paste()
  await app.see('图片太大')
  expect(pictures()).toHaveLength(1)
})

test('pictures in pasted text are uploaded, and an unavailable picture shows an error', async () => {
  let count = 0
  const app = await openApp('parts?name=RichTextField', (city) => {
    // The number rises with each upload, so the addresses below also show that no picture is
    // uploaded twice.
    const address = () => ({ img: `/pictures/${++count}.png`, image: '' })
    city.replies.set('&do=uploadFiles', () => Response.json({ errno: 0, data: address() }))
  })
  // RTF writes each byte as two hex digits. Without the padding, a byte such as 10 would become
  // "a" and shift all digits after it.
  const hex = Array.from(onePixelPng, (byte) => byte.toString(16).padStart(2, '0')).join('')
  // The digits "0a1b" belong to the picture's id and not to its data. The second picture is a
  // Windows metafile, which must not be taken for the PNG.
  const rtf = `{\\rtf1{\\pict\\picw1\\pngblip\\bliptag-5{\\*\\blipuid 0a1b}\r\n${hex}}{\\pict\\wmetafile8 0100}}`
  // Such an address points to a file on the user's own disk, which a page can't load.
  const named = '<p>前<img src="file:///C:/Temp/clip_image001.png">后</p>'
  const within = `<p>前<img src="data:image/png;base64,${btoa(String.fromCharCode(...onePixelPng))}">后</p>`
  const cases: [name: string, html: string, rtf: string, picture: string][] = [
    ['as text', within, '', '<img src="/pictures/1.png">'],
    ['beside the text', named, rtf, '<img src="/pictures/2.png">'],
    ['nowhere', named, '', ''],
  ]
  await app.tap('详情编辑')
  await app.see('完成')
  const text = app.frame.contentDocument!.querySelector<HTMLElement>('.ql-editor')!
  for (const [name, html, rtf, picture] of cases) {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/html', html)
    clipboardData.setData('text/rtf', rtf)
    text.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
    // The upload ends some time after the paste, so the text is polled. It keeps the earlier
    // pastes, but those have a picture between the two characters, so only the last paste can
    // produce "前后".
    await expect.poll(() => text.innerHTML, { message: name }).toContain(`前${picture}后`)
  }
  await app.see('这张图片打不开，请换一张')
})
