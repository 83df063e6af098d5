import { usePage } from '@/app/usePage'
import type { Id } from '@/app/values'
import { openCashier } from '@/parts/commonActions'
import { showToast } from '@/platform/prompts'

/** What the server sells around a post, by the number that orders name it with, and what the cashier is told of each. */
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
 * Orders one of these for a post and hands the order to the cashier: `await order(id, 'pin', { num: 3 })`, inside a `once`.
 * What is `free` has its effect at once, also where its answer got lost: `refresh` asks how the posts stand then. Says
 * whether the server has taken the order.
 */
export function usePostOrder(refresh?: () => unknown) {
  const page = usePage()
  return async (id: Id, purpose: keyof typeof purposes, fields: Record<string, Id | undefined> = {}, free = false) => {
    const { payfor, ...told } = purposes[purpose]
    const reply = await page.post<{ orderid: Id }>(
      '&p=pocket&do=createOrder',
      { id, payfor, ...fields },
      { otherwise: refresh },
    )
    if (reply && free) {
      // Platform rule: a free red packet is told as 置顶成功, too.
      showToast({ text: '置顶成功', icon: 'success' })
      void refresh?.()
    } else if (reply && page.onTop) openCashier(reply.data.orderid, 'pocket', { ...told, navType: 'navigate' })
    return reply !== undefined
  }
}
