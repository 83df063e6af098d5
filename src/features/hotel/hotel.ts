import type { Id, LooseList } from '@/app/values'
import { withQuery } from '@/platform/query'
import { hotelPages, type Stay } from './stay'

/** A place to stay, as lists show it. */
export interface Hotel {
  id: Id
  logo?: string
  storename?: string
  // Platform rule: scores are whole numbers, and pages write ".0" behind them.
  score?: Id
  /** How many have been there. */
  buynum?: Id
  hotellabel?: LooseList<string>
  distance?: string
  hotelprice?: Id
  address?: string
}

export const hotelUrl = (hotelid: Id, { start, end }: Stay) =>
  withQuery(hotelPages.hotel, { hotelid, starttas: start, endtas: end })

/** A room as guests read it. */
export interface Room {
  id: Id
  /** 1: a single room, 2: a suite, 3: by the hour. */
  roomtype?: Id
  name?: string
  thumb?: string
  images?: LooseList<string>
  size?: Id
  bednum?: Id
  /** Of a suite alone. */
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

/** The server's "0" says no. */
export const yesNoText = (value?: Id) => (String(value ?? 0) === '0' ? '无' : '有')
