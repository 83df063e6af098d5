import { changeFavourite } from '../account/favourites.ts'
import { type Actions, Success, signedIn } from '../city/actions.ts'

export default {
  rush: {
    /** Sets a reminder for a sale that hasn't begun, or calls it off. */
    follow(ask) {
      const { id } = ask.city.goods(ask.fields.id)
      const kept = changeFavourite(ask.city, signedIn(ask), 'sale', id)
      return new Success(kept ? '开抢前五分钟提醒您' : '不再提醒')
    },
  },
} satisfies Actions
