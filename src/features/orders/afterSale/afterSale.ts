import { usePage } from '@/app/usePage'
import { confirmText, showConfirm, showToast } from '@/platform/prompts'

type Value = number | string

/** What a buyer can ask for, by the server's number, in the order of the buttons. */
export const afterSaleKinds = [
  { id: 3, title: '退货退款' },
  { id: 2, title: '换货' },
  { id: 1, title: '退款' },
]

/** How a request stands. The detail page has a picture for it, and a word of its own for a refusal. */
export const afterSaleStates: Record<string, { text: string; detail?: string; picture?: string }> = {
  1: { text: '处理中', picture: 'cl.png' },
  2: { text: '已完成', picture: 'wc.png' },
  3: { text: '已拒绝', detail: '被驳回' },
}

/** What a request for a refund or an exchange shows wherever it stands. */
export interface AfterSaleRequest {
  id: Value
  plugin: string
  /** What a new request for the same order is given. */
  orderid: Value
  orderno: string
  status: Value
  goodsthumb: string
  goodsname: string
  optionname: string
  price: Value
  num: Value
}

/** The goods of a request as an order card draws them. */
export const toOrderLine = ({ goodsthumb, goodsname, optionname, price, num }: Partial<AfterSaleRequest>) => ({
  picture: goodsthumb,
  name: goodsname,
  detail: optionname && `规格：${optionname}`,
  price,
  num: Number(num) > 0 ? num : undefined,
})

/**
 * Takes a request back, once the user has said so; gives the server's reply, or nothing when it didn't come to it. After
 * anything else `ask` finds out how the request stands: the merchant may have been quicker.
 */
export function useCancelAfterSale(ask: () => unknown) {
  const page = usePage()
  return async (id: Value, { goodsname, price }: Partial<AfterSaleRequest>) => {
    if (!(await showConfirm(confirmText('确定撤销申请?', goodsname, price), '提示'))) return
    const { done, refused } = await page.outcome('&p=pay&do=revokeSaleAfter', { id }, { otherwise: ask })
    if (done) showToast('撤销成功')
    else if (refused) showToast('撤销失败')
    return done
  }
}
