import { reactive } from 'vue'
import { usePage } from '@/app/page'

/** Counts down by the clock, so a sleeping phone loses no time. A new start ends the former one; the page's end, too. */
export function useCountdown(ended: () => void = () => {}) {
  const page = usePage()
  let deadline = 0
  let stopTimer = () => {}

  const state = reactive({
    /** Whole seconds left; undefined while nothing is counted. */
    left: undefined as number | undefined,
    get days() {
      return Math.floor((state.left ?? 0) / 86_400)
    },
    get hours() {
      return Math.floor((state.left ?? 0) / 3600) % 24
    },
    get minutes() {
      return Math.floor((state.left ?? 0) / 60) % 60
    },
    get seconds() {
      return (state.left ?? 0) % 60
    },
    /** Counts so many seconds. */
    start: (seconds: number) => startUntil(Date.now() + seconds * 1000),
    /** Counts to a moment, in Unix seconds. */
    startUntil: (moment: number) => startUntil(moment * 1000),
    stop() {
      stopTimer()
      state.left = undefined
    },
  })

  function startUntil(moment: number) {
    stopTimer()
    deadline = moment
    stopTimer = page.every(1000, tick)
    tick()
  }

  function tick() {
    state.left = Math.max(Math.round((deadline - Date.now()) / 1000), 0)
    if (state.left > 0) return
    stopTimer()
    ended()
  }
  return state
}

/** "05" */
export const twoDigits = (value: number) => String(value).padStart(2, '0')
