/*
 * Checks the links that open a place in a map app, and a search for nearby places during a network
 * failure. The search runs against a replaced global `fetch`.
 */
import { expect, test, vi } from 'vitest'
import { settings } from '@/settings'
import { findPlacesNear } from './mapService'
import { mapLink } from './place'

test("a map link uses the format and the coordinate system of each phone's map app", () => {
  const hall = { lat: 30.2741, lng: 120.1551 }
  expect(mapLink('ios', hall, '市民中心 A&B')).toBe(
    'maps://?ll=30.2741%2C120.1551&q=%E5%B8%82%E6%B0%91%E4%B8%AD%E5%BF%83%20A%26B',
  )
  // The place is in GCJ-02, so 30.2741, 120.1551 must come out shifted, at about 30.276, 120.150.
  expect(mapLink('android', hall, 'A&B')).toMatch(/^geo:30\.276\d+,120\.150\d+\?q=30\.276\d+%2C120\.150\d+\(A%26B\)$/)
  expect(mapLink('web', hall, '')).toMatch(/^https:.*mlat=30\.276\d+&mlon=120\.150\d+/)
})

test('the key of the map service is sent, and never logged', async () => {
  settings.mapKey = 'SECRET-KEY'
  const logged = vi.spyOn(console, 'log')
  const fetch = vi.fn(async (url: string) => {
    // The message repeats the whole address, so logging it unchanged would reveal the key.
    throw new TypeError(`no way to ${url}`)
  })
  vi.stubGlobal('fetch', fetch)
  expect(await findPlacesNear({ lat: 30, lng: 120 })).toBeUndefined()
  expect(fetch.mock.calls[0][0]).toContain('key=SECRET-KEY')
  expect(JSON.stringify(logged.mock.calls)).not.toContain('SECRET')
})
