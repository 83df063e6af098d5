/*
 * Runs the script's text against a fake navigator and checks which position a page then receives.
 * Distant devices get the first city's middle, while devices within a city keep their own
 * position.
 */
import { expect, test, vi } from 'vitest'
import { geolocationScript } from './geolocationScript.ts'

test.each([
  ['Berlin', [52.52, 13.405], [30.276, 120.15]],
  ['Beijing', [39.9042, 116.4074], [30.276, 120.15]],
  ['the first stand-in city', [30.29, 120.16], [30.29, 120.16]],
  ['another stand-in city', [29.83, 121.35], [29.83, 121.35]],
])('a browser in %s reports a position in one of the stand-in cities', (_, [latitude, longitude], here) => {
  const getCurrentPosition = (found: PositionCallback) =>
    found({ timestamp: 1, coords: { latitude, longitude, accuracy: 9 } } as GeolocationPosition)
  // The stub must exist before the script runs, because the script wraps the function it finds at
  // that moment.
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } })
  new Function(geolocationScript.replace(/<.?script>/g, ''))()
  const found = vi.fn()
  navigator.geolocation.getCurrentPosition(found)
  const { coords } = found.mock.calls[0][0] as GeolocationPosition
  // Rounding to three decimals hides the small remainders of the coordinate conversion.
  expect([coords.latitude, coords.longitude].map((degrees) => Math.round(degrees * 1000) / 1000)).toEqual(here)
})
