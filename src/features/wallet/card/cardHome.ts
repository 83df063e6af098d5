import type { Id, LooseList } from '@/app/values'

/** Data of the membership card page. Any field may be missing. */
export interface CardHome {
  info: {
    /** Missing if the member has no card. */
    id?: Id
    cardimg?: string
    avatar?: string
    username?: string
    name?: string
    endtime?: string
    banknum?: string
    cardsn?: string
    qrcode?: string
    total_price?: Id
    price?: Id
    levelarmy?: Id
  }
  switch_set: {
    /** Platform rule: only the number 1 shows the offers, not the text "1". */
    option_switch?: Id
    levelstatus?: Id
    statistics?: Id
    halfcard?: Id
    package?: Id
    noticestatus?: Id
  }
  option_set: LooseList<{ name: string; type: string; sort?: Id; status?: Id }>
  list: LooseList<{ thumb?: string; name?: string; color?: string; link?: string }>
  cardbgimg: string
  cardTextColor: string
  payback: unknown
  credit: Id
  nodescribe: string
  unshowtab: string
  /** 1: more kinds of offers can be filtered by day and category. */
  moreset: Id
}
