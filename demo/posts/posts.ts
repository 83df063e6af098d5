import { hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Place } from '../city/places.ts'
import { getById, type Id, perCity } from '../city/records.ts'
import { houseAt } from '../city/streets.ts'
import { firstPosts } from './firstPosts.ts'

export interface Reply {
  id: number
  member: number
  /** The member who gets the reply. */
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

/** A red packet for the readers of a post. */
export interface PostPacket {
  /** `total`: amount in yuan, `num`: number of shares. */
  total: number
  num: number
  /** If undefined, the shares are random. */
  equal?: boolean
  /** Only readers who have shared the post can claim a share. */
  toSharers?: boolean
  taken: { member: number; amount: number; time: number }[]
}

/** An ad in the classifieds. */
export interface Post {
  id: number
  /** Id of the author. 0: the platform. */
  member: number
  /** Id of a category in `postCategories`. */
  cate: number
  /** The contact's name, and the title for sharing. By default: the author's name, and the first words of the post. */
  contact?: string
  shareTitle?: string
  content: string
  pictures: string[]
  video?: string
  labels: string[]
  phone: string
  /** Only set if the post has an item for sale. `oldPrice` is the author's own text. */
  price?: number
  oldPrice?: string
  /** Id of the order that has bought the item. */
  sold?: number
  /**
   * The price of the video and of all pictures after the fourth, or "members" if they need a membership card. `opened`
   * lists the members who have paid.
   */
  locked?: number | 'members'
  opened: number[]
  place?: Place & { address: string }
  /** `plugin` 6: a store, 7: the lottery, other: goods of that kind. */
  link?: { plugin: number; id: number }
  /** Answers to the custom form of the category. `kind` is the kind of field. */
  answers: { kind: string; title: string; value: string | string[] }[]
  packet?: PostPacket
  /** The stores that a post of the platform is about. */
  stores?: number[]
  /** A note below the post. */
  remark: string
  /** "deleted" is only for posts whose item is sold: the buyer can still read them. */
  state: 'shown' | 'waiting' | 'refused' | 'unpaid' | 'deleted'
  reason?: string
  top: boolean
  pinnedUntil?: number
  /** The author has paid for a promotion in the whole city. */
  promoted?: true
  looks: number
  shares: number
  sharers: number[]
  /** Ids of the members who like the post. */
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

/** Newest first. */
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
          // Replies go to the author of the comment. The author's own replies go to the member who replied last.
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

export const getVisiblePosts = (city: City) => posts(city).filter(({ state }) => state === 'shown')

export const getPost = (city: City, id: Id) => getById(posts(city), id, '信息不存在或已删除')
