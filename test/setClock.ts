import { formatDate, toTimestamp } from '../demo/city/calendar.ts'

/**
 * The city's clock begins each test file at ten in the morning, whenever it runs: then shops are open, and stay so.
 * `VITE_HOUR=23:50 npx vitest run …` tries another hour.
 */
const { now } = Date
const ahead = toTimestamp(formatDate(now()), import.meta.env.VITE_HOUR || '10:00') - now()
Date.now = () => now() + ahead
