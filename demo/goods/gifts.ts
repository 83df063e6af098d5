/*
 * Moves vouchers and red packets between members and keeps a record of each transfer. A transfer
 * by phone number is completed within one request, while a share card creates an open gift that is
 * later claimed by a member, claimed by a simulated member or cancelled. Each claim or direct
 * transfer goes through `give`, which changes the owner and completes the record. The flag
 * `awaitsClaim` on the voucher or packet mirrors an open gift, so both have to change together.
 * Finished and cancelled gifts stay in the list, which also serves as the history for senders and
 * receivers.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { day, formatDateTime, minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { getOrderHolder } from '../city/orders.ts'
import { type PastEvent, pastOrder } from '../city/past.ts'
import { getById, type Id, newId, paginate, perCity } from '../city/records.ts'
import { pickSimulatedMember, scheduleAttempt } from '../city/simulatedMembers.ts'
import { transferOrder } from '../orders/codes.ts'
import { getRedPacketState, redPackets, serializeRedPacket } from '../orders/packets.ts'
import { serializeVoucher } from '../orders/vouchers.ts'

/** A voucher (which is an order) or a red packet that one member sends to another, by phone number or by share card. */
export interface Gift {
  id: number
  type: 'voucher' | 'packet'
  /** Id of the order or the red packet. */
  thing: number
  /**
   * Member id of the sender, who may have received the thing as a gift before.
   */
  from: number
  /**
   * Member id of the receiver; unset as long as nobody has claimed the gift. A gift doesn't get
   * both this and `calledBack`.
   */
  to?: number
  /**
   * Set for transfers by phone number, which the sender's list reports as mode 1 instead of 2.
   */
  byNumber?: true
  /**
   * First the time of creation, then overwritten with the time of receipt.
   */
  time: number
  calledBack?: true
}

/** The first red packet can be claimed, the second has been claimed, the third was cancelled. */
export const gifts = perCity(({ founded: time }): Gift[] => [
  { id: 17001, type: 'packet', thing: 24107, from: 1004, time },
  { id: 17002, type: 'packet', thing: 24108, from: 1005, to: 1003, time },
  { id: 17003, type: 'packet', thing: 24108, from: 1003, time, calledBack: true },
  { id: 16401, type: 'voucher', thing: 16011, from: 1004, to: 1001, byNumber: true, time: time - day },
])

/**
 * Replays the order behind gift 16401: member 1004 buys it two days before the start, and 1001
 * receives it one day later. The gift record is already complete, so the order is transferred
 * without `give`.
 */
export const past: PastEvent[] = [
  pastOrder({ id: 16011, ago: 2, buyer: 1004, goods: 503, way: 'wechat', state: 'toUse' }),
  [1, (city) => transferOrder(city, city.order(16011), 1001)],
]

/**
 * Any value other than '1' counts as a red packet.
 */
const typeOf = (number: string) => (number === '1' ? 'voucher' : 'packet')
/**
 * `thing` is widened to `Id` so that an id taken straight from a request works as well as a stored
 * one.
 */
const thingOf = (city: City, { type, thing }: Pick<Gift, 'type'> & { thing: Id }) =>
  type === 'voucher' ? city.order(thing) : getById(redPackets(city), thing, '没有找到这个红包')

/** Returns a voucher or a red packet if it belongs to the member and is unused. Refuses all others. */
function ownThing(context: ActionContext, type: Gift['type'], id: Id) {
  const { mid } = requireMember(context)
  const thing = thingOf(context.city, { type, thing: id })
  // Only orders have a `buyer`, so this test tells them from red packets. An order must be an
  // unused coupon; other kinds of orders can't be given away.
  const free = 'buyer' in thing ? thing.plugin === 'coupon' && thing.state === 'toUse' : isFree(context.city, thing)
  // For an order the current holder has to match, not the buyer.
  if (('buyer' in thing ? getOrderHolder(thing) : thing.mid) !== mid || !free) throw new Refusal('这个不能转赠了')
  return thing
}
const isFree = (city: City, packet: Parameters<typeof getRedPacketState>[1]) =>
  getRedPacketState(city, packet) === 'free'

/**
 * Doesn't check whether the gift is still open, so callers must do that first.
 */
