/*
 * Lets dealers withdraw their balance and lets members look up a withdrawal. The handlers
 * translate between the app's field names and those of the shared wallet code, which creates and
 * stores the payouts.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import { roundToCents } from '../city/money.ts'
import { getLastPayee, payouts, requestPayout, subtractFee, withdrawalFee } from '../wallet/withdrawals.ts'
import { requireDealer } from './dealers.ts'

/**
 * A payout state without an entry here gives no status title.
 */
const states: Record<number, string> = { 1: '审核中', 5: '已到账', [-1]: '已驳回，佣金已退回' }

export default {
  distribution: {
    // `max_money` has to match the limit that `cashWithdrawalApply` enforces.
    getCashWithdrawalSet(context) {
      const { dealer } = requireDealer(context)
      return {
        drawPrice: dealer.balance.toFixed(2),
        withdrawcharge: withdrawalFee,
        min_money: 1,
        max_money: 5000,
        user_info: getLastPayee(context.city, dealer),
        payment_set: { we_chat: '1', alipay: '1', bank_card: '1', balance: '1' },
      }
    },

    cashWithdrawalApply(context) {
      const { member, dealer } = requireDealer(context)
      // What remains in `payee` is passed on under its own names.
      const { sapplymoney, payment_type, ...payee } = context.fields
      if (Number(sapplymoney) > 5000) throw new Refusal('单次最多提现 5000 元')
      // The renamed fields come last, so they win over request fields of the same name.
      const fields = { ...payee, settlementmoney: sapplymoney, cashtype: payment_type }
      return { id: requestPayout(context.city, dealer, member, fields, true).id }
    },

    /** Not only for dealers: other members withdraw money, too. */
    detailsOfWithdrawal(context) {
      const member = requireMember(context)
      // The owner must match too, so another member's payout gets the same refusal as an unknown
      // id.
      const payout = payouts(context.city).find(
        ({ id, owner }) => id === Number(context.fields.detail_id) && owner === member,
      )
      if (!payout) throw new Refusal('没有找到这笔提现', { data: { url: 'pages/subPages/dealer/index/index' } })
      const { amount, time, state, way } = payout
      // The fee shown is the amount minus what arrives, so the two figures add up to the amount.
      const arrives = subtractFee(amount)
      return {
        sapplymoney: amount.toFixed(2),
        applytime: formatDateTime(time),
        status_title: states[state],
        payment_type: String(way),
        spercentmoney: roundToCents(amount - arrives).toFixed(2),
        sgetmoney: arrives.toFixed(2),
      }
    },
  },
} satisfies Actions
