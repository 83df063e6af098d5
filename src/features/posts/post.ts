import { navigationTo } from '@/app/links'
import { appState } from '@/app/state'
import { type LooseList, toArray, type Value } from '@/app/values'
import { storePageUrl } from '@/parts/commonActions'

/** A reply from `reply_name` to `name`. */
export interface Reply {
  id: Value
  /** The author's member id. */
  smid?: Value
  reply_name?: string
  name?: string
  content?: string
}

export interface Comment {
  id: Value
  /** The author's member id. */
  mid?: Value
  nickname?: string
  avatar?: string
  createtime?: string
  content?: string
  list?: LooseList<Reply>
}

/** An ad in the classifieds, as lists return it. Any field except `id` may be missing. */
export interface Post {
  id: Value
  /** The author's member id; 0 for the platform or a store. */
  mid?: Value
  nickname?: string
  avatar?: string
  attestation?: { attestation?: Value; bondflag?: Value } | ''
  /** `onetype`: the category, `type`: the subcategory, if there is one. */
  onetype?: string
  type?: string
  keyword?: LooseList<string>
  content?: string
  img?: LooseList<string>
  video_link?: string
  video_img_link?: string
  look?: Value
  share?: Value
  createtime?: string
  /** Above 0: pinned. */
  top?: Value
  /** Above 0: the post has a red packet. */
  package?: Value
  phone?: string
  /** 1: the reader likes the post. */
  is_fabulous?: Value
  fabulous_num?: Value
  /** Portraits of the members who like the post. */
  fabulous_avatar?: LooseList<string>
  comment_list?: { list?: LooseList<Comment> } | ''
  linkplugin?: Value
  linkid?: Value
  linkname?: string
  linkthumb?: string
  /** "1": the post has an item for sale, "2": the item is sold. */
  transferstatus?: Value
  transfermoney?: string

  // Only the author's own list has the following fields.
  /** 0: published, 1: in review, 2: rejected, other: the fee isn't paid yet. */
  status?: number
  reason?: string
  /** 0: the post has no red packet (`redpackstatus`), or isn't promoted (`fullchnnel`). */
  redpackstatus?: number
  fullchnnel?: number
  /** The buyer of the item, and the delivery address. */
  buynickname?: string
  buymobile?: string
  address?: string
  /** The unpaid order for the publishing fee. */
  orderid?: Value
}

// 0: first layout, 1: second layout. Platform rule: for any other value, even the text "1", no posts are shown.
export const postLayout = () => appState.appInfo.newpocket
export const areCommentsClosed = () => String(appState.appInfo.cancomment) === '1'
export const isChatEnabled = () => Number(appState.appInfo.privatestatus) === 0
/** All videos have the same cover. */
export const videoPosterUrl = () => appState.appInfo.videoimg as string | undefined

export const categoryName = ({ type, onetype }: Post) => type || onetype

export const commentsOf = ({ comment_list }: Post) => toArray(comment_list ? comment_list.list : undefined)

export const openPost = (id: Value) => navigationTo({ url: 'pages/subPages/postDetails/postDetails', query: { id } })

/**
 * Opens a member's profile on the posts tab (`checkType` 1) or the stores tab (2). The platform (`mid` 0) has no
 * profile.
 */
export function openMemberProfile(mid?: Value, checkType = 1) {
  if (Number(mid) > 0) navigationTo({ url: 'pages/subPages/homepage/homepage/homepage', query: { mid, checkType } })
}

/** `linkplugin` 1 to 5: goods, 6: a store, other: a lottery. */
export function openLinkedItem({ linkplugin, linkid: id }: Post) {
  const type = String(linkplugin)
  if (/^[1-5]$/.test(type)) navigationTo({ url: 'pages/subPages/goods/index', query: { type, id } })
  else if (type === '6') navigationTo({ url: storePageUrl(id) })
  else navigationTo({ url: 'pages/subPages2/lottery/lotteryIndex/lotteryIndex', query: { id } })
}
