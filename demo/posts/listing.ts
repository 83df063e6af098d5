import { lotteryTitle } from '../activities/lottery.ts'
import { formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { type Comment, type Post, postCategories } from './posts.ts'

/** Returns the member who wrote the post, or the platform (`mid` 0). */
export function getAuthor(city: City, { member }: Post) {
  const { name, logo } = city.platformInfor
  return member ? city.member(member) : { mid: 0, nickname: name, avatar: logo }
}

/**
 * Whether one of the member's stores is verified, and whether one has paid a deposit. `attested` is the value of
 * `attestation` for a verified store.
 */
export function getStoreAttestation(city: City, mid: number, attested: 1 | 2) {
  const stores = city.stores.filter((one) => one.owner === mid)
  return {
    attestation: stores.some((one) => one.attested) ? attested : 0,
    bondflag: stores.some((one) => one.deposit) ? 1 : 0,
  }
}

export function getCategoryNames({ cate }: Post) {
  const one = postCategories.find(({ id }) => id === cate || id === Math.floor(cate / 10))
  return { one: one?.name ?? '', two: one?.list.find(({ id }) => id === cate)?.name ?? '' }
}

/** `plugin` 6: a store, 7: the lottery, other: goods. */
export function getLinkPreview(city: City, link: Post['link']) {
  if (!link) return { linkname: '', linkthumb: '' }
  if (link.plugin === 7) return { linkname: lotteryTitle, linkthumb: '/pictures/goods/wrapped-gift_party-popper.png' }
  if (link.plugin === 6) return { linkname: city.store(link.id).name, linkthumb: city.store(link.id).logo }
  return { linkname: city.goods(link.id).name, linkthumb: city.goods(link.id).picture }
}

export const serializeComment = (city: City, { id, member, text, time, replies }: Comment) => ({
  id,
  mid: member,
  smid: member,
  nickname: city.member(member).nickname,
  avatar: city.member(member).avatar,
  createtime: formatDateTime(time),
  content: text,
  list: replies.map((reply) => ({
    id: reply.id,
    smid: reply.member,
    reply_name: city.member(reply.member).nickname,
    name: city.member(reply.to).nickname,
    content: reply.text,
  })),
})

/** A post in the format of the app's lists, as `reader` sees it. */
export function toPostListItem(city: City, post: Post, reader?: Member) {
  const { one, two } = getCategoryNames(post)
  const { mid, nickname, avatar } = getAuthor(city, post)
  return {
    id: post.id,
    mid,
    nickname,
    avatar,
    attestation: getStoreAttestation(city, mid, 1),
    onetype: one,
    type: two,
    keyword: post.labels,
    content: post.content,
    // Locked pictures and videos are only on the post's own page.
    img: post.locked ? post.pictures.slice(0, 4) : post.pictures,
    video_link: (!post.locked && post.video) || '',
    video_img_link: !post.locked && post.video ? city.platformInfor.videoimg : '',
    look: post.looks,
    share: post.shares,
    createtime: formatDateTime(post.time),
    top: post.top ? 1 : 0,
    package: String(post.packet?.total ?? 0),
    phone: post.phone,
    is_fabulous: reader && post.likes.includes(reader.mid) ? 1 : 0,
    fabulous_num: post.likes.length,
    fabulous_avatar: post.likes.map((mid) => city.member(mid).avatar),
    comment_list: { list: post.comments.map((comment) => serializeComment(city, comment)) },
    linkplugin: String(post.link?.plugin ?? ''),
    linkid: post.link?.id ?? '',
    ...getLinkPreview(city, post.link),
    transferstatus: post.sold ? '2' : post.price ? '1' : '0',
    transfermoney: post.price?.toFixed(2) ?? '0.00',
  }
}
