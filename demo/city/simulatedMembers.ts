import { Refusal } from './actions.ts'
import { minute } from './calendar.ts'
import type { City } from './city.ts'
import type { Member } from './members.ts'

/** Picks another member to act in the demo. Signed-in members are left out, because they act for themselves. */
export const pickSimulatedMember = (city: City, but: number[]): Member | undefined => {
  const others = city.members.filter(({ token, mobile, mid }) => !token && mobile && !but.includes(mid))
  return others[(but.length * 5 + (but[0] ?? 0)) % others.length]
}

/** Runs an action of another member after a short wait. A refusal is ignored. */
export const scheduleAttempt = (city: City, happen: () => void, wait = minute) =>
  city.schedule(wait, () => {
    try {
      happen()
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
    }
  })
