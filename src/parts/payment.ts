import type { usePage } from '@/app/page'
import type { Outcome } from '@/app/service'
import { NoAnswer } from '@/platform/device'
import type { Fields } from '@/platform/http'
import { showError } from '@/platform/prompts'
import { onWechat, type WechatOrder } from '@/platform/wechat'

type Page = Pick<ReturnType<typeof usePage>, 'send' | 'whileLoading' | 'onTop'>

/** What `&p=pay&do=getOrderInfo` calls an order that is to be paid. */
export interface Trade {
  tid: string
  goodname?: string
}

const unsure = () => showError('没有收到支付结果，请先核对订单，以免重复付款')

/** Asks the server for a payment. After a lost answer, of which the user has been told, it may have taken the money. */
export async function requestPay<T>(page: Page, order: Trade, fields: Fields): Promise<Outcome<T>> {
  const { tid, goodname } = order
  const ask = () => page.send<T>('&p=pay&do=requestPay', { order_no: tid, name: goodname, ...fields })
  const outcome = await page.whileLoading('正在处理...', ask)
  // A refusal may come with another number for the next try.
  order.tid = outcome.refused?.data.neworder || tid
  if (outcome.lost) await unsure()
  return outcome
}

/**
 * Pays an order by WeChat, from the request to the outcome: "paid"; "failed", also when the user calls it off, which is for
 * the page to tell; "unsure" when the money may have gone all the same, or the refusal, both told already; nothing where the
 * user has left the page: WeChat opens for nobody who isn't waiting for it.
 */
export async function payByWechat(page: Page, order: Trade, fields: Fields) {
  type Asked = WechatOrder & { payment_params?: WechatOrder }
  const { done, refused, lost } = await requestPay<Asked>(page, order, fields)
  if (lost) return 'unsure'
  if (refused) return refused
  if (!done || !page.onTop) return undefined
  try {
    await onWechat((wechat) => wechat.pay(done.data.payment_params || done.data))
    return 'paid'
  } catch (error) {
    if (!(error instanceof NoAnswer)) return 'failed'
    await unsure()
    return 'unsure'
  }
}
