import { computed } from 'vue'
import { useRequest } from '@/app/load'
import { usePage } from '@/app/usePage'
import { type Id, toArray } from '@/app/values'
import { openCashier } from '@/parts/commonActions'

export interface TopPlan {
  day: Id
  price: Id
}
const action = '&p=recruit&do=recruitTop'

/** For how many days a job may come first in the lists, and what that costs; none where that isn't `sold`. */
export function useTopPlans(sold: boolean) {
  const page = usePage()
  const reply = sold ? useRequest<Record<string, TopPlan>>(action, undefined, { quiet: true }) : undefined
  return {
    plans: computed(() => toArray(reply?.data)),
    /** Orders one, and leads to the cashier. */
    async buy(recruit_id: Id | undefined, { day, price }: TopPlan) {
      const fields = { type: 'post', recruit_id, top_day: day, top_price: price }
      const reply = await page.post<{ orderid: Id; type: string }>(action, fields, { seenIn: undefined })
      if (reply && page.onTop) openCashier(reply.data.orderid, reply.data.type, { navType: 'navigate' })
      return reply
    },
  }
}
