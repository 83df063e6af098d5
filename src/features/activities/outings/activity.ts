import { type Id, isOneOf, type LooseList, toArray } from '@/app/values'

export interface TicketType {
  id: Id
  name?: string
  price?: Id
  discount_price?: Id
  /** Number of places left. If it is missing, the app checks no limit. */
  surplus?: Id
}

/** The times are formatted texts. `detail` and `enrolldetail` are HTML. */
export interface Activity {
  /** If set, the page redirects to this address. */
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
  /** 1: sign-up hasn't started, 2: sign-up is open, otherwise it has ended. */
  status?: Id
  enrolldetail?: string
  detail?: string
  specarray?: LooseList<TicketType>
  surplus?: Id
  discount_price?: Id
  /** 0: same price for everybody, 1: members pay less, 2: members only. */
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

/** A ticket type without a price costs as much as the activity. A price of 0 means free. */
export const ticketTypesOf = ({ specarray, price }: Activity) =>
  toArray(specarray).map((ticketType) => ({ ...ticketType, price: String(ticketType.price ?? '') || price }))

/**
 * Returns the chosen ticket type, or the activity itself if there are no ticket types. If the chosen ticket type has
 * been deleted, it has no places left.
 */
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
