import { type Actions, type Ask, signedIn } from '../city/actions.ts'
import { day, dayText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { cents } from '../city/money.ts'
import { stands } from '../city/orders.ts'
import { byId, pageOf } from '../city/records.ts'
import type { Store } from '../city/stores.ts'
import { profileOf, profiles } from '../stores/profiles.ts'
import { asDealer } from './dealers.ts'
import { merchantRate, periodsAt, type Share, settle, sharesOf, worthOf } from './shares.ts'

/** The open stores that have come through a salesman's code. */
export const merchantsOf = (city: City, mid: number) =>
  profiles(city)
    .filter(({ state, form }) => state === 'open' && Number(form.sale_id) === mid)
    .map(({ store }) => store)

const sum = (amounts: number[]) => cents(amounts.reduce((all, one) => all + one, 0)).toFixed(2)

function tradeOf(city: City, { id }: Store) {
  const orders = city.orders.filter((one) => one.store === id && one.paid && stands(one))
  return { money: sum(orders.map(({ price }) => price)), number: orders.length }
}

function ownMerchants(ask: Ask) {
  settle(ask.city)
  const { member, dealer } = asDealer(ask)
  return { merchants: merchantsOf(ask.city, member.mid), shares: sharesOf(ask.city, dealer, 'merchant') }
}

const kinds: Record<string, string> = {
  rush: '抢购',
  groupon: '团购',
  tvfightgroup: '拼团',
  coupon: '卡券',
  halfcard: '到店买单',
  citydelivery: '外卖',
  hotel: '酒店',
}

export default {
  salesman: {
    getSaleQr: (ask) => ({
      imgurl: `/pictures/code.svg?text=${encodeURIComponent(`pages/mainPages/Settled/Settled?merchatype=1&sale_id=${signedIn(ask).mid}`)}`,
    }),

    myStore(ask) {
      const { city, fields } = ask
      const { merchants, shares } = ownMerchants(ask)
      const { week } = periodsAt(city.now())
      const between = (start: number, end: number) =>
        shares.filter(({ order }) => order.paid!.time >= start && order.paid!.time < end)
      return {
        allmoney: sum(merchants.map((store) => Number(tradeOf(city, store).money))),
        estimatemoney: sum(between(week, Infinity).map(worthOf)),
        lastmoney: sum(between(week - 7 * day, week).map(worthOf)),
        profitmoney: sum(shares.map(({ settled }) => settled)),
        settle: 1,
        stores: pageOf(merchants, fields.page).rows.map((store) => {
          const { money, number } = tradeOf(city, store)
          return {
            id: store.id,
            logo: store.logo,
            scale: merchantRate,
            storename: store.name,
            endtime: dayText(profileOf(city, store.id).ends),
            realname: city.member(store.owner).nickname,
            tel: store.mobile,
            ordermoney: money,
            ordernum: number,
          }
        }),
      }
    },

    storeDetail(ask) {
      const { city, fields } = ask
      const store = byId(ownMerchants(ask).merchants, fields.id, '这不是您的商户')
      const { money, number } = tradeOf(city, store)
      const { id, logo, name } = store
      return {
        logo,
        storename: name,
        endtime: dayText(profileOf(city, id).ends),
        turnover: money,
        ordernum: number,
        scale: merchantRate,
      }
    },

    storeSettle(ask) {
      const { merchants, shares } = ownMerchants(ask)
      const { id } = byId(merchants, ask.fields.id, '这不是您的商户')
      const settled = shares.filter(({ order, settled }) => order.store === id && settled)
      const { rows, pages } = pageOf(settled, ask.fields.page)
      const dislist = rows.map(({ order, settled: price }: Share) => ({
        pluginname: kinds[order.plugin] ?? '商品',
        createtime: Math.floor(order.paid!.time / 1000),
        price: price.toFixed(2),
      }))
      return { dislist, pagetotal: pages }
    },
  },
} satisfies Actions
