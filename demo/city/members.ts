import { day } from './calendar.ts'
import type { City } from './city.ts'
import type { Account } from './money.ts'

/** Somebody who uses the app; one record, whichever module asks. */
export interface Member extends Account {
  mid: number
  openid: string
  /** Set while signed in. */
  token?: string
  /** Has had a token from the start, and not come with it yet. */
  isAway?: boolean
  nickname: string
  avatar: string
  mobile: string
  /** What the person says about himself. */
  about: string
  points: number
  vouchers: number
  /** The membership card: its holders pay less. */
  card?: { ends: number }
  addresses: Address[]
  /** The messages that the member wants to get. */
  messages: string[]
}

export interface Address {
  id: number
  name: string
  mobile: string
  /** The district's area id. */
  areaid: number
  place: string
  door?: string
  lat?: number
  lng?: number
  /** The one that orders begin with. */
  standard?: boolean
}

/** Where things are sent to a member who hasn't said otherwise. */
export const getDefaultAddress = ({ addresses }: Pick<Member, 'addresses'>): Address | undefined =>
  addresses.find(({ standard }) => standard) ?? addresses[0]

export const hasMembershipCard = ({ card }: Member, now: number) => card !== undefined && card.ends > now

/** Whoever uses the app does their own things, and those of their stores; all others live on by themselves. */
export const usesApp = ({ token, isAway }: Member) => Boolean(token) && !isAway

export function createMember(mid: number, openid: string, nickname = '', avatar = ''): Member {
  return {
    mid,
    openid,
    nickname: nickname || `居民${mid}`,
    avatar: avatar || '/pictures/people/waving-hand.png',
    mobile: '',
    about: '',
    balance: 0,
    points: 0,
    vouchers: 0,
    records: [],
    addresses: [],
    messages: [],
  }
}

type Farewell = (city: City, mid: number) => void
const farewells: Farewell[] = []
/** Says what goes with a member who cancels their account, so that others find it no more. */
export const onAccountDeleted = (farewell: Farewell) => void farewells.push(farewell)

/** The number stays taken: what the member has written and ordered still names it. */
export function deleteAccount(city: City, member: Member) {
  for (const farewell of farewells) farewell(city, member.mid)
  Object.assign(member, createMember(member.mid, `gone-${member.mid}`, '已注销用户'), {
    token: undefined,
    card: undefined,
  })
}

/** How an area writes down somebody who lives here from the start. */
export interface MemberRow {
  mid: number
  name: string
  portrait: string
  areaid: number
  place: string
  about: string
  /** How many days the membership card still holds. */
  card?: number
  token?: string
}

/** What members have comes from what has happened: see past.ts. */
export function createMemberFromRow(
  { mid, name, portrait, areaid, place, about, card, token }: MemberRow,
  now: number,
): Member {
  const mobile = `138${String(mid).padStart(8, '0')}`
  const addresses = [{ id: mid, name, mobile, areaid, place, standard: true }]
  return {
    ...createMember(mid, `o-${mid}`, name, `/pictures/people/${portrait}.png`),
    mobile,
    about,
    addresses,
    token,
    isAway: Boolean(token),
    card: card ? { ends: now + card * day } : undefined,
  }
}
