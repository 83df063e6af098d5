import { usePage } from '@/app/usePage'
import type { Id } from '@/app/values'
import { confirmText, showConfirm } from '@/platform/prompts'
import { urlEncode } from '@/platform/query'

/**
 * What a buyer does with an order, from whichever page. Each gives the server's reply, or nothing when it didn't come to it.
 * After anything but a success `otherwise` asks how the order stands.
 */
export function useOrderActions(otherwise: () => unknown) {
  const page = usePage()
  const options = { otherwise }
  return {
    cancel: async (id: Id, plugin: string, goods?: string, sum?: Id) =>
      (await showConfirm(confirmText('是否取消订单？', goods, sum), '提示'))
        ? page.post('&p=pay&do=cancelOrder', { id, plugin }, options)
        : undefined,

    /** Has received what was sent. */
    receive: (id: Id, plugin: string) => page.post('&p=pay&do=sureReceive', { id, plugin }, options),

    /** Has got what a rider brought, or fetched it. */
    finish: async (id: Id, goods?: string, sum?: Id) =>
      (await showConfirm(confirmText('确认已经收到商品？', goods, sum)))
        ? page.post(`&p=citydelivery&do=finishOrder&${urlEncode({ id, type: 1 })}`, {}, options)
        : undefined,

    /** Asks the merchant to ship, once: the button hides behind `isRemind`, and is back unless the server has said yes. */
    async remind(order: { isRemind?: unknown }, orderid: Id, plugin: string, goodsname?: string) {
      order.isRemind = 1
      if (await page.post('&p=member&do=remindSend', { orderid, plugin, goodsname }, { seenIn: undefined }))
        void page.showSuccess('已提醒发货')
      else order.isRemind = 0
    },
  }
}
