import type { Id, Loose } from '@/app/values'
import { withQuery } from '@/platform/query'
import { pages, type Stay } from './stay'

/** A place to stay, as lists show it. */
export interface Hotel {
  id: Id
  logo?: string
  storename?: string
  // Platform rule: scores are whole numbers, and pages write ".0" behind them.
  score?: Id
  /** How many have been there. */
  buynum?: Id
  hotellabel?: Loose<string>
  distance?: string
  hotelprice?: Id
  address?: string
}

export const hotelUrl = (hotelid: Id, { start, end }: Stay) =>
  withQuery(pages.hotel, { hotelid, starttas: start, endtas: end })

/** A room as guests read it. */
export interface Room {
  id: Id
  /** 1: a single room, 2: a suite, 3: by the hour. */
  roomtype?: Id
  name?: string
  thumb?: string
  images?: Loose<string>
  size?: Id
  bednum?: Id
  /** Of a suite alone. */
  suite?: { room?: Id; office?: Id; wei?: Id; kitchen?: Id }
  breakfast?: Id
  balcony?: Id
  price?: Id
  facilities?: Loose<Equipment>
  service?: Loose<Equipment>
  roomdesc?: string
  remind?: string
  extrainfo?: Loose<{ title?: string; content?: string }>
}
export interface Equipment {
  image?: string
  title?: string
}

/** The server's "0" says no. */
export const has = (value?: Id) => (String(value ?? 0) === '0' ? '无' : '有')
