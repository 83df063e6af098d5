import type { LooseList, Value } from '@/app/values'
import type { Location } from '@/platform/place'
import type { Post } from '../post'

export interface PostDetail extends Post {
  one_name?: string
  two_name?: string
  /**
   * Locks the video, and the pictures after the fourth. 1: the reader has to pay, 2: the reader needs a membership
   * card.
   */
  hidevideo?: Value
  videoprice?: string
  /** The answers to the custom form of the category. `id` is the kind of field. */
  diylist?: LooseList<{ id?: string; data?: { title?: string; value?: string | string[] } }>
  distance?: string
  location?: Location | ''
  likeids?: LooseList<string>
  remark?: string
  remarkcolor?: string
  /** How many posts the author has published. */
  info_total?: Value
  /** Above 0: the post is one of the reader's favourites. */
  is_collection?: Value
  /** 1: the reader needs a membership card to see the phone number. */
  tipsflag?: Value
  comment_total?: Value
  /**
   * Only for the second layout. 1: the reader can reply to comments (`replyStatus`), or write comments
   * (`commentStatus`).
   */
  replyStatus?: Value
  commentStatus?: Value

  /** The red packet's amount in yuan; 0 without a red packet. */
  redpack?: Value
  /** 1: the reader has claimed a share and can withdraw it. */
  tocash?: Value
  /** 1: the reader can open the red packet, 2: the page shows who has claimed a share. */
  res_status?: Value
  /** "1": the reader has to share the post before opening the red packet. */
  geredstatus?: Value

  /** The item's original price, as typed by the seller. */
  transferom?: string
  /** The reader's default address, for the delivery of the item. */
  addressid?: Value
}

/** `package`: number of shares in the red packet, `surplus`: shares that nobody has claimed. */
export interface RedPacketInfo {
  package?: Value
  surplus?: Value
}

export interface RedPacketClaim {
  avatar?: string
  nickname?: string
  /** 1: the largest share. */
  is_optimum?: Value
  gettime?: string
  money?: Value
}
