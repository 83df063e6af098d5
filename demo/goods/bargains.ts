/*
 * Runs bargains, in which a member and friends cut the price of goods step by step from `oldPrice`
 * down to `price`. A bargain stores only its cuts; price, progress and status are worked out from
 * them, the goods and the orders on each request, so they can't drift apart. launchBargain creates
 * the bargain without a cut, the starter's own cut then sets simulated members to work, and the
 * order takes the current price through registerAgreedPrice.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { formatDate, formatDateTime, hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Goods } from '../city/goods.ts'
import type { Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { isValidOrder } from '../city/orders.ts'
import { getById, newId, perCity } from '../city/records.ts'
import { pickSimulatedMember, scheduleAttempt } from '../city/simulatedMembers.ts'
import { registerAgreedPrice } from '../orders/buy.ts'

interface Bargain {
  id: number
  goods: number
  /**
   * The member who started the bargain. Only this member can order at its price.
   */
  mid: number
  began: number
  /**
   * In the order they were made. `off` is what was really taken off, after the limit at the lowest
   * price.
   */
  cuts: { mid: number; off: number; time: number }[]
}

/** Bargains from before the city starts. `ago` is in hours. */
const firstBargains: [id: number, goods: number, mid: number, ago: number, cuts: number][] = [
  [16101, 705, 1001, 9, 9],
  [16102, 704, 1001, 5, 3],
  [16103, 704, 1005, 20, 5],
  [16104, 704, 1012, 8, 2],
  [16105, 701, 1004, 11, 4],
  [16106, 702, 1010, 30, 6],
]

export const bargains = perCity((city) => {
  const all: Bargain[] = []
  for (const [id, goods, mid, ago, cuts] of firstBargains) {
    const bargain: Bargain = { id, goods, mid, began: city.founded - ago * hour, cuts: [] }
    all.push(bargain)
    for (let at = 0; at < cuts; at++) {
      // The starter cuts first and the neighbours follow 20 minutes apart, so the three cuts of
      // 16102 fall 0, 20 and 40 minutes after its start. A cut that finds the lowest price reached
      // leaves no entry.
      cut(city, bargain, at ? nextNeighbour(city, bargain)! : city.member(mid), bargain.began + at * (hour / 3))
    }
  }
  return all
})

/**
 * Finds a bargain whatever its status. A guest has no `mid` and gets none.
 */
export const findBargain = (city: City, goods: Goods, member?: Member) =>
  bargains(city).find((one) => one.goods === goods.id && one.mid === member?.mid)

/** Returns the current price. It's never below the lowest price, even if the store has raised that since. */
function priceOf(city: City, { goods, cuts }: Bargain) {
  // With an old price of 100, a lowest price of 40 and cuts of 18 and 7.8, this gives 74.2.
  const { price, oldPrice } = city.goods(goods)
  return roundToCents(Math.max(price, oldPrice - cuts.reduce((sum, { off }) => sum + off, 0)))
}
/**
 * Taken from the limited price and not from the sum of the cuts, which can exceed the range if the
 * store raises its lowest price later.
 */
const cutsOff = (city: City, bargain: Bargain) =>
  roundToCents(city.goods(bargain.goods).oldPrice - priceOf(city, bargain))

/** Returns the order that was placed from a bargain. Each bargain can be ordered once. */
const orderOf = (city: City, { goods, mid, began }: Bargain) =>
  city.orders.find(
    (order) => isValidOrder(order) && order.buyer === mid && order.lines[0].goods === goods && order.placed >= began,
  )

/** 1: running, 2: ordered, 3: over. */
function statusOf(city: City, bargain: Bargain) {
  // Comes before the check of the end, so an ordered bargain stays '2' after the goods' time is
  // over.
  if (orderOf(city, bargain)) return '2'
  return city.goods(bargain.goods).ends > city.now() ? '1' : '3'
}

/**
 * The share of the way to the lowest price, from 0 to 1: 25.8 off in a range of 60 is 0.43.
 */
const progress = (city: City, bargain: Bargain) => {
  const { price, oldPrice } = city.goods(bargain.goods)
  return cutsOff(city, bargain) / (oldPrice - price)
}

/**
 * Takes off 30 % for the member who started the bargain, and 10 to 16 % for each friend. About six friends reach the
 * lowest price.
 */
