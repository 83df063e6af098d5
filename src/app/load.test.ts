/*
 * Checks that `post` has the form's data loaded again before it sends a value picked from that
 * form, and sends nothing if the server's value has changed. A small component shows the price,
 * while a stubbed `fetch` answers with `price` and records each action.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { createApp, h } from 'vue'
import { openPages, pageKey, startPages } from '@/platform/pages'
import { prompts } from '@/platform/prompts'
import { bare } from '../../test/bare'
import { useForm } from './load'
import { usePage } from './page'

test('what a page picks from its form by hand doesn’t go out over what a colleague has just changed, either', async () => {
  let price = 9
  const asked: string[] = []
  vi.stubGlobal('fetch', async (url: string) => {
    asked.push(String(url).split('do=')[1])
    return Response.json({ errno: 0, data: { price } })
  })
  startPages(bare('flat'), 'flat')
  const [page] = openPages
  let save = () => {}
  const app = createApp({
    setup() {
      const { post } = usePage()
      const flat = useForm<{ price: number }>(async (ask) => (await ask<{ price: number }>('&do=flat'))?.data)
      // Without `for`, only the form read in the same `setup` makes `send` check the data first.
      save = () => void post('&do=save', { price: flat.data.price }, { seenIn: undefined })
      return () => h('p', `¥${flat.data.price}`)
    },
  })
  const frame = document.body.appendChild(document.createElement('div'))
  page.tapped = page.scrollArea = frame.appendChild(document.createElement('main'))
  app.provide(pageKey, page).mount(page.scrollArea)
  onTestFinished(() => {
    app.unmount()
    frame.remove()
    vi.unstubAllGlobals()
  })
  // `send` ignores a form that is still loading, so the save must wait for the first load.
  await expect.poll(() => frame.innerText).toBe('¥9')
  price = 8
  save()
  await expect.poll(() => prompts.modals[0]?.text).toContain('有变动')
  // The second `flat` is the check before the post. No `save` follows.
  expect(asked).toEqual(['flat', 'flat'])
})
