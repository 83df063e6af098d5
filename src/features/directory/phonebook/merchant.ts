import { isYes, type LooseList, type Value } from '@/app/values'

export interface Merchant {
  id: Value
  name?: string
  logo?: string
  oneCateName?: string
  twoCateName?: string
  /** `storeid` "0": no store. `mid` "0": no account, so nobody can chat with the merchant. */
  storeid?: Value
  mid?: Value
  desc?: string
  thumbs?: LooseList<string>
  wechat_number?: string
  wechat_qrcode?: string
  mobile?: string
  address?: string
  lat?: Value
  lng?: Value
  /** Description as HTML. */
  detail?: string
  /** 1: the user may see the numbers. Otherwise they cost `querymoney` yuan. */
  showtel?: Value
  querymoney?: Value
  /** 0: nobody can claim this merchant. */
  claimdiv?: Value
  claimmoney?: Value
  pv?: Value
  collectNum?: Value
  /** 1: the merchant is one of the user's favourites. */
  aCollect?: Value
  share?: Value
}

/** Returns the phone number and the WeChat number. Their middle is hidden until the user has paid for them. */
export function visibleNumbers({ showtel, mobile = '', wechat_number: wechat = '' }: Merchant) {
  if (isYes(showtel)) return { mobile, wechat }
  // Platform rule: a hidden number ends after its 11th character, even if it is longer.
  const hidden = (number: string, first: number, last: number) =>
    number && `${number.slice(0, first)}****${number.slice(last, 11)}`
  return { mobile: mobile.length === 11 ? hidden(mobile, 3, 7) : hidden(mobile, 5, 8), wechat: hidden(wechat, 3, 7) }
}