function cut(city: City, bargain: Bargain, { mid }: Member, time = city.now()) {
  const { price, oldPrice, cuts } = city.goods(bargain.goods)
  // The friends' shares go by the number of cuts so far: 13, 16, 10, 13 and 16 % after the
  // starter's 30 %. That makes 98 %, and the sixth friend gets the last 2 %.
  const share = mid === bargain.mid ? 0.3 : 0.1 + (bargain.cuts.length % 3) * 0.03
  // If the merchant has set rules, take off a random amount within their range.
  const { from, to } = cuts?.find(({ above }) => priceOf(city, bargain) > above) ?? { from: 0.5, to: 1 }
  // The first rule with `above` below the current price applies, so rules have to stand from the
  // highest `above` to the lowest. If none fits, the cut is between 0.5 and 1.
  const wish = cuts ? from + Math.random() * (to - from) : (oldPrice - price) * share
  const off = roundToCents(Math.min(wish, priceOf(city, bargain) - price))
  // At the lowest price nothing is stored and 0 is returned, which the cut action turns into a
  // refusal and letOthersHelp takes as its end.
  if (off > 0) bargain.cuts.push({ mid, off, time })
  return off
}

/** Whether a member has cut the price as often as the merchant allows. */
const hasCut = (city: City, { goods, cuts }: Bargain, mid?: number) =>
  cuts.filter((one) => one.mid === mid).length >= (Number(city.goods(goods).form.onlytimes) || 1)

/** Returns the reason if the merchant's rules forbid another cut. */
function cutRefusal(city: City, bargain: Bargain, helper: number) {
  // Applies to the starter as well, while the limits further down are for friends only.
  if (hasCut(city, bargain, helper)) return '您已经砍过了'
  const { goods, mid, cuts } = bargain
  if (helper === mid) return
  const { helplimit, dayhelpcount } = city.goods(goods).form
  // Counts cuts, not people: a friend who may cut twice uses up two places.
  const friends = cuts.filter((one) => one.mid !== mid)
  // A limit that is missing or 0 means no limit, here and for the day.
  if (Number(helplimit) && friends.length >= Number(helplimit)) return '帮砍的好友已经够多了'
  // Compares calendar dates, so the count starts again at midnight and not after 24 hours.
  const ofToday = friends.filter(({ time }) => formatDate(time) === formatDate(city.now()))
  if (Number(dayhelpcount) && ofToday.length >= Number(dayhelpcount)) return '今天帮砍的好友已经够多了，明天再来吧'
}

/**
 * The starter and those who have cut are passed along so that the next helper is someone new.
 */
const nextNeighbour = (city: City, { mid, cuts }: Bargain) =>
  pickSimulatedMember(city, [mid, ...cuts.map((one) => one.mid)])

/** Other members cut the price, one after another, down to the lowest price. */
const letOthersHelp = (city: City, bargain: Bargain) =>
  scheduleAttempt(city, () => {
    // The member is picked and the rules are checked when the attempt runs, since the bargain may
    // have been ordered or cut in the meantime. Each successful cut schedules the next, and any
    // failed check ends the chain.
    const member = nextNeighbour(city, bargain)
    if (!member || statusOf(city, bargain) !== '1' || cutRefusal(city, bargain, member.mid)) return
    if (cut(city, bargain, member)) letOthersHelp(city, bargain)
  })

const requestedBargain = ({ city, fields }: ActionContext, id = fields.id) =>
  getById(bargains(city), id, '没有找到这次砍价')

// The price is worked out at the moment of ordering, so cuts made after the page was opened count.
// Someone else's bargain or an unknown id gives undefined, and one that already has a valid order
// is refused.
registerAgreedPrice('specid', (city, { mid }, id) => {
  const bargain = bargains(city).find((one) => String(one.id) === id && one.mid === mid)
  if (!bargain) return
  if (orderOf(city, bargain)) throw new Refusal('这次砍价已经下过单了')
  return { goods: bargain.goods, price: priceOf(city, bargain) }
})

