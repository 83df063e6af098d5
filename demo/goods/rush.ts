import { type Actions, Success, signedIn } from '../city/actions.ts'
import { records } from '../city/records.ts'

/** Goods whose sale somebody wants to be reminded of. */
export const reminders = records(() => new Set<number>())

export default {
  rush: {
    /** Sets a reminder for a sale that hasn't begun. */
    follow(ask) {
      signedIn(ask)
      reminders(ask.city).add(ask.city.goods(ask.fields.id).id)
      return new Success('开抢前五分钟提醒您')
    },
  },
} satisfies Actions
