import { usePage } from '@/app/usePage'
import type { Value } from '@/app/values'
import { confirmText, showConfirm } from '@/platform/prompts'
import { urlEncode } from '@/platform/query'

/**
 * A buyer's actions on an order, which several pages share. Each function returns the server's reply, or nothing if the
 * buyer has cancelled or the request has failed. After a failed request, `onFailure` loads the order again.
 */
export function useOrderActions(onFailure: () => unknown) {
  const page = usePage()
  const options = { onFailure }
  return {
    cancel: async (id: Value, plugin: string, goods?: string, sum?: Value) =>
      (await showConfirm(confirmText('是否取消订单？', goods, sum), '提示'))
        ? page.post('&p=pay&do=cancelOrder', { id, plugin }, options)
        : undefined,

    /** Confirms that a parcel has arrived. */
    receive: (id: Value, plugin: string) => page.post('&p=pay&do=sureReceive', { id, plugin }, options),

    /** Confirms that takeout was delivered or picked up. */
    finish: async (id: Value, goods?: string, sum?: Value) =>
      (await showConfirm(confirmText('确认已经收到商品？', goods, sum)))
        ? page.post(`&p=citydelivery&do=finishOrder&${urlEncode({ id, type: 1 })}`, {}, options)
        : undefined,

    /**
     * Asks the merchant to ship. `isRemind` hides the button after the first tap; if the request fails, the button
     * comes back.
     */
    async remind(order: { isRemind?: unknown }, orderid: Value, plugin: string, goodsname?: string) {
      order.isRemind = 1
      if (await page.post('&p=member&do=remindSend', { orderid, plugin, goodsname }, { visibleIn: undefined }))
        void page.showSuccess('已提醒发货')
      else order.isRemind = 0
    },
  }
}
