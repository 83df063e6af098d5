type Value = number | string

/** A bargain in the list of whoever began it. */
export interface BargainItem {
  id: Value
  /** The goods. */
  activityid: Value
  goodsimg?: string
  goodsname?: string
  /** "1" running, "2" ordered, else over. */
  status?: Value
  /** How far the price has come down, in per cent. */
  redrate?: Value
  /** How many have reached the lowest price. */
  successnum?: Value
  /** What has been taken off, what is left to take off, and the price now. */
  alprice?: Value
  needprice?: Value
  price?: Value
  /** In Unix seconds. */
  endtime?: Value
}
