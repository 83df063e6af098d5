/*
 * Lets a member look at a red packet sent by somebody else, claim it, or call back one they sent.
 * A gift only refers to its packet by id, and giftOf and packetOf look the two up. Claiming and
 * calling back both pass stillOnItsWay first, so one rules out the other.
 */
import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import { byId, records } from '../city/records.ts'
import { packetState, packets } from '../orders/packets.ts'

/** A red packet on its way to somebody else. It changes hands once. */
export interface Gift {
  id: number
  from: number
  packet: number
  to?: number
  calledBack?: true
}

/** One that can be taken, one that came too late, one that was called back. */
export const gifts = records((): Gift[] => [
  { id: 17001, from: 1004, packet: 24107 },
  { id: 17002, from: 1003, packet: 24108, to: 1005 },
  { id: 17003, from: 1003, packet: 24108, calledBack: true },
])

const giftOf = ({ city, fields }: Ask) => byId(gifts(city), fields.id, '没有找到这份礼物')
const packetOf = ({ city }: Ask, { packet }: Gift) => byId(packets(city), packet, '没有找到这个红包')

function stillOnItsWay(gift: Gift) {
  if (gift.calledBack) throw new Refusal('已经被转赠人取消了')
  if (gift.to) throw new Refusal('已经被人领走了')
}

export default {
  order: {
    // Works without a signed-in member; ownflag and ownget are then 0.
    transferInfo(ask) {
      const gift = giftOf(ask)
      const { off, from, title } = packetOf(ask, gift)
      const { avatar, nickname } = ask.city.member(gift.from)
      return {
        type: 2,
        avatar,
        nickname,
        title: `${off}元红包`,
        sub_title: `${title}，${from ? `满${from}元可用` : '无门槛'}`,
        status: gift.calledBack ? 2 : gift.to ? 1 : 0,
        ownflag: ask.member?.mid === gift.from ? 1 : 0,
        ownget: gift.to && ask.member?.mid === gift.to ? 1 : 0,
        objid: gift.packet,
      }
    },

    getTransfer(ask) {
      const { mid, mobile } = signedIn(ask)
      const gift = giftOf(ask)
      stillOnItsWay(gift)
      if (!mobile) throw new Refusal('未绑定手机号')
      if (mid === gift.from) throw new Refusal('不能领取自己的礼物')
      const packet = packetOf(ask, gift)
      // An open gift does not prove that its packet is still free: 17002 and 17003, for instance,
      // share packet 24108.
      if (packetState(ask.city, packet) !== 'free') throw new Refusal('这个红包已经用掉或过期了')
      // Packet and gift change together after all checks, so a refusal leaves both untouched.
      packet.mid = gift.to = mid
    },

    cancelTransfer(ask) {
      const gift = giftOf(ask)
      if (signedIn(ask).mid !== gift.from) throw new Refusal('只有转赠人可以取消')
      stillOnItsWay(gift)
      gift.calledBack = true
    },
  },
} satisfies Actions
