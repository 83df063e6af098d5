/*
 * Builds the initial viewing requests from a compact table. The city must already know its
 * members, because each visitor's name and mobile number are looked up there instead of being
 * repeated in the row.
 */
import { day, hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Viewing } from './viewings.ts'

/** `ahead` is the number of days between the start of the stand-in city and the viewing. */
type Row = [member: number, house: number, ahead: number, note: string, state?: Viewing['state'], reason?: string]

const rows: Row[] = [
  [1004, 20201, 1, '有没有学区名额'],
  [1010, 20207, 2, ''],
  [1011, 20102, 4, '想看四房的样板间'],
  [1013, 20305, 1, '两个人住，有一只猫'],
  [1014, 20206, 3, '', 'agreed'],
  [1009, 20203, -3, '可以先视频看房吗'],
  [1010, 20214, 5, '想看看那棵樟树'],
  [1011, 20209, 2, '两个车位都带吗'],
  [1013, 20303, 1, '考研，想找安静的', 'refused', '已经租出去了'],
  [1014, 20205, 6, ''],
  [1004, 20110, 7, '首付最低多少'],
  [1009, 20202, 2, ''],
  [1010, 20201, 3, '能带设计师一起来吗'],
  [1001, 20201, 2, '想看看下午的光线', 'agreed'],
  [1001, 20302, 3, ''],
  [1001, 20101, -6, '带父母一起来'],
  [1001, 20217, 1, '下班后能看吗', 'refused', '业主周末才在，请改约周六'],
]

/**
 * The first row gets id 20501 and a time one day and one hour after `city.founded`. A negative
 * `ahead` such as -3 puts the viewing before that moment.
 */
export const createFirstViewings = (city: City) =>
  rows.map(([member, house, ahead, note, state = 'waiting', reason = ''], at): Viewing => {
    const { nickname: name, mobile } = city.member(member)
    return { id: 20501 + at, member, house, name, mobile, note, time: city.founded + ahead * day + hour, state, reason }
  })