function give(city: City, gift: Gift, { mid }: Member) {
  const thing = thingOf(city, gift)
  // An order changes hands through `transferOrder`, while a red packet simply gets a new owner id.
  if ('buyer' in thing) transferOrder(city, thing, mid)
  else thing.mid = mid
  // Without this the new owner couldn't pass the thing on by phone number, because `transferApi`
  // refuses things that await a claim.
  thing.awaitsClaim = undefined
  gift.to = mid
  gift.time = city.now()
}

/**
 * Throws instead of returning a result, so it has to run before the caller changes anything.
 */
function stillOnItsWay(gift: Gift) {
  if (gift.calledBack) throw new Refusal('已经被转赠人取消了')
  if (gift.to) throw new Refusal('已经被人领走了')
}

/**
 * Describes the thing for the share card and the claim page.
 */
function words(city: City, { type, thing }: Pick<Gift, 'type' | 'thing'>) {
  if (type === 'voucher') {
    const { title, sub_title, storename } = serializeVoucher(city, city.order(thing))
    return { title, sub_title: `${storename}，${sub_title}` }
  }
  const { off, from, title } = getById(redPackets(city), thing, '没有找到这个红包')
  // A packet of 6 yuan with a minimum of 50 reads "6元红包" and "满50元可用"; a minimum of 0 is shown as
  // having no threshold.
  return { title: `${off}元红包`, sub_title: `${title}，${from ? `满${from}元可用` : '无门槛'}` }
}

/** Returns the sender of a received gift, as the lists show it. */
export function getSenderInfo(city: City, type: Gift['type'], thing: number, mid: number) {
  // The same thing can reach a member more than once, for example after being passed on and
  // returned, so the latest matching gift counts.
  const gift = gifts(city).findLast((one) => one.type === type && one.thing === thing && one.to === mid)
  if (!gift) return { transferflag: 0 }
  const { nickname, mobile } = city.member(gift.from)
  return { transferflag: 1, oldnickname: nickname, oldmobile: mobile, gettime: formatDateTime(gift.time) }
}

/**
 * Lists only gifts that have a receiver, the last created first. `mobile` may be any part of the
 * receiver's number: 138 also finds it in the middle.
 */
const given = (city: City, mid: number, type: Gift['type'], mobile = '') =>
  gifts(city)
    .filter((gift) => gift.type === type && gift.from === mid && gift.to)
    .filter((gift) => city.member(gift.to).mobile.includes(mobile))
    .reverse()

export const countGivenGifts = (city: City, { mid }: Member, type: Gift['type']) => given(city, mid, type).length

/**
 * Expects the id of the gift itself, which `planTransfer` returns as `recordid`.
 */
const giftOf = ({ city, fields }: ActionContext) => getById(gifts(city), fields.id, '没有找到这份礼物')

