import { computed, reactive } from 'vue'
import { useDeadline } from '@/parts/display/countdown'
import type { GoodsRecord } from '../goodsRecord'

/** Phase and countdown of a sale. `reload` runs when the sale starts or ends while the page is open. */
export function useSaleTime(goods: () => GoodsRecord, reload: () => unknown) {
  const start = useDeadline(() => goods().starttime, reload)
  const end = useDeadline(() => goods().endtime, reload)
  return reactive({
    phase: computed(() => (!end.left ? 'over' : start.left ? 'before' : 'on')),
    /** Seconds until the sale starts or ends; undefined if the sale was over before the page opened. */
    left: computed(() => end.left && (start.left || end.left)),
  })
}
