/*
 * The tests run the picture functions with real canvases and image decoding, and replace what a
 * test can't operate: the network and the file chooser. They cover which address a picture is
 * fetched from, when an upload is redrawn as a JPEG, and how choosing ends without a cancel event.
 * Pictures are drawn on the spot at a given size, because the size decides the scale.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { settings } from '@/settings'
import { choosePictures, prepareForUpload, savePicture } from './media'

test('pictures are loaded by HTTPS instead of HTTP only if the site itself uses HTTPS', async () => {
  const { siteroot } = settings
  // `settings` is shared, so the original root is put back even if the test fails.
  onTestFinished(() => void Object.assign(settings, { siteroot }))
  const fetched: string[] = []
  vi.stubGlobal('fetch', async (url: string) => {
    fetched.push(url)
    // Status 404 makes `savePicture` reject right after the fetch, so nothing is downloaded and
    // the address is already recorded.
    return new Response('', { status: 404 })
  })
  for (const root of ['https://city.example', 'http://10.0.2.2:4173']) {
    settings.siteroot = root
    for (const address of ['http://img.example/a.png', 'https://img.example/a.png', '/a.png']) {
      await expect(savePicture(address)).rejects.toThrow('404')
    }
  }
  expect(fetched).toEqual([
    'https://img.example/a.png',
    'https://img.example/a.png',
    'https://city.example/a.png',
    'http://img.example/a.png',
    'https://img.example/a.png',
    'http://10.0.2.2:4173/a.png',
  ])
})

test('large and HEIC pictures are converted to JPEG before the upload, others stay unchanged', async () => {
  const picture = async (size: string) => {
    const [width, height] = size.split('x').map(Number)
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const pen = canvas.getContext('2d')!
    pen.fillStyle = pen.createRadialGradient(0, 0, 0, 0, 0, height)
    pen.fillStyle.addColorStop(0, 'red')
    pen.fillStyle.addColorStop(1, 'blue')
    pen.fillRect(0, 0, width, height)
    return new Promise<Blob>((done) => canvas.toBlob((blob) => done(blob!)))
  }
  // The first picture is scaled by 1920 / 2400 = 0.8. For the second, three times the short side
  // (3000) is less than 4000, so the scale is 1920 / 3000 = 0.64.
  for (const [from, ...to] of [
    ['2400x1800', 1920, 1440],
    // The text of a long screenshot has to stay readable.
    ['1000x4000', 640, 2560],
  ] as const) {
    const sent = await prepareForUpload(await picture(from))
    const { width, height } = await createImageBitmap(sent)
    expect([sent.type, width, height]).toEqual(['image/jpeg', ...to])
  }
  const small = await picture('1920x10')
  // `toBe` compares identity: the very same object has to come back, not an equal copy.
  expect(await prepareForUpload(small)).toBe(small)
  // iPhones take pictures in a format that not every browser shows.
  expect((await prepareForUpload(new File([small], '1.heic', { type: 'image/heic' }))).type).toBe('image/jpeg')
  const moving = new File([await picture('2400x10')], '1.gif', { type: 'image/gif' })
  expect(await prepareForUpload(moving)).toBe(moving)
  // Both files fail while being decoded, which happens before the type or the size is looked at.
  for (const content of ['', 'hello']) await expect(prepareForUpload(new File([content], '1.png'))).rejects.toThrow()
})

test('if the browser has no cancel event, the next touch ends the picture chooser', async () => {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(() => {})
  // Without the selector, the chooser also listens for a `pointerdown` on the page, which the test
  // sends below.
  vi.spyOn(CSS, 'supports').mockReturnValue(false)
  const chosen = choosePictures()
  dispatchEvent(new PointerEvent('pointerdown'))
  expect(await chosen).toEqual([])
})
