import { computed } from 'vue'
import { useRequest } from '@/app/load'
import { usePage } from '@/app/usePage'
import { toArray, type Value } from '@/app/values'
import { openCashier } from '@/parts/commonActions'

export interface TopPlan {
  day: Value
  price: Value
}
const action = '&p=recruit&do=recruitTop'

/** Plans that show a job at the top of the lists for some days. If `sold` is false, there are none. */
export function useTopPlans(sold: boolean) {
  const page = usePage()
  const reply = sold ? useRequest<Record<string, TopPlan>>(action, undefined, { quiet: true }) : undefined
  return {
    plans: computed(() => toArray(reply?.data)),
    async buy(recruit_id: Value | undefined, { day, price }: TopPlan) {
      const fields = { type: 'post', recruit_id, top_day: day, top_price: price }
      const reply = await page.post<{ orderid: Value; type: string }>(action, fields, { visibleIn: undefined })
      if (reply && page.onTop) openCashier(reply.data.orderid, reply.data.type, { navType: 'navigate' })
      return reply
    },
  }
}
