/*
 * Lets signed-in members write, list, open, close, delete, refresh and pin their own demands for
 * home services. Demands are shared records of a city, changed in place, and an existing one is
 * looked up with the caller's mid first. A new demand is stored as `unpaid`; `goOut` turns it `on`
 * at once if the member has no other open demand, otherwise as the effect of a fee. Paid steps go
 * through `sell`, which hands `charge` the change as a callback, so the action just answers with
 * the order's id.
 */
import { write } from '../chat/messages.ts'
import { type Actions, type Ask, Refusal, Success, signedIn } from '../city/actions.ts'
import { day, hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { charge } from '../city/orders.ts'
import { byId, newId } from '../city/records.ts'
import { unpacked } from '../merchant/typed.ts'
import { districtAt } from '../places/addresses.ts'
import { classTree } from './classes.ts'
import { type Demand, demands, ownDemand } from './demands.ts'
import { entries } from './entries.ts'
import { demandListing } from './listing.ts'

const refreshPrice = 1
const tops = [
  { day: 1, topprice: 3 },
  { day: 3, topprice: 8 },
]
/** One demand at a time is free. */
const furtherPrice = 2

/** Everybody sees it now, and a neighbour who does such work soon writes. */
function goOut(city: City, demand: Demand) {
  Object.assign(demand, { state: 'on', time: city.now(), reason: '' })
  // Classes match by their tens: a demand of 13 finds somebody who lists 11, since both give 1,
  // but not somebody with only 21. The first fitting entry is taken, and its member must have no
  // token.
  const neighbour = entries(city).find(({ state, mid, cates }) => {
    const does = cates.some((id) => Math.floor(id / 10) === Math.floor(demand.cate / 10))
    return state === 'active' && mid !== demand.mid && does && !city.member(mid).token
  })
  if (!neighbour || !city.member(demand.mid).token) return
  // The state is read again after the delay, because the owner may have closed the demand
  // meanwhile. The callback holds the same object, so it sees that.
  city.later(30_000, () => {
    const text = '看到您发布的需求了，我可以做。什么时候方便，我先过来看看？'
    if (demand.state === 'on') write(city, { member: neighbour.mid }, { member: demand.mid }, 0, text, false)
  })
}

/** Asks its owner for money around a demand. It has to stand then as it does now. */
const sell = (ask: Ask, { id, mid, state }: Demand, offer: Omit<Parameters<typeof charge>[2], 'plugin'>) =>
  charge(ask.city, signedIn(ask), {
    ...offer,
    plugin: 'housekeep',
    about: id,
    // `state` was copied when the fee was asked for, while the demand itself can change. With two
    // orders for one unpaid demand, the second finds `on` where it expects `unpaid` once the first
    // has taken effect.
    available() {
      if (ownDemand(demands(ask.city), String(id), mid).state !== state) throw new Refusal('这条需求有变动，请重新选择')
    },
  })

const askFee = (ask: Ask, demand: Demand) =>
  sell(ask, demand, { purpose: '发布家政需求', price: furtherPrice, brings: () => goOut(ask.city, demand) })

export default {
  housekeep: {
    editDemandPage(ask) {
      const { mid, mobile } = signedIn(ask)
      const { id } = ask.fields
      if (!mobile) throw new Refusal('未绑定手机号')
      const { cate: type, ...own } = id ? ownDemand(demands(ask.city), id, mid) : { mobile, cate: undefined }
      return { cate: classTree, demand: { ...own, type } }
    },

    editDemandApi(ask) {
      const { city, fields } = ask
      const member = signedIn(ask)
      type Sent = Omit<Demand, 'cate'> & { type: string }
      const sent = unpacked(fields.demandinfo) as unknown as Partial<Sent>
      const { visitingtime = 0, thumbs = [], detail = '', lat = 0, lng = 0, type, address = '', mobile = '' } = sent
      // Who needs somebody at once picks the present hour.
      if (!(visitingtime * 1000 > city.now() - hour)) throw new Refusal('上门时间已经过了，请重新选择')
      if (!address || !type) throw new Refusal('请把资料填写完整')
      const areaid = districtAt(city, { lat: Number(lat), lng: Number(lng) })
      const place = { address, areaid, lat: Number(lat), lng: Number(lng) }
      const written = { cate: Number(type), visitingtime, ...place, mobile, detail, thumbs }
      const all = demands(city)
      if (fields.id) {
        // An edit keeps id, state, time and top, as `written` has none of them. Only a refused
        // demand goes out again; a closed or unpaid one stays as it is.
        const demand = Object.assign(ownDemand(all, fields.id, member.mid), written)
        if (demand.state === 'refused') goOut(city, demand)
        return { orderid: 0 }
      }
      const others = all.filter((one) => one.mid === member.mid && one.state === 'on').length
      const kept = { state: 'unpaid' as const, reason: '', time: city.now(), top: 0 }
      const demand: Demand = { id: newId(all), mid: member.mid, ...written, ...kept }
      all.unshift(demand)
      if (others) return { orderid: askFee(ask, demand) }
      goOut(city, demand)
      return { orderid: 0 }
    },

    myDemandList(ask) {
      const { city } = ask
      const { mid } = signedIn(ask)
      const own = demands(city).filter((one) => one.mid === mid)
      const list = own.map((one) => ({
        ...demandListing(city, one, true),
        payorderid: one.state === 'unpaid' ? askFee(ask, one) : 0,
      }))
      const offers = { set: { payrefstatus: 1 }, refmoney: refreshPrice, toparray: tops }
      return { list, ...offers }
    },

    changeDemandStatus(ask) {
      const { city, fields } = ask
      const all = demands(city)
      const demand = ownDemand(all, fields.id, signedIn(ask).mid)
      // Deleting works in whatever state. Otherwise `1` opens only a closed demand and other
      // values close only an open one, so an unpaid or refused demand can't be switched on here.
      if (fields.dostatus === '4') all.splice(all.indexOf(demand), 1)
      else if (demand.state !== (fields.dostatus === '1' ? 'closed' : 'on')) throw new Refusal('这条需求现在不能更改')
      else demand.state = fields.dostatus === '1' ? 'on' : 'closed'
      return new Success('操作成功')
    },

    refreshDemand(ask) {
      const { city, fields } = ask
      const demand = ownDemand(demands(city), fields.id, signedIn(ask).mid)
      const refresh = () => {
        demand.time = city.now()
      }
      return { orderid: sell(ask, demand, { purpose: '刷新需求', price: refreshPrice, brings: refresh }) }
    },

    TopDemand(ask) {
      const { city, fields } = ask
      const demand = ownDemand(demands(city), fields.id, signedIn(ask).mid)
      const { day: days, topprice: price } = byId(tops, fields.day, '没有这个置顶选项', 'day')
      const keep = () => {
        // Time still left is kept: with one day to go, buying three pins it for four days from
        // now. A `top` of 0 or in the past counts from now.
        demand.top = Math.max(demand.top, city.now()) + days * day
      }
      return { orderid: sell(ask, demand, { purpose: '需求置顶', detail: `${days}天`, price, brings: keep }) }
    },
  },
} satisfies Actions
