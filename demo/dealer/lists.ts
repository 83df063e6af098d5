/*
 * Answers a dealer's list pages: commission records, direct and indirect customers, commission
 * orders, the earnings ranking and goods to promote. A handler identifies the dealer, collects the
 * full list, narrows it by the request's fields, and formats the rows, in pages except for the
 * ranking. Handlers that show earnings start with `upToDate`, so that settlement comes before any
 * amount is read. The totals beside the customer and order lists are counted before the search, so
 * they don't change with it.
 */
import type { ActionContext, Actions } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Goods, getMinPrice } from '../city/goods.ts'
import { roundToCents } from '../city/money.ts'
import { hasGoods, isValidOrder } from '../city/orders.ts'
import { paginate } from '../city/records.ts'
import { goodsPageUrl } from '../goods/goodsCards.ts'
import {
  type CommissionReason,
  earnedSince,
  getCommissionAmount,
  getCommissionState,
  getCommissions,
  getEarningsRanking,
  getPeriodStarts,
  settleCommissions,
} from './commissions.ts'
import { type Dealer, findDealer, getCustomers, getIndirectCustomers, requireDealer } from './dealers.ts'
import { calculateCommission, getDealerLevel } from './levels.ts'

const upToDate = (context: ActionContext) => {
  // Settles the whole city rather than one dealer, which the ranking relies on because it compares
  // all dealers.
  settleCommissions(context.city)
  return requireDealer(context)
}

/**
 * Applies the same conditions as `progressOf` does to a dealer's own orders, so a change to one
 * probably concerns the other.
 */
const boughtBy = (city: City, mid: number) =>
  city.orders.filter((one) => one.buyer === mid && one.paid && isValidOrder(one) && hasGoods(one)).length

/** Returns the settled commission for one customer's orders. */
const commissionFrom = (city: City, dealer: Dealer, mid: number) =>
  roundToCents(
    getCommissions(city, dealer, 'own', 'group')
      .filter(({ order }) => order.buyer === mid)
      .reduce((sum, { settled }) => sum + settled, 0),
  ).toFixed(2)

/** Adds the member's data, and filters by nickname. */
const toPeople = (city: City, people: ReturnType<typeof getCustomers>, name = '') =>
  people.map(({ mid, time }) => ({ ...city.member(mid), time })).filter(({ nickname }) => nickname.includes(name))

/** Sort functions for goods, by the request's `orders`. */
const orders: Record<string, (one: Goods, other: Goods) => number> = {
  1: (one, other) => other.id - one.id,
  // Compares the lowest price, which is also the price shown in the row.
  2: (one, other) => getMinPrice(other) - getMinPrice(one),
  3: (one, other) => getMinPrice(one) - getMinPrice(other),
  4: (one, other) => other.sold - one.sold,
  5: (one, other) => one.sold - other.sold,
}

/** Kinds of commission by the request's `type`. A search for an order number without `type` covers all kinds. */
const reasonsOf: Record<string, CommissionReason[]> = {
  1: ['group'],
  2: ['holder'],
  any: ['own', 'group', 'holder', 'merchant'],
}

