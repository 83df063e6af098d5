import { navigationTo } from '@/app/links'
import { appState } from '@/app/state'
import { type Id, type LooseList, toArray } from '@/app/values'
import { storePageUrl } from '@/parts/commonActions'

/** What somebody answered under a comment, to `name`. */
export interface Reply {
  id: Id
  /** Who wrote it. */
  smid?: Id
  reply_name?: string
  name?: string
  content?: string
}

export interface Comment {
  id: Id
  /** Who wrote it. */
  mid?: Id
  nickname?: string
  avatar?: string
  createtime?: string
  content?: string
  list?: LooseList<Reply>
}

/** A classified post, as every list of posts has it. Any field but the id may be missing. */
export interface Post {
  id: Id
  /** Who published it; 0: the platform or a store. */
  mid?: Id
  nickname?: string
  avatar?: string
  attestation?: { attestation?: Id; bondflag?: Id } | ''
  /** Its class, and the narrower one if it has one. */
  onetype?: string
  type?: string
  keyword?: LooseList<string>
  content?: string
  img?: LooseList<string>
  video_link?: string
  video_img_link?: string
  look?: Id
  share?: Id
  createtime?: string
  /** Above 0 while it is pinned. */
  top?: Id
  /** Above 0 while it carries a red packet. */
  package?: Id
  phone?: string
  /** 1: the reader likes it. */
  is_fabulous?: Id
  fabulous_num?: Id
  /** Portraits of those who like it. */
  fabulous_avatar?: LooseList<string>
  comment_list?: { list?: LooseList<Comment> } | ''
  linkplugin?: Id
  linkid?: Id
  linkname?: string
  linkthumb?: string
  /** "1": something is for sale with it, "2": it is sold. */
  transferstatus?: Id
  transfermoney?: string

  // In the lists of its owner.
  /** 0 shown, 1 in review, 2 refused; anything else: not paid yet. */
  status?: number
  reason?: string
  /** 0: it had no red packet yet, wasn't promoted yet. */
  redpackstatus?: number
  fullchnnel?: number
  /** The buyer of what was for sale, and where to send it. */
  buynickname?: string
  buymobile?: string
  address?: string
  /** The order that waits for its payment. */
  orderid?: Id
}

// Platform rule: posts have a layout for the numbers 0 and 1; anything else, "1" as text too, draws none.
export const postLayout = () => appState.appInfo.newpocket
export const areCommentsClosed = () => String(appState.appInfo.cancomment) === '1'
/** Members can write to each other. */
export const isChatEnabled = () => Number(appState.appInfo.privatestatus) === 0
/** The picture that stands for every video. */
export const videoPosterUrl = () => appState.appInfo.videoimg as string | undefined

export const categoryName = ({ type, onetype }: Post) => type || onetype

export const commentsOf = ({ comment_list }: Post) => toArray(comment_list ? comment_list.list : undefined)

export const openPost = (id: Id) => navigationTo({ url: 'pages/subPages/postDetails/postDetails', query: { id } })

/** The page of somebody who publishes: on the posts (1) or on the stores (2). The platform has none. */
export function openMemberProfile(mid?: Id, checkType = 1) {
  if (Number(mid) > 0) navigationTo({ url: 'pages/subPages/homepage/homepage/homepage', query: { mid, checkType } })
}

/** What a post points to: goods, a store, or else a lottery. */
export function openLinkedItem({ linkplugin, linkid: id }: Post) {
  const type = String(linkplugin)
  if (/^[1-5]$/.test(type)) navigationTo({ url: 'pages/subPages/goods/index', query: { type, id } })
  else if (type === '6') navigationTo({ url: storePageUrl(id) })
  else navigationTo({ url: 'pages/subPages2/lottery/lotteryIndex/lotteryIndex', query: { id } })
}
