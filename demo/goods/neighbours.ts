import { Refusal } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'

/** Somebody else of the city, another one each time. Whoever is using the app acts for himself. */
export const pickNeighbour = (city: City, but: number[]): Member | undefined => {
  const others = city.members.filter(({ token, mobile, mid }) => !token && mobile && !but.includes(mid))
  return others[(but.length * 5 + (but[0] ?? 0)) % others.length]
}

/** What neighbours do a little later. What can't be done any more they leave. */
export const scheduleAttempt = (city: City, happen: () => void, wait = minute) =>
  city.schedule(wait, () => {
    try {
      happen()
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
    }
  })
