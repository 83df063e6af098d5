/*
 * Runs a campaign in which a member asks friends for help and wins prizes as the number of helpers
 * grows. `calls` holds each request with its helpers and claimed tiers, and `won` holds the claims
 * of owners and helpers alike. `receivePrize` checks the claim against the call, records it and
 * then hands over the prize by its type. Goods aren't ordered there: the buyer places an order
 * with the id of the claim, and the price registered here makes it free. Simulated members keep
 * helping in the background until the last tier is reached.
 */
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { day, formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { isValidOrder } from '../city/orders.ts'
import { getById, newId, paginate, perCity } from '../city/records.ts'
import { pickSimulatedMember, scheduleAttempt } from '../city/simulatedMembers.ts'
import { registerAgreedPrice } from '../orders/buy.ts'
import { giveRedPacket } from '../orders/packets.ts'

/** A prize is one of three: goods to order free of charge, a red packet (`packet` in yuan), or a code. */
interface Prize {
  title: string
  picture: string
  goods?: number
  packet?: number
  code?: string
}

/**
 * The highest key in `tiers` has to match the limit of 7 in `letOthersHelp`, or the simulated help
 * stops too early or runs on past the last prize.
 */
const activity = {
  id: 1,
  title: '喊三五邻居，把好东西领回家',
  /** Days after the city's start. */
  ends: 20,
  /** Prizes by the number of helpers that they need. */
  tiers: {
    2: { title: '6 元红包', picture: '/pictures/logos/red-envelope.png', packet: 6 },
    4: { title: '碎布头杯垫四片', picture: '/pictures/goods/thread_sewing-needle.png', goods: 803 },
    7: { title: '帆布书袋', picture: '/pictures/goods/shopping-bags_books.png', goods: 801 },
  } as Record<number, Prize>,
  forFriends: {
    title: '月牙岛渡船乘船码',
    picture: '/pictures/goods/ferry_admission-tickets.png',
    code: 'MOON',
  } as Prize,
  explain:
    '<p>发起助力，把页面发给好友。好友点一下“帮TA助力”就算一位，每到一档都有奖品。</p><ul><li>每人给同一位好友只能助力一次</li><li>帮过忙的好友也有一份谢礼</li></ul>',
}

/** A member's request for help. `claimed` lists the tiers whose prizes were claimed. */
interface Call {
  id: number
  /**
   * The member who asks for help and may claim the tiers.
   */
  mid: number
  /**
   * Oldest first. A member appears at most once and the owner doesn't appear, which `helpCall` and
   * the simulated help both ensure.
   */
  helpers: { mid: number; time: number }[]
  /**
   * Covers the owner's tiers only; the gifts for friends are looked up in `won`.
   */
  claimed: number[]
}
/**
 * Three helpers joined 0.3, 0.2 and 0.1 days before the start. The tier for 2 is claimed, and the
 * one for 4 lacks one helper.
 */
const calls = perCity(({ founded }): Call[] => [
  {
    id: 16301,
    mid: 1004,
    helpers: [1005, 1006, 1008].map((mid, at) => ({ mid, time: founded - (3 - at) * 0.1 * day })),
    claimed: [2],
  },
])

/** A claimed prize. `forHelp`: the member has won it by helping a friend. */
interface Won {
  /**
   * Also identifies the prize elsewhere: claim 5 is ordered as "callid 5", and its code ends in
   * "-5".
   */
  id: number
  mid: number
  call: number
  forHelp: boolean
  prize: Prize
  time: number
}
const won = perCity((): Won[] => [])

/**
 * The text must start with the name registered below, since it links the order to the claim. An
 * order that is no longer valid is ignored, and the prize then shows as not ordered.
 */
const orderOf = (city: City, { id }: Won) =>
  city.orders.find((order) => order.prize === `callid ${id}` && isValidOrder(order))

// The id arrives as a string, hence the conversion. The claim must belong to the buyer, and prizes
// without goods give no price.
registerAgreedPrice('callid', (city, { mid }, id) => {
  const prize = won(city).find((one) => String(one.id) === id && one.mid === mid)?.prize
  return prize?.goods ? { goods: prize.goods, price: 0 } : undefined
})

const ends = ({ founded }: City) => founded + activity.ends * day
const begins = ({ founded }: City) => founded - 10 * day
function checkTime(city: City) {
  // At exactly the end time the campaign is already over. Starting a call and helping are checked,
  // claiming isn't, so prizes can still be collected afterwards.
  if (ends(city) <= city.now()) throw new Refusal('活动已经结束')
}

const callOf = ({ city, fields }: ActionContext) => getById(calls(city), fields.recordid, '没有找到这次助力')
/**
 * A guest has no id and so doesn't match any helper.
 */
const helpsIn = ({ helpers }: Call, mid?: number) => helpers.some((one) => one.mid === mid)
/**
 * Finds the friend's gift, of which each helper can have one per call.
 */
const claimOf = (city: City, call: Call, mid?: number) =>
  won(city).find((one) => one.call === call.id && one.mid === mid && one.forHelp)

/** Other members help, one after another, until the last prize is reached. */
const letOthersHelp = (city: City, call: Call) =>
  scheduleAttempt(city, () => {
    // Leaves out the owner and everyone who has already helped.
    const member = pickSimulatedMember(city, [call.mid, ...call.helpers.map(({ mid }) => mid)])
    // Ends the chain for good, because the next attempt is scheduled only after a successful one.
    // Real members can still help beyond 7.
    if (!member || call.helpers.length >= 7 || ends(city) <= city.now()) return
    call.helpers.push({ mid: member.mid, time: city.now() })
    letOthersHelp(city, call)
  })

/**
 * Newest first. Mapping creates a new array, so reversing it leaves the stored order alone.
 */
const shownHelpers = (city: City, { helpers }: Call) =>
  helpers
    .map(({ mid, time }) => {
      const { avatar, nickname } = city.member(mid)
      return { avatar, nickname, hit_time: formatDateTime(time) }
    })
    .reverse()

export default {
  call: {
    callInfo(context) {
      const { city, fields, member } = context
      if (fields.id !== String(activity.id)) throw new Refusal('活动不存在')
      // A shared link names the call; without one the viewer's own call is shown, if there is one.
      const call = fields.recordid ? callOf(context) : calls(city).find(({ mid }) => mid === member?.mid)
      const owner = call ? city.member(call.mid) : member
      const { id, title, tiers, forFriends, explain } = activity
      // Without a call the page shows the viewer's name, no helpers and all flags at 0. Integer
      // keys of an object are listed in ascending order, so `sharegifts` runs 2, 4, 7.
      return {
        recordid: call?.id ?? '',
        nickname: owner?.nickname ?? '',
        avatar: owner?.avatar ?? '',
        hirnum: call?.helpers.length ?? 0,
        ownflag: Number(Boolean(call && call.mid === member?.mid)),
        helpflag: String(Number(Boolean(call && helpsIn(call, member?.mid)))),
        getflag: String(Number(Boolean(call && claimOf(city, call, member?.mid)))),
        helprank: call ? shownHelpers(city, call) : [],
        callinfo: {
          id,
          title,
          state: '1',
          start_time: Math.floor(begins(city) / 1000),
          end_time: Math.floor(ends(city) / 1000),
          advs: [{ thumb: '/pictures/scenes/market.png', link: 'pages/subPages/integral/integralShop/integralShop' }],
          sharegifts: Object.entries(tiers).map(([usernum, prize]) => ({
            usernum: Number(usernum),
            getflag: Number(Boolean(call?.claimed.includes(Number(usernum)))),
            image: prize.picture,
            title: prize.title,
          })),
          helpimage: forFriends.picture,
          helptitle: forFriends.title,
          explain,
          share_title: '就差你了，帮我点一下',
          share_desc: '帮过忙的人也有谢礼',
          share_image: forFriends.picture,
          share_wxapp_image: forFriends.picture,
        },
      }
    },

    launchCall(context) {
      const { city } = context
      const { mid } = requireMember(context)
      const running = calls(city).find((one) => one.mid === mid)
      // The refusal carries the id of the existing call. It comes before the time check, so the
      // owner gets that id even after the campaign has ended.
      if (running) throw new Refusal('您已经参加过了', { data: { recordid: running.id } })
      checkTime(city)
      const call: Call = { id: newId(calls(city)), mid, helpers: [], claimed: [] }
      calls(city).push(call)
      letOthersHelp(city, call)
      return { recordid: call.id }
    },

    helpCall(context) {
      const { city } = context
      const { mid } = requireMember(context)
      const call = callOf(context)
      checkTime(city)
      if (call.mid === mid) throw new Refusal('不能给自己助力')
      if (helpsIn(call, mid)) throw new Refusal('您已经助力过了')
      call.helpers.push({ mid, time: city.now() })
    },

    receivePrize(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      const call = callOf(context)
      const forHelp = fields.type === '1'
      const tier = Number(fields.num)
      // A number that isn't a tier finds no prize: 3 is refused even with three helpers.
      const prize = forHelp ? activity.forFriends : activity.tiers[tier]
      // Friends must have helped in this very call; the owner needs at least as many helpers as
      // the tier says, so 5 helpers allow tiers 2 and 4.
      const earned = forHelp ? helpsIn(call, mid) : call.mid === mid && call.helpers.length >= tier
      if (!prize || !earned) throw new Refusal(forHelp ? '先帮TA助力，再来领取' : '还没有达成')
      if (forHelp ? claimOf(city, call, mid) : call.claimed.includes(tier)) throw new Refusal('已经领取过了')

      // Recorded before the prize is handed over, so a second request for it is refused above.
      const claim: Won = { id: newId(won(city)), mid, call: call.id, forHelp, prize, time: city.now() }
      won(city).push(claim)
      if (!forHelp) call.claimed.push(tier)
      // The tier counts as claimed from here on, even if the order is placed later; `callid` leads
      // that order to the price of 0.
      if (prize.goods) return new Success('实物商品，请下单', { goodsid: prize.goods, plugin: 8, callid: claim.id })
      if (prize.packet) {
        const { title, packet: off } = prize
        // Usable without a minimum amount for 10 days from now, independently of the end of the
        // campaign.
        giveRedPacket(city, { mid, title, label: '助力奖励', off, from: 0, ends: city.now() + 10 * day })
        return new Success('红包已放进我的红包')
      }
      return new Success('领取成功，激活码在领奖记录里')
    },

    prizeList(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      const { rows, pages } = paginate(
        won(city)
          .filter((one) => one.mid === mid)
          .reverse(),
        fields.page,
      )
      // `total` is the number of pages, not of prizes. `orderid` stays "0" until the goods have a
      // valid order.
      return {
        list: rows.map((one) => ({
          id: one.id,
          calltitle: activity.title,
          createtime: formatDateTime(one.time),
          prizeimage: one.prize.picture,
          prizetitle: one.prize.title,
          type: one.forHelp ? '1' : '2',
          goodstype: one.prize.goods ? '5' : '1',
          orderid: String(orderOf(city, one)?.id ?? 0),
          goods_id: one.prize.goods ?? 0,
          goods_plugin: 8,
          code: one.prize.code ? `${one.prize.code}-${one.id}` : '0',
        })),
        total: pages,
      }
    },

    helpList(context) {
      // Pages the reversed list, so the first page has the latest helpers. It needs no login.
      const { rows, pages } = paginate(shownHelpers(context.city, callOf(context)), context.fields.page)
      return { list: rows, total: pages }
    },
  },
} satisfies Actions
