import type { Loose } from '@/app/values'

type Flag = string | number

/** What the server says of a member's card, and of what it gives. Any field may be missing. */
export interface CardHome {
  info: {
    /** Missing without a card. */
    id?: Flag
    cardimg?: string
    avatar?: string
    username?: string
    name?: string
    endtime?: string
    banknum?: string
    cardsn?: string
    qrcode?: string
    total_price?: Flag
    price?: Flag
    levelarmy?: Flag
  }
  switch_set: {
    option_switch?: Flag
    levelstatus?: Flag
    statistics?: Flag
    halfcard?: Flag
    package?: Flag
    noticestatus?: Flag
  }
  option_set: Loose<{ name: string; type: string; sort?: Flag; status?: Flag }>
  list: Loose<{ thumb?: string; name?: string; color?: string; link?: string }>
  cardbgimg: string
  cardTextColor: string
  payback: unknown
  credit: Flag
  nodescribe: string
  unshowtab: string
  /** 1: every kind of offer can be narrowed by day and class. */
  moreset: Flag
}
