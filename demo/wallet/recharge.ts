/*
 * Sells balance top-ups with a bonus and lists changes of a member's balance or points. Placing an
 * order credits nothing; the money and bonus arrive in the handler registered for paid orders of
 * the plugin 'member', the same name rechargeOrder passes to placeOrder.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import { credit } from '../city/money.ts'
import { onOrderPaid, placeOrder } from '../city/orders.ts'
import { paginate } from '../city/records.ts'

/** Amount to pay and bonus, in yuan. */
const tiers = [
  [50, 0],
  [100, 5],
  [200, 15],
  [500, 50],
  [1000, 120],
]

const rechargePage = (context: ActionContext) => ({
  credit: requireMember(context).balance.toFixed(2),
  activity: tiers.map(([kilometre, kilmoney]) => ({ kilometre: String(kilometre), kilmoney })),
  norecharge: 0,
  nowithdrawals: 0,
  transfer: 1,
  diymoney: '0',
})

function rechargeOrder(context: ActionContext) {
  const { money } = context.fields
  const price = Number(money)
  // The pattern refuses signs, exponents, empty text and a third decimal, which Number alone would
  // let through.
  if (!/^\d+(\.\d\d?)?$/.test(money) || price < 1 || price > 5000) throw new Refusal('请输入 1 到 5000 元之间的金额')
  const { id, plugin } = placeOrder(context.city, requireMember(context), {
    plugin: 'member',
    subject: '余额充值',
    price,
    outside: true,
  })
  return { orderid: id, plugin }
}

onOrderPaid('member', (order, city) => {
  const member = city.member(order.buyer)
  // Needs tiers in ascending order, as the last one reached wins: paying 250 matches 50, 100 and
  // 200 and earns 15. Below 50 nothing matches and the bonus is 0.
  const bonus = tiers.findLast(([least]) => least <= order.price)?.[1] ?? 0
  credit(member, order.price, order.subject, city.now())
  credit(member, bonus, '充值赠送', city.now())
  order.result = { balance: bonus.toFixed(2) }
})

/** Lists changes of the balance, or of the points if `type` is 1. */
function creditRecord(context: ActionContext) {
  const { type, page } = context.fields
  const kind = type === '1' ? 'points' : 'balance'
  const records = requireMember(context).records.filter((one) => one.kind === kind)
  const { rows, pages } = paginate(records, page)
  return {
    mycredit: requireMember(context).points,
    set: { tvsign: 1, consumption: 1 },
    list: rows.map(({ amount, text, time }) => ({
      num: kind === 'points' ? amount : amount.toFixed(2),
      remark: text,
      createtime: formatDateTime(time),
    })),
    pagetotal: pages,
  }
}

export default { member: { rechargePage, rechargeOrder, creditRecord } } satisfies Actions
