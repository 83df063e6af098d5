import type { Value } from '@/app/values'

/** A bargain in the member's own list. */
export interface BargainItem {
  id: Value
  /** Id of the goods. */
  activityid: Value
  goodsimg?: string
  goodsname?: string
  /** 1: running, 2: ordered, other values: over. */
  status?: Value
  /** Progress toward the lowest price, in per cent. */
  redrate?: Value
  /** Number of members who reached the lowest price. */
  successnum?: Value
  /** `alprice`: amount taken off, `needprice`: amount still to take off, `price`: current price. */
  alprice?: Value
  needprice?: Value
  price?: Value
  /** In Unix seconds. */
  endtime?: Value
}
