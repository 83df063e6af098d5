/*
 * Divides a post's red packet into shares, pays them out and lists who got what. `openPacket`
 * checks the claim, has `nextShare` work out the amount, records it in `taken` and credits the
 * member. What is left is derived from `total` and `taken` whenever it's needed, so there is no
 * separate balance to keep up to date.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { credit, roundToCents } from '../city/money.ts'
import { paginate } from '../city/records.ts'
import { randomFromNumbers } from '../city/streets.ts'
import { getPost, type Post, type PostPacket } from './posts.ts'

const rest = ({ total, taken }: PostPacket) => roundToCents(taken.reduce((rest, { amount }) => rest - amount, total))

/** The amount of the next share. The last share gets the rest, so no cent is lost. */
function nextShare(packet: PostPacket, luck: number) {
  // Must be at least 1, or the division below fails; `openPacket` refuses an empty packet before
  // it gets here.
  const left = packet.num - packet.taken.length
  if (left === 1) return rest(packet)
  const even = rest(packet) / left
  // Takes up to twice the even share. With 20 yuan in ten shares the even share is 2, so a `luck`
  // of 0.8 gives 3.20, and the next even share is 16.80 / 9.
  const wanted = packet.equal ? even : even * 2 * luck
  // Rounds down to whole cents, and a very small `luck` still gives one cent.
  return Math.max(Math.floor(roundToCents(wanted) * 100) / 100, 0.01)
}

/** The red packet's fields in a post's response. */
export function getPacketInfo({ packet, member, sharers }: Post, reader?: Member) {
  if (!packet) return { redpack: 0, tocash: 0, res_status: 0, geredstatus: '0' }
  const mine = packet.taken.some((one) => one.member === reader?.mid)
  // There is nothing left to open for someone who has his share, for the author, or once the
  // shares are gone.
  const seen = mine || reader?.mid === member || packet.taken.length === packet.num
  return {
    redpack: packet.total.toFixed(2),
    tocash: mine ? 1 : 0,
    res_status: seen ? 2 : 1,
    geredstatus: packet.toSharers && !(reader && sharers.includes(reader.mid)) ? '1' : '0',
  }
}

/** Claims a share of a post's red packet. A second claim returns the same amount. */
export function openPacket(city: City, post: Post, member: Member) {
  const { packet } = post
  if (!packet) throw new Refusal('这条信息没有红包')
  // Looked up before the other checks, so a member who has a share still sees his amount after the
  // packet is empty.
  const before = packet.taken.find((one) => one.member === member.mid)
  if (before) return before.amount
  if (packet.taken.length >= packet.num) throw new Refusal('手慢了，红包已经抢完')
  if (getPacketInfo(post, member).geredstatus === '1') throw new Refusal('分享以后才能领取')
  const time = city.now()
  // `taken.length` grows with each claim, so the numbers for the draw differ from one claim to the
  // next.
  const amount = nextShare(packet, randomFromNumbers(post.id, packet.taken.length, member.mid))
  packet.taken.push({ member: member.mid, amount, time })
  credit(member, amount, '抢到红包', time)
  return amount
}

/** Refunds the unclaimed shares to the author. */
export function refundPacket(city: City, post: Post) {
  // With 3.20 and 2 yuan taken out of 20, the author gets 14.80 back. Clearing `packet` afterwards
  // means a second call refunds nothing.
  if (post.packet) credit(city.member(post.member), rest(post.packet), '红包未领完，退回', city.now())
  post.packet = undefined
}

export default {
  pocket: {
    receivingRecords({ city, fields }) {
      const { packet } = getPost(city, fields.id)
      if (!packet) return { info: { package: 0, surplus: 0 }, list: [], total: 0 }
      // `toSorted` leaves `taken` in the order of the claims, which the list below relies on. If
      // two shares are equally large, the earlier one is the best, and comparing the objects marks
      // just that one.
      const [best] = packet.taken.toSorted((one, other) => other.amount - one.amount)
      // The latest claims come first, 10 per page unless `page_index` gives another size.
      const { rows, pages } = paginate(packet.taken.toReversed(), fields.page, Number(fields.page_index) || 10)
      return {
        info: { package: packet.num, surplus: packet.num - packet.taken.length },
        list: rows.map((share) => ({
          avatar: city.member(share.member).avatar,
          nickname: city.member(share.member).nickname,
          is_optimum: share === best && !packet.equal ? 1 : 0,
          gettime: formatDateTime(share.time),
          money: share.amount.toFixed(2),
        })),
        total: pages,
      }
    },

    redDetail: (context) => ({
      money: openPacket(context.city, getPost(context.city, context.fields.id), requireMember(context)).toFixed(2),
    }),
  },
} satisfies Actions
