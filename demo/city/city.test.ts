/*
 * Checks two promises of the whole city, built from the real areas: its event queue keeps time
 * order, and its list actions cope with members that are gone.
 */
import { expect, test } from 'vitest'
import { areas, createCity } from '../areas.ts'
import { type Action, Refusal } from './actions.ts'
import { deleteAccount } from './members.ts'
import { getCityData } from './records.ts'

test('scheduled events run once, in order, and each at its own time', () => {
  const city = createCity()
  let now = city.founded
  city.now = () => now
  const seen: [what: string, after: number][] = []
  const see = (what: string) => seen.push([what, city.now() - city.founded])
  city.schedule(120_000, () => see('answered'))
  city.schedule(60_000, () => {
    see('asked')
    city.schedule(30_000, () => see('asked again'))
  })
  // Nothing is due at 59,999. The second pass runs all three events, and the nested one lands at
  // 60,000 + 30,000 = 90,000, ahead of 120,000. The third pass would reveal repeats.
  for (const after of [59_999, 3_600_000, 7_200_000]) {
    now = city.founded + after
    city.runDueEvents()
  }
  expect(seen).toEqual([
    ['asked', 60_000],
    ['asked again', 90_000],
    ['answered', 120_000],
  ])
  expect(city.now()).toBe(now)
})

test('every list still loads after all other members have deleted their accounts', async () => {
  const city = createCity()
  getCityData(city)
  const [member, ...others] = city.members
  // This array is separate from city.members, so the loop reaches everyone even if the deletion
  // changes that list.
  for (const one of others) deleteAccount(city, one)
  const lists = areas
    .flatMap(({ actions }) => actions.flatMap((modules) => Object.values(modules)))
    .flatMap((module) => Object.entries<Action>(module))
    .filter(([name]) => /list$/i.test(name))
  const broken: string[] = []
  for (const [name, list] of lists) {
    try {
      await list({ city, member, fields: { page: '1', id: '1', mid: '1003' }, serverUrl: 'http://city/' })
    } catch (error) {
      // A refusal is a regular answer; any other error means a list broke.
      if (!(error instanceof Refusal)) broken.push(`${name}: ${error}`)
    }
  }
  expect(broken).toEqual([])
})
