/*
 * Keeps the daily check-ins of a city, pays points for them and answers the check-in pages. Both
 * `signIn` and the simulation in `scheduleCheckIns` end in `checkIn`, which appends to the shared
 * list and credits the member. Streaks, day totals and the calendar are not stored: they are
 * worked out from that list on request, by comparing formatted dates.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { day, formatDate, formatDateTime, hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { credit } from '../city/money.ts'
import { paginate, perCity } from '../city/records.ts'

interface CheckIn {
  mid: number
  time: number
  reward: number
}

/** Newest last. */
const checkInsByMember = perCity((): CheckIn[] => [])

/** Extra points, by the number of days in a row. */
const bonuses: Record<number, number> = { 7: 30, 15: 60, 30: 150 }

const daysOf = (city: City, mid: number) =>
  new Set(checkInsByMember(city).flatMap((one) => (one.mid === mid ? formatDate(one.time) : [])))
/**
 * Counts back from today, or from yesterday while today has no check-in, so a streak isn't lost
 * before the day is over. Check-ins on just the two days before today give 2.
 */
function inARow(city: City, mid: number) {
  const days = daysOf(city, mid)
  const today = days.has(formatDate(city.now())) ? 0 : 1
  let count = 0
  while (days.has(formatDate(city.now() - (today + count) * day))) count++
  return count
}
const onDay = (city: City, ago: number) =>
  checkInsByMember(city).filter(({ time }) => formatDate(time) === formatDate(city.now() - ago * day))

/** Returns the points for this check-in. */
function checkIn(city: City, member: Member) {
  // The streak is read before today's check-in is stored, hence the + 1: six days up to yesterday
  // make today the seventh, worth 5 + 30 = 35. Callers must make sure that the member hasn't
  // checked in today, or today counts twice.
  const reward = 5 + (bonuses[inARow(city, member.mid) + 1] ?? 0)
  checkInsByMember(city).push({ mid: member.mid, time: city.now(), reward })
  credit(member, reward, '今日签到', city.now(), 'points')
  return reward
}

/**
 * A fixed pattern instead of chance. Member 1001 gets 0 > 1 on day 0 and stays away, then 3 > 1 on
 * day 1 and checks in.
 */
const getsUp = (mid: number, days: number) => (mid * 7 + days * 3) % 11 > mid % 5

/**
 * Simulates check-ins every morning at six. Once the city has started, signed-in members are left out, because they
 * check in themselves.
 */
export function scheduleCheckIns(city: City, days = 0) {
  // The next 22:00 UTC is six in the morning at UTC+8. At 20:00 UTC the result is 24 - 22 = 2
  // hours. At exactly 22:00 it is a full day, so the same morning doesn't run twice.
  city.schedule(day - ((city.now() + 2 * hour) % day), () => {
    const isPast = formatDate(city.now()) < formatDate(city.founded)
    for (const member of city.members) {
      if ((isPast || !member.token) && getsUp(member.mid, days)) checkIn(city, member)
    }
    scheduleCheckIns(city, days + 1)
  })
}

function calendar(city: City, mid: number) {
  const today = formatDate(city.now())
  const [year, month] = today.split('-').map(Number)
  const days = daysOf(city, mid)
  const row = inARow(city, mid)
  const empty = Array.from({ length: new Date(Date.UTC(year, month - 1, 1)).getUTCDay() }, () => ({
    date: '',
    is_sign: 2,
  }))
  // `month` counts from 1 but `Date.UTC` from 0, so this is day 0 of the next month: the last day
  // of this one.
  const cells = Array.from({ length: new Date(Date.UTC(year, month, 0)).getUTCDate() }, (_, at) => {
    const date = `${today.slice(0, 8)}${String(at + 1).padStart(2, '0')}`
    const ahead = Math.round((Date.parse(date) - Date.parse(today)) / day)
    // The bonus is due if the member checks in every day up to this date. A streak of 5 that
    // includes today reaches 7 two days ahead.
    const bonus = bonuses[row + ahead + (days.has(today) ? 0 : 1)]
    if (ahead > 0 && bonus)
      return { date: at + 1, is_sign: 2, times: `连续签到${row + ahead}天`, reward: `奖励${bonus}积分` }
    return { date: at + 1, is_sign: days.has(date) ? 1 : ahead < 0 ? 0 : 2 }
  })
  return [...empty, ...cells]
}

export default {
  tvsign: {
    getSignInfo(context) {
      const { city } = context
      const { mid, avatar, nickname, points } = requireMember(context)
      return {
        is_auto: '0',
        is_sign: daysOf(city, mid).has(formatDate(city.now())) ? 1 : 0,
        member: { avatar, nickname, totaltimes: daysOf(city, mid).size, times: inARow(city, mid), integral: points },
        today: onDay(city, 0).length,
        yesterday: onDay(city, 1).length,
        adv_list: [{ thumb: '/pictures/scenes/tea.png', link: 'pages/subPages2/drawGame/drawGame?id=3' }],
        sign_info: calendar(city, mid),
        detail: '<p>每天签到得 5 积分，连续 7、15、30 天另有奖励。</p>',
      }
    },

    signIn(context) {
      const { city } = context
      const member = requireMember(context)
      // This has to come before `checkIn`, which doesn't refuse a second check-in on the same day
      // itself.
      if (daysOf(city, member.mid).has(formatDate(city.now()))) throw new Refusal('今天已经签到过了')
      return { integral: checkIn(city, member), orders: onDay(city, 0).length }
    },

    rankingList(context) {
      const { city, fields } = context
      const own = requireMember(context)
      const field = { 1: 'times', 2: 'totaltimes', 3: 'integral' }[fields.type] ?? 'times'
      const all = city.members
        .map(({ mid, avatar, nickname, points }) => ({
          mid,
          avatar,
          nickname,
          times: inARow(city, mid),
          totaltimes: daysOf(city, mid).size,
          integral: points,
        }))
        .sort((one, other) => Number(other[field as 'times']) - Number(one[field as 'times']))
      const place = all.findIndex(({ mid }) => mid === own.mid)
      return { list: all.slice(0, 10), user: { ...all[place], orders: place < 10 ? place + 1 : '-1' } }
    },

    recordList(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      const own = checkInsByMember(city)
        .filter((one) => one.mid === mid)
        .reverse()
      return {
        info: { total: own.length, integral: own.reduce((sum, { reward }) => sum + reward, 0) },
        list: paginate(own, fields.page).rows.map(({ reward, time }) => ({
          reward,
          sign_class: reward > 5 ? '连续签到' : '日常签到',
          createtime: formatDateTime(time),
        })),
      }
    },
  },
} satisfies Actions
