import type { usePage } from '@/app/page'
import { NoAnswer } from '@/platform/device'
import type { Fields, RawReply } from '@/platform/http'
import { showError } from '@/platform/prompts'
import { onWechat, type WechatOrder } from '@/platform/wechat'

type Page = Pick<ReturnType<typeof usePage>, 'post' | 'whileLoading'>

/** What `&p=pay&do=getOrderInfo` calls an order that is to be paid. */
export interface Trade {
  tid: string
  goodname?: string
}

const unsure = () => showError('没有收到支付结果，请先核对订单，以免重复付款')

/**
 * Asks the server for a payment. Missing: it refused, which the user knows. "unsure": it may have taken the money all the
 * same, which the user has been told.
 */
export async function requestPay<T>(
  page: Page,
  { tid, goodname }: Trade,
  fields: Fields,
  refused?: (reply: RawReply) => void,
) {
  let answered = true
  const lost = () => {
    answered = false
  }
  const reply = await page.whileLoading('正在处理...', () =>
    page.post<T>('&p=pay&do=requestPay', { order_no: tid, name: goodname, ...fields }, refused, lost),
  )
  if (answered) return reply
  await unsure()
  return 'unsure'
}

/**
 * Pays an order by WeChat, from the request to the outcome: "paid"; "failed", also when the user calls it off, which is for
 * the page to tell; else as `requestPay` says.
 */
export async function payByWechat(page: Page, order: Trade, fields: Fields, refused?: (reply: RawReply) => void) {
  const reply = await requestPay<WechatOrder & { payment_params?: WechatOrder }>(page, order, fields, refused)
  if (!reply || reply === 'unsure') return reply
  try {
    await onWechat((wechat) => wechat.pay(reply.data.payment_params || reply.data))
    return 'paid'
  } catch (error) {
    if (!(error instanceof NoAnswer)) return 'failed'
    await unsure()
    return 'unsure'
  }
}
