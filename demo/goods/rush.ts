import { type Actions, Success, signedIn } from '../city/actions.ts'
import { records } from '../city/records.ts'

/** Goods whose sale somebody wants to be reminded of. */
export const reminders = records(() => new Set<number>())

export default {
  rush: {
    /** Sets a reminder for a sale that hasn't begun, or calls it off. */
    follow(ask) {
      signedIn(ask)
      const { id } = ask.city.goods(ask.fields.id)
      if (reminders(ask.city).delete(id)) return new Success('不再提醒')
      reminders(ask.city).add(id)
      return new Success('开抢前五分钟提醒您')
    },
  },
} satisfies Actions
