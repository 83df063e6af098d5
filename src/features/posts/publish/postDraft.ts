import { isYes, type LooseList, toArray, type Value } from '@/app/values'
import type { CustomForm } from '@/parts/forms/customForm'

/** The fields and the prices of the form, which depend on the category. */
export interface PostFormSettings {
  set?: Rules | ''
  /** The labels that the author can choose from. */
  label?: LooseList<string>
  /** `price`: fee in yuan, `credit`: price in points. `usemoney` and `usecredit` 1: the author can pay that way. */
  price?: string
  credit?: string
  usemoney?: Value
  usecredit?: Value
  /** The custom form of the category; the number 0 if there is none. */
  diyformid?: Value
  diyform?: CustomForm
  user?: { nickname?: string; mobile?: string } | ''
}

interface Rules {
  /** 0: without a place, 1: the place is optional, 2: the phone's position is filled in. */
  locastatus?: Value
  /** 0: shows the voice button. */
  hideaudio?: Value
  /** 1 hides a field of the form: pictures, video, contact's name, phone number, share title. */
  hideimg?: Value
  hidevideo?: Value
  hidecontacts?: Value
  hidetel?: Value
  hidetitle?: Value
  contenttip?: string
  /** 1: the author can sell an item (`transfer`), or link goods to the post (`linkinfo`). */
  transfer?: Value
  linkinfo?: Value
  /** "1": asks the author for permission to send the WeChat message `tempId`. */
  wxapptip?: Value
  tempId?: string
}

/** The goods, the store or the lottery that a post links to. */
export interface LinkTarget {
  id: Value
  name?: string
  /** The kind of target, as in `linkplugin` of a post. */
  plugin?: Value
  thumb?: string
}

/** The place of a post. `locastatus` 0 hides it. */
export interface PostPlace {
  locastatus: Value
  address: string
  lat: Value
  lng: Value
}

/**
 * A post that the author is writing, with the field names of the request. When a post is edited, all other fields of
 * its record are sent back, too.
 */
export interface PostDraft extends PostPlace {
  /** Empty until the server has saved the post. */
  id: Value
  onetype: Value
  type: Value
  content: string
  /** Name and phone number of the contact. */
  nickname: string
  phone: string
  share_title: string
  keyword: string[]
  img: string[]
  /** Path of the video on the server. */
  video_link: string
  /**
   * 0: nothing is for sale, 1: an item is for sale at `transfermoney`, 2: the item is sold. `transferom` is the
   * original price, or another remark.
   */
  transferstatus: Value
  transferom: string
  transfermoney: string
  linkplugin?: Value
  linkid?: Value
}

export const emptyPostDraft = (onetype: Value = '', type: Value = ''): PostDraft => ({
  id: '',
  onetype,
  type,
  content: '',
  nickname: '',
  phone: '',
  share_title: '',
  keyword: [],
  img: [],
  locastatus: 0,
  address: '',
  lat: '',
  lng: '',
  video_link: '',
  transferstatus: 0,
  transferom: '',
  transfermoney: '',
})

/** The record of a published post that its author edits. Fields of the draft may be missing. */
export interface EditablePost extends Partial<Omit<PostDraft, 'keyword' | 'img'>> {
  keyword?: LooseList<string>
  img_url?: LooseList<string>
  video_url?: string
  location?: { lat: Value; lng: Value } | ''
  diyform?: CustomForm
  diyformid?: Value
  linkname?: string
  linkthumb?: string
}

export const isSold = ({ transferstatus }: Pick<PostDraft, 'transferstatus'>) => String(transferstatus) === '2'

export function toPostDraft(id: Value, post: EditablePost): PostDraft {
  const { lat = '', lng = '' } = post.location || {}
  const priced = isYes(post.transferstatus) || isSold({ transferstatus: post.transferstatus ?? 0 })
  const { share_title, address, transferom, transfermoney } = post
  return {
    ...emptyPostDraft(),
    ...post,
    id,
    content: post.content ?? '',
    keyword: toArray(post.keyword),
    img: toArray(post.img_url),
    ...{ lat, lng, latitude: lat, longitude: lng },
    address: address ?? '',
    locastatus: post.locastatus ?? (address ? '1' : 0),
    share_title: share_title === 'null' ? '' : (share_title ?? ''),
    transferstatus: priced ? post.transferstatus! : 0,
    transferom: (priced && transferom) || '',
    transfermoney: (priced && transfermoney) || '',
  }
}

/**
 * If the author types a price, but then decides not to sell anything, the form keeps the price, and the request leaves
 * it out.
 */
export const omitUnusedPrice = (draft: PostDraft): PostDraft =>
  isYes(draft.transferstatus) || isSold(draft) ? draft : { ...draft, transferom: '', transfermoney: '' }
