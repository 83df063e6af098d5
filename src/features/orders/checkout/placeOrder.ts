import { packed } from '@/app/base64'
import { navigationTo } from '@/app/links'
import type { PostOptions, usePage } from '@/app/usePage'
import { toCashier } from '@/parts/handoffs'
import type { Draft } from './draft'
import { isTicket, type Preview } from './preview'

interface Created {
  /** 1: to be paid; 0: it cost nothing, and is there already. */
  status: number | string
  orderid: number | string
  tid: string
  plugin: string
}

type Page = ReturnType<typeof usePage>

/** Places the order and leads on: to the cashier in place of the checkout, or to the success of what costs nothing. */
export async function placeOrder(
  page: Page,
  order: Record<string, unknown>,
  preview: Partial<Preview>,
  draft: Draft,
  options: PostOptions,
) {
  const created = await page.whileLoading('正在提交订单...', async () => {
    const ticket = isTicket(preview) ? await reserveTickets(page, order, preview, draft) : {}
    return ticket && page.post<Created>('&p=pay&do=createOrder', { ...order, ...ticket }, options)
  })
  if (!created || !page.onTop) return
  const { status, orderid, tid, plugin } = created.data
  if (Number(status) === 1 && orderid) toCashier(orderid, preview.plugin)
  else if (String(status) === '0') {
    const query = { tid, plugin, draw: String(order.drawid), callid: String(order.callid) }
    navigationTo({ url: 'pages/subPages/paySuccess/paySuccess', query, navType: 'rediRect' })
  }
}

/** The supplier of tickets looks at them first; without its yes there is no order. */
async function reserveTickets(page: Page, order: Record<string, unknown>, preview: Partial<Preview>, draft: Draft) {
  const listed = (key: keyof Draft['visitors'][0]) => draft.visitors.map((visitor) => visitor[key]).join(',')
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
  const reply = await page.post('&p=pftapimod&do=pftOrderPreCheck', fields, { seenIn: undefined })
  return reply && { pftid: preview.pftid, pftdatas: packed(reply.data) }
}
