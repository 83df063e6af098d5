import { type Actions, Refusal, signedIn } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { cents, credit } from '../city/money.ts'
import { pageOf } from '../city/records.ts'
import { chance } from '../city/streets.ts'
import { type Packet, type Post, postOf } from './posts.ts'

const rest = ({ total, taken }: Packet) => cents(taken.reduce((rest, { amount }) => rest - amount, total))

/** The next share: the last one gets what is left, so that nothing is lost. */
function nextShare(packet: Packet, luck: number) {
  const left = packet.num - packet.taken.length
  if (left === 1) return rest(packet)
  const even = rest(packet) / left
  const wanted = packet.equal ? even : even * 2 * luck
  return Math.max(Math.floor(cents(wanted) * 100) / 100, 0.01)
}

/** What a post tells a reader of its red packet. */
export function packetFor({ packet, member, sharers }: Post, reader?: Member) {
  if (!packet) return { redpack: 0, tocash: 0, res_status: 0, geredstatus: '0' }
  const mine = packet.taken.some((one) => one.member === reader?.mid)
  const seen = mine || reader?.mid === member || packet.taken.length === packet.num
  return {
    redpack: packet.total.toFixed(2),
    tocash: mine ? 1 : 0,
    res_status: seen ? 2 : 1,
    geredstatus: packet.toSharers && !(reader && sharers.includes(reader.mid)) ? '1' : '0',
  }
}

/** Somebody opens a post's red packet. Opened again, it holds what it held. */
export function openPacket(city: City, post: Post, member: Member) {
  const { packet } = post
  if (!packet) throw new Refusal('这条信息没有红包')
  const before = packet.taken.find((one) => one.member === member.mid)
  if (before) return before.amount
  if (packet.taken.length >= packet.num) throw new Refusal('手慢了，红包已经抢完')
  if (packetFor(post, member).geredstatus === '1') throw new Refusal('分享以后才能领取')
  const time = city.now()
  const amount = nextShare(packet, chance(post.id, packet.taken.length, member.mid))
  packet.taken.push({ member: member.mid, amount, time })
  credit(member, amount, '抢到红包', time)
  return amount
}

/** What nobody has taken goes back to the author. */
export function takeBackPacket(city: City, post: Post) {
  if (post.packet) credit(city.member(post.member), rest(post.packet), '红包未领完，退回', city.now())
  post.packet = undefined
}

export default {
  pocket: {
    receivingRecords({ city, fields }) {
      const { packet } = postOf(city, fields.id)
      if (!packet) return { info: { package: 0, surplus: 0 }, list: [], total: 0 }
      const [best] = packet.taken.toSorted((one, other) => other.amount - one.amount)
      const { rows, pages } = pageOf(packet.taken.toReversed(), fields.page, Number(fields.page_index) || 10)
      return {
        info: { package: packet.num, surplus: packet.num - packet.taken.length },
        list: rows.map((share) => ({
          avatar: city.member(share.member).avatar,
          nickname: city.member(share.member).nickname,
          is_optimum: share === best && !packet.equal ? 1 : 0,
          gettime: minuteText(share.time),
          money: share.amount.toFixed(2),
        })),
        total: pages,
      }
    },

    redDetail: (ask) => ({ money: openPacket(ask.city, postOf(ask.city, ask.fields.id), signedIn(ask)).toFixed(2) }),
  },
} satisfies Actions