export default {
  bargain: {
    launchBargain(context) {
      const { city, fields } = context
      const member = requireMember(context)
      const goods = city.requireOnSale(fields.id)
      // Comes before the checks of end and stock, so a member can still return to a bargain that
      // is over or sold out.
      const running = findBargain(city, goods, member)
      if (running) return { id: running.id }
      if (goods.ends <= city.now()) throw new Refusal('活动已经结束')
      if (!goods.stock) throw new Refusal('已售罄')
      // Missing or 0 means no limit. Finished bargains for the goods count towards it too.
      const most = Number(goods.form.joinlimit)
      if (most && bargains(city).filter((one) => one.goods === goods.id).length >= most)
        throw new Refusal('参与人数已满')
      const id = newId(bargains(city))
      bargains(city).push({ id, goods: goods.id, mid: member.mid, began: city.now(), cuts: [] })
      return { id }
    },

    detail(context) {
      const { city, member } = context
      const bargain = requestedBargain(context)
      const goods = city.goods(bargain.goods)
      const store = city.store(goods.store)
      const starter = city.member(bargain.mid)
      const own = bargain.mid === member?.mid
      const status = statusOf(city, bargain)
      const person = (mid: number) => {
        const { avatar, nickname } = city.member(mid)
        return { avatar, nickname }
      }
      // `stock` adds what was sold to what is left, while `stk` is only what is left. `orderid` is
      // '0' unless the starter is looking and has ordered. The ranking sorts a filtered copy, with
      // the largest total cut first.
      return {
        id: bargain.id,
        goods_id: goods.id,
        name: goods.name,
        thumbs: goods.pictures,
        bar_image: '',
        bar_bgc: '',
        endtime: Math.floor(goods.ends / 1000),
        avatar: starter.avatar,
        nickname: starter.nickname,
        price: priceOf(city, bargain).toFixed(2),
        oldprice: goods.oldPrice.toFixed(2),
        goods_price: goods.price.toFixed(2),
        proportion: progress(city, bargain),
        is_originator: Number(own),
        is_bargain: Number(hasCut(city, bargain, member?.mid)),
        status,
        orderid: String((own && orderOf(city, bargain)?.id) || 0),
        buytip: Number(own && status === '1' && goods.stock > 0),
        stock: goods.stock + goods.sold,
        stk: goods.stock,
        storename: store.name,
        address: store.address,
        location: { lat: store.lat, lng: store.lng },
        mobile: store.mobile,
        rank: bargains(city)
          .filter((one) => one.goods === goods.id)
          .sort((one, other) => cutsOff(city, other) - cutsOff(city, one))
          .map((one) => ({
            ...person(one.mid),
            price: priceOf(city, one).toFixed(2),
            updatetime: formatDateTime(one.cuts.at(-1)?.time ?? one.began),
          })),
        list: bargain.cuts.map(({ mid, off }) => ({ ...person(mid), price: off.toFixed(2) })),
      }
    },

    cut(context) {
      const { city } = context
      const member = requireMember(context)
      const bargain = requestedBargain(context)
      if (!member.mobile) throw new Refusal('未绑定手机号')
      if (statusOf(city, bargain) !== '1') throw new Refusal('这次砍价已经结束了')
      const refusal = cutRefusal(city, bargain, member.mid)
      if (refusal) throw new Refusal(refusal)
      const off = cut(city, bargain, member)
      if (!off) throw new Refusal('已经是最低价了')
      // Only the starter's cut brings in simulated members. A friend's cut doesn't, or each one
      // would start a further chain.
      if (member.mid === bargain.mid) letOthersHelp(city, bargain)
      return { price: off.toFixed(2) }
    },
  },

  member: {
    memberBargain(context) {
      const { city } = context
      const { mid } = requireMember(context)
      return bargains(city)
        .filter((one) => one.mid === mid)
        .reverse()
        .map((one) => {
          const goods = city.goods(one.goods)
          const price = priceOf(city, one)
          // Compares with 0.999 and not 1, so that a rounding error in the division doesn't hide a
          // bargain at its lowest price.
          const reached = (other: Bargain) => other.goods === goods.id && progress(city, other) > 0.999
          // The small addition in `redrate` keeps rounding errors from costing a percent: 0.29 *
          // 100 is 28.999999999999996, which would be floored to 28.
          return {
            id: one.id,
            activityid: goods.id,
            goodsimg: goods.picture,
            goodsname: goods.name,
            status: statusOf(city, one),
            redrate: String(Math.floor(progress(city, one) * 100 + 0.001)),
            successnum: goods.sold + bargains(city).filter(reached).length,
            alprice: cutsOff(city, one).toFixed(2),
            needprice: roundToCents(price - goods.price).toFixed(2),
            price: price.toFixed(2),
            endtime: Math.floor(goods.ends / 1000),
          }
        })
    },
  },
} satisfies Actions
