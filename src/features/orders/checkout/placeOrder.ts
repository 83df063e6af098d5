import { toBase64Json } from '@/app/base64'
import { navigationTo } from '@/app/links'
import type { PostOptions, usePage } from '@/app/usePage'
import { openCashier } from '@/parts/commonActions'
import type { CheckoutDraft } from './draft'
import { isSupplierTicket, type OrderPreview } from './preview'

interface Created {
  /** 1: the order has to be paid, 0: the order was free and is complete. */
  status: number | string
  orderid: number | string
  tid: string
  plugin: string
}

type Page = ReturnType<typeof usePage>

/** Places the order, then opens the cashier or, for a free order, the success page. That page replaces the checkout. */
export async function placeOrder(
  page: Page,
  order: Record<string, unknown>,
  preview: Partial<OrderPreview>,
  draft: CheckoutDraft,
  options: PostOptions,
) {
  const created = await page.whileLoading('正在提交订单...', async () => {
    const ticket = isSupplierTicket(preview) ? await precheckTickets(page, order, preview, draft) : {}
    return ticket && page.post<Created>('&p=pay&do=createOrder', { ...order, ...ticket }, options)
  })
  if (!created || !page.onTop) return
  const { status, orderid, tid, plugin } = created.data
  if (Number(status) === 1 && orderid) openCashier(orderid, preview.plugin)
  else if (String(status) === '0') {
    const query = { tid, plugin, draw: String(order.drawid), callid: String(order.callid) }
    navigationTo({ url: 'pages/subPages/paySuccess/paySuccess', query, navType: 'rediRect' })
  }
}

/** Asks the ticket supplier to approve the order. If the supplier refuses, no order is placed. */
async function precheckTickets(
  page: Page,
  order: Record<string, unknown>,
  preview: Partial<OrderPreview>,
  draft: CheckoutDraft,
) {
  const listed = (key: keyof CheckoutDraft['ticketHolders'][0]) =>
    draft.ticketHolders.map((ticketHolder) => ticketHolder[key]).join(',')
  const fields = {
    pftid: preview.pftid,
    pftuid: preview.pftuid,
    playtime: draft.day,
    num: order.num,
    tel: draft.mobile,
    namelist: listed('name'),
    cardidlist: listed('idNumber'),
    contactTEL: listed('phone'),
  }
  const reply = await page.post('&p=pftapimod&do=pftOrderPreCheck', fields, { visibleIn: undefined })
  return reply && { pftid: preview.pftid, pftdatas: toBase64Json(reply.data) }
}
