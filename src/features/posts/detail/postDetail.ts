import type { Id, LooseList } from '@/app/values'
import type { Location } from '@/platform/place'
import type { Post } from '../post'

/** A post as its own page has it. */
export interface PostDetail extends Post {
  one_name?: string
  two_name?: string
  /** Pictures after the fourth and the video are locked: 1 until they are paid for, 2 for members only. */
  hidevideo?: Id
  videoprice?: string
  /** What the form of its class has asked; `id` is the kind of the field. */
  diylist?: LooseList<{ id?: string; data?: { title?: string; value?: string | string[] } }>
  distance?: string
  location?: Location | ''
  likeids?: LooseList<string>
  remark?: string
  remarkcolor?: string
  /** How many posts its author has published. */
  info_total?: Id
  /** Above 0: the reader keeps it. */
  is_collection?: Id
  /** 1: only members see the number. */
  tipsflag?: Id
  comment_total?: Id
  /** 1: the second layout lets people answer, and comment. */
  replyStatus?: Id
  commentStatus?: Id

  /** Above 0: what its red packet holds. */
  redpack?: Id
  /** 1: the reader can withdraw his share. */
  tocash?: Id
  /** 1: the reader may open the red packet; 2: it shows who has. */
  res_status?: Id
  /** "1": only who shares the post may open it. */
  geredstatus?: Id

  /** What the thing for sale once cost. */
  transferom?: string
  /** Where something for sale would be sent, by the reader's own address book. */
  addressid?: Id
}

/** What its red packet has given so far. */
export interface RedPacketInfo {
  package?: Id
  surplus?: Id
}

export interface RedPacketClaim {
  avatar?: string
  nickname?: string
  /** 1: the largest. */
  is_optimum?: Id
  gettime?: string
  money?: Id
}
