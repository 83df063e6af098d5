import { formatDate, toTimestamp } from '../demo/city/calendar.ts'

/**
 * Each test file starts at 10:00 in the city, because stores are open then.
 * `VITE_HOUR=23:50 npx vitest run …` starts at another time.
 */
const { now } = Date
const ahead = toTimestamp(formatDate(now()), import.meta.env.VITE_HOUR || '10:00') - now()
Date.now = () => now() + ahead
