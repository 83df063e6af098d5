import type { City } from '../city/city.ts'
import { whenGone } from '../city/members.ts'
import { byId, type Id, records } from '../city/records.ts'
import { foundAdvisers } from './advisers.ts'
import { foundCommunities } from './communities.ts'
import { foundHomes } from './homes.ts'

/** 1: a new project, 2: a home for sale, 3: one to let. */
export type Kind = 1 | 2 | 3

/** A home on offer. */
export interface Listing {
  id: number
  kind: Kind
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

export const listings = records((city) => foundHomes(city.founded))
whenGone((city, mid) => {
  for (const home of listings(city)) if (home.member === mid && !home.store) home.state = 'off'
})
export const communities = records(foundCommunities)
export const advisers = records(foundAdvisers)

export const listingOf = (city: City, id: Id) => byId(listings(city), id, '房源不存在或已下架')
export const communityOf = (city: City, id: Id) => byId(communities(city), id, '没有找到这个小区')
export const adviserOf = (city: City, id: Id) => byId(advisers(city), id, '没有找到这位顾问')

/** A list within a form's field. */
export const listOf = (field = '') => field.split(',').filter(Boolean)

/** The kinds of flat in a project. */
export const modelsOf = ({ form }: Listing): Record<string, string>[] => JSON.parse(form.house_model || '[]')
