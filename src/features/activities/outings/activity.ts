import { isOneOf, type LooseList, toArray, type Value } from '@/app/values'

export interface TicketType {
  id: Value
  name?: string
  price?: Value
  discount_price?: Value
  /** Number of places left. If it is missing, the app checks no limit. */
  surplus?: Value
}

/** The times are formatted texts. `detail` and `enrolldetail` are HTML. */
export interface Activity {
  /** If set, the page redirects to this address. */
  url?: string
  title?: string
  price?: Value
  optionstatus?: Value
  salenum?: Value
  pv?: Value
  advs?: LooseList<string>
  thumbs?: LooseList<string>
  thumb?: string
  activestarttime?: string
  activeendtime?: string
  enrollstarttime?: string
  enrollendtime?: string
  /** 1: sign-up hasn't started, 2: sign-up is open, otherwise it has ended. */
  status?: Value
  enrolldetail?: string
  detail?: string
  specarray?: LooseList<TicketType>
  surplus?: Value
  discount_price?: Value
  /** 0: same price for everybody, 1: members pay less, 2: members only. */
  vipstatus?: Value
  levelname?: string
  hidestoreinfo?: Value
  sid?: Value
  storeinfo?: {
    storename?: string
    storehours?: string
    mobile?: string
    address?: string
    location?: { lat?: Value; lng?: Value }
  }
  addresstype?: Value
  address?: string
  lat?: Value
  lng?: Value
  memberlist?: LooseList<string>
  bgmusic?: string
}

/** A ticket type without a price costs as much as the activity. A price of 0 means free. */
export const ticketTypesOf = ({ specarray, price }: Activity) =>
  toArray(specarray).map((ticketType) => ({ ...ticketType, price: String(ticketType.price ?? '') || price }))

/**
 * Returns the chosen ticket type, or the activity itself if there are no ticket types. If the chosen ticket type has
 * been deleted, it has no places left.
 */
export function selectedTicketType(activity: Activity, chosen?: Value) {
  const ticketTypes = ticketTypesOf(activity)
  const { title, price, discount_price, surplus } = activity
  const whole: TicketType = { id: '', name: title, price, discount_price, surplus }
  const offer =
    chosen === undefined
      ? (ticketTypes[0] ?? whole)
      : (ticketTypes.find(({ id }) => isOneOf(id, chosen)) ?? { ...whole, id: chosen, surplus: 0 })
  return { ...offer, left: offer.surplus == null || offer.surplus === '' ? undefined : Number(offer.surplus) }
}
