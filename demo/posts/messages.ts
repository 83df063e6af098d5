import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { records } from '../city/records.ts'

/** Who writes and who reads: a member, or a store. */
export type Party = { member: number } | { store: number }
export interface Message {
  id: number
  from: Party
  to: Party
  text: string
  time: number
  read: boolean
}

const found: [daysAgo: number, from: Party, to: number, text: string, read?: true][] = [
  [3, { member: 1003 }, 1001, '周六的读书会，我带新炒的茶来。', true],
  [1, { store: 1 }, 1001, '您订的面汤底已经留好了，来了说一声就行。'],
  [0.2, { member: 1003 }, 1001, '对了，杯子你那边够吗？'],
  [2, { member: 1001 }, 1004, '湖边那组照片，能洗一套给我吗？'],
]

/** What people write to each other, the oldest first. */
export const messages = records(({ founded }): Message[] =>
  found
    .map(([ago, from, member, text, read = false], at) => {
      return { id: 27801 + at, from, to: { member }, text, time: founded - ago * day, read }
    })
    .sort((one, other) => one.time - other.time),
)

/** How many messages a member hasn't read. */
export const unreadCount = (city: City, { mid }: Pick<Member, 'mid'>) =>
  messages(city).filter(({ to, read }) => !read && 'member' in to && to.member === mid).length
