import { sendWithDuplicateCheck } from '@/app/duplicates'
import type { OnResponse, Outcome } from '@/app/requests'
import type { usePage } from '@/app/usePage'
import { NoAppResponse } from '@/platform/device'
import type { Fields } from '@/platform/http'
import { showAlert } from '@/platform/prompts'
import { readStorage, writeStorage } from '@/platform/storage'
import { type WechatOrder, withWechat } from '@/platform/wechat'

type Page = Pick<ReturnType<typeof usePage>, 'send' | 'whileLoading' | 'onTop'>

/** An unpaid order, as `&p=pay&do=getOrderInfo` returns it. */
export interface PayableOrder {
  tid: string
  goodname?: string
}

declare module '@/platform/storage' {
  interface Records {
    /** The number of the order whose payment was started last. */
    lastTrade: string
  }
}

const action = '&p=pay&do=requestPay'

/**
 * Sends a payment. If an earlier payment for the same goods under a different order number got no response, it may have
 * succeeded. Then the user decides whether to pay again. For the same order number there is no question, because the
 * server has just reported the order as unpaid.
 */
function payOnce<T>({ tid, goodname }: PayableOrder, pay: (answered: OnResponse) => Promise<Outcome<T>>) {
  const send = (answered: OnResponse) => {
    writeStorage('lastTrade', tid)
    return pay(answered)
  }
  return sendWithDuplicateCheck(`${action} ${goodname}`, '我的订单', send, readStorage('lastTrade') === tid)
}

const noAnswer = () => ({ lost: { broken: false, showMessage: () => {} } })
const tellLost = () => showAlert('没有收到支付结果，请先核对订单，以免重复付款')

/** Records that the buyer pays outside the app. Only the server learns the result of such a payment. */
export const notePaymentOutside = (order: PayableOrder) => payOnce(order, async () => noAnswer())

/**
 * Requests a payment from the server. If the response is lost, the money may have been taken, so a message tells the
 * user to check the order first.
 */
export async function requestPay<T>(page: Page, order: PayableOrder, fields: Fields): Promise<Outcome<T>> {
  const { tid, goodname } = order
  const sent = { order_no: tid, name: goodname, ...fields }
  const outcome = await payOnce(order, (answered) =>
    page.whileLoading('正在处理...', () => page.send<T>(action, sent, { onResponse: answered })),
  )
  if (outcome.lost) await tellLost()
  // A refusal may contain a new order number for the next attempt.
  order.tid = outcome.refused?.data.neworder || tid
  return outcome
}

/**
 * Pays an order with WeChat. Returns "paid", or "failed" if WeChat failed or the user cancelled. The page has to show a
 * message for "failed". In all other cases the result is an outcome like that of `requestPay`. If the user has left the
 * page, WeChat doesn't open.
 */
export async function payByWechat(page: Page, order: PayableOrder, fields: Fields) {
  type Asked = WechatOrder & { payment_params?: WechatOrder }
  const asked = await requestPay<Asked>(page, order, fields)
  const { done } = asked
  if (!done) return asked
  if (!page.onTop) return {}
  let ending: 'paid' | 'failed' | undefined
  const outcome = await payOnce<Asked>(order, async () => {
    ending = await withWechat((wechat) => wechat.pay(done.data.payment_params || done.data)).then(
      () => 'paid',
      (error) => (error instanceof NoAppResponse ? undefined : 'failed'),
    )
    return ending ? { done } : noAnswer()
  })
  if (outcome.lost) await tellLost()
  return ending ?? outcome
}
