import { type Id, isOneOf, type LooseList, toArray } from '@/app/values'

/** One of the groups of an activity, with its own price and places. */
export interface TicketType {
  id: Id
  name?: string
  price?: Id
  discount_price?: Id
  /** Places left; without it nobody counts them here. */
  surplus?: Id
}

/** Something to sign up for. Times are texts, `detail` and `enrolldetail` HTML. */
export interface Activity {
  /** The activity lives there. */
  url?: string
  title?: string
  price?: Id
  optionstatus?: Id
  salenum?: Id
  pv?: Id
  advs?: LooseList<string>
  thumbs?: LooseList<string>
  thumb?: string
  activestarttime?: string
  activeendtime?: string
  enrollstarttime?: string
  enrollendtime?: string
  /** 1: not open yet, 2: open, anything else: over. */
  status?: Id
  enrolldetail?: string
  detail?: string
  specarray?: LooseList<TicketType>
  surplus?: Id
  discount_price?: Id
  /** 0: the same price for all, 1: members pay less, 2: for members only. */
  vipstatus?: Id
  levelname?: string
  hidestoreinfo?: Id
  sid?: Id
  storeinfo?: {
    storename?: string
    storehours?: string
    mobile?: string
    address?: string
    location?: { lat?: Id; lng?: Id }
  }
  addresstype?: Id
  address?: string
  lat?: Id
  lng?: Id
  memberlist?: LooseList<string>
  bgmusic?: string
}

/** Its groups. One without a price of its own costs what the activity does; one may cost nothing. */
export const ticketTypesOf = ({ specarray, price }: Activity) =>
  toArray(specarray).map((ticketType) => ({ ...ticketType, price: String(ticketType.price ?? '') || price }))

/** What somebody signs up for: the chosen group, which is full once it has gone, or the activity where it has none. */
export function selectedTicketType(activity: Activity, chosen?: Id) {
  const ticketTypes = ticketTypesOf(activity)
  const { title, price, discount_price, surplus } = activity
  const whole: TicketType = { id: '', name: title, price, discount_price, surplus }
  const offer =
    chosen === undefined
      ? (ticketTypes[0] ?? whole)
      : (ticketTypes.find(({ id }) => isOneOf(id, chosen)) ?? { ...whole, id: chosen, surplus: 0 })
  return { ...offer, left: offer.surplus == null || offer.surplus === '' ? undefined : Number(offer.surplus) }
}
