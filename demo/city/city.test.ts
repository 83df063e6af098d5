import { expect, test } from 'vitest'
import { foundCity } from '../areas.ts'

test('what is to happen later happens once, in order, and each at its own time', () => {
  const city = foundCity()
  let now = city.founded
  city.now = () => now
  const seen: [what: string, after: number][] = []
  const see = (what: string) => seen.push([what, city.now() - city.founded])
  city.later(120_000, () => see('answered'))
  city.later(60_000, () => {
    see('asked')
    city.later(30_000, () => see('asked again'))
  })
  for (const after of [59_999, 3_600_000, 7_200_000]) {
    now = city.founded + after
    city.catchUp()
  }
  expect(seen).toEqual([
    ['asked', 60_000],
    ['asked again', 90_000],
    ['answered', 120_000],
  ])
  expect(city.now()).toBe(now)
})
