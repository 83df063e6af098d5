import { isYes, type LooseList, type Value } from '@/app/values'
import type { Location } from '@/platform/place'

interface Helper {
  avatar?: string
  nickname?: string
  price?: Value
  updatetime?: string
}

export interface BargainRecord {
  id: Value
  goods_id: Value
  name?: string
  thumbs?: LooseList<string>
  bar_image?: string
  bar_bgc?: string
  /** In Unix seconds. */
  endtime?: Value
  /** `avatar` and `nickname` belong to the member who started the bargain. */
  avatar?: string
  nickname?: string
  price?: Value
  oldprice?: Value
  /** The lowest price. */
  goods_price?: Value
  /** Progress toward the lowest price, from 0 to 1. */
  proportion?: Value
  /** 1: the viewer started the bargain. */
  is_originator?: Value
  /** 1: the viewer has cut the price already. */
  is_bargain?: Value
  /** 1: running, 2: ordered, 3: failed. */
  status?: Value
  /** 0: no order yet. */
  orderid?: Value
  /** Above 0: the goods can be bought now. */
  buytip?: Value
  /** `stock`: total pieces, `stk`: pieces left. */
  stock?: Value
  stk?: Value
  storename?: string
  address?: string
  location?: Location
  mobile?: string
  /** All bargains for these goods, with the price that each has reached. */
  rank?: LooseList<Helper>
  /** Friends who cut this price, with the amount that each took off. */
  list?: LooseList<Helper>
}

interface BargainButton {
  text: string
  /** Missing for a status text, which can't be tapped. */
  action?: 'play' | 'cut' | 'share' | 'buy' | 'order'
  quiet?: true
}

/** Returns the buttons for the viewer. `helped`: the viewer has just cut the price. */
export function bargainButtons(bargain: Partial<BargainRecord>, helped: boolean): BargainButton[] {
  const own = isYes(bargain.is_originator)
  const over = String(bargain.status) === '3'
  const ordered = Number(bargain.orderid) > 0
  const lowest = Number(bargain.price) === Number(bargain.goods_price)
  const all: [shown: boolean, button: BargainButton][] = [
    [helped && !own && !over, { text: '砍价成功' }],
    [!own && !over, { text: '我也要玩', action: 'play', quiet: true }],
    [!isYes(bargain.is_bargain) && !helped && !over && !lowest, { text: own ? '砍一刀' : '帮他砍价', action: 'cut' }],
    [
      own && isYes(bargain.is_bargain) && !lowest && isYes(bargain.status) && !ordered,
      { text: '找人帮忙', action: 'share', quiet: true },
    ],
    // Platform rule: after a failed bargain, the goods can still be bought if `buytip` is above 0.
    [Number(bargain.buytip) > 0, { text: '立即购买', action: 'buy' }],
    [ordered && own && !over, { text: '查看订单', action: 'order' }],
    [over, { text: '砍价失败', quiet: true }],
  ]
  return all.flatMap(([shown, button]) => (shown ? button : []))
}
