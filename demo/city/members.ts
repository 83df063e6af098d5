import { day } from './calendar.ts'
import type { Account } from './money.ts'

/** Somebody who uses the app; one record, whichever module asks. */
export interface Member extends Account {
  mid: number
  openid: string
  /** Set while signed in. */
  token?: string
  nickname: string
  avatar: string
  mobile: string
  /** What the person says about himself. */
  about: string
  points: number
  vouchers: number
  /** The membership card: its holders pay less. */
  card?: { ends: number }
  addresses: Address[]
  /** The messages that the member wants to get. */
  messages: string[]
}

export interface Address {
  id: number
  name: string
  mobile: string
  /** The district's area id. */
  areaid: number
  place: string
}

export const holdsCard = ({ card }: Member, now: number) => card !== undefined && card.ends > now

export function newMember(mid: number, openid: string, nickname = '', avatar = ''): Member {
  return {
    mid,
    openid,
    nickname: nickname || `居民${mid}`,
    avatar: avatar || '/pictures/people/waving-hand.png',
    mobile: '',
    about: '',
    balance: 0,
    points: 0,
    vouchers: 0,
    records: [],
    addresses: [],
    messages: [],
  }
}

const people: [name: string, portrait: string, areaid: number, place: string, about: string][] = [
  [
    '林夏',
    'woman-artist-light',
    331302,
    '荷风路 18 号 3 幢 602 室',
    '平面设计师，半亩书店的半个老板。周末多半在湖边画速写。',
  ],
  ['周伯安', 'old-man-light', 331303, '船钉巷 8 号', '船钉巷口煮了三十一年面。汤要滚，话要少。'],
  ['陈小满', 'woman-tipping-hand-light', 331302, '望湖路 63 号三楼', '小满茶事。茶是父亲炒的，水是竹溪的。'],
  ['许星野', 'man-student-light', 331303, '灯塔路 31 号后院', '拍照的人。老港的每一盏路灯都认识我。'],
  ['顾青', 'man-mechanic-light', 331303, '铁锚弄 3 号', '能修的就别扔。修不好不收钱。'],
  ['阿茉', 'woman-curly-hair-light', 331302, '荷风路 35 号', '早上五点的花市，是这座城最香的地方。'],
  ['沈渔舟', 'man-beard-light', 331303, '旧码头街 16 号', '出海二十年，上岸开了个排档，鱼还是自己去挑。'],
  ['唐果', 'woman-cook-light', 331305, '星海街 90 号 1201 室', '烤箱一响，全楼都知道我在做什么。'],
  ['方竹', 'man-farmer-light', 331304, '茶山路 1 号三亩田农场', '竹溪种田的。菜有虫眼，请放心。'],
  ['江远', 'man-white-hair-light', 331303, '灯塔路 9 号', '灯塔下的小客栈，七间房，一条狗。'],
  ['苏晚晴', 'woman-teacher-light', 331305, '学府路 40 号 5 幢 301 室', '青澜二小教语文，也教大人包粽子。'],
  ['何大力', 'man-construction-worker-light', 331305, '学府路 56 号', '搬家、保洁、修水管，一个电话就到。'],
  ['夏知', 'woman-technologist-light', 331305, '星海街 102 号 2 楼', '写代码，养猫，周三晚上打羽毛球。'],
  ['梁婶', 'old-woman-light', 331303, '船钉巷 22 号', '石榴裁缝店。改裤脚八块，聊天免费。'],
]

/** The members, without money yet: what they have comes from what has happened (history.ts). */
export function foundPeople(now: number): Member[] {
  const members = people.map(([name, portrait, areaid, place, about], at) => {
    const mid = 1001 + at
    const mobile = `1380000${mid}`
    const addresses = [{ id: at + 1, name, mobile, areaid, place }]
    return { ...newMember(mid, `o-${mid}`, name, `/pictures/people/${portrait}.png`), mobile, about, addresses }
  })
  for (const at of [0, 3]) members[at].card = { ends: now + 200 * day }
  members[0].token = 't-linxia'
  return members
}
