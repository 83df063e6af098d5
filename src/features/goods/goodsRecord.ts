import type { LooseList } from '@/app/values'
import type { Review } from '@/features/stores/StoreReview.vue'
import type { Location } from '@/platform/place'

type Value = number | string | null

/**
 * What the goods page, the group page and the picker read of goods. Numbers may come as text, any field may be missing, and
 * a record in it may be an empty list.
 */
export interface GoodsRecord {
  id?: Value
  type?: Value
  goods_name?: string
  /** The name of goods for points. */
  title?: string
  /** "1" not yet on sale, "2" on sale, "4" off the shelf, "7" off the shelf, too, but not said so. */
  status?: Value
  /** 1 not begun, 2 on, 3 over, 4 sold out for today. */
  sales_status?: Value
  starttime?: Value
  endtime?: Value

  stk?: Value
  buy_num?: Value
  todayselenum?: Value
  /** Above 0: only so many a day. */
  alldaylimit?: Value
  /** How many one may buy; 0 is any number. */
  buy_limit?: Value
  /** How many the buyer may still buy. */
  user_limit_num?: Value

  /** Of a group buy the group's, of a bargain the lowest, of goods for points what they cost beside the points. */
  price?: Value
  oldprice?: Value
  old_price?: Value
  use_credit1?: Value
  /** A group buy without a group: its price, and 0 where that is offered. */
  aloneprice?: Value
  aloneprice_switch?: Value
  peoplenum?: Value
  /** "1": members pay less. */
  vipstatus?: Value
  vipprice?: Value
  discount_price?: Value
  levelname?: string
  /** 1: the discount is for families of soldiers. */
  levelarmy?: Value
  /** Above 0: the viewer is a member. */
  is_vip?: Value
  is_open_vip?: Value
  halfcard_text?: string
  /** Of a coupon: "1" it costs something. */
  is_charge?: Value
  /** What is still to be paid at the store. */
  retainage?: Value

  /** Above 0: there is something to choose. */
  optionstatus?: Value
  spec?: { list?: LooseList<OptionGroup>; info?: LooseList<Variant> }
  /** Prices that rise with what is sold: on unless "0", the tiers, and what is left of the present one. */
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
  /** What has to be known before buying; "1" in the other: it has to be agreed to. */
  describe?: string
  is_describe_tip?: Value
  description?: string
  tag_list?: LooseList<string>
  tagslist?: LooseList<{ title?: string; content?: string }>
  info_set?: { use_info?: string; price_info?: string; hide_use?: Value; hide_price?: Value }
  barset?: { playtitle?: string; playdesc?: string; playdetail?: string }

  /** The viewer's running bargain. */
  is_participate?: Value
  /** The viewer is reminded of the sale. */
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
  /** What exchange vouchers the viewer has, and where there are more. */
  diy_userInfo?: { credit?: Value; dhtip1?: string; dhtip2?: string; dhurl?: string }

  /** The type of its poster. */
  postertype?: Value
  imgtext?: Value
  /** 1: a group buy with a bar of its own. */
  pddfoot?: Value
  /** Above 0: a free coupon asks its form first. */
  diyformid?: Value
}

/** Something to choose, such as a colour. */
export interface OptionGroup {
  title?: string
  item?: LooseList<{ id: number | string; title?: string; thumb?: string; disabled?: unknown }>
}

/** What choices make together: `specs` are their ids, in order and joined by "_". */
export interface Variant {
  id: number | string
  specs?: string
  price?: Value
  aloneprice?: Value
  discount_price?: Value
  stock?: Value
  thumb?: string
}

export interface PriceTier {
  price?: Value
  min?: Value
  max?: Value
  /** Per cent sold. */
  proportion?: Value
  buy_num?: Value
  surplus?: Value
}

/** People who buy together and wait for others; `failtime` is in Unix seconds. */
export interface BuyingGroup {
  id: number | string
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

/** What whoever recommends the goods earns. */
interface Commission {
  is_show?: Value
  max_commission?: Value
  group_commission?: Value
  shaer_commission?: Value
  /** 1: the viewer is invited to earn it. */
  tipflag?: Value
  korea?: Value
}

/** Whether the viewer holds the membership card. */
export const isCardHolder = ({ is_vip }: GoodsRecord) => Number(is_vip) > 0

/** What members save: "会员立减5元"; empty where they don't. */
export function memberSaving(
  { vipstatus, levelarmy, levelname, discount_price }: GoodsRecord,
  discount = discount_price,
) {
  if (String(vipstatus) !== '1' || !Number(discount)) return ''
  return `${String(levelarmy) === '1' ? '拥军价格' : (levelname ?? '')}立减${discount}元`
}

/** The buyer has had as many as one may buy. */
export const isLimitReached = ({ buy_limit, user_limit_num }: GoodsRecord) =>
  Number(buy_limit) > 0 && !(Number(user_limit_num) > 0)
