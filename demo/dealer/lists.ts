import type { Actions, Ask } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Goods, leastPrice } from '../city/goods.ts'
import { cents } from '../city/money.ts'
import { hasGoods, stands } from '../city/orders.ts'
import { pageOf } from '../city/records.ts'
import { pageOfGoods } from '../goods/goodsCards.ts'
import { payoutsOf } from '../wallet/withdrawals.ts'
import { asDealer, customersOf, type Dealer, dealerOf, groupOf } from './dealers.ts'
import { commissionOn, levelOf } from './levels.ts'
import {
  earnedSince,
  everybodysEarnings,
  periodsAt,
  type Reason,
  settle,
  sharesOf,
  stateOf,
  worthOf,
} from './shares.ts'

const upToDate = (ask: Ask) => {
  settle(ask.city)
  return asDealer(ask)
}

const boughtBy = (city: City, mid: number) =>
  city.orders.filter((one) => one.buyer === mid && one.paid && stands(one) && hasGoods(one)).length

/** What somebody's orders have brought the dealer so far. */
const broughtBy = (city: City, dealer: Dealer, mid: number) =>
  cents(
    sharesOf(city, dealer, 'own', 'group')
      .filter(({ order }) => order.buyer === mid)
      .reduce((sum, { settled }) => sum + settled, 0),
  ).toFixed(2)

/** People as lists show them, without those whom the search leaves out. */
const found = (city: City, people: ReturnType<typeof customersOf>, name = '') =>
  people.map(({ mid, time }) => ({ ...city.member(mid), time })).filter(({ nickname }) => nickname.includes(name))

/** The lists of goods to promote, by the number that a request gives their order. */
const orders: Record<string, (one: Goods, other: Goods) => number> = {
  1: (one, other) => other.id - one.id,
  2: (one, other) => leastPrice(other) - leastPrice(one),
  3: (one, other) => leastPrice(one) - leastPrice(other),
  4: (one, other) => other.sold - one.sold,
  5: (one, other) => one.sold - other.sold,
}

/** What a list of orders has earned by; with a number alone somebody looks for one order among all. */
const reasonsOf: Record<string, Reason[]> = { 1: ['group'], 2: ['holder'], any: ['own', 'group', 'holder', 'merchant'] }

export default {
  distribution: {
    detailedCommission(ask) {
      const { city, fields } = ask
      const { member, dealer } = upToDate(ask)
      const { day, month, all } = periodsAt(city.now())
      const { rows, pages } = pageOf(dealer.records, fields.page)
      return {
        dismoney: earnedSince(dealer, all).toFixed(2),
        day_money: earnedSince(dealer, day).toFixed(2),
        month_money: earnedSince(dealer, month).toFixed(2),
        page_total: pages,
        detail_list: rows.map(({ amount, text, time, order: id }) => {
          const order = id ? city.order(id) : undefined
          const payout = payoutsOf(city, dealer).find((one) => one.time === time && one.amount === -amount)
          const { avatar, nickname } = order ? city.member(order.buyer) : member
          return {
            avatar,
            name: nickname,
            reason: text,
            createtime: minuteText(time),
            type: amount > 0 ? '1' : '2',
            price: Math.abs(amount).toFixed(2),
            is_cash_withdrawal: payout ? 1 : '',
            disorderid: payout?.id ?? '',
            orderno: order?.number ?? '',
          }
        }),
      }
    },

    myTeam(ask) {
      const { city, fields } = ask
      const { member, dealer } = upToDate(ask)
      const all = customersOf(city, member.mid)
      const people = found(city, all, fields.name).filter(({ mid }) => {
        const [hasOrdered, isDealer] = [boughtBy(city, mid) > 0, Boolean(dealerOf(city, mid))]
        return [true, hasOrdered, !hasOrdered][Number(fields.state)] && [true, !isDealer, isDealer][Number(fields.type)]
      })
      const { rows, pages } = pageOf(people, fields.page)
      return {
        page_total: pages,
        day_number: all.filter(({ time }) => time >= periodsAt(city.now()).day).length,
        total_number: all.length,
        list: rows.map(({ mid, avatar, nickname, time }) => {
          const below = dealerOf(city, mid)
          return {
            avatar,
            nickname,
            lv_name: below ? levelOf(city, below).name : '客户',
            createtime: minuteText(time),
            commission: broughtBy(city, dealer, mid),
            order_number: boughtBy(city, mid),
          }
        }),
      }
    },

    myGroupTeam(ask) {
      const { city, fields } = ask
      const { member, dealer } = upToDate(ask)
      const all = groupOf(city, member.mid)
      const leads = (mid: number) => customersOf(city, mid).length > 0
      const people = found(city, all, fields.name).filter(
        ({ mid }) => [true, !leads(mid), leads(mid)][Number(fields.type)],
      )
      const { rows, pages } = pageOf(people, fields.page)
      return {
        total: all.length,
        page_total: pages,
        list: rows.map(({ mid, avatar, nickname, time }) => ({
          avatar,
          nickname,
          levelname: leads(mid) ? '团长' : '团员',
          updatetime: minuteText(time),
          order_money: broughtBy(city, dealer, mid),
          order_number: boughtBy(city, mid),
        })),
      }
    },

    disOrder(ask) {
      const { city, fields } = ask
      const { dealer } = upToDate(ask)
      const { order_no = '', state, type } = fields
      const all = sharesOf(city, dealer, ...(reasonsOf[type || (order_no && 'any')] ?? ['own']))
      const count = (wanted: number) => all.filter((one) => stateOf(one) === wanted).length
      const wanted = all.filter(
        (one) => one.order.number.includes(order_no) && ['0', String(stateOf(one))].includes(state),
      )
      const { rows, pages } = pageOf(wanted, fields.page)
      return {
        page_total: pages,
        refunded_order: count(3),
        settled_order: count(2),
        unsettled_order: count(1),
        list: rows.map((share) => {
          const { order } = share
          const { avatar, nickname } = city.member(order.buyer)
          return {
            avatar,
            nickname,
            status: String(stateOf(share)),
            goods_logo: order.lines[0].picture,
            goods_name: order.subject,
            orderprice: order.price.toFixed(2),
            commission: worthOf(share).toFixed(2),
            orderno: order.number,
            paytime: minuteText(order.paid!.time),
            consumption_type: order.handover === 'store' ? 2 : 1,
            use_time: share.time ? [minuteText(share.time)] : [],
          }
        }),
      }
    },

    commissionRanking(ask) {
      const { city, fields } = ask
      const { member, dealer } = upToDate(ask)
      const { week, month, all } = periodsAt(city.now())
      const ranking = everybodysEarnings(city, [week, month, all][Number(fields.state) - 1])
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

    distributionGoods(ask) {
      const { city, fields } = ask
      const { member } = asDealer(ask)
      const offered = city.stock.filter(
        ({ kind, price, stock, ends, name }) =>
          ['rush', 'groupon', 'tvfightgroup'].includes(kind) &&
          price &&
          stock &&
          ends > city.now() &&
          name.includes(fields.name ?? ''),
      )
      const order = orders[fields.orders]
      const { rows, pages } = pageOf(order ? offered.toSorted(order) : offered, fields.page)
      return {
        page_total: pages,
        list: rows.map((goods) => ({
          thumb: goods.picture,
          name: goods.name,
          price: leastPrice(goods),
          oldprice: goods.oldPrice || '',
          commission: commissionOn(city, member, leastPrice(goods)).toFixed(2),
          link_url: pageOfGoods(goods),
        })),
      }
    },
  },
} satisfies Actions
