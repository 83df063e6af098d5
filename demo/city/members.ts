import { day } from './calendar.ts'
import type { City } from './city.ts'
import type { Account } from './money.ts'

export interface Member extends Account {
  mid: number
  openid: string
  /** Set while signed in. */
  token?: string
  /** The member has a token in the initial data, but hasn't sent a request yet. */
  isAway?: boolean
  nickname: string
  avatar: string
  mobile: string
  about: string
  points: number
  vouchers: number
  /** The membership card, with its expiry time. */
  card?: { ends: number }
  addresses: Address[]
  /** Template ids of the WeChat messages that the member subscribed to. */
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
  /** The default address for orders. */
  standard?: boolean
}

export const getDefaultAddress = ({ addresses }: Pick<Member, 'addresses'>): Address | undefined =>
  addresses.find(({ standard }) => standard) ?? addresses[0]

export const hasMembershipCard = ({ card }: Member, now: number) => card !== undefined && card.ends > now

/** Members who use the app act for themselves. The city simulates all other members and their stores. */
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

type AccountCleanup = (city: City, mid: number) => void
const accountCleanups: AccountCleanup[] = []
/** Registers a callback that removes the data of a deleted account from public lists. */
export const onAccountDeleted = (farewell: AccountCleanup) => void accountCleanups.push(farewell)

/** Keeps the `mid`, because the member's posts and orders still refer to it. */
export function deleteAccount(city: City, member: Member) {
  for (const farewell of accountCleanups) farewell(city, member.mid)
  Object.assign(member, createMember(member.mid, `gone-${member.mid}`, '已注销用户'), {
    token: undefined,
    card: undefined,
  })
}

/** A member in the initial data of an area. */
export interface MemberRow {
  mid: number
  name: string
  portrait: string
  areaid: number
  place: string
  about: string
  /** Days until the membership card expires. */
  card?: number
  token?: string
}

/** Members start without money and points. Past events add them: see past.ts. */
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
