import { type Actions, Success, signedIn } from '../city/actions.ts'

export default {
  rush: {
    /** Sets a reminder for a sale that hasn't begun. */
    follow(ask) {
      signedIn(ask)
      ask.city.reminders.add(ask.city.goods(ask.fields.id).id)
      return new Success('开抢前五分钟提醒您')
    },
  },
} satisfies Actions
