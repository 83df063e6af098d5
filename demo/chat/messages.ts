import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Member, usesApp } from '../city/members.ts'
import { newId, perCity } from '../city/records.ts'
import { isStoreRunByUser } from '../city/staff.ts'

/** The sender or the receiver of a message. */
export type Party = { member: number } | { store: number }
export interface Message {
  id: number
  from: Party
  to: Party
  /** 0: text, 1: picture, 2: video, 3: business card, 4: resume. */
  kind: number
  /** HTML for a text, otherwise an address or an id. */
  content: string
  time: number
  read: boolean
}

const firstMessages: [daysAgo: number, from: Party, to: Party, text: string, read?: true][] = [
  [3, { member: 1003 }, { member: 1001 }, '周六的读书会，我带新炒的茶来。', true],
  [2, { member: 1001 }, { member: 1004 }, '湖边那组照片，能洗一套给我吗？'],
  [1, { store: 1 }, { member: 1001 }, '您订的面汤底已经留好了，来了说一声就行。'],
  [0.6, { member: 1013 }, { store: 2 }, '请问周日的读书会还有位置吗？'],
  [0.2, { member: 1003 }, { member: 1001 }, '对了，杯子你那边够吗？'],
]

/** Oldest first. */
export const messages = perCity(({ founded }) =>
  firstMessages.map(
    ([ago, from, to, content, read = false], at): Message => ({
      id: 31001 + at,
      from,
      to,
      kind: 0,
      content,
      time: founded - ago * day,
      read,
    }),
  ),
)

export const createParty = (type: string | undefined, id: string | number): Party =>
  String(type) === '2' ? { store: Number(id) } : { member: Number(id) }
export const isSameParty = (one: Party, other: Party) => JSON.stringify(one) === JSON.stringify(other)
export const getNameAndAvatar = (city: City, party: Party) => {
  if ('store' in party) {
    const { name, logo } = city.store(party.store)
    return { nickname: name, avatar: logo }
  }
  const { nickname, avatar } = city.member(party.member)
  return { nickname, avatar }
}

export const countUnread = (city: City, { mid }: Pick<Member, 'mid'>) =>
  messages(city).filter(({ to, read }) => !read && isSameParty(to, { member: mid })).length

/** Automatic answers of other members, used in turn. */
const answers: [kind: number, content: (city: City, party: Party) => string][] = [
  [0, () => '好的，收到！'],
  [0, () => '我在忙，晚一点回你。'],
  [1, () => '/pictures/scenes/street.png'],
  [3, (_, party) => String('member' in party ? Math.max(party.member - 1000, 1) : 1)],
  [0, () => '哈哈，下次来坐坐。'],
]

/**
 * Whether a real user answers: the member, or the store's merchant, is signed in. Otherwise the city sends an answer.
 */
export const isAnsweredByUser = (city: City, party: Party) =>
  'store' in party ? isStoreRunByUser(city, party.store) : usesApp(city.member(party.member))

export function sendMessage(city: City, from: Party, to: Party, kind: number, content: string, answered = true) {
  const all = messages(city)
  all.push({ id: newId(all), from, to, kind, content, time: city.now(), read: false })
  if (!answered) return
  const before = all.filter((one) => isSameParty(one.from, from) && isSameParty(one.to, to)).length - 1
  city.schedule(6000, () => {
    if (isAnsweredByUser(city, to)) return
    const [kind, answer] = answers[before % answers.length]
    // Only members up to 1008 have a business card to send.
    if (kind === 3 && !('member' in to && to.member <= 1008)) sendMessage(city, to, from, 0, '在的，您说。', false)
    else sendMessage(city, to, from, kind, answer(city, to), false)
  })
}
