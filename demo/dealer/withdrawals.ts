import { type Actions, Refusal, signedIn } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import { cents } from '../city/money.ts'
import { afterFee, fee, lastPayee, payOut, payouts } from '../wallet/withdrawals.ts'
import { asDealer } from './dealers.ts'

const states: Record<number, string> = { 1: '审核中', 5: '已到账', [-1]: '已驳回，佣金已退回' }

export default {
  distribution: {
    getCashWithdrawalSet(ask) {
      const { dealer } = asDealer(ask)
      return {
        drawPrice: dealer.balance.toFixed(2),
        withdrawcharge: fee,
        min_money: 1,
        max_money: 5000,
        user_info: lastPayee(ask.city, dealer),
        payment_set: { we_chat: '1', alipay: '1', bank_card: '1', balance: '1' },
      }
    },

    cashWithdrawalApply(ask) {
      const { member, dealer } = asDealer(ask)
      const { sapplymoney, payment_type, ...payee } = ask.fields
      if (Number(sapplymoney) > 5000) throw new Refusal('单次最多提现 5000 元')
      const fields = { ...payee, settlementmoney: sapplymoney, cashtype: payment_type }
      return { id: payOut(ask.city, dealer, member, fields, true).id }
    },

    /** Also of what others than dealers have earned. */
    detailsOfWithdrawal(ask) {
      const member = signedIn(ask)
      const payout = payouts(ask.city).find(({ id, owner }) => id === Number(ask.fields.detail_id) && owner === member)
      if (!payout) throw new Refusal('没有找到这笔提现', { data: { url: 'pages/subPages/dealer/index/index' } })
      const { amount, time, state, way } = payout
      const arrives = afterFee(amount)
      return {
        sapplymoney: amount.toFixed(2),
        applytime: minuteText(time),
        status_title: states[state],
        payment_type: String(way),
        spercentmoney: cents(amount - arrives).toFixed(2),
        sgetmoney: arrives.toFixed(2),
      }
    },
  },
} satisfies Actions
