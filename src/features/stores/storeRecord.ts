import type { LooseList } from '@/app/values'

export interface StoreRecord {
  id?: string | number
  hotelstatus?: string | number
  storename?: string
  logo?: string
  /** 1: open now. */
  is_business?: number | string
  /** `attestation` 2: verified store. `bondflag` 1: deposit paid. */
  attestation?: { attestation?: number | string; bondflag?: number | string }
  score?: number | string
  storehours?: string
  address?: string
  location?: { lat?: number | string; lng?: number | string }
  distance?: string
  mobile?: string
  is_collection?: number
  /** Number of likes. */
  pv?: number | string
  tags?: LooseList<string>
  tagslist?: LooseList<{ title?: string; content?: string }>
  deliverystatus?: string | number
  /** 0: the store doesn't take bill payments in the app. */
  payonline?: number | string
  /** The owner's member id. */
  mid?: string | number
  community?: Community | Community[] | ''
  order?: LooseList<{ title?: string; type?: string; status?: number | string }>

  adv?: LooseList<string>
  videourl?: string
  panorama?: string
  /** Size of the pictures in `adv`, for their aspect ratio. */
  imgstyle?: { width?: number | string; height?: number | string }
  /** 1: the store can be shared as an article. */
  imgtext?: number | string

  album?: LooseList<string>
  /** HTML. */
  introduction?: string
  wxapp_qrcode?: string
  /** Certificates by title. The value is text, one picture or several. */
  moreinfo?: Record<string, { type?: string; value?: string | string[] } | null> | unknown[] | ''
}

interface Community {
  imgUrl?: string
  name?: string
  introduce?: string
  community_id?: string
  phone?: string
}
