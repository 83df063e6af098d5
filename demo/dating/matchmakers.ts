/*
 * Handles matchmakers: their paid application, their commission, the people they recommend and
 * their withdrawals. An application is stored as 'unpaid' with a fee order, and the payment
 * handler passes it on to moderation. The same handler credits a share of other dating orders to
 * the buyer's matchmaker. Most of the matchmaker's own actions go through `asMatchmaker`, which
 * yields her record and her account, while the accounts themselves live in a map per city.
 */
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { type Account, credit, roundToCents } from '../city/money.ts'
import { cancel, isValidOrder, type Order, onOrderPaid, placeOrder } from '../city/orders.ts'
import { getById, newId, perCity } from '../city/records.ts'
import { getPayouts, requestPayout, withdrawalFee } from '../wallet/withdrawals.ts'
import { getPerson, type Matchmaker, matchmakers, moderate, people, requireOwnPerson } from './data.ts'
import { recordInteraction, removeInteraction } from './meeting.ts'

/** `price`: application fee in yuan. `rate`: the matchmaker's share of what her clients pay. */
const price = 30
const rate = 0.2

const earnings = perCity(() => new Map<number, Account>())
/**
 * Accounts are created on first use, whether by a commission or by opening the matchmaker pages.
 * Code that reads the map directly would miss matchmakers who have had neither.
 */
function earningsOf(city: City, { id }: Matchmaker): Account {
  const known = earnings(city).get(id)
  if (known) return known
  const account: Account = { balance: 0, records: [] }
  // Matchmakers who exist from the start have already earned something.
  if (id < 90_000) credit(account, 186, '牵线佣金', city.founded)
  // The account has to be stored before it is returned. Otherwise the next call would build a new
  // one, with the starting credit again and without later commissions.
  earnings(city).set(id, account)
  return account
}

// Two sorts of paid order arrive here, told apart by `about`. If it is a matchmaker's id, the
// order is an application fee, and the early return means that nobody earns commission on it.
// Otherwise the buyer's matchmaker, if there is one, gets her share: 39 yuan × 0.2 = 7.8 yuan.
// `price` is the order's price here and hides the constant above.
onOrderPaid('dating', (order, city) => {
  const { about, buyer, price, subject } = order
  const applicant = matchmakers(city).find(({ id }) => id === about)
  if (applicant) return moderate(city, applicant as Parameters<typeof moderate>[1], () => applicant.about)
  const person = people(city).find(({ mid }) => mid === buyer)
  const matchmaker = matchmakers(city).find(({ id }) => id === person?.matchmaker)
  if (matchmaker)
    credit(earningsOf(city, matchmaker), roundToCents(price * rate), `佣金：${subject}`, city.now(), 'balance', {
      order: order.id,
    })
})

/**
 * Admits approved matchmakers only, because an application in any other state counts as none. The
 * refusal carries `dating_is_matchmaker` as data besides the message.
 */
function asMatchmaker(context: ActionContext) {
  const { mid } = requireMember(context)
  const own = matchmakers(context.city).find((one) => one.mid === mid && one.state === 'shown')
  if (!own) throw new Refusal('请先申请成为红娘', { data: { dating_is_matchmaker: 1 } })
  return { own, account: earningsOf(context.city, own), member: context.city.member(mid) }
}

const feeOrder = (city: City, { id }: Matchmaker): Order | undefined =>
  city.orders.find((order) => order.plugin === 'dating' && order.about === id && isValidOrder(order))
const states = { unpaid: '1', checking: '2', shown: '3', refused: '4' }
const shown = ({ id, nickname, about, avatar, phone }: Matchmaker) => ({ id, nickname, describe: about, avatar, phone })

