import type { Value } from '@/app/values'

/** A business card. Any field may be missing. */
export interface Card {
  id: Value
  /** Id of the owner. */
  mid?: Value
  name?: string
  position?: string
  company?: string
  branch?: string
  logo?: string
  one_class_title?: string
  two_class_title?: string
  desc?: string
  address?: string
  mobile?: string
  wechat?: string
  /** 1: shown on the card, 0: hidden. */
  show_addr?: Value
  show_mobile?: Value
  show_wechat?: Value
  pv?: Value
  laud?: Value
  total_collect?: Value
  share?: Value
}

/** Publishes a card, or keeps it at the top of lists, for some days. */
export interface CardPackage {
  id: Value
  name: string
  day: Value
  price: Value
  is_free?: Value
}

const folder = 'pages/subPages/businesscard'
export const cardPages = {
  card: `${folder}/carddetail/carddetail`,
  own: `${folder}/carddetail/renewcarddetail`,
  create: `${folder}/formcard/formcard`,
  edit: `${folder}/formcard/editformcard`,
}
