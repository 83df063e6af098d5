import { ref } from 'vue'
import { usePage } from '@/app/page'
import { type Id, itemsOf, type Loose } from '@/app/values'
import { toCashier } from '@/parts/handoffs'

export interface TopPlan {
  day: Id
  price: Id
}
const action = '&p=recruit&do=recruitTop'

/** For how many days a job may come first in the lists, and what that costs. */
export function useTopPlans() {
  const page = usePage()
  const plans = ref<TopPlan[]>([])
  return {
    plans,
    async load() {
      plans.value = itemsOf((await page.ask<Loose<TopPlan>>(action))?.data)
    },
    /** Orders one, and leads to the cashier. */
    async buy(recruit_id: Id | undefined, { day, price }: TopPlan) {
      const fields = { type: 'post', recruit_id, top_day: day, top_price: price }
      const reply = await page.post<{ orderid: Id; type: string }>(action, fields)
      if (reply && page.onTop) toCashier(reply.data.orderid, reply.data.type, { navType: 'navigate' })
      return reply
    },
  }
}
