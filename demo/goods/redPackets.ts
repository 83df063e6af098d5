/*
 * Offers public red packets and shows members the packets they own. `redPackList` presents the
 * fixed offers in `square`, and `claimPublicRedPacket` turns an offer into a packet through
 * `giveRedPacket`. `userRedPackList` then reads the packets from `redPackets`, sorted into tabs by
 * state. The set `taken`, kept for each city, links the two sides: claiming adds to it, and the
 * public list reads it to mark what a member already has.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { day, formatDate } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getById, paginate, perCity } from '../city/records.ts'
import { getRedPacketState, giveRedPacket, type RedPacket, redPackets, serializeRedPacket } from '../orders/packets.ts'
import { countGivenGifts, getSenderInfo } from './gifts.ts'

/** Public red packets. Every member can claim each of them once. */
const square: [id: number, title: string, off: number, from: number, days: number, store?: number][] = [
  [16201, '船钉巷早面红包', 3, 15, 5, 1],
  [16202, '湖边喝茶红包', 12, 88, 10, 3],
  [16203, '全城通用小红包', 2, 10, 7],
  [16204, '渔舟排档海鲜红包', 20, 160, 14, 6],
  [16205, '周末出门红包', 6, 50, 3],
]
/** Claimed packets. Each text is a member's id, a space and the packet's id. */
const taken = perCity(() => new Set<string>(['1001 16205']))

/**
 * Refuses unknown offers first and repeated claims second, so a refusal changes nothing. `id` is
 * compared as text and goes into the key in `taken` as it is: member 1001 claiming 16201 adds
 * '1001 16201'.
 */
export function claimPublicRedPacket(city: City, mid: number, id: string) {
  const found = square.find(([one]) => String(one) === id)
  if (!found) throw new Refusal('红包不存在')
  const [, title, off, from, days, store] = found
  if (taken(city).has(`${mid} ${id}`)) throw new Refusal('您已经领取过了')
  taken(city).add(`${mid} ${id}`)
  // The validity runs from the moment of the claim: with `days` at 5 the packet ends five days
  // from now on the city's clock. An offer without a store becomes a platform packet.
  giveRedPacket(city, {
    mid,
    title,
    label: store ? '店铺红包' : '平台红包',
    off,
    from,
    store,
    ends: city.now() + days * day,
  })
}

/**
 * The order is part of the protocol: `status` in a request is an index here, so '1' means used.
 * `userRedPackList` also destructures its counts in this order.
 */
const states = ['free', 'used', 'expired'] as const

/**
 * A packet tied to a store gets type 1 and no link; one without a store gets type 0 and a link to
 * a general page.
 */
const scope = ({ store }: Pick<RedPacket, 'store'>) =>
  store ? { usegoods_type: 1, link: '' } : { usegoods_type: 0, link: 'pages/mainPages/index/diypage?type=2' }

export default {
  redpack: {
    userRedPackList(context) {
      const { city, fields } = context
      const member = requireMember(context)
      const own = redPackets(city).filter(({ mid }) => mid === member.mid)
      const inState = (state: (typeof states)[number]) => own.filter((one) => getRedPacketState(city, one) === state)
      // `inState` returns a new array each time, so `reverse` doesn't disturb the stored packets.
      // An unknown or missing status shows the free ones.
      const { rows, pages } = paginate(inState(states[Number(fields.status)] ?? 'free').reverse(), fields.page)
      const [free, used, expired] = states.map(inState)
      // The counts cover all of the member's packets, whatever the tab and page, while `total` is
      // the number of pages in the chosen tab. `expireSoon` counts free packets with less than
      // three days left.
      return {
        list: rows.map((packet) => ({
          ...serializeRedPacket(city, packet),
          ...scope(packet),
          status: packet.awaitsClaim ? '6' : '1',
          transferstatus: Number(fields.status === '0'),
          ...getSenderInfo(city, 'packet', packet.id, member.mid),
        })),
        redpacketData: {
          not_used: free.length,
          used: used.length,
          expired: expired.length,
          alltr: countGivenGifts(city, member, 'packet'),
          total: pages,
          expireSoon: free.filter(({ ends }) => ends < city.now() + 3 * day).length,
        },
        transfer: 1,
      }
    },

    getRedPackUserWhere({ city, fields }) {
      const { id, store } = getById(redPackets(city), fields.id, '没有找到这个红包')
      const use_where = store
        ? [{ name: city.store(store).name, link: `pages/mainPages/store/index?sid=${store}` }]
        : []
      return { id, use_where }
    },

    redPackList({ city, fields, member }) {
      const { rows, pages } = paginate(square, fields.page)
      // The date shown is the one a claim made now would give, so it moves with the city's clock.
      // For guests the key starts with 'undefined', which no claim adds, so nothing is marked as
      // taken.
      return {
        list: rows.map(([id, title, off, from, days, store]) => ({
          id,
          title,
          cut_money: String(off),
          full_money: String(from),
          use_where: store ? city.store(store).name : '全平台可用',
          usetime_text: `有效期至 ${formatDate(city.now() + days * day)}`,
          is_over: taken(city).has(`${member?.mid} ${id}`),
        })),
        total: pages,
      }
    },
  },
} satisfies Actions
