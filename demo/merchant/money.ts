/*
 * Shows a store's balance and records and takes requests to pay money out. All three actions need
 * the 'lead' duty. Amounts withdrawn aren't stored as totals but summed from the payouts each
 * time, by state, and money leaves as text with two decimals.
 */
import type { Actions } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { roundToCents } from '../city/money.ts'
import { paginate } from '../city/records.ts'
import { requireDuty } from '../city/staff.ts'
import type { Store } from '../city/stores.ts'
import { getLastPayee, getPayouts, requestPayout, withdrawalFee } from '../wallet/withdrawals.ts'

/**
 * Payouts in other states add nothing. Rounding the sum removes the small errors of adding
 * fractions.
 */
const drawn = (city: City, store: Store, states: number[]) =>
  roundToCents(
    getPayouts(city, store).reduce((sum, { amount, state }) => sum + (states.includes(state) ? amount : 0), 0),
  )

export default {
  store: {
    cashPage(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'lead')
      return {
        ...getLastPayee(city, store),
        nowmoney: store.balance.toFixed(2),
        // Money in pending withdrawals can't be withdrawn again.
        reservemoney: drawn(city, store, [1]).toFixed(2),
        lowsetmoney: 1,
        maxsetmoney: 0,
        syssalepercent: withdrawalFee,
        wechatstatus: 1,
        alipaystatus: 1,
        bankcardstatus: 1,
      }
    },

    cashApply(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'lead')
      // The payout is requested for the store's owner, even if another member with the duty sends
      // the form.
      requestPayout(city, store, city.member(store.owner), fields)
    },

    storeCurrent(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'lead')
      const { rows, pages } = paginate(store.records, fields.page)
      // Counts more states than `cashPage`, which looks at pending payouts only. With a balance of
      // 80 and 20 in these payouts, `allmoney` is 100.
      const gone = drawn(city, store, [1, 5])
      return {
        nowmoney: store.balance.toFixed(2),
        cashmoney: gone.toFixed(2),
        allmoney: roundToCents(store.balance + gone).toFixed(2),
        totalpage: pages,
        list: rows.map(({ text, time, amount, order, fee: kept }) => ({
          remark: text,
          createtime: formatDateTime(time),
          fee: amount.toFixed(2),
          spercentmoney: kept?.toFixed(2) ?? '',
          orderno: order ? city.order(order).number : '',
        })),
      }
    },
  },
} satisfies Actions
