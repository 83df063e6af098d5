import type { City } from '../city/city.ts'
import { onAccountDeleted } from '../city/members.ts'
import { getById, type Id, perCity } from '../city/records.ts'
import { createFirstAdvisers } from './firstAdvisers.ts'
import { createFirstCommunities } from './firstCommunities.ts'
import { createFirstListings } from './firstListings.ts'

/** 1: project, 2: home for sale, 3: home to let. */
export type ListingKind = 1 | 2 | 3

export interface Listing {
  id: number
  kind: ListingKind
  /** The publisher is the agency `store` or, if `store` is 0, the member `member`. */
  member: number
  store: number
  /** Other members can see the listing only in the state "on". */
  state: 'on' | 'off' | 'unpaid' | 'checking' | 'refused'
  /** Time of publication in ms. */
  since: number
  advisers: number[]
  /** Only members with a membership card can see the details. */
  membersOnly: boolean
  rented: boolean
  /** The values of the form as the app has sent them. Lists are joined by commas. */
  form: Record<string, string>
}

export const listings = perCity((city) => createFirstListings(city.founded))
onAccountDeleted((city, mid) => {
  for (const home of listings(city)) if (home.member === mid && !home.store) home.state = 'off'
})
export const communities = perCity(createFirstCommunities)
export const advisers = perCity(createFirstAdvisers)

export const getListing = (city: City, id: Id) => getById(listings(city), id, '房源不存在或已下架')
export const getCommunity = (city: City, id: Id) => getById(communities(city), id, '没有找到这个小区')
export const getAdviser = (city: City, id: Id) => getById(advisers(city), id, '没有找到这位顾问')

export const getFlatTypes = ({ form }: Listing): Record<string, string>[] => JSON.parse(form.house_model || '[]')
