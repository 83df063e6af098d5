import { reactive } from 'vue'
import { usePage } from '@/app/usePage'
import { timeNow } from '@/platform/now'

/**
 * Counts down by the clock, so a sleeping phone loses no time, and never ends early. A new start ends the former one; so
 * does the page's end. `ended` hears of no end that lay behind at the start.
 */
export function useCountdown(ended: () => void = () => {}) {
  const page = usePage()
  let stopTimer = () => {}

  const state = reactive({
    /** Whole seconds left; undefined while nothing is counted. */
    left: undefined as number | undefined,
    /** Counts so many seconds. */
    start: (seconds: number) => begin(timeNow() + seconds * 1000),
    /** Counts to a moment, in Unix seconds. */
    startUntil: (moment: number) => begin(moment * 1000),
    stop() {
      stopTimer()
      state.left = undefined
    },
  })

  function begin(deadline: number) {
    stopTimer()
    const rest = Math.max(deadline - timeNow(), 0) || 0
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
 * Writes seconds by a pattern: "dd天hh:mm:ss". One letter has no leading zero, "h" are the hours within the day, "H" all
 * there are.
 */
export function timeLeft(seconds: number, pattern: string) {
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
