/*
 * Handles what members do with their own demands: write, list, close, reopen, delete, refresh and
 * pin them. A new demand starts as unpaid and goes on through publishDemand, either at once or
 * after its fee is paid. Paid steps use createDemandFee, which places an order and leaves the
 * effect to the onPaid callback. Actions on an existing demand look it up with requireOwnDemand,
 * by its id and the member's.
 */
import { sendMessage } from '../chat/messages.ts'
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { day, hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { usesApp } from '../city/members.ts'
import { placeFeeOrder } from '../city/orders.ts'
import { parseJson } from '../city/parseFields.ts'
import { getById, newId } from '../city/records.ts'
import { getDistrictId } from '../places/addresses.ts'
import { categoryTree } from './categories.ts'
import { type Demand, demands, requireOwnDemand } from './demands.ts'
import { toDemandListItem } from './listing.ts'
import { providerEntries } from './providerEntries.ts'

const refreshPrice = 1
const tops = [
  { day: 1, topprice: 3 },
  { day: 3, topprice: 8 },
]
/** A member's first open demand is free. Each further one costs this fee in yuan. */
const furtherPrice = 2

/** Publishes a demand. If its owner uses the app, a suitable provider writes to them after 30 seconds. */
function publishDemand(city: City, demand: Demand) {
  Object.assign(demand, { state: 'on', time: city.now(), reason: '' })
  // Dividing by 10 reduces a subcategory to its category: 12 and 13 both become 1, so a provider
  // for 13 suits a demand for 12. Providers who use the app themselves are passed over, because
  // the message below is sent in the provider's name.
  const neighbour = providerEntries(city).find(({ state, mid, cates }) => {
    const does = cates.some((id) => Math.floor(id / 10) === Math.floor(demand.cate / 10))
    return state === 'active' && mid !== demand.mid && does && !usesApp(city.member(mid))
  })
  // The demand is already published here; leaving early just skips the message.
  if (!neighbour || !usesApp(city.member(demand.mid))) return
  city.schedule(30_000, () => {
    const text = '看到您发布的需求了，我可以做。什么时候方便，我先过来看看？'
    // The state is read again after the delay, because the owner may have closed the demand in the
    // meantime.
    if (demand.state === 'on') sendMessage(city, { member: neighbour.mid }, { member: demand.mid }, 0, text, false)
  })
}

/** Creates an order for a fee. The order closes if the state of the demand changes before the payment. */
const createDemandFee = (
  context: ActionContext,
  { id, mid, state }: Demand,
  offer: Omit<Parameters<typeof placeFeeOrder>[2], 'plugin'>,
) =>
  placeFeeOrder(context.city, requireMember(context), {
    ...offer,
    plugin: 'housekeep',
    about: id,
    available() {
      // The state was copied when the order was placed, so it keeps the old value while the demand
      // itself changes. The demand is looked up afresh for the comparison.
      if (requireOwnDemand(demands(context.city), String(id), mid).state !== state)
        throw new Refusal('这条需求有变动，请重新选择')
    },
  })

const createDemandFeeOrder = (context: ActionContext, demand: Demand) =>
  createDemandFee(context, demand, {
    purpose: '发布家政需求',
    price: furtherPrice,
    // Publishing waits for the payment, so the demand's time is that of the payment and not of the
    // order.
    onPaid: () => publishDemand(context.city, demand),
  })

export default {
  housekeep: {
    editDemandPage(context) {
      const { mid, mobile } = requireMember(context)
      const { id } = context.fields
      if (!mobile) throw new Refusal('未绑定手机号')
      // In the answer, cate holds the tree of categories, so the demand's own category is moved to
      // type. A new demand starts with just the member's mobile number.
      const { cate: type, ...own } = id ? requireOwnDemand(demands(context.city), id, mid) : { mobile, cate: undefined }
      return { cate: categoryTree, demand: { ...own, type } }
    },

    editDemandApi(context) {
      const { city, fields } = context
      const member = requireMember(context)
      type Sent = Omit<Demand, 'cate'> & { type: string }
      const sent = parseJson<Partial<Sent>>(fields.demandinfo)
      const { visitingtime = 0, thumbs = [], detail = '', lat = 0, lng = 0, type, address = '', mobile = '' } = sent
      // The current hour is allowed, for urgent demands.
      if (!(visitingtime * 1000 > city.now() - hour)) throw new Refusal('上门时间已经过了，请重新选择')
      if (!address || !type) throw new Refusal('请把资料填写完整')
      // The district is derived from the coordinates and not read from the form, so the two agree.
      const areaid = getDistrictId(city, { lat: Number(lat), lng: Number(lng) })
      const place = { address, areaid, lat: Number(lat), lng: Number(lng) }
      const written = { cate: Number(type), visitingtime, ...place, mobile, detail, thumbs }
      const all = demands(city)
      if (fields.id) {
        // An edit replaces the written fields and keeps id, state, time and top. A refused demand
        // is published again without a fee; one in another state keeps that state.
        const demand = Object.assign(requireOwnDemand(all, fields.id, member.mid), written)
        if (demand.state === 'refused') publishDemand(city, demand)
        return { orderid: 0 }
      }
      // Counted before the new demand is added. Demands that are closed, refused or unpaid do not
      // count, so they cause no fee.
      const others = all.filter((one) => one.mid === member.mid && one.state === 'on').length
      const kept = { state: 'unpaid' as const, reason: '', time: city.now(), top: 0 }
      const demand: Demand = { id: newId(all), mid: member.mid, ...written, ...kept }
      all.unshift(demand)
      // The demand is already in the list but stays unpaid until the order is paid. An orderid of
      // 0 in the other answers means that there is nothing to pay.
      if (others) return { orderid: createDemandFeeOrder(context, demand) }
      publishDemand(city, demand)
      return { orderid: 0 }
    },

    myDemandList(context) {
      const { city } = context
      const { mid } = requireMember(context)
      const own = demands(city).filter((one) => one.mid === mid)
      // An unpaid demand comes with an order id, so its owner can still pay for it from the list.
      const list = own.map((one) => ({
        ...toDemandListItem(city, one, true),
        payorderid: one.state === 'unpaid' ? createDemandFeeOrder(context, one) : 0,
      }))
      const offers = { set: { payrefstatus: 1 }, refmoney: refreshPrice, toparray: tops }
      return { list, ...offers }
    },

    changeDemandStatus(context) {
      const { city, fields } = context
      const all = demands(city)
      const demand = requireOwnDemand(all, fields.id, requireMember(context).mid)
      // Status 4 deletes the demand in any state. Status 1 reopens a closed one, and other values
      // close one that is on. An unpaid demand fails both tests, so it cannot be switched on here
      // without its fee.
      if (fields.dostatus === '4') all.splice(all.indexOf(demand), 1)
      else if (demand.state !== (fields.dostatus === '1' ? 'closed' : 'on')) throw new Refusal('这条需求现在不能更改')
      else demand.state = fields.dostatus === '1' ? 'on' : 'closed'
      return new Success('操作成功')
    },

    refreshDemand(context) {
      const { city, fields } = context
      const demand = requireOwnDemand(demands(city), fields.id, requireMember(context).mid)
      // Runs after the payment, and sets the time to that moment.
      const refresh = () => {
        demand.time = city.now()
      }
      return {
        orderid: createDemandFee(context, demand, { purpose: '刷新需求', price: refreshPrice, onPaid: refresh }),
      }
    },

    TopDemand(context) {
      const { city, fields } = context
      const demand = requireOwnDemand(demands(city), fields.id, requireMember(context).mid)
      // The price comes from tops, chosen by the number of days; the request cannot set it.
      const { day: days, topprice: price } = getById(tops, fields.day, '没有这个置顶选项', 'day')
      const keep = () => {
        // A pin that is still running is extended from its end, and one that has ended, or was
        // never set, starts now. With two days left, buying three gives five.
        demand.top = Math.max(demand.top, city.now()) + days * day
      }
      return {
        orderid: createDemandFee(context, demand, { purpose: '需求置顶', detail: `${days}天`, price, onPaid: keep }),
      }
    },
  },
} satisfies Actions
