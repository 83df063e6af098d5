import { sendWithDuplicateCheck } from '@/app/duplicates'
import type { OnResponse, Outcome } from '@/app/requests'
import type { usePage } from '@/app/usePage'
import { NoAppResponse } from '@/platform/device'
import type { Fields } from '@/platform/http'
import { showMessage } from '@/platform/prompts'
import { readStorage, writeStorage } from '@/platform/storage'
import { type WechatOrder, withWechat } from '@/platform/wechat'

type Page = Pick<ReturnType<typeof usePage>, 'send' | 'whileLoading' | 'onTop'>

/** What `&p=pay&do=getOrderInfo` calls an order that is to be paid. */
export interface PayableOrder {
  tid: string
  goodname?: string
}

declare module '@/platform/storage' {
  interface Records {
    /** The order whose payment began last. */
    lastTrade: string
  }
}

const action = '&p=pay&do=requestPay'

/**
 * Sends a payment. If an earlier one for the same thing, but by another order, may have gone through without an answer,
 * the user is asked first: only they can tell whether they mean to pay again. For the same order nobody is asked, since
 * the server has just said that it isn't paid.
 */
function payOnce<T>({ tid, goodname }: PayableOrder, pay: (answered: OnResponse) => Promise<Outcome<T>>) {
  const send = (answered: OnResponse) => {
    writeStorage('lastTrade', tid)
    return pay(answered)
  }
  return sendWithDuplicateCheck(`${action} ${goodname}`, '我的订单', send, readStorage('lastTrade') === tid)
}

const noAnswer = () => ({ lost: { broken: false, showMessage: () => {} } })
const tellLost = () => showMessage('没有收到支付结果，请先核对订单，以免重复付款')

/** Notes that the buyer goes on outside the app, where only the server hears what becomes of the payment. */
export const notePaymentOutside = (order: PayableOrder) => payOnce(order, async () => noAnswer())

/** Asks the server for a payment. After a lost answer the money may have been taken, and the user has been told so. */
export async function requestPay<T>(page: Page, order: PayableOrder, fields: Fields): Promise<Outcome<T>> {
  const { tid, goodname } = order
  const sent = { order_no: tid, name: goodname, ...fields }
  const outcome = await payOnce(order, (answered) =>
    page.whileLoading('正在处理...', () => page.send<T>(action, sent, { answered })),
  )
  if (outcome.lost) await tellLost()
  // A refusal may name another order number for the next try.
  order.tid = outcome.refused?.data.neworder || tid
  return outcome
}

/**
 * Pays an order by WeChat, from the request to the outcome. Returns "paid", or "failed" if WeChat has failed or the
 * user has cancelled, which the page has to tell. Anything else that has kept the order from being paid, or the payment
 * from being known, is returned as by `requestPay`. If the user has left the page, WeChat doesn't open.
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
