import { usePage } from '@/app/usePage'
import type { Value } from '@/app/values'
import { openCashier } from '@/parts/commonActions'
import { showToast } from '@/platform/prompts'

/**
 * Everything that members can pay for on a post. `payfor` is the server's number, the other fields are for the cashier.
 */
const purposes = {
  fee: { payfor: 1, types: '1' },
  pin: { payfor: 2 },
  packet: { payfor: 3 },
  refresh: { payfor: 4, types: '1' },
  unlock: { payfor: 5, types: '1', page: 'postDetails' },
  promotion: { payfor: 6, types: '1' },
  item: { payfor: 7 },
} as const

/**
 * Creates an order for a post and opens the cashier: `await order(id, 'pin', { num: 3 })`, inside a `useAction`. A
 * `free` order takes effect without a payment. `refresh` loads the posts again after a free order, a refusal or a lost
 * response. Returns whether the server has accepted the order.
 */
export function usePostOrder(refresh?: () => unknown) {
  const page = usePage()
  return async (
    id: Value,
    purpose: keyof typeof purposes,
    fields: Record<string, Value | undefined> = {},
    free = false,
  ) => {
    const { payfor, ...told } = purposes[purpose]
    const reply = await page.post<{ orderid: Value }>(
      '&p=pocket&do=createOrder',
      { id, payfor, ...fields },
      { onFailure: refresh },
    )
    if (reply && free) {
      // Platform rule: a free red packet shows 置顶成功 (pinned), too.
      showToast({ text: '置顶成功', icon: 'success' })
      void refresh?.()
    } else if (reply && page.onTop) openCashier(reply.data.orderid, 'pocket', { ...told, navType: 'navigate' })
    return reply !== undefined
  }
}
