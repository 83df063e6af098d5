import { type Id, isYes, type LooseList, toArray } from '@/app/values'
import type { CustomForm } from '@/parts/forms/customForm'

/** What the form of a class asks for, and what publishing in it costs. */
export interface PostFormSettings {
  set?: Rules | ''
  /** What a post can be labelled with. */
  label?: LooseList<string>
  /** The fee in yuan, and the price in points; `usemoney` and `usecredit` say which of them may be given. */
  price?: string
  credit?: string
  usemoney?: Id
  usecredit?: Id
  /** The class's own questions; the number 0 for none. */
  diyformid?: Id
  diyform?: CustomForm
  user?: { nickname?: string; mobile?: string } | ''
}

interface Rules {
  /** 0: the place isn't asked for, 1: it may be told, 2: it is found by itself. */
  locastatus?: Id
  /** 0: there is a button for the voice. */
  hideaudio?: Id
  /** 1: without these. */
  hideimg?: Id
  hidevideo?: Id
  hidecontacts?: Id
  hidetel?: Id
  hidetitle?: Id
  contenttip?: string
  /** 1: something can be sold with a post, or linked to it. */
  transfer?: Id
  linkinfo?: Id
  /** "1": consent to this message is asked for. */
  wxapptip?: Id
  tempId?: string
}

/** Goods, a store or a lottery that a post points to. */
export interface LinkTarget {
  id: Id
  name?: string
  /** What it is, as post records number it. */
  plugin?: Id
  thumb?: string
}

/** Where a post says it is. `locastatus` 0: it doesn't. */
export interface PostPlace {
  locastatus: Id
  address: string
  lat: Id
  lng: Id
}

/** A post while it is written, as it is sent. One that is edited brings along all else that the server has of it. */
export interface PostDraft extends PostPlace {
  /** Empty until the server has it. */
  id: Id
  onetype: Id
  type: Id
  content: string
  /** Whom to ask for, and the phone. */
  nickname: string
  phone: string
  share_title: string
  keyword: string[]
  img: string[]
  /** Where the server keeps the video. */
  video_link: string
  /** 1: something is for sale, for `transfermoney`; 2: it is sold. `transferom` says what it once cost. */
  transferstatus: Id
  transferom: string
  transfermoney: string
  linkplugin?: Id
  linkid?: Id
}

export const emptyPostDraft = (onetype: Id = '', type: Id = ''): PostDraft => ({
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

/** A published post as the server hands it out to be edited; fields of the draft may be missing. */
export interface EditablePost extends Partial<Omit<PostDraft, 'keyword' | 'img'>> {
  keyword?: LooseList<string>
  img_url?: LooseList<string>
  video_url?: string
  location?: { lat: Id; lng: Id } | ''
  diyform?: CustomForm
  diyformid?: Id
  linkname?: string
  linkthumb?: string
}

export const isSold = ({ transferstatus }: Pick<PostDraft, 'transferstatus'>) => String(transferstatus) === '2'

export function toPostDraft(id: Id, post: EditablePost): PostDraft {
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

/** A price that was typed and then withdrawn stays on the screen alone. */
export const omitUnusedPrice = (draft: PostDraft): PostDraft =>
  isYes(draft.transferstatus) || isSold(draft) ? draft : { ...draft, transferom: '', transfermoney: '' }
