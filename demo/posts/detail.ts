import { changeFavourite, favouritesOf } from '../account/favourites.ts'
import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { holdsCard, type Member, usualAddress } from '../city/members.ts'
import { kilometres, placeOf } from '../city/places.ts'
import { storeListing } from '../stores/listing.ts'
import { checked, classNames, postListing } from './listing.ts'
import { packetFor } from './packets.ts'
import { type Post, postOf, shownPosts } from './posts.ts'

/** Residents who look at what waits to be published. */
const reviewers = [1001]

const reviews = (member?: Member) => member !== undefined && reviewers.includes(member.mid)

/** What keeps a reader from the later pictures: 1 the price, 2 the membership card. */
function lockFor({ locked, member, opened }: Post, city: City, reader?: Member) {
  if (!locked || (reader && reader.mid === member)) return 0
  if (locked === 'members') return reader && holdsCard(reader, city.now()) ? 0 : 2
  return reader && opened.includes(reader.mid) ? 0 : 1
}

/** Where it is; for something for sale also where it would be sent. */
function placeFor(post: Post, ask: Ask) {
  const addressid = (post.price && !post.sold && ask.member && usualAddress(ask.member)?.id) || ''
  if (!post.place) return { address: '', addressid }
  const { address, lat, lng } = post.place
  return {
    address,
    addressid,
    location: { lat: String(lat), lng: String(lng) },
    distance: kilometres(placeOf(ask.fields), post.place),
  }
}

/** A post's own page, and what readers do there. */
export default {
  pocket: {
    detail(ask) {
      const { city, fields, member } = ask
      const post = postOf(city, fields.id)
      const buyer = post.sold && city.order(post.sold).buyer
      const isTheirs = member && [post.member, buyer].includes(member.mid)
      const mayRead = post.state === 'shown' || isTheirs || reviews(member)
      if (!mayRead) throw new Refusal('信息不存在或已删除')
      post.looks++
      const { one, two } = classNames(post)
      const listed = postListing(city, post, member)
      const lock = lockFor(post, city, member)
      return {
        ...listed,
        img: post.pictures,
        video_link: post.video ?? '',
        attestation: checked(city, post.member, 2),
        one_name: one,
        two_name: two,
        hidevideo: lock,
        videoprice: typeof post.locked === 'number' ? post.locked.toFixed(2) : '0.00',
        diylist: post.answers.map(({ kind, title, value }) => ({ id: kind, data: { title, value } })),
        ...placeFor(post, ask),
        likeids: listed.fabulous_avatar,
        remark: post.remark,
        remarkcolor: '#5a6068',
        info_total: shownPosts(city).filter((one) => one.member === post.member).length,
        is_collection: favouritesOf(city, member, 'post').includes(post.id) ? 1 : 0,
        tipsflag: lock === 2 ? 1 : 0,
        comment_total: post.comments.length,
        replyStatus: 1,
        commentStatus: 1,
        transferom: post.oldPrice ?? '',
        ...packetFor(post, member),
      }
    },

    collection: (ask) => {
      changeFavourite(ask.city, signedIn(ask), 'post', postOf(ask.city, ask.fields.id).id)
    },

    shareNum(ask) {
      const post = postOf(ask.city, ask.fields.id)
      post.shares++
      if (ask.member) post.sharers.push(ask.member.mid)
    },

    examinePocket(ask) {
      const { city, fields } = ask
      if (!reviews(signedIn(ask))) throw new Refusal('您不是审核员')
      const post = postOf(city, fields.id)
      if (post.state !== 'waiting') throw new Refusal('这条信息已经审核过了')
      const passed = fields.status === '1'
      Object.assign(post, { state: passed ? 'shown' : 'refused', reason: passed ? undefined : fields.reason })
    },

    getPocketStore({ city, fields }) {
      const here = placeOf(fields)
      return (postOf(city, fields.pocketid).stores ?? []).map((id) => storeListing(city, city.store(id), here))
    },
  },

  store: {
    userShopList({ city, fields }) {
      const own = city.stores.filter(({ owner }) => String(owner) === fields.mid)
      return own.map((store) => storeListing(city, store, placeOf(fields)))
    },
  },
} satisfies Actions