export default {
  member: {
    mobileToMmeber({ city, fields }) {
      // The first condition keeps a member without a number from matching a request without one.
      const found = city.members.find(({ mobile }) => mobile && mobile === fields.mobile)
      // An unknown number gives an empty array, not a refusal.
      return found ? { avatar: found.avatar, nickname: found.nickname, mobile: found.mobile } : []
    },
  },

  order: {
    /** Creates a gift for a share card. If the same gift is still unclaimed, it is sent again. */
    planTransfer(context) {
      const { city, fields } = context
      const type = typeOf(fields.type)
      // Runs for repeated requests too, so the sender must still hold the thing to send its card
      // again.
      const thing = ownThing(context, type, fields.id)
      const all = gifts(city)
      let gift = all.find((one) => thing.awaitsClaim && one.type === type && one.thing === thing.id && isOpen(one))
      if (!gift) {
        gift = { id: newId(all), type, thing: thing.id, from: requireMember(context).mid, time: city.now() }
        all.push(gift)
        // Makes the next call find this gift instead of creating a second one, and blocks a
        // transfer by phone number meanwhile.
        thing.awaitsClaim = true
        // `gift` can be reassigned, so its type isn't narrowed inside the callback; the constant
        // keeps it.
        const sent = gift
        // Another member claims the gift from the chat, unless the sender cancels it first.
        const takes = () => {
          const member = pickSimulatedMember(city, [sent.from])
          // Checks again when the attempt runs, since the gift may have been claimed or cancelled
          // in the meantime.
          if (member && isOpen(sent)) give(city, sent, member)
        }
        scheduleAttempt(city, takes, 3 * minute)
      }
      const { title, sub_title: desc } = words(city, gift)
      return { recordid: gift.id, title: `送你${title}`, desc, shareimg: '/pictures/logos/red-envelope.png' }
    },

    transferApi(context) {
      const { city, fields } = context
      const type = typeOf(fields.type)
      const thing = ownThing(context, type, fields.id)
      const { mid } = requireMember(context)
      const receiver = city.members.find(({ mobile }) => mobile && mobile === fields.mobile)
      if (!receiver) throw new Refusal('没有找到这位用户')
      if (receiver.mid === mid) throw new Refusal('不能转赠给自己')
      // Otherwise the card already shared could still be claimed after the thing has gone to
      // someone else.
      if (thing.awaitsClaim) throw new Refusal('正在转赠中，请先取消')
      const gift: Gift = { id: newId(gifts(city)), type, thing: thing.id, from: mid, byNumber: true, time: city.now() }
      // All refusals come before this, so a rejected request leaves no record.
      gifts(city).push(gift)
      give(city, gift, receiver)
    },

    transferInfo(context) {
      const gift = giftOf(context)
      const { avatar, nickname } = context.city.member(gift.from)
      // Works for guests too. `status` is 0 while open, 1 when claimed and 2 when cancelled.
      // `ownget` tests `gift.to` first, because for a guest and an open gift both ids are
      // undefined and would count as equal.
      return {
        type: gift.type === 'voucher' ? 1 : 2,
        avatar,
        nickname,
        ...words(context.city, gift),
        status: gift.calledBack ? 2 : gift.to ? 1 : 0,
        ownflag: context.member?.mid === gift.from ? 1 : 0,
        ownget: gift.to && context.member?.mid === gift.to ? 1 : 0,
        objid: gift.thing,
      }
    },

    getTransfer(context) {
      const member = requireMember(context)
      const gift = giftOf(context)
      stillOnItsWay(gift)
      // The sender's list shows the receiver's number and can be searched by it.
      if (!member.mobile) throw new Refusal('未绑定手机号')
      if (member.mid === gift.from) throw new Refusal('不能领取自己的礼物')
      give(context.city, gift, member)
    },

    /** `objid` is the id of the voucher or the red packet, not of the gift. */
    cancelTransfer(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      // Takes the sender's latest gift of this thing, as earlier ones may be finished. Request
      // values are strings, hence the conversion of the id.
      const gift = gifts(city).findLast(
        (one) => one.type === typeOf(fields.type) && String(one.thing) === fields.objid && one.from === mid,
      )
      if (!gift) throw new Refusal('只有转赠人可以取消')
      stillOnItsWay(gift)
      gift.calledBack = true
      // Frees the thing to be given again; the cancelled record stays.
      thingOf(city, gift).awaitsClaim = undefined
    },

    alreadyTransferList(context) {
      const { city, fields } = context
      const type = typeOf(fields.type)
      // The search is applied before paging, so `totalnum` counts all matches and not just the
      // current page.
      const all = given(city, requireMember(context).mid, type, fields.mobile)
      const { rows, pages } = paginate(all, fields.page)
      // The transfer fields come after the spread, so they win over fields of the same name from
      // the serializer.
      return {
        list: rows.map(({ thing, to, byNumber, time }) => ({
          ...(type === 'voucher'
            ? serializeVoucher(city, city.order(thing))
            : serializeRedPacket(city, getById(redPackets(city), thing, '没有找到这个红包'))),
          transfermode: byNumber ? 1 : 2,
          getname: city.member(to).nickname,
          mobile: city.member(to).mobile,
          transfertime: formatDateTime(time),
        })),
        pagetotal: pages,
        totalnum: all.length,
      }
    },
  },
} satisfies Actions

/**
 * The same condition as in `stillOnItsWay`, but as a boolean for callers that go on when the gift
 * is closed.
 */
const isOpen = ({ to, calledBack }: Gift) => !to && !calledBack
