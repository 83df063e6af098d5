import type { Id } from '@/app/values'

/** What the server says of somebody who recommends things and earns from it. Amounts are yuan. */
export interface DealerInfo {
  /** 1: they aren't one yet. */
  type?: Id
  avatar?: string
  nickname?: string
  mobile?: string
  /** 1: holds a part of the platform. */
  shareholder?: Id
  /** 1: leads a group, and is called so. */
  groupflag?: Id
  group_level_name?: string
  show_lv?: Id
  level_name?: string
  rankshow?: Id
  /** The word for whom the dealer has come through. */
  dstext?: string
  nowmoney?: Id
  day_money?: Id
  month_money?: Id
  dismoney?: Id
  team_total?: Id
  order_total?: Id
  /** Counts only as a number. */
  shop_switch?: Id
  shop_total?: Id
  group_team_total?: Id
  group_order_total?: Id
  share_order_total?: Id
  /** 1: the membership has ended. */
  overtimeflag?: Id
  hidegoods?: Id
  invitation_posters_link?: string
  /** 1: may invite stores, may become a driver, is one. */
  salemerchant?: Id
  applytaxi?: Id
  taxiqr?: Id
  taxicom?: { id: Id; name: string }[]
  /** What passengers have paid. */
  taxipay?: Partial<Record<`${'today' | 'month' | 'all'}_${'money' | 'num'}`, Id>>
}
