import { isYes, type LooseList } from '@/app/values'
import type { Location } from '@/platform/place'

type Value = number | string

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
  /** Whoever began it. */
  avatar?: string
  nickname?: string
  price?: Value
  oldprice?: Value
  /** The lowest price. */
  goods_price?: Value
  /** From 0 to 1. */
  proportion?: Value
  /** 1: the viewer began it. */
  is_originator?: Value
  /** 1: the viewer has cut the price already. */
  is_bargain?: Value
  /** "1" running, "2" ordered, "3" over without success. */
  status?: Value
  /** "0": nothing ordered. */
  orderid?: Value
  /** Above 0: it can be bought now. */
  buytip?: Value
  /** Pieces in all, and those that are left. */
  stock?: Value
  stk?: Value
  storename?: string
  address?: string
  location?: Location
  mobile?: string
  /** All who bargain for these goods, with the price that they have reached. */
  rank?: LooseList<Helper>
  /** Who has helped here, with what that took off. */
  list?: LooseList<Helper>
}

interface BargainButton {
  text: string
  /** Nothing: it only says how things stand. */
  action?: 'play' | 'cut' | 'share' | 'buy' | 'order'
  quiet?: true
}

/** What the viewer can do with a bargain; `helped` just now, it says so. */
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
    // Platform rule: a bargain that has failed can still be bought where `buytip` says so.
    [Number(bargain.buytip) > 0, { text: '立即购买', action: 'buy' }],
    [ordered && own && !over, { text: '查看订单', action: 'order' }],
    [over, { text: '砍价失败', quiet: true }],
  ]
  return all.flatMap(([shown, button]) => (shown ? button : []))
}