export default {
  dating: {
    // Serves both the form and its submission. With `type` 'get' it returns the stored application
    // or, for a newcomer, the member's nickname and phone as a start. With another type it
    // validates and saves the data.
    applyMatchmaker(context) {
      const { city, fields } = context
      const { mid } = requireOwnPerson(context)
      const member = city.member(mid)
      const known = matchmakers(city).find((one) => one.mid === mid)
      // A record leaves 'unpaid' through moderation after payment, so any other state means that
      // the fee is settled. For a newcomer `known` is undefined, and the terms then ask for the
      // fee of 30.00.
      const settled = known && known.state !== 'unpaid'
      const terms = { pay_settle: settled ? 0 : 1, money: price.toFixed(2) }
      if (fields.type === 'get') {
        if (!known) return { nickname: member.nickname, phone: member.mobile, ...terms }
        return {
          ...terms,
          id: known.id,
          nickname: known.nickname,
          phone: known.phone,
          wechat_number: known.wechat,
          qq_unmber: known.qq,
          describe: known.about,
          avatar: known.avatar,
          avatar_show: known.avatar,
          qrcode: known.code,
          qrcode_show: known.code,
          status: states[known.state],
          reason: known.reason ?? '',
          order: { orderid: known.state === 'unpaid' ? feeOrder(city, known)?.id : 0 },
        }
      }
      // The form arrives as JSON text in one field. Without it the object is empty, and the check
      // for name and description refuses it.
      const { nickname, phone, wechat_number, qq_unmber, describe, avatar_show, qrcode_show } = JSON.parse(
        fields.data || '{}',
      )
      if (!nickname || !describe) throw new Refusal('请填写姓名和描述')
      if (!phone) throw new Refusal('请输入手机号码')
      if (!avatar_show || !qrcode_show) throw new Refusal('请上传红娘头像和二维码')
      // This check stands before `Object.assign`, so that the text cannot change while it is being
      // judged.
      if (known?.state === 'checking') throw new Refusal('申请正在审核，请耐心等待')
      const said = {
        nickname,
        phone,
        wechat: wechat_number ?? '',
        qq: qq_unmber ?? '',
        about: describe,
        avatar: avatar_show,
        code: qrcode_show,
      }
      // An existing record is changed in place and keeps its `id`, `mid` and `state`. Only a new
      // one starts as 'unpaid', and it is the only one that has to be added to the list.
      const one: Matchmaker = Object.assign(
        known ?? { id: newId(matchmakers(city)), mid, state: 'unpaid' as const },
        said,
      )
      if (!known) matchmakers(city).push(one)
      // The fee is due only once. Later changes are free.
      if (settled) {
        // New text has to pass moderation again, although no order is involved. The empty list
        // takes the place of an order id.
        moderate(city, one as Parameters<typeof moderate>[1], () => one.about)
        return []
      }
      const before = feeOrder(city, one)
      if (before && before.price !== price) cancel(city, before, member)
      const order = before ?? placeOrder(city, member, { plugin: 'dating', about: one.id, subject: '红娘申请', price })
      return { orderid: order.id }
    },

    matchmakerCenter(context) {
      const { city } = context
      const { own, account } = asMatchmaker(context)
      // The lifetime total is not stored but rebuilt from the current balance plus the payouts
      // whose state is above 0. With 136 yuan left and one such payout of 50, the total is 186.00.
      const taken = getPayouts(city, account).filter(({ state }) => state > 0)
      return {
        id: own.id,
        commission: account.balance.toFixed(2),
        total_commission: roundToCents(taken.reduce((sum, { amount }) => sum + amount, account.balance)).toFixed(2),
        customer: people(city).filter(({ matchmaker }) => matchmaker === own.id).length,
      }
    },

    // Adds or removes recommendations for one client, depending on `type`.
    userInfoExchange(context) {
      const { city, fields } = context
      const { own } = asMatchmaker(context)
      const person = getPerson(city, fields.member_id)
      // Recommendations change what a client sees in `recommendMember`, so a matchmaker may edit
      // them for her own clients only.
      if (person.matchmaker !== own.id) throw new Refusal('只能为自己照顾的会员推荐')
      const ids: number[] = JSON.parse(fields.ids || '[]')
      if (!ids.length) throw new Refusal('请选择会员')
      const change = fields.type === '1' ? recordInteraction : removeInteraction
      // The direction matters: the client is `by` and the recommended person is `whom`.
      // `recommendMember` and the recommendation form look them up the same way round.
      for (const id of ids) change(city, 'recommended', person.id, getPerson(city, id).id)
      return new Success(fields.type === '1' ? '推荐成功' : '已取消推荐')
    },

    // The current matchmaker is returned apart from the list of alternatives. The list also leaves
    // out the viewer's own matchmaker record, so that she is not offered to herself. If the
    // current matchmaker is no longer 'shown', `matchmaker` is undefined.
    matchmakerService(context) {
      const { city } = context
      const person = requireOwnPerson(context)
      const all = matchmakers(city).filter(({ state }) => state === 'shown')
      const own = all.find(({ id }) => id === person.matchmaker)
      return {
        list: all.filter((one) => one !== own && one.mid !== person.mid).map(shown),
        matchmaker: own ? shown(own) : undefined,
        hideChange: 0,
      }
    },

    matchmakerChange(context) {
      const chosen = getById(matchmakers(context.city), context.fields.id, '没有找到这位红娘')
      requireOwnPerson(context).matchmaker = chosen.id
      return new Success(`${chosen.nickname}现在是您的红娘`)
    },

    getMatchmakerWithdrawal(context) {
      const { account } = asMatchmaker(context)
      return {
        commission: account.balance.toFixed(2),
        service_charge: withdrawalFee,
        min_money: 1,
        max_money: 0,
        user_info: {},
        type: { we_chat: '1', alipay: '1', bank_card: '1', balance: '1' },
      }
    },

    matchmakerWithdrawal(context) {
      const { account, member } = asMatchmaker(context)
      // Two form fields get the names that `requestPayout` takes, and the remaining ones pass
      // through unchanged as details of the payee. `account` is the commission account, not the
      // member's wallet.
      const { sapplymoney, payment_type, ...payee } = context.fields
      return {
        id: requestPayout(
          context.city,
          account,
          member,
          { ...payee, settlementmoney: sapplymoney, cashtype: payment_type },
          true,
        ).id,
      }
    },
  },
} satisfies Actions
