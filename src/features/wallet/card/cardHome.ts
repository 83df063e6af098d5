import type { LooseList, Value } from '@/app/values'

/** Data of the membership card page. Any field may be missing. */
export interface CardHome {
  info: {
    /** Missing if the member has no card. */
    id?: Value
    cardimg?: string
    avatar?: string
    username?: string
    name?: string
    endtime?: string
    banknum?: string
    cardsn?: string
    qrcode?: string
    total_price?: Value
    price?: Value
    levelarmy?: Value
  }
  switch_set: {
    /** Platform rule: only the number 1 shows the offers, not the text "1". */
    option_switch?: Value
    levelstatus?: Value
    statistics?: Value
    halfcard?: Value
    package?: Value
    noticestatus?: Value
  }
  option_set: LooseList<{ name: string; type: string; sort?: Value; status?: Value }>
  list: LooseList<{ thumb?: string; name?: string; color?: string; link?: string }>
  cardbgimg: string
  cardTextColor: string
  payback: unknown
  credit: Value
  nodescribe: string
  unshowtab: string
  /** 1: more kinds of offers can be filtered by day and category. */
  moreset: Value
}
