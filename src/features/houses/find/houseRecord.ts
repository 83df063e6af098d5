import type { LooseList, Value } from '@/app/values'
import type { Rooms } from '../houseTexts'
import type { Adviser } from '../rows/AdviserRow.vue'
import type { Community } from '../rows/CommunityRow.vue'
import type { House } from '../rows/HouseRow.vue'

/** A flat type in a project. */
export interface Flat extends Rooms {
  cover_image?: string
  /** 1: on sale, 2: not yet on sale. */
  status?: Value
  architecture_size?: Value | null
  orientation?: Value | null
  average_price?: Value | null
}
/** Flat types by their number of rooms. */
export type Flats = Record<string, Flat[]> | '' | false | null

export interface HouseRecord extends House {
  cover_video?: string | null
  images?: LooseList<string>
  panorama?: string | null
  /** HTML. For homes for sale or to let, it is escaped. */
  describe?: string | null
  lat?: Value
  lng?: Value
  mobile?: string | null
  architecture_max_size?: Value | null
  house_type_text?: string | null
  use_year?: Value | null
  start_time?: string | null
  delivery_time?: string | null
  developers?: string | null
  investor?: string | null
  brand_dealer?: string | null
  agent_company?: string | null
  current_floor?: Value | null
  total_floor?: Value | null
  orientation?: Value
  decoration?: string | null
  /** Ids of the facilities, joined by commas. */
  facilities_ids?: string | null
  house_model?: Flats
}

export interface HouseReply {
  house: HouseRecord
  adviser?: LooseList<Adviser>
  /** The home's residential community. False or null if there is none. */
  apartment?:
    | (Community & { volume_rate?: Value | null; property_fee?: Value | null; green_rate?: Value | null })
    | false
    | null
  is_collection?: Value
}
