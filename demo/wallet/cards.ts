import type { Actions } from '../city/actions.ts'
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { holdsCard, type Member } from '../city/members.ts'
import { whenPaid } from '../city/orders.ts'

/** What the membership card costs. Every offer gives the same discounts. */
export const cardOffers = [
  { id: 30101, name: '一卡通月卡', price: 9.9, days: 30, levelid: 1 },
  { id: 30102, name: '一卡通季卡', price: 25, days: 90, levelid: 2 },
  { id: 30103, name: '一卡通年卡', price: 88, days: 365, levelid: 3 },
]

/** Gives a member the card, or more time on it. */
export function extendCard(city: City, member: Member, days: number) {
  const from = holdsCard(member, city.now()) ? member.card!.ends : city.now()
  member.card = { ends: from + days * day }
}

/** Bought along with goods. */
whenPaid('any', ({ card, buyer }, city) => {
  const offer = cardOffers.find(({ id }) => id === card)
  if (offer) extendCard(city, city.member(buyer), offer.days)
})

export default {
  halfcard: {
    cardList: ({ city }) => ({
      list: cardOffers.map((offer) => ({ ...offer, price: offer.price.toFixed(2) })),
      payclose: city.customerService.payclose,
    }),
  },
} satisfies Actions
