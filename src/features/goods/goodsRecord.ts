import type { LooseList, Value } from '@/app/values'
import type { Review } from '@/features/stores/StoreReview.vue'
import type { Location } from '@/platform/place'

/**
 * Goods as the goods page, the group page and the option sheet read them. Numbers may come as text, any field may be
 * missing, and an empty record may come as an empty list.
 */
export interface GoodsRecord {
  id?: Value
  type?: Value
  goods_name?: string
  /** Name of goods for points. Other goods use `goods_name`. */
  title?: string
  /** 1: not on sale yet, 2: on sale, 4: withdrawn, 7: also withdrawn, but the button still offers to buy. */
  status?: Value
  /** 1: not started, 2: running, 3: over, 4: sold out for today. */
  sales_status?: Value
  starttime?: Value
  endtime?: Value

  stk?: Value
  buy_num?: Value
  todayselenum?: Value
  /** Pieces for sale per day; 0: no limit. */
  alldaylimit?: Value
  /** Pieces that each customer may buy; 0: no limit. */
  buy_limit?: Value
  /** Pieces that the viewer may still buy. */
  user_limit_num?: Value

  /** Group buys: price in a group. Bargains: lowest price. Goods for points: yuan in addition to the points. */
  price?: Value
  oldprice?: Value
  old_price?: Value
  use_credit1?: Value
  /** Group buys only: price without a group, offered if `aloneprice_switch` is 0. */
  aloneprice?: Value
  aloneprice_switch?: Value
  peoplenum?: Value
  /** 1: members pay less. */
  vipstatus?: Value
  vipprice?: Value
  discount_price?: Value
  levelname?: string
  /** 1: the discount is for families of soldiers. */
  levelarmy?: Value
  /** Above 0: the viewer holds the membership card. */
  is_vip?: Value
  is_open_vip?: Value
  halfcard_text?: string
  /** Coupons only. 1: costs money. */
  is_charge?: Value
  /** Remaining amount to pay at the store. */
  retainage?: Value

  /** Above 0: the goods have variants. */
  optionstatus?: Value
  spec?: { list?: LooseList<OptionGroup>; info?: LooseList<Variant> }
  /**
   * Price tiers that rise with the number sold, active unless `lp_status` is 0. `lp_now_stk`: pieces left in the
   * current tier.
   */
  lp_status?: Value
  lp_set?: LooseList<PriceTier>
  lp_now_stk?: Value

  thumbs?: LooseList<string>
  logo?: string
  videourl?: string
  imgstyle?: { width?: Value; height?: Value }
  advs?: LooseList<string>
  bgmusic?: string
  pv?: Value

  detail?: string
  /** `describe`: purchase notice in HTML. `is_describe_tip` 1: the buyer must accept it. */
  describe?: string
  is_describe_tip?: Value
  description?: string
  tag_list?: LooseList<string>
  tagslist?: LooseList<{ title?: string; content?: string }>
  info_set?: { use_info?: string; price_info?: string; hide_use?: Value; hide_price?: Value }
  barset?: { playtitle?: string; playdesc?: string; playdetail?: string }

  /** Id of the viewer's running bargain. */
  is_participate?: Value
  /** Above 0: the viewer has set a sale reminder. */
  is_follow?: Value
  is_pool?: Value
  group_list?: LooseList<BuyingGroup>

  user_list?: LooseList<string>
  avatar_list?: LooseList<string>
  comment?: LooseList<GoodsReview>
  community?: { imgUrl?: string; name?: string; introduce?: string; community_id?: string; phone?: string }
  sid?: Value
  shop?: Shop
  hidestoreinfo?: Value
  dis_assistant?: Commission
  /** The viewer's exchange vouchers (兑换券), and the address of the page where they are exchanged. */
  diy_userInfo?: { credit?: Value; dhtip1?: string; dhtip2?: string; dhurl?: string }

  postertype?: Value
  imgtext?: Value
  /**
   * 1: changes the button texts of group buys, and hides the bottom bar for all other goods except those for points.
   */
  pddfoot?: Value
  /** Above 0: the customer fills in a form before claiming a free coupon. */
  diyformid?: Value
}

/** Options of one kind, such as colours. */
export interface OptionGroup {
  title?: string
  item?: LooseList<{ id: Value; title?: string; thumb?: string; disabled?: unknown }>
}

/** A combination of options. `specs` holds their ids in order, joined by "_". */
export interface Variant {
  id: Value
  specs?: string
  price?: Value
  aloneprice?: Value
  discount_price?: Value
  stock?: Value
  thumb?: string
}

interface PriceTier {
  price?: Value
  min?: Value
  max?: Value
  /** Pieces sold, in per cent. */
  proportion?: Value
  buy_num?: Value
  surplus?: Value
}

/** A group that still needs members. `failtime`: deadline in Unix seconds. */
export interface BuyingGroup {
  id: Value
  avatar?: string
  nickname?: string
  lacknum?: Value
  failtime?: Value
}

export interface GoodsReview extends Review {
  createtime?: Value
}

interface Shop {
  sid?: Value
  storename?: string
  storehours?: string
  mobile?: string
  address?: string
  location?: Location
}

/** What a dealer earns for recommending the goods. */
interface Commission {
  is_show?: Value
  max_commission?: Value
  group_commission?: Value
  shaer_commission?: Value
  /** 1: invite the viewer to become a dealer. */
  tipflag?: Value
  korea?: Value
}

export const isCardHolder = ({ is_vip }: GoodsRecord) => Number(is_vip) > 0

/** Returns the member discount, such as 会员立减5元, or an empty text. */
export function memberSaving(
  { vipstatus, levelarmy, levelname, discount_price }: GoodsRecord,
  discount = discount_price,
) {
  if (String(vipstatus) !== '1' || !Number(discount)) return ''
  return `${String(levelarmy) === '1' ? '拥军价格' : (levelname ?? '')}立减${discount}元`
}

export const isLimitReached = ({ buy_limit, user_limit_num }: GoodsRecord) =>
  Number(buy_limit) > 0 && !(Number(user_limit_num) > 0)
