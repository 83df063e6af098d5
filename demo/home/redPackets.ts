/*
 * Offers red packets to newcomers and for festivals, and hands them over. offer describes the
 * packets and getRedPack gives them, and both take the content from offered. The set in taken,
 * kept per city, links the two: once getRedPack has noted a member and an occasion there, offer
 * stops showing those packets.
 */
import { type ActionContext, type Actions, requireMember } from '../city/actions.ts'
import { day, findUpcomingFestival, formatDate } from '../city/calendar.ts'
import { perCity } from '../city/records.ts'
import { claimPublicRedPacket } from '../goods/redPackets.ts'
import { giveRedPacket } from '../orders/packets.ts'

interface Offered {
  title: string
  off: number
  from: number
  days: number
}

const forNewcomers: Offered[] = [
  { title: '新邻居见面礼', off: 5, from: 20, days: 14 },
  { title: '第一顿午饭', off: 3, from: 0, days: 7 },
]
const forFestivals: Offered[] = [{ title: '红包', off: 8, from: 50, days: 10 }]

/** Red packets that members have received, such as "1001 new". Members in the initial data have received both kinds. */
const taken = perCity(
  ({ members }) =>
    new Set(members.filter(({ mid }) => mid < 90_000).flatMap(({ mid }) => [`${mid} new`, `${mid} festival`])),
)

/** Returns the packets for newcomers, or for a festival that is near. */
function offered({ city }: ActionContext, occasion: 'new' | 'festival') {
  if (occasion === 'new') return forNewcomers
  const festival = findUpcomingFestival(city.now())
  // The festival's name is put before the title in a copy, so the shared entry in forFestivals
  // keeps its bare title.
  return festival ? forFestivals.map((one) => ({ ...one, title: festival.name + one.title })) : []
}

function offer(context: ActionContext, occasion: 'new' | 'festival') {
  const { city, member } = context
  // A visitor who is not signed in still sees the offer; a member is required later, in
  // getRedPack.
  if (member && taken(city).has(`${member.mid} ${occasion}`)) return { switch: 0, get_status: 1, list: [], next: '' }
  return {
    switch: 1,
    get_status: 0,
    intervalmin: 180,
    image: '/pictures/scenes/market.png',
    color: { bg_color: '#cc3522', price_color: '#cc3522', button_color: '#ffe1a8', text_color: '#8a2a1c' },
    list: offered(context, occasion).map(({ title, off, from, days }, at) => ({
      id: at + 1,
      title,
      cut_money: String(off),
      full_money: from,
      usetime_text: `有效期至 ${formatDate(city.now() + days * day)}`,
      use_where: '全平台可用',
    })),
    ...(occasion === 'festival' && { current: 1, next: '' }),
  }
}

export default {
  redpack: {
    newRedPackInfo: (context) => offer(context, 'new'),
    festivalRedPackDesc: (context) => offer(context, 'festival'),

    getRedPack(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      // Source 1 is a public packet chosen by id, which leaves no entry in taken. Of the other
      // values, 3 means festival and the rest count as new.
      if (fields.red_pack_source === '1') return claimPublicRedPacket(city, mid, fields.id)
      const occasion = fields.red_pack_source === '3' ? 'festival' : 'new'
      // A repeated request ends here without an error and gives nothing more.
      if (taken(city).has(`${mid} ${occasion}`)) return
      taken(city).add(`${mid} ${occasion}`)
      for (const { title, off, from, days } of offered(context, occasion)) {
        // The end is counted from the moment of claiming: the first newcomer packet lasts 14 days
        // from now.
        giveRedPacket(city, { mid, title, label: '平台红包', off, from, ends: city.now() + days * day })
      }
    },
  },
} satisfies Actions
