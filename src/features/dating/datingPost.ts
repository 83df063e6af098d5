import type { Id, LooseList } from '@/app/values'

/** What can be liked: a dynamic, or what somebody says about one. */
export interface Likeable {
  id: Id
  is_fabulous?: Id
  fabulous?: Id
}

/** A few words and pictures out of a member's day. */
export interface DatingPost extends Likeable {
  /** The member who has written it. */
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
  /** 1: being checked, 2: refused, 3: shown. */
  status?: Id
  /** Why it was refused. */
  reason?: string
}
