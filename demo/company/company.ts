/*
 * Answers searches in a small company register, sells company services as orders, and serves a web
 * page with a member's orders. `getxiangmu` offers the services and `getpay` turns a chosen one
 * into an order through `placeOrder`. The page from `serveServiceOrdersPage` carries no orders
 * itself: its script posts the stored token to `serviceOrders`, which picks the member's orders
 * from `city.orders`.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { formatDate } from '../city/calendar.ts'
import { placeOrder, stateText } from '../city/orders.ts'
import { orderPageUrl } from '../orders/places.ts'

/** Companies in the public register. */
const companies = [
  ['青澜小满茶业有限公司', '陈小满', '50万元人民币', '2016-03-18', '91330000MA27X03A1K'],
  ['青澜半亩书店', '林夏', '8万元人民币', '2019-09-01', '92330000MA2BQ12L3T'],
  ['青澜周伯餐饮有限公司', '周伯安', '20万元人民币', '1995-05-06', '91330000704201995X'],
  ['竹溪三亩田家庭农场', '方竹', '100万元人民币', '2018-04-12', '93330000MA2CF33N9R'],
  ['青澜茶山旅行社有限公司', '江远', '30万元人民币', '2021-11-25', '91330000MA2KJ71C6W'],
].map(([companyName, faRen, regMoney, issueTime, creditCode], at) => ({
  company_id: 12101 + at,
  companyName,
  faRen,
  regMoney,
  issueTime,
  creditCode,
}))

/**
 * `money` is text with two decimals, sent to the app unchanged. `getpay` converts it, so '199.00'
 * becomes the price 199, and it must stay readable by `Number`.
 */
export const services = [{ id: 1, title: '企业年报代办', content: '核对资料，三个工作日内报送', money: '199.00' }]

/**
 * The member's paid orders, and unpaid orders of company services. After a payment with the balance, the app opens this
 * list for every kind of order.
 */
const ordersOf = ({ city, member }: ActionContext) =>
  city.orders.filter(
    // Leave out combined orders: the list already contains their single orders.
    ({ plugin, paid, buyer, suborders: covers }) => buyer === member?.mid && !covers && (paid || plugin === 'company'),
  )

export default {
  dating: {
    getgsdata({ fields }) {
      const name = decodeURIComponent(fields.name ?? '').trim()
      // An empty name must be handled apart, because `includes('')` is true for every company and
      // would return the whole register.
      const data = name ? companies.filter((one) => one.companyName.includes(name)) : []
      return { error_code: 0, result: { data } }
    },
    getxiangmu: () => ({ list: services }),
    // Checks run before `placeOrder`, so a refused request leaves no order behind. Field values
    // arrive as text, hence the comparison with `String(one.id)`: '1' finds the service with id 1.
    getpay(context) {
      const member = requireMember(context)
      const { id, companyName, creditCode, farensfz, mobile } = context.fields
      const service = services.find((one) => String(one.id) === id)
      if (!service) throw new Refusal('没有这项服务')
      if (!companyName || !creditCode || !farensfz || !mobile) throw new Refusal('请把资料填写完整')
      const subject = `${service.title}：${companyName}`
      const order = placeOrder(context.city, member, {
        plugin: 'company',
        subject,
        price: Number(service.money),
        outside: true,
      })
      return { data: order.id, type: order.plugin }
    },
  },
  company: {
    // Takes the last 20 matching orders and reverses them: of 25, it returns the 25th first and
    // the 6th last. A paid company order gets its own state text; an unpaid one, or another kind
    // of order, gets the text from `stateText`.
    serviceOrders: (context) =>
      ordersOf(context)
        .slice(-20)
        .toReversed()
        .map((order) => ({
          subject: order.subject,
          number: order.number,
          price: order.price.toFixed(2),
          day: formatDate(order.placed),
          state: order.paid && order.plugin === 'company' ? '已付款，办理中' : stateText(order),
          page: orderPageUrl(order),
        })),
  },
} satisfies Actions

/** Serves the web page of the company service, outside the app. It lists the member's orders. */
export function serveServiceOrdersPage(request: Request): Response | undefined {
  // Any other path gives `undefined` instead of a response, so the caller can tell that the
  // request was not for this page.
  if (!new URL(request.url).pathname.endsWith('/service-orders.html')) return undefined
  // The script sits inside a server-side template literal, so it joins strings with `+`; a
  // backtick or a dollar-brace placeholder here would be evaluated on the server. Subjects contain
  // the company name as the member typed it, and `textContent` shows that as text, not markup.
  const html = `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>我的订单</title>
<style>body { margin: 16px; color: #1f2329; font: 15px/1.6 system-ui; background: #f7f7f7 } main a { display: block; margin: 12px 0; padding: 16px; color: inherit; text-decoration: none; background: #fff; border-radius: 12px } small { display: block; color: #5a6068 } b { float: right; color: #cc3522 }</style>
<h1 style="font-size: 20px">我的订单</h1><main>正在查询…</main>
<script type="module">
const token = JSON.parse(localStorage.getItem('tavrel_user_token') ?? '""')
const body = new URLSearchParams({ token })
const reply = await fetch('/core/common/uniapp.php?i=1&p=company&do=serviceOrders', { method: 'POST', body })
const { data } = await reply.json()
document.querySelector('main').replaceChildren(...(data.length ? data.map((order) => {
  // The app opens it over this page.
  const card = Object.assign(document.createElement('a'), { href: '/#/' + order.page, target: '_top' })
  const add = (tag, text) => card.append(Object.assign(document.createElement(tag), { textContent: text }))
  add('b', order.state)
  add('span', order.subject)
  add('small', '￥' + order.price + ' · ' + order.day + ' · ' + order.number)
  return card
}) : ['还没有订单']))
</script>`
  return new Response(html, { headers: { 'content-type': 'text/html; charset=utf-8' } })
}
