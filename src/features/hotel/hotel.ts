import type { LooseList, Value } from '@/app/values'
import { withQuery } from '@/platform/query'
import { hotelPages, type Stay } from './stay'

export interface Hotel {
  id: Value
  logo?: string
  storename?: string
  // Platform rule: scores are whole numbers, and pages add ".0".
  score?: Value
  /** Number of guests so far. */
  buynum?: Value
  hotellabel?: LooseList<string>
  distance?: string
  hotelprice?: Value
  address?: string
}

export const hotelUrl = (hotelid: Value, { start, end }: Stay) =>
  withQuery(hotelPages.hotel, { hotelid, starttas: start, endtas: end })

/** A room as guests see it. */
export interface Room {
  id: Value
  /** 1: single room, 2: suite, 3: hourly room. */
  roomtype?: Value
  name?: string
  thumb?: string
  images?: LooseList<string>
  size?: Value
  bednum?: Value
  /** Only for suites: how many rooms, living rooms, bathrooms and kitchens. */
  suite?: { room?: Value; office?: Value; wei?: Value; kitchen?: Value }
  breakfast?: Value
  balcony?: Value
  price?: Value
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
export const yesNoText = (value?: Value) => (String(value ?? 0) === '0' ? '无' : '有')