export default {
  distribution: {
    detailedCommission(context) {
      const { city, fields } = context
      const { member, dealer } = upToDate(context)
      const { day, month, all } = getPeriodStarts(city.now())
      const { rows, pages } = paginate(dealer.records, fields.page)
      return {
        dismoney: earnedSince(dealer, all).toFixed(2),
        day_money: earnedSince(dealer, day).toFixed(2),
        month_money: earnedSince(dealer, month).toFixed(2),
        page_total: pages,
        detail_list: rows.map(({ amount, text, time, order: id, payout }) => {
          // A record without an order, such as a withdrawal, shows the dealer's own name and
          // picture; one with an order shows the buyer's.
          const order = id ? city.order(id) : undefined
          const { avatar, nickname } = order ? city.member(order.buyer) : member
          // The sign moves into `type`: an amount of -3.2, for commission taken back, becomes type
          // "2" with the price "3.20".
          return {
            avatar,
            name: nickname,
            reason: text,
            createtime: formatDateTime(time),
            type: amount > 0 ? '1' : '2',
            price: Math.abs(amount).toFixed(2),
            is_cash_withdrawal: payout ? 1 : '',
            disorderid: payout ?? '',
            orderno: order?.number ?? '',
          }
        }),
      }
    },

    myTeam(context) {
      const { city, fields } = context
      const { member, dealer } = upToDate(context)
      const all = getCustomers(city, member.mid)
      const people = toPeople(city, all, fields.name).filter(({ mid }) => {
        const [hasOrdered, isDealer] = [boughtBy(city, mid) > 0, Boolean(findDealer(city, mid))]
        // The request's numbers pick a condition by position. `state` 0 takes everyone, 1 those
        // who have ordered, 2 those who haven't; `type` 0 takes everyone, 1 customers who aren't
        // dealers, 2 dealers. A number outside the list gives undefined, so nobody passes.
        return [true, hasOrdered, !hasOrdered][Number(fields.state)] && [true, !isDealer, isDealer][Number(fields.type)]
      })
      const { rows, pages } = paginate(people, fields.page)
      return {
        page_total: pages,
        day_number: all.filter(({ time }) => time >= getPeriodStarts(city.now()).day).length,
        total_number: all.length,
        list: rows.map(({ mid, avatar, nickname, time }) => {
          // The customer may be a dealer too, and then the row shows the level they have reached
          // themselves.
          const below = findDealer(city, mid)
          return {
            avatar,
            nickname,
            lv_name: below ? getDealerLevel(city, below).name : '客户',
            createtime: formatDateTime(time),
            commission: commissionFrom(city, dealer, mid),
            order_number: boughtBy(city, mid),
          }
        }),
      }
    },

    myGroupTeam(context) {
      const { city, fields } = context
      const { member, dealer } = upToDate(context)
      // With the initial invitations, member 1014 has six indirect customers, all through 1001.
      const all = getIndirectCustomers(city, member.mid)
      const leads = (mid: number) => getCustomers(city, mid).length > 0
      // `type` 1 keeps people without customers of their own, 2 those with some. Of the six people
      // below 1014 at the start, 2 leaves 1004 and 1006, and 1 leaves the other four.
      const people = toPeople(city, all, fields.name).filter(
        ({ mid }) => [true, !leads(mid), leads(mid)][Number(fields.type)],
      )
      const { rows, pages } = paginate(people, fields.page)
      return {
        total: all.length,
        page_total: pages,
        list: rows.map(({ mid, avatar, nickname, time }) => ({
          avatar,
          nickname,
          levelname: leads(mid) ? '团长' : '团员',
          updatetime: formatDateTime(time),
          order_money: commissionFrom(city, dealer, mid),
          order_number: boughtBy(city, mid),
        })),
      }
    },

    disOrder(context) {
      const { city, fields } = context
      const { dealer } = upToDate(context)
      const { order_no = '', state, type } = fields
      // `type` decides first. Without it, an order number searches all kinds, and with neither the
      // key is an empty string that has no entry, so the dealer's own customers' orders are
      // listed. An unknown `type` ends there too.
      const all = getCommissions(city, dealer, ...(reasonsOf[type || (order_no && 'any')] ?? ['own']))
      const count = (wanted: number) => all.filter((one) => getCommissionState(one) === wanted).length
      // `state` "0" stands for all states: a settled commission is compared with "0" and "2", so
      // it passes for either. `order_no` may be part of a number, and its empty default matches
      // every order.
      const wanted = all.filter(
        (one) => one.order.number.includes(order_no) && ['0', String(getCommissionState(one))].includes(state),
      )
      const { rows, pages } = paginate(wanted, fields.page)
      return {
        page_total: pages,
        refunded_order: count(3),
        settled_order: count(2),
        unsettled_order: count(1),
        list: rows.map((share) => {
          const { order } = share
          const { avatar, nickname } = city.member(order.buyer)
          // `commission` is worked out from the order, so it also has a value before settlement.
          // `use_time` stays empty until the amount is credited, and is empty again after it is
          // taken back. `order.paid` is there because commissions are created when an order is
          // paid.
          return {
            avatar,
            nickname,
            status: String(getCommissionState(share)),
            goods_logo: order.lines[0].picture,
            goods_name: order.subject,
            orderprice: order.price.toFixed(2),
            commission: getCommissionAmount(share).toFixed(2),
            orderno: order.number,
            paytime: formatDateTime(order.paid!.time),
            consumption_type: order.handover === 'store' ? 2 : 1,
            use_time: share.time ? [formatDateTime(share.time)] : [],
          }
        }),
      }
    },

    commissionRanking(context) {
      const { city, fields } = context
      const { member, dealer } = upToDate(context)
      const { week, month, all } = getPeriodStarts(city.now())
      // `state` counts from 1: 1 is this week, 2 this month, 3 all time, so "2" becomes index 1.
      const ranking = getEarningsRanking(city, [week, month, all][Number(fields.state) - 1])
      // Dealers without earnings in the period are missing from the ranking. `sort` is therefore
      // -1 for them, and 0 for the dealer in first place.
      return {
        list: ranking.map(({ dealer: { mid }, earned }) => {
          const { avatar, nickname } = city.member(mid)
          return { avatar, nickname, total_price: earned.toFixed(2) }
        }),
        user: {
          avatar: member.avatar,
          nickname: member.nickname,
          sort: ranking.findIndex((one) => one.dealer === dealer),
        },
      }
    },

    // Doesn't settle first, so the dealer's level, and with it the rate, follows from commission
    // credited so far. At a rate of 5, goods with a lowest price of 40 show a commission of
    // "2.00".
    distributionGoods(context) {
      const { city, fields } = context
      const { member } = requireDealer(context)
      // Goods need a price, stock and an end still to come; a price or stock of 0 leaves them out.
      const offered = city.goodsOnSale.filter(
        ({ kind, price, stock, ends, name }) =>
          ['rush', 'groupon', 'tvfightgroup'].includes(kind) &&
          price &&
          stock &&
          ends > city.now() &&
          name.includes(fields.name ?? ''),
      )
      const order = orders[fields.orders]
      // Sorting comes before paging, so the order runs on from page to page. Without a known
      // `orders` value the goods keep the order of `goodsOnSale`.
      const { rows, pages } = paginate(order ? offered.toSorted(order) : offered, fields.page)
      return {
        page_total: pages,
        list: rows.map((goods) => ({
          thumb: goods.picture,
          name: goods.name,
          price: getMinPrice(goods),
          oldprice: goods.oldPrice || '',
          commission: calculateCommission(city, member, getMinPrice(goods)).toFixed(2),
          link_url: goodsPageUrl(goods),
        })),
      }
    },
  },
} satisfies Actions
