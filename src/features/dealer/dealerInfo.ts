import type { Id } from '@/app/values'

/** Amounts are in yuan. */
export interface DealerInfo {
  /** 1: the member isn't a dealer yet. */
  type?: Id
  avatar?: string
  nickname?: string
  mobile?: string
  /** 1: the dealer is a shareholder of the platform. */
  shareholder?: Id
  /** 1: the dealer leads a group and has the title `group_level_name`. */
  groupflag?: Id
  group_level_name?: string
  /**
   * Platform rule: without this field, the page about levels is still offered, but the dealer's own level is hidden.
   */
  show_lv?: Id
  level_name?: string
  rankshow?: Id
  /** The operator's word for the upline. */
  dstext?: string
  nowmoney?: Id
  day_money?: Id
  month_money?: Id
  dismoney?: Id
  team_total?: Id
  order_total?: Id
  /** Platform rule: only the number 1 shows the referred stores, the text "1" doesn't. */
  shop_switch?: Id
  shop_total?: Id
  group_team_total?: Id
  group_order_total?: Id
  share_order_total?: Id
  /** 1: the membership has expired. */
  overtimeflag?: Id
  hidegoods?: Id
  invitation_posters_link?: string
  /** 1 means: may invite stores (`salemerchant`), may become a driver (`applytaxi`), is a driver (`taxiqr`). */
  salemerchant?: Id
  applytaxi?: Id
  taxiqr?: Id
  taxicom?: { id: Id; name: string }[]
  /** Fares that passengers have paid to the dealer. */
  taxipay?: Partial<Record<`${'today' | 'month' | 'all'}_${'money' | 'num'}`, Id>>
}
