export const minute = 60_000
export const hour = 60 * minute
export const day = 24 * hour

/** The city's time zone is UTC+8, whatever the time zone of the machine. */
const local = (time: number) => new Date(time + 8 * hour).toISOString()
export const formatDateTime = (time: number) => local(time).slice(0, 16).replace('T', ' ')
export const formatDate = (time: number) => local(time).slice(0, 10)
/** Returns the timestamp of a date and time in the city: "2026-06-12", "09:30". */
export const toTimestamp = (date: string, clock = '00:00') => Date.parse(`${date}T${clock}+08:00`)
/** Returns the midnight before a timestamp, in the city's time zone. */
export const startOfDay = (time: number) => toTimestamp(formatDate(time))

export type Season = 'spring' | 'summer' | 'autumn' | 'winter'
export function getSeason(time: number): Season {
  const month = Number(local(time).slice(5, 7))
  return (['spring', 'summer', 'autumn', 'winter'] as const)[Math.floor(((month + 9) % 12) / 3)]
}

/** Keys are month/day. "lunar" marks a date of the Chinese calendar. */
const festivals: Record<string, string> = {
  'lunar 1/1': '春节',
  'lunar 1/15': '元宵节',
  'lunar 5/5': '端午节',
  'lunar 7/7': '七夕',
  'lunar 8/15': '中秋节',
  'lunar 9/9': '重阳节',
  '1/1': '元旦',
  '4/5': '清明节',
  '5/1': '劳动节',
  '6/1': '儿童节',
  '10/1': '国庆节',
}

/** Returns today's festival, or the next one within 30 days. */
export function findUpcomingFestival(time: number) {
  const lunar = new Intl.DateTimeFormat('en-u-ca-chinese', {
    month: 'numeric',
    day: 'numeric',
    timeZone: 'Asia/Shanghai',
  })
  for (let away = 0; away < 30; away++) {
    const date = time + away * day
    const [, month, dayOfMonth] = formatDate(date).split('-').map(Number)
    const name = festivals[`${month}/${dayOfMonth}`] ?? festivals[`lunar ${lunarDate(lunar, date)}`]
    if (name) return { name, date, away }
  }
  return undefined
}

function lunarDate(lunar: Intl.DateTimeFormat, time: number) {
  const parts = lunar.formatToParts(time)
  const part = (type: string) => parts.find((one) => one.type === type)?.value
  return `${part('month')}/${part('day')}`
}
