/*
 * Checks page addresses as text and in the running app. The first test searches the raw sources
 * for addresses and compares them with the paths in the feature page lists. The second opens pages
 * with two unknown query values and compares the results.
 */
import { expect, test } from 'vitest'
import type { PageEntry } from '@/platform/pageStack'
import { openApp } from './app'

const areas = import.meta.glob<PageEntry[]>('../src/features/*/pages.ts', { eager: true, import: 'default' })
const sources = import.meta.glob<string>(['../{src,demo}/**/*.{ts,vue}', '!**/*.test.ts'], {
  eager: true,
  query: '?raw',
  import: 'default',
})

/** Finds constants that contain a page address, or the start of one. */
const named = (source: string, before = '') =>
  [...source.matchAll(new RegExp(`${before}const (\\w+) = ['"\`](pagesA?/[\\w/-]+)`, 'g'))].map(([, name, path]) => [
    name,
    path,
  ])

test('every page address in the code belongs to an existing page', () => {
  const pages = Object.values(areas).flatMap((entries) => entries.map(({ path }) => path))
  const exported = Object.values(sources).flatMap((source) => named(source, 'export '))
  const unknown = Object.entries(sources).flatMap(([file, source]) => {
    // The file's own constants come last, so they win over exported ones of the same name.
    const names = Object.fromEntries([...exported, ...named(source)])
    const text = source.replace(/\$\{(\w+)\}/g, (whole, name) => names[name] ?? whole)
    // "pagesA/hotelhomepage/hotel" passes only if `${` follows, because otherwise whole segments
    // must match.
    return [...text.matchAll(/\b(pagesA?(?:\/[\w-]+){2,})(\/?\$\{)?/g)]
      .filter(
        ([, path, goesOn]) =>
          !pages.some((page) => (goesOn ? page.startsWith(path) : `${page}/`.startsWith(`${path}/`))),
      )
      .map(([found]) => `${found} in ${file}`)
  })
  expect(pages.length).toBeGreaterThan(200)
  expect(unknown).toEqual([])
})

// Plain objects inherit "constructor", so a lookup table would return a function instead of
// undefined.
test.each([
  'pages/mainPages/agreement/agreement?agremType=',
  'pages/subPages/shareMaterials/index?id=104&type=',
  'pages/subPages2/hitchRide/hitchList/hitchList?flag=',
  'pages/subPages2/newBuyOrder/buyOrder?sid=2&type=',
])('%s treats "constructor" like any other unknown value', async (url) => {
  const open = async (word: string) => {
    const app = await openApp(url + word)
    // Masks the word itself, which requests may repeat.
    return JSON.stringify([app.text(), app.requests]).replaceAll(word, '…')
  }
  expect(await open('constructor')).toBe(await open('unknown'))
})
