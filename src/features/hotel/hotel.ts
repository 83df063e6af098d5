import type { Id, LooseList } from '@/app/values'
import { withQuery } from '@/platform/query'
import { hotelPages, type Stay } from './stay'

export interface Hotel {
  id: Id
  logo?: string
  storename?: string
  // Platform rule: scores are whole numbers, and pages add ".0".
  score?: Id
  /** Number of guests so far. */
  buynum?: Id
  hotellabel?: LooseList<string>
  distance?: string
  hotelprice?: Id
  address?: string
}

export const hotelUrl = (hotelid: Id, { start, end }: Stay) =>
  withQuery(hotelPages.hotel, { hotelid, starttas: start, endtas: end })

/** A room as guests see it. */
export interface Room {
  id: Id
  /** 1: single room, 2: suite, 3: hourly room. */
  roomtype?: Id
  name?: string
  thumb?: string
  images?: LooseList<string>
  size?: Id
  bednum?: Id
  /** Only for suites: how many rooms, living rooms, bathrooms and kitchens. */
  suite?: { room?: Id; office?: Id; wei?: Id; kitchen?: Id }
  breakfast?: Id
  balcony?: Id
  price?: Id
  facilities?: LooseList<Amenity>
  service?: LooseList<Amenity>
  roomdesc?: string
  remind?: string
  extrainfo?: LooseList<{ title?: string; content?: string }>
}
export interface Amenity {
  image?: string
  title?: string
}

/** Returns 无 (no) for 0 or a missing value. */
export const yesNoText = (value?: Id) => (String(value ?? 0) === '0' ? '无' : '有')
