import type { Id } from '@/app/values'

/** A business card. Any field may be missing. */
export interface Card {
  id: Id
  /** Id of the owner. */
  mid?: Id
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
  show_addr?: Id
  show_mobile?: Id
  show_wechat?: Id
  pv?: Id
  laud?: Id
  total_collect?: Id
  share?: Id
}

/** Publishes a card, or keeps it at the top of lists, for some days. */
export interface CardPackage {
  id: Id
  name: string
  day: Id
  price: Id
  is_free?: Id
}

const folder = 'pages/subPages/businesscard'
export const cardPages = {
  card: `${folder}/carddetail/carddetail`,
  own: `${folder}/carddetail/renewcarddetail`,
  create: `${folder}/formcard/formcard`,
  edit: `${folder}/formcard/editformcard`,
}
