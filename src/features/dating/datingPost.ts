import type { Id, LooseList } from '@/app/values'

/** A post or a comment. `is_fabulous` above 0: the member likes it. `fabulous`: number of likes. */
export interface Likeable {
  id: Id
  is_fabulous?: Id
  fabulous?: Id
}

export interface DatingPost extends Likeable {
  /** Id of the author's dating profile. */
  datingid?: Id
  nickname?: string
  avatar?: string
  gneder?: Id
  is_vip?: Id
  content?: string
  photo_show?: LooseList<string>
  video_show?: string
  address?: string
  distances_text?: string
  create_time_text?: string
  pv?: Id
  comment?: Id
  /** 1: under review, 2: rejected, 3: published. */
  status?: Id
  /** Reason for the rejection. */
  reason?: string
}
