/*
 * Gives staff the overview of their stores: the list of stores where a member works, today's
 * figures with a sales chart, settings, QR codes, and the switch between resting and open.
 * userStoreList picks the stores by their staff records, while the handlers for one store go
 * through requireDuty, with 'look' for reading and 'manage' for the switch. For the chart,
 * chartPeriods makes the periods and getChart sorts the paid orders into them.
 */
import { getStoreAttestationState } from '../account/attestation.ts'
import { type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { day, formatDate, hour, startOfDay } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { roundToCents } from '../city/money.ts'
import { getNetRevenue, isValidOrder } from '../city/orders.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { getStaff, hasDuty, requireDuty, roles } from '../city/staff.ts'
import type { Store } from '../city/stores.ts'
import { findStoreMerchant } from '../directory/merchants.ts'
import { getStoreProfile, getStoreProfiles, type StoreProfile } from '../stores/profiles.ts'
import { getStoreOrderKinds, getStoreOrders } from './orders.ts'

/** Returns the store's status. 0: unpaid, 1: in review, 2: open, 3: refused, 4: not verified. */
function getStoreStatus(city: City, { state, store }: StoreProfile) {
  // A store that already sells something doesn't need to be verified.
  const sells = store.hotel || store.atHome || city.allGoods.some((one) => one.store === store.id)
  // Only an open store can get '4', namely one that is neither attested nor sells anything. The
  // other states are looked up below.
  if (state === 'open') return store.attested || sells ? '2' : '4'
  return { unpaid: '0', checking: '1', refused: '3' }[state]
}
/**
 * Hints by status for userStoreList, shown when the profile has no reason of its own. Statuses
 * missing here give an empty text.
 */
const next: Record<string, string> = { 0: '选好套餐并支付后，开始审核', 4: '认证营业执照后，就可以开张了' }

/** Splits a single day into parts of three hours, and a longer period into days. */
function chartPeriods(now: number, timetype: string, time = '') {
  // '1' is today and '2' yesterday. The part at index 2 is called "06:00" and runs from 6:00 up to
  // 9:00.
  if (timetype === '1' || timetype === '2') {
    const from = startOfDay(timetype === '1' ? now : now - day)
    return Array.from({ length: 8 }, (_, at) => ({
      name: `${String(at * 3).padStart(2, '0')}:00`,
      from: from + at * 3 * hour,
      to: from + (at + 1) * 3 * hour,
    }))
  }
  // `time` holds two timestamps in seconds, separated by a comma. For 7 or 30 days they aren't
  // used, so it may be empty then.
  const [start, end] = time.split(',').map((seconds) => startOfDay(Number(seconds) * 1000))
  // Both end days count: from the 3rd to the 5th the difference is 2 days, and adding 1 gives 3.
  const days = timetype === '3' ? 7 : timetype === '4' ? 30 : Math.round((end - start) / day) + 1
  // The condition is a negated range so that it also catches NaN, which results from a missing
  // end. An end before the start gives 0 or less and is refused too.
  if (!(days > 0 && days <= 366)) throw new Refusal('请选择一年以内的时间')
  // Periods of 7 or 30 days end with today, so the first of 7 days lies six days back.
  const first = timetype === '5' ? start : startOfDay(now) - (days - 1) * day
  return Array.from({ length: days }, (_, at) => {
    const from = first + at * day
    return { name: formatDate(from).slice(5), from, to: from + day }
  })
}

function getChart(city: City, store: Store, { timetype = '1', time, type, plugin }: Record<string, string>) {
  const orders = getStoreOrders(city, store.id, plugin).filter(isValidOrder)
  // The start belongs to a period and the end doesn't, so an order paid exactly on a boundary is
  // counted once.
  const within = chartPeriods(city.now(), timetype, time).map(({ name, from, to }) => ({
    name,
    orders: orders.filter(({ paid }) => paid!.time >= from && paid!.time < to),
  }))
  const values = within.map((one) =>
    type === '2' ? one.orders.length : roundToCents(one.orders.reduce((sum, order) => sum + getNetRevenue(order), 0)),
  )
  // The axis ends at a multiple of five and never below 5: a highest value of 12.3 gives 15, and a
  // chart of zeros gives 5.
  return {
    chart: { xaxis: within.map(({ name }) => name), yaxis: values },
    minY: 0,
    maxY: Math.ceil(Math.max(5, ...values) / 5) * 5,
  }
}

export default {
  store: {
    userStoreList(context) {
      const { city } = context
      const { mid } = requireMember(context)
      const list = getStoreProfiles(city).flatMap((profile) => {
        const { store, reason, charge } = profile
        // Stores where the member has no active staff record yield an empty array, which flatMap
        // drops from the list.
        const own = getStaff(city, store).find((one) => one.mid === mid && one.on)
        if (!own) return []
        const status = getStoreStatus(city, profile)
        return {
          storeid: store.id,
          storename: store.name,
          storelogo: store.logo,
          status,
          orderid: charge?.order.state === 'unpaid' ? String(charge.order.id) : '0',
          reject: reason || next[status] || '',
          ismain: roles[own.role],
          agent_name: city.agents[0].name,
        }
      })
      return { list, set: { settled: 1 } }
    },

    storeInfo(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'look')
      // Comparing formatted dates selects the calendar day, not the last 24 hours.
      const today = getStoreOrders(city, store.id)
        .filter(isValidOrder)
        .filter(({ paid }) => formatDate(paid!.time) === formatDate(city.now()))
      return {
        todaymoney: today.reduce((sum, order) => sum + getNetRevenue(order), 0).toFixed(2),
        todayordernum: today.length,
        showDelivery: Number(Boolean(store.takeout)),
        deliveryName: '外卖商品',
        typelist: getStoreOrderKinds(city, store.id, '全部业务'),
        ...getChart(city, store, fields),
      }
    },

    storeMember(context) {
      const { city, fields } = context
      const { store, clerk } = requireDuty(context, fields.storeid, 'look')
      const { ends, form } = getStoreProfile(city, store.id)
      // The balance is shown only to clerks with the 'lead' duty; others with access get
      // asterisks.
      return {
        storelogo: store.logo,
        storename: store.name,
        endtime: formatDate(ends),
        temclose: Number(Boolean(store.rests)),
        nowmoney: hasDuty(clerk, 'lead') ? store.balance.toFixed(2) : '****',
        switch: 1,
        attestation: { attestation: getStoreAttestationState(city, store.id) },
        oofflag: findStoreMerchant(city, store.id) ? 2 : 1,
        recruit_switch: Number(form.recruit_switch || 0),
        housekeepstatus: Number(Boolean(store.atHome)),
        housestatus: Number(form.housestatus ?? 0),
        hotelstatus: Number(Boolean(store.hotel)),
      }
    },

    getStoreQr(context) {
      const { id, cardDiscount, takeout } = requireDuty(context, context.fields.sid, 'look').store
      return {
        buyLink: cardDiscount ? qrCodeUrl(`pages/subPages2/newBuyOrder/buyOrder?sid=${id}`) : '',
        cityLink: takeout ? qrCodeUrl(`pages/subPages2/businessCenter/foodList/foodList?id=${id}&storeid=${id}`) : '',
        followLink: qrCodeUrl('pages/mainPages/index/index'),
        shopLink: qrCodeUrl(`pages/mainPages/store/index?sid=${id}`),
      }
    },

    temCloseApi(context) {
      const { store } = requireDuty(context, context.fields.sid, 'manage')
      // This toggles, so sending the request twice restores the former state. The message is
      // chosen afterwards and names the new one.
      store.rests = !store.rests
      return new Success(store.rests ? '已休息' : '营业成功')
    },
  },
} satisfies Actions
