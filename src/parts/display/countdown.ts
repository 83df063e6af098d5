import { reactive, watchEffect } from 'vue'
import { usePage } from '@/app/usePage'
import { serverNow } from '@/platform/now'

/**
 * A countdown that follows the clock, so it is still right after the phone has slept. It stops when it is started
 * again, and when the page closes. `ended` isn't called if the time had already passed at the start.
 */
export function useCountdown(ended: () => void = () => {}) {
  const page = usePage()
  let stopTimer = () => {}

  const state = reactive({
    /** Whole seconds left. Undefined before the start and after `stop`. */
    left: undefined as number | undefined,
    start: (seconds: number) => begin(serverNow() + seconds * 1000),
    /** `moment` is in Unix seconds. */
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
 * A countdown to `moment`, which is in Unix seconds. If `moment` is missing or has already passed, `left` is undefined.
 * `reload` runs 2 s after the end, because the server's clock may be a little behind.
 */
export function useDeadline(moment: () => unknown, reload: () => unknown = () => {}) {
  const page = usePage()
  const countdown = useCountdown(() => page.after(2000, reload))
  watchEffect(() => {
    const time = Number(moment())
    if (time * 1000 > serverNow()) countdown.startUntil(time)
    else countdown.stop()
  })
  return countdown
}

/**
 * Formats seconds with a pattern such as "dd天hh:mm:ss". Two letters stand for two digits, one letter for a number
 * without a leading zero. "h" are the hours within the day, "H" are all hours.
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
