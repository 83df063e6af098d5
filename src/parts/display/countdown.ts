import { reactive } from 'vue'
import { usePage } from '@/app/usePage'
import { serverNow } from '@/platform/now'

/**
 * Counts down by the clock, so a sleeping phone loses no time, and never ends early. It stops when it is started anew
 * and when the page closes. `ended` isn't called for a time that had passed already at the start.
 */
export function useCountdown(ended: () => void = () => {}) {
  const page = usePage()
  let stopTimer = () => {}

  const state = reactive({
    /** Whole seconds left; undefined while nothing is counted. */
    left: undefined as number | undefined,
    /** Counts so many seconds. */
    start: (seconds: number) => begin(serverNow() + seconds * 1000),
    /** Counts to a moment, in Unix seconds. */
    startUntil: (moment: number) => begin(moment * 1000),
    stop() {
      stopTimer()
      state.left = undefined
    },
  })

  function begin(deadline: number) {
    stopTimer()
    const rest = Math.max(deadline - serverNow(), 0) || 0
    state.left = Math.ceil(rest / 1000)
    if (!rest) return
    stopTimer = page.after(rest % 1000 || 1000, () => {
      begin(deadline)
      if (!state.left) ended()
    })
  }
  return state
}

/**
 * Writes seconds by a pattern such as "dd天hh:mm:ss". Two letters stand for two digits, one letter for a number without
 * a leading zero. "h" are the hours within the day, "H" all hours.
 */
export function formatDuration(seconds: number, pattern: string) {
  const parts: Record<string, number> = {
    d: seconds / 86_400,
    H: seconds / 3600,
    h: (seconds / 3600) % 24,
    m: (seconds / 60) % 60,
    s: seconds % 60,
  }
  return pattern.replace(/([dHhms])\1?/g, (places, letter) =>
    String(Math.floor(parts[letter])).padStart(places.length, '0'),
  )
}
