import { reactive, watch } from 'vue'
import { useCountdown } from '@/parts/display/countdown'
import { serverNow } from '@/platform/now'
import type { GoodsRecord } from '../goodsRecord'

/** Phase and countdown of a sale. `onPhaseChange` runs when the sale starts or ends while the page is open. */
export function useSaleTime(goods: () => GoodsRecord, onPhaseChange?: () => void) {
  const countdown = useCountdown(() => {
    updatePhase()
    onPhaseChange?.()
  })
  const sale = reactive({
    phase: 'over' as 'before' | 'on' | 'over',
    /** Seconds until the sale starts or ends; undefined if the sale was over before the page opened. */
    get left() {
      return countdown.left
    },
  })

  function updatePhase() {
    const now = serverNow() / 1000
    const [start, end] = [Number(goods().starttime) || 0, Number(goods().endtime) || 0]
    sale.phase = end <= now ? 'over' : start > now ? 'before' : 'on'
    if (sale.phase !== 'over') countdown.startUntil(sale.phase === 'before' ? start : end)
  }

  watch(
    goods,
    () => {
      countdown.stop()
      updatePhase()
    },
    { immediate: true },
  )
  return sale
}
