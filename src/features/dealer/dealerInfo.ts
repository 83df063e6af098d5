import type { Value } from '@/app/values'

/** Amounts are in yuan. */
export interface DealerInfo {
  /** 1: the member isn't a dealer yet. */
  type?: Value
  avatar?: string
  nickname?: string
  mobile?: string
  /** 1: the dealer is a shareholder of the platform. */
  shareholder?: Value
  /** 1: the dealer leads a group and has the title `group_level_name`. */
  groupflag?: Value
  group_level_name?: string
  /**
   * Platform rule: without this field, the page about levels is still offered, but the dealer's own level is hidden.
   */
  show_lv?: Value
  level_name?: string
  rankshow?: Value
  /** The operator's word for the upline. */
  dstext?: string
  nowmoney?: Value
  day_money?: Value
  month_money?: Value
  dismoney?: Value
  team_total?: Value
  order_total?: Value
  /** Platform rule: only the number 1 shows the referred stores, the text "1" doesn't. */
  shop_switch?: Value
  shop_total?: Value
  group_team_total?: Value
  group_order_total?: Value
  share_order_total?: Value
  /** 1: the membership has expired. */
  overtimeflag?: Value
  hidegoods?: Value
  invitation_posters_link?: string
  /** 1 means: may invite stores (`salemerchant`), may become a driver (`applytaxi`), is a driver (`taxiqr`). */
  salemerchant?: Value
  applytaxi?: Value
  taxiqr?: Value
  taxicom?: { id: Value; name: string }[]
  /** Fares that passengers have paid to the dealer. */
  taxipay?: Partial<Record<`${'today' | 'month' | 'all'}_${'money' | 'num'}`, Value>>
}
