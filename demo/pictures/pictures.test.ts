/*
 * Collects the picture addresses in the city's data and in the source of the pages, then fetches
 * each one and lists those whose response is not ok.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { createCity } from '../areas.ts'
import { getCityData } from '../city/records.ts'

afterEach(() => void vi.useRealTimers())

test('every picture that the data or the pages refer to exists', async () => {
  const addresses = new Set<string>()
  for (const month of ['03', '06', '09', '12']) {
    vi.setSystemTime(`2026-${month}-15`)
    for (const [address] of JSON.stringify(getCityData(createCity())).matchAll(/\/pictures\/[^"\\]+/g))
      addresses.add(address)
  }
  const pages = import.meta.glob<string>('../../src/**/*.vue', { query: '?raw', import: 'default', eager: true })
  for (const page of Object.values(pages)) {
    for (const [, icon] of page.matchAll(/(?:imgfixUrls?|imageRoot)\}([\w/-]+\.\w+)/g))
      addresses.add(`/pictures/icons/${icon}`)
  }
  // Guards the last check: if the patterns stopped matching, the set would be nearly empty and
  // nothing could be missing.
  expect(addresses.size).toBeGreaterThan(200)

  const missing: string[] = []
  await Promise.all([...addresses].map(async (address) => (await fetch(address)).ok || missing.push(address)))
  expect(missing).toEqual([])
})
