import { hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Place } from '../city/places.ts'
import { getById, type Id, perCity } from '../city/records.ts'
import { houseAt } from '../city/streets.ts'
import { firstPosts } from './firstPosts.ts'

export interface Reply {
  id: number
  member: number
  /** Whom it answers. */
  to: number
  text: string
}

export interface Comment {
  id: number
  member: number
  text: string
  time: number
  replies: Reply[]
}

/** Money that a post gives to who reads it. */
export interface PostPacket {
  /** Yuan, for so many readers. */
  total: number
  num: number
  /** Everybody gets the same; otherwise luck decides. */
  equal?: boolean
  /** Only for who has shared the post. */
  toSharers?: boolean
  taken: { member: number; amount: number; time: number }[]
}

/** A classified post: what people tell, offer and look for. */
export interface Post {
  id: number
  /** 0: the platform itself. */
  member: number
  /** A class of `postCategories`. */
  cate: number
  /** Whom to ask for, and what it is called when it is shared; otherwise its author and its first words. */
  contact?: string
  shareTitle?: string
  content: string
  pictures: string[]
  video?: string
  labels: string[]
  phone: string
  /** Set when something is for sale, with what its owner says of what it once cost. */
  price?: number
  oldPrice?: string
  /** The order by which it was sold. */
  sold?: number
  /** What pictures after the fourth and the video cost, or that they are for members; `opened` has who has paid. */
  locked?: number | 'members'
  opened: number[]
  place?: Place & { address: string }
  /** Goods by their kind's number, or a store by 6. */
  link?: { plugin: number; id: number }
  /** What the form of its class has asked; the kind of each field says how it is shown. */
  answers: { kind: string; title: string; value: string | string[] }[]
  packet?: PostPacket
  /** Whom it concerns, where the platform says it. */
  stores?: number[]
  /** A word of the editors. */
  remark: string
  /** What was sold stays for its buyer, though its author has deleted it. */
  state: 'shown' | 'waiting' | 'refused' | 'unpaid' | 'deleted'
  reason?: string
  top: boolean
  pinnedUntil?: number
  /** Shown in the whole city, for a fee. */
  promoted?: true
  looks: number
  shares: number
  /** Who has shared it. */
  sharers: number[]
  /** Members who like it. */
  likes: number[]
  comments: Comment[]
  time: number
}

export const postCategories = [
  { id: 1, name: '闲置', art: 'package', list: ['家电', '家具', '数码', '书籍'] },
  { id: 2, name: '租房', art: 'key', list: ['整租', '合租', '求租'] },
  { id: 3, name: '招聘', art: 'briefcase', list: ['全职', '兼职'] },
  { id: 4, name: '拼车', art: 'automobile', list: [] },
  { id: 5, name: '寻找', art: 'magnifying-glass-tilted-left', list: ['失物', '宠物'] },
  { id: 6, name: '搭把手', art: 'handshake', list: [] },
  { id: 7, name: '一起玩', art: 'kite', list: [] },
  { id: 8, name: '会员圈', art: 'crown', list: [] },
].map(({ list, art, ...row }) => ({
  ...row,
  picture: `/pictures/logos/${art}.png`,
  list: list.map((name, at) => ({ id: row.id * 10 + at + 1, name })),
}))

/** The newest first. */
export const posts = perCity(({ founded }) =>
  firstPosts.map((row, at): Post => {
    const { art, views, labels, comments = [], place, packet, ...more } = row
    const time = founded - (at * 9 + 0.6) * hour
    const later = (steps: number) => time + steps * 600_000
    return {
      top: false,
      likes: [],
      opened: [],
      answers: [],
      remark: '',
      state: 'shown',
      ...more,
      pictures: art ? [`/pictures/goods/${art}.png`, `/pictures/goods/${art}-2.png`] : cityViews.slice(0, views ?? 0),
      labels: labels?.split(' ') ?? [],
      phone: row.member ? `1380000${row.member}` : '0571-8866-1000',
      place: place && { address: `${place[0]} ${place[1]} 号`, ...houseAt(...place) },
      packet: packet && {
        ...packet,
        taken: packet.taken.map(([member, amount], at) => ({ member, amount, time: later(at + 1) })),
      },
      shares: Math.round(row.looks / 40),
      sharers: [],
      comments: comments.map(([member, text, ...replies], number) => ({
        id: row.id * 100 + number + 1,
        member,
        text,
        time: later(number + 1),
        replies: replies.map(([author, text], at) => ({
          id: (row.id * 100 + number + 1) * 10 + at,
          member: author,
          // Whoever has written the comment answers the last one who has replied.
          to: (author === member && replies[at - 1]?.[0]) || member,
          text,
        })),
      })),
      time,
    }
  }),
)

const cityViews = ['spring', 'summer', 'autumn', 'winter'].flatMap((season) =>
  ['harbour', 'street'].map((scene) => `/pictures/scenes/${scene}.png?season=${season}`),
)

/** What everybody sees of them. */
export const getVisiblePosts = (city: City) => posts(city).filter(({ state }) => state === 'shown')

export const getPost = (city: City, id: Id) => getById(posts(city), id, '信息不存在或已删除')
