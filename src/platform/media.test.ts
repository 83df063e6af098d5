import { expect, onTestFinished, test, vi } from 'vitest'
import { settings } from '@/settings'
import { savePicture } from './media'

test('pictures are fetched by https from a site that is served so, and from no other', async () => {
  const { siteroot } = settings
  onTestFinished(() => void Object.assign(settings, { siteroot }))
  const fetched: string[] = []
  vi.stubGlobal('fetch', async (url: URL) => {
    fetched.push(url.href)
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
