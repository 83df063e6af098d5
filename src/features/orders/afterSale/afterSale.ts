import { usePage } from '@/app/usePage'
import type { Value } from '@/app/values'
import { confirmText, showConfirm, showToast } from '@/platform/prompts'

/** The kinds of request, in the order of the buttons. `id` is the server's number. */
export const afterSaleKinds = [
  { id: 3, title: '退货退款' },
  { id: 2, title: '换货' },
  { id: 1, title: '退款' },
]

/** Texts and pictures by the request's `status`. The detail page shows `detail` in place of `text`. */
export const afterSaleStates: Record<string, { text: string; detail?: string; picture?: string }> = {
  1: { text: '处理中', picture: 'cl.png' },
  2: { text: '已完成', picture: 'wc.png' },
  3: { text: '已拒绝', detail: '被驳回' },
}

/** A request for a refund or an exchange, as the list and the detail page receive it. */
export interface AfterSaleRequest {
  id: Value
  plugin: string
  /** The order's id, which a new request needs. */
  orderid: Value
  orderno: string
  status: Value
  goodsthumb: string
  goodsname: string
  optionname: string
  price: Value
  num: Value
}

/** Converts the goods of a request for `OrderCard`. */
export const toOrderLine = ({ goodsthumb, goodsname, optionname, price, num }: Partial<AfterSaleRequest>) => ({
  picture: goodsthumb,
  name: goodsname,
  detail: optionname && `规格：${optionname}`,
  price,
  num: Number(num) > 0 ? num : undefined,
})

/**
 * Withdraws a request after the user has confirmed it. Returns the server's reply, or nothing if the request wasn't
 * withdrawn. After a refusal or a lost response, `reload` loads the request again: the merchant may have answered it
 * meanwhile.
 */
export function useCancelAfterSale(reload: () => unknown) {
  const page = usePage()
  return async (id: Value, { goodsname, price }: Partial<AfterSaleRequest>) => {
    if (!(await showConfirm(confirmText('确定撤销申请?', goodsname, price), '提示'))) return
    const { done, refused } = await page.request('&p=pay&do=revokeSaleAfter', { id }, { onFailure: reload })
    if (done) showToast('撤销成功')
    else if (refused) showToast('撤销失败')
    return done
  }
}
