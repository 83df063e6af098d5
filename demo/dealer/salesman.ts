/*
 * Shows a member the stores they referred, with the turnover of those stores and the commission
 * earned from them. A store counts as referred when its profile's `sale_id` is the member's `mid`,
 * the same number that `getSaleQr` puts into its link. The three store pages go through
 * `ownMerchants`, which settles commissions before reading them.
 */
import { type ActionContext, type Actions, requireMember } from '../city/actions.ts'
import { day, formatDate } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { roundToCents } from '../city/money.ts'
import { isValidOrder } from '../city/orders.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { getById, paginate } from '../city/records.ts'
import type { Store } from '../city/stores.ts'
import { getStoreProfile, getStoreProfiles } from '../stores/profiles.ts'
import {
  type Commission,
  getCommissionAmount,
  getCommissions,
  getPeriodStarts,
  merchantRate,
  settleCommissions,
} from './commissions.ts'
import { requireDealer } from './dealers.ts'

/**
 * Counts only open stores. `sale_id` is converted first, as it may be text from a form or a
 * number.
 */
export const getReferredStores = (city: City, mid: number) =>
  getStoreProfiles(city)
    .filter(({ state, form }) => state === 'open' && Number(form.sale_id) === mid)
    .map(({ store }) => store)

/**
 * Returns text such as '12.50', and '0.00' for an empty list, so callers that add up further must
 * convert it back.
 */
const sum = (amounts: number[]) => roundToCents(amounts.reduce((all, one) => all + one, 0)).toFixed(2)

function tradeOf(city: City, { id }: Store) {
  const orders = city.orders.filter((one) => one.store === id && one.paid && isValidOrder(one))
  return { money: sum(orders.map(({ price }) => price)), number: orders.length }
}

function ownMerchants(context: ActionContext) {
  // Settling must come first, or the shares read below would lack amounts that have just fallen
  // due.
  settleCommissions(context.city)
  const { member, dealer } = requireDealer(context)
  return {
    merchants: getReferredStores(context.city, member.mid),
    shares: getCommissions(context.city, dealer, 'merchant'),
  }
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
    getSaleQr: (context) => ({
      imgurl: qrCodeUrl(`pages/mainPages/Settled/Settled?merchatype=1&sale_id=${requireMember(context).mid}`),
    }),

    myStore(context) {
      const { city, fields } = context
      const { merchants, shares } = ownMerchants(context)
      const { week } = getPeriodStarts(city.now())
      // The start is included and the end isn't, so an order paid exactly when the week starts
      // counts for this week and not for the last one as well.
      const between = (start: number, end: number) =>
        shares.filter(({ order }) => order.paid!.time >= start && order.paid!.time < end)
      return {
        allmoney: sum(merchants.map((store) => Number(tradeOf(city, store).money))),
        estimatemoney: sum(between(week, Infinity).map(getCommissionAmount)),
        lastmoney: sum(between(week - 7 * day, week).map(getCommissionAmount)),
        profitmoney: sum(shares.map(({ settled }) => settled)),
        settle: 1,
        stores: paginate(merchants, fields.page).rows.map((store) => {
          const { money, number } = tradeOf(city, store)
          return {
            id: store.id,
            logo: store.logo,
            scale: merchantRate,
            storename: store.name,
            endtime: formatDate(getStoreProfile(city, store.id).ends),
            realname: city.member(store.owner).nickname,
            tel: store.mobile,
            ordermoney: money,
            ordernum: number,
          }
        }),
      }
    },

    storeDetail(context) {
      const { city, fields } = context
      // The search runs only over the member's own referred stores, so another dealer's store id
      // finds nothing.
      const store = getById(ownMerchants(context).merchants, fields.id, '这不是您的商户')
      const { money, number } = tradeOf(city, store)
      const { id, logo, name } = store
      return {
        logo,
        storename: name,
        endtime: formatDate(getStoreProfile(city, id).ends),
        turnover: money,
        ordernum: number,
        scale: merchantRate,
      }
    },

    storeSettle(context) {
      const { merchants, shares } = ownMerchants(context)
      const { id } = getById(merchants, context.fields.id, '这不是您的商户')
      // Commissions whose settled amount is still 0 are left out before paging, so the page count
      // covers settled ones only.
      const settled = shares.filter(({ order, settled }) => order.store === id && settled)
      const { rows, pages } = paginate(settled, context.fields.page)
      // The time is divided by 1000 and rounded down, so 1999 becomes 1.
      const dislist = rows.map(({ order, settled: price }: Commission) => ({
        pluginname: kinds[order.plugin] ?? '商品',
        createtime: Math.floor(order.paid!.time / 1000),
        price: price.toFixed(2),
      }))
      return { dislist, pagetotal: pages }
    },
  },
} satisfies Actions
