import type { Id, LooseList } from '@/app/values'
import type { Rooms } from '../houseTexts'
import type { Adviser } from '../rows/AdviserRow.vue'
import type { Community } from '../rows/CommunityRow.vue'
import type { House } from '../rows/HouseRow.vue'

/** One kind of flat in a project. */
export interface Flat extends Rooms {
  cover_image?: string
  /** 1 on sale, 2 not yet open. */
  status?: Id
  architecture_size?: Id | null
  orientation?: Id | null
  average_price?: Id | null
}
/** Kinds of flat by their number of rooms. */
export type Flats = Record<string, Flat[]> | '' | false | null

/** A listing with all that there is to know. */
export interface HouseRecord extends House {
  cover_video?: string | null
  images?: LooseList<string>
  panorama?: string | null
  /** HTML; of homes that are sold or let it comes escaped. */
  describe?: string | null
  lat?: Id
  lng?: Id
  /** The number to call. */
  mobile?: string | null
  architecture_max_size?: Id | null
  house_type_text?: string | null
  use_year?: Id | null
  start_time?: string | null
  delivery_time?: string | null
  developers?: string | null
  investor?: string | null
  brand_dealer?: string | null
  agent_company?: string | null
  current_floor?: Id | null
  total_floor?: Id | null
  orientation?: Id
  decoration?: string | null
  /** Ids of what there is in the home, joined by commas. */
  facilities_ids?: string | null
  house_model?: Flats
}

export interface HouseReply {
  house: HouseRecord
  adviser?: LooseList<Adviser>
  /** The community that it belongs to, if any. */
  apartment?: (Community & { volume_rate?: Id | null; property_fee?: Id | null; green_rate?: Id | null }) | false | null
  is_collection?: Id
}
