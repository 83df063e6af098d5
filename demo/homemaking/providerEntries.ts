/*
 * Keeps the list of provider entries for each city, built from the first rows, and finds an entry
 * by its member. Registration adds to this same list and changes its entries in place, so searches
 * and orders see the changes at once.
 */
import type { City } from '../city/city.ts'
import { type Id, perCity } from '../city/records.ts'
import { houseAt } from '../city/streets.ts'
import { firstProviderEntries } from './firstProviderEntries.ts'

/** A member who offers home services without a store. */
export interface ProviderEntry {
  id: number
  mid: number
  state: 'active' | 'unpaid' | 'checking' | 'refused'
  reason: string
  /** The registration fee is paid. */
  settled?: true
  name: string
  gender: string
  mobile: string
  address: string
  lat: number
  lng: number
  /** Ids of the districts and the categories in which the member works. */
  region: number[]
  cates: number[]
  thumb: string
  thumbs: string[]
  casethumbs: string[]
}

/**
 * A row holds little more than the address, the picture name and exceptions from the defaults.
 * Name, mobile and portrait come from the member.
 */
export const providerEntries = perCity((city) =>
  firstProviderEntries.map(({ street, number, art, state = 'active', reason = '', ...row }): ProviderEntry => {
    const { nickname: name, mobile, avatar: thumb } = city.member(row.mid)
    const address = `${street} ${number} 号`
    const pictures = ['', '-2', '-3'].map((side) => `/pictures/goods/${art}${side}.png`)
    const person = { name, mobile, address, ...houseAt(street, number), thumb }
    // An entry past unpaid counts as settled, so editing it later costs nothing.
    const settled = state === 'unpaid' ? undefined : true
    // reverse works in place. Without the copy from slice, thumbs would be reversed as well, since
    // both fields start from one array.
    return { ...row, state, reason, settled, ...person, thumbs: pictures, casethumbs: pictures.slice().reverse() }
  }),
)

/**
 * Comparing as text lets numbers and strings match. An undefined mid finds nothing.
 */
export const findProviderEntry = (city: City, mid: Id) =>
  providerEntries(city).find((one) => String(one.mid) === String(mid))
