import type { LooseList, Value } from '@/app/values'

/** A post or a comment. `is_fabulous` above 0: the member likes it. `fabulous`: number of likes. */
export interface Likeable {
  id: Value
  is_fabulous?: Value
  fabulous?: Value
}

export interface DatingPost extends Likeable {
  /** Id of the author's dating profile. */
  datingid?: Value
  nickname?: string
  avatar?: string
  gneder?: Value
  is_vip?: Value
  content?: string
  photo_show?: LooseList<string>
  video_show?: string
  address?: string
  distances_text?: string
  create_time_text?: string
  pv?: Value
  comment?: Value
  /** 1: under review, 2: rejected, 3: published. */
  status?: Value
  /** Reason for the rejection. */
  reason?: string
}
