import type { LooseList } from '@/app/values'

/** A store as its own page has it. Any field may be missing. */
export interface StoreRecord {
  id?: string | number
  hotelstatus?: string | number
  storename?: string
  logo?: string
  /** 1: open now. */
  is_business?: number | string
  /** 2: its papers were checked; `bondflag` 1: a deposit is paid. */
  attestation?: { attestation?: number | string; bondflag?: number | string }
  score?: number | string
  storehours?: string
  address?: string
  location?: { lat?: number | string; lng?: number | string }
  distance?: string
  mobile?: string
  is_collection?: number
  /** How many people like it. */
  pv?: number | string
  tags?: LooseList<string>
  tagslist?: LooseList<{ title?: string; content?: string }>
  deliverystatus?: string | number
  /** 0: bills can't be paid here. */
  payonline?: number | string
  /** The member who owns it. */
  mid?: string | number
  community?: Community | Community[] | ''
  order?: LooseList<{ title?: string; type?: string; status?: number | string }>

  adv?: LooseList<string>
  videourl?: string
  panorama?: string
  /** What its pictures measure. */
  imgstyle?: { width?: number | string; height?: number | string }
  /** 1: it can be shared as an article. */
  imgtext?: number | string

  album?: LooseList<string>
  /** HTML. */
  introduction?: string
  wxapp_qrcode?: string
  /** Its papers by their titles: pictures, one picture, or text. */
  moreinfo?: Record<string, { type?: string; value?: string | string[] } | null> | unknown[] | ''
}

interface Community {
  imgUrl?: string
  name?: string
  introduce?: string
  community_id?: string
  phone?: string
}
