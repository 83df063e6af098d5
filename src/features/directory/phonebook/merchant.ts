import { type Id, isYes, type LooseList } from '@/app/values'

/** Somebody in the phone book, as the own page has it. */
export interface Merchant {
  id: Id
  name?: string
  logo?: string
  oneCateName?: string
  twoCateName?: string
  /** "0": it has no store; nobody to chat with. */
  storeid?: Id
  mid?: Id
  desc?: string
  thumbs?: LooseList<string>
  wechat_number?: string
  wechat_qrcode?: string
  mobile?: string
  address?: string
  lat?: Id
  lng?: Id
  /** HTML. */
  detail?: string
  /** 1: the reader may see the numbers, which cost `querymoney` otherwise. */
  showtel?: Id
  querymoney?: Id
  /** 0: nobody can claim it. */
  claimdiv?: Id
  claimmoney?: Id
  pv?: Id
  collectNum?: Id
  /** 1: the reader has kept it. */
  aCollect?: Id
  share?: Id
}

/** The numbers of a merchant, with their middle hidden from those who haven't paid for them. */
export function visibleNumbers({ showtel, mobile = '', wechat_number: wechat = '' }: Merchant) {
  if (isYes(showtel)) return { mobile, wechat }
  // Platform rule: a hidden number ends with its 11th sign, also where it is longer.
  const hidden = (number: string, first: number, last: number) =>
    number && `${number.slice(0, first)}****${number.slice(last, 11)}`
  return { mobile: mobile.length === 11 ? hidden(mobile, 3, 7) : hidden(mobile, 5, 8), wechat: hidden(wechat, 3, 7) }
}
