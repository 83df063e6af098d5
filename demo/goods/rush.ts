import { type Actions, requireMember, Success } from '../city/actions.ts'
import { toggleFavourite } from '../city/favourites.ts'

export default {
  rush: {
    /** Sets or cancels the reminder for a sale that hasn't started. */
    follow(context) {
      const { id } = context.city.goods(context.fields.id)
      const kept = toggleFavourite(context.city, requireMember(context), 'sale', id)
      return new Success(kept ? '开抢前五分钟提醒您' : '不再提醒')
    },
  },
} satisfies Actions
