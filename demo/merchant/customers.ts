/*
 * Shows a store its customers and order notices, and lets it move money between its own balance
 * and a customer's. Customers and notices aren't stored but derived from the orders and return
 * requests at each call. Only the time of the last look and the amounts given to customers are
 * kept, per city. The overview counts what is newer than the last look, and opening a list resets
 * its count.
 */
import { getConversations } from '../chat/im.ts'
import { type Actions, Refusal, Success } from '../city/actions.ts'
import { day, formatDate, formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { credit, roundToCents } from '../city/money.ts'
import { getNetRevenue, isValidOrder, type Order } from '../city/orders.ts'
import { paginate, perCity } from '../city/records.ts'
import { requireDuty } from '../city/staff.ts'
import type { Store } from '../city/stores.ts'
import { getReminderTime } from '../orders/parcels.ts'
import { returnRequests } from '../orders/returns.ts'
import { getStoreOrders } from './orders.ts'

/**
 * When each store last opened its list of customers or notices. A key contains the store's id, such as "customers 2".
 */
const seen = perCity(() => new Map<string, number>())
const isNew = (city: City, what: string, { id }: Store) => {
  // Times are compared as formatted text, so both sides must come from `formatDateTime`. A store
  // that has never looked starts one day before the city was founded, so that events since the
  // founding count as new.
  const last = formatDateTime(seen(city).get(`${what} ${id}`) ?? city.founded - day)
  return ({ time }: { time: string }) => time > last
}
const look = (city: City, what: string, { id }: Store) => void seen(city).set(`${what} ${id}`, city.now())

/** Returns the members with a valid order at the store, newest customer first. */
function customersOf(city: City, { id }: Store) {
  const orders = getStoreOrders(city, id).filter(isValidOrder)
  // The set leaves one entry per buyer, however many orders they placed.
  return [...new Set(orders.map(({ buyer }) => buyer))]
    .map((mid) => {
      const own = orders.filter(({ buyer }) => buyer === mid)
      // `time` is the member's first valid order, which makes it the moment they became a
      // customer. Later orders raise `orders` and `spent` but don't move them up the list.
      return {
        member: city.member(mid),
        orders: own.length,
        spent: roundToCents(own.reduce((sum, order) => sum + getNetRevenue(order), 0)),
        time: formatDateTime(Math.min(...own.map(({ placed }) => placed))),
      }
    })
    .sort((one, other) => other.time.localeCompare(one.time))
}

/** Returns the notices about the store's orders, newest first. */
function noticesOf(city: City, { id }: Store) {
  // Returns a list so that a missing time simply adds nothing: an unpaid order gives no notice,
  // and a paid one with a reminder gives two.
  const notice = (head: string, order: Order, time?: number) =>
    time ? [{ head, order, time: formatDateTime(time) }] : []
  const told = city.orders.flatMap((order) => [
    ...notice('新订单', order, order.paid?.time),
    ...notice('提醒发货', order, getReminderTime(city, order)),
  ])
  // A request is dated by its last journal entry, so it moves up when the journal grows.
  const back = returnRequests(city)
    .filter(({ unasked }) => !unasked)
    .map(({ order, journal }) => ({ head: '退款申请', order: city.order(order), time: journal.at(-1)!.time }))
  return [...told, ...back]
    .filter(({ order }) => order.store === id)
    .sort((one, other) => other.time.localeCompare(one.time))
}

/**
 * Money that a store has added to a customer's balance. The store can't deduct more than that. A key such as "2 1003"
 * contains the ids of the store and the customer.
 */
const given = perCity(() => new Map<string, number>())

export default {
  store: {
    // Only counts and doesn't call `look`, so the numbers stay until the merchant opens the lists
    // themselves.
    storeNewList(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'manage')
      const { rows, pages } = paginate(getConversations(context, { store: store.id }), fields.page)
      return {
        list: rows,
        total: pages,
        newnoticenum: String(noticesOf(city, store).filter(isNew(city, 'notices', store)).length),
        newusernum: String(customersOf(city, store).filter(isNew(city, 'customers', store)).length),
      }
    },

    storeFansList(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'manage')
      const all = customersOf(city, store)
      look(city, 'customers', store)
      // The keyword narrows only the rows. Both totals below use `all`, so a search doesn't change
      // them.
      const { rows, pages } = paginate(
        all.filter(({ member }) => member.nickname.includes(fields.keyword ?? '')),
        fields.page,
      )
      return {
        list: rows.map(({ member: { mid, avatar, nickname }, spent, orders, time }) => ({
          mid,
          avatar,
          nickname,
          allordermoney: spent.toFixed(2),
          allordernum: orders,
          createtime: time.slice(0, 10),
        })),
        newfansnum: all.filter(({ time }) => time.startsWith(formatDate(city.now()))).length,
        allfansnum: all.length,
        paybak: '1',
        pagetotal: pages,
      }
    },

    changeUserCredit(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.sid, 'lead')
      const customer = customersOf(city, store).find(({ member }) => String(member.mid) === fields.mid)?.member
      if (!customer) throw new Refusal('这位居民还不是您的客户')
      const amount = Number(fields.price)
      // Text that isn't a number becomes NaN, which fails the first test. The second refuses
      // fractions of a cent, such as 1.234.
      if (!(amount > 0) || roundToCents(amount) !== amount) throw new Refusal('请输入正确的金额')
      const key = `${store.id} ${customer.mid}`
      const before = given(city).get(key) ?? 0
      const change = fields.type === '1' ? amount : -amount
      if (change > store.balance) throw new Refusal('店铺余额不足')
      // Example: the store gave 30 and the customer has 20 left. Deducting 25 is refused, because
      // the limit is the smaller amount, 20. For an increase `-change` is negative, so this check
      // doesn't restrict it.
      if (-change > Math.min(before, customer.balance)) throw new Refusal('只能减少店铺增加过、客户还没有用掉的金额')
      // All checks come before this first write, so a refusal changes neither balance. The two
      // credits below are opposite amounts, and `given` remembers the net sum for later
      // deductions.
      given(city).set(key, roundToCents(before + change))
      const remark = fields.remark ? `（${fields.remark}）` : ''
      credit(store, -change, `客户余额调整：${customer.nickname}${remark}`, city.now())
      credit(customer, change, `${store.name}调整余额${remark}`, city.now())
      return new Success('调整成功')
    },

    sysNoticeList(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'manage')
      look(city, 'notices', store)
      const { rows, pages } = paginate(noticesOf(city, store), fields.page)
      const list = rows.map(({ head, order, time }) => {
        const { nickname, avatar } = city.member(order.buyer)
        // Takes the picture of the first line, so an order needs at least one line.
        const [{ picture }] = order.lines
        return { head, thumb: picture, title: order.subject, subthumb: avatar, subtitle: `${nickname} ${time}` }
      })
      return { list, pagetotal: pages }
    },
  },
} satisfies Actions
