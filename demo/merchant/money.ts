import type { Actions } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { cents } from '../city/money.ts'
import { pageOf } from '../city/records.ts'
import type { Store } from '../city/stores.ts'
import { fee, lastPayee, payOut, payoutsOf } from '../wallet/withdrawals.ts'
import { atWork } from './staff.ts'

const drawn = (city: City, store: Store, states: number[]) =>
  cents(payoutsOf(city, store).reduce((sum, { amount, state }) => sum + (states.includes(state) ? amount : 0), 0))

export default {
  store: {
    cashPage(ask) {
      const { city, fields } = ask
      const { store } = atWork(ask, fields.storeid, 'lead')
      return {
        ...lastPayee(city, store),
        nowmoney: store.balance.toFixed(2),
        // What is under way can't be drawn again.
        reservemoney: drawn(city, store, [1]).toFixed(2),
        lowsetmoney: 1,
        maxsetmoney: 0,
        syssalepercent: fee,
        wechatstatus: 1,
        alipaystatus: 1,
        bankcardstatus: 1,
      }
    },

    cashApply(ask) {
      const { city, fields } = ask
      const { store } = atWork(ask, fields.storeid, 'lead')
      payOut(city, store, city.member(store.owner), fields)
    },

    storeCurrent(ask) {
      const { city, fields } = ask
      const { store } = atWork(ask, fields.storeid, 'lead')
      const { rows, pages } = pageOf(store.records, fields.page)
      const gone = drawn(city, store, [1, 5])
      return {
        nowmoney: store.balance.toFixed(2),
        cashmoney: gone.toFixed(2),
        allmoney: cents(store.balance + gone).toFixed(2),
        totalpage: pages,
        list: rows.map(({ text, time, amount, order, fee: kept }) => ({
          remark: text,
          createtime: minuteText(time),
          fee: amount.toFixed(2),
          spercentmoney: kept?.toFixed(2) ?? '',
          orderno: order ? city.order(order).number : '',
        })),
      }
    },
  },
} satisfies Actions
