/*
 * Sells dating plans and pinned positions, and shows a person what is left of them. Both purchases
 * place a fee order whose `onPaid` callback changes the person's record, so nothing is granted
 * when the order is merely placed. `plan` holds an end date and a number of uses side by side, and
 * `topUntil` holds the end of the pinning. Repeated purchases add to what remains.
 */
import { countUnread } from '../chat/messages.ts'
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { day, formatDate } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { placeFeeOrder } from '../city/orders.ts'
import { getById } from '../city/records.ts'
import { datingSettings } from './choices.ts'
import { getNameAndAvatar, hasPlan, type Person, requireOwnPerson } from './data.ts'
import { getPeopleByInteraction } from './meeting.ts'
import { isPinned } from './personListItem.ts'

interface Offer {
  id: number
  title: string
  /**
   * In yuan. A price of 0 marks a trial, which `vipOpen` grants only to people without an earlier
   * plan.
   */
  price: number
  /** A plan is valid either for `days`, or for `uses`. */
  days?: number
  /**
   * The number of profiles that can be unlocked, one use each.
   */
  uses?: number
}

const plans: Offer[] = [
  { id: 13501, title: '月度会员', price: 39, days: 30 },
  { id: 13502, title: '季度会员', price: 99, days: 90 },
  { id: 13503, title: '三次卡', price: 9.9, uses: 3 },
  { id: 13504, title: '新人体验', price: 0, uses: 1 },
]
/** Prices for pinning a profile to the top of lists. */
const pinOffers = [
  { days: 1, price: 5 },
  { days: 3, price: 12 },
  { days: 7, price: 25 },
]

/** Added days start after the remaining days. */
const extended = (until = 0, days: number, now: number) => Math.max(until, now) + days * day

/**
 * Buying one kind of plan leaves the other untouched. With 10 days left, 30 more days make 40,
 * while after the end date they count from now. With 1 use left, the card for three makes 4, and
 * `ends` stays as it was.
 */
function give(city: City, person: Person, { days, uses = 0 }: Offer) {
  const { plan = {} } = person
  person.plan = {
    ends: days ? extended(plan.ends, days, city.now()) : plan.ends,
    uses: (plan.uses ?? 0) + uses,
  }
}

/**
 * Returns the plan in the app's format. `type` 1: valid until a date, 2: valid for some uses, 3: expired. An empty list
 * means that the person never had a plan.
 */
function planShown({ plan }: Person, now: number) {
  if (!plan) return []
  const { ends = 0, uses = 0 } = plan
  // A date in the future wins over uses. A plan whose date has passed is expired only if no uses
  // are left: with 2 uses it counts as type 2. A plan that never had a date stays type 2 even with
  // 0 uses.
  const type = ends > now ? 1 : ends && !uses ? 3 : 2
  return { type, end_time_text: ends ? formatDate(ends) : '', surplus_number: uses }
}

export default {
  dating: {
    memberCenter(context) {
      const { city } = context
      const person = requireOwnPerson(context)
      const { topUntil = 0 } = person
      const now = city.now()
      // The types are those of the visit lists, so each number equals the length of the list that
      // opens behind it.
      const count = (type: string) => getPeopleByInteraction(city, person, type).length
      return {
        ...getNameAndAvatar(city, person),
        is_vip: hasPlan(person, now) ? 1 : 0,
        im: countUnread(city, person),
        my_collection: count('1'),
        collection_my: count('2'),
        my_browse: count('3'),
        browse_my: count('4'),
        university: datingSettings(city).university,
        vip: planShown(person, now),
        is_top: isPinned(person, now) ? 2 : 1,
        top_end_time: topUntil ? formatDate(topUntil) : '',
        top_rule: pinOffers.map(({ days, price }) => ({ day: days, price })),
        member_id: person.id,
        examine: { checking: '1', refused: '2', shown: '3' }[person.state],
        reason: person.reason ?? '',
      }
    },

    applyTop(context) {
      const { city } = context
      const person = requireOwnPerson(context)
      // Pin offers have no `id`, so the lookup goes by `days`: a `day` of 3 finds the offer for 12
      // yuan.
      const { days, price } = getById(pinOffers, context.fields.day, '没有这个置顶选项', 'days')
      const orderid = placeFeeOrder(city, requireMember(context), {
        plugin: 'dating',
        purpose: '相亲置顶',
        detail: `${days} 天`,
        price,
        // Only an approved profile can be pinned, since the public lists leave out the others.
        available() {
          if (person.state !== 'shown') throw new Refusal('资料审核通过后才能置顶')
        },
        // The end is worked out at payment and not at ordering. Paying for 3 days with 1 day left
        // pins the profile for 4.
        onPaid() {
          person.topUntil = extended(person.topUntil, days, city.now())
        },
      })
      return { orderid }
    },

    // Offers are reshaped for the app, where `type` 1 means days and 2 means uses. The card 13503
    // becomes type 2 with `day` 0, `second` 3 and `money` '9.90'.
    vipList(context) {
      const person = requireOwnPerson(context)
      return {
        ...getNameAndAvatar(context.city, person),
        is_vip: person.plan ? 1 : 0,
        vip: planShown(person, context.city.now()),
        list: plans.map(({ id, title, price, days = 0, uses = 0 }) => ({
          id,
          title,
          type: days ? 1 : 2,
          day: days,
          second: uses,
          money: price.toFixed(2),
        })),
      }
    },

    vipOpen(context) {
      const { city } = context
      const person = requireOwnPerson(context)
      const plan = getById(plans, context.fields.id, '没有这个套餐')
      const orderid = placeFeeOrder(city, requireMember(context), {
        plugin: 'dating',
        purpose: '相亲会员',
        detail: plan.title,
        price: plan.price,
        // The test is for any plan record, not for a valid one. Using up or outliving a plan does
        // not clear `person.plan`, so the trial cannot be taken again.
        available() {
          if (!plan.price && person.plan) throw new Refusal('体验只给第一次开通的人')
        },
        onPaid: () => give(city, person, plan),
      })
      // If `placeFeeOrder` returns no order id, there is nothing for the app to pay, and the
      // answer is an empty list.
      return orderid ? { orderid } : []
    },
  },
} satisfies Actions
