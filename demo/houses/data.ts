import type { City } from '../city/city.ts'
import { onAccountDeleted } from '../city/members.ts'
import { getById, type Id, perCity } from '../city/records.ts'
import { createFirstAdvisers } from './advisers.ts'
import { createFirstCommunities } from './communities.ts'
import { createFirstListings } from './homes.ts'

/** 1: a new project, 2: a home for sale, 3: one to let. */
export type ListingKind = 1 | 2 | 3

/** A home on offer. */
export interface Listing {
  id: number
  kind: ListingKind
  /** Who has published it, and for which agency; 0: for themselves. */
  member: number
  store: number
  /** Whoever finds it sees it only while it is "on". */
  state: 'on' | 'off' | 'unpaid' | 'checking' | 'refused'
  /** When it was published, in ms. */
  since: number
  /** Who helps with it. */
  advisers: number[]
  /** Only holders of the membership card can read it. */
  membersOnly: boolean
  /** Somebody has moved in meanwhile. */
  rented: boolean
  /** All that its publisher has filled in, as the form has sent it: by its names, lists joined by commas. */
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

/** A list within a form's field. */
export const splitList = (field = '') => field.split(',').filter(Boolean)

/** The kinds of flat in a project. */
export const getFlatTypes = ({ form }: Listing): Record<string, string>[] => JSON.parse(form.house_model || '[]')
