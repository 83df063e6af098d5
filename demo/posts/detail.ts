/*
 * Serves a post's own page and the actions around it: favourites, sharing, approval and the stores
 * linked to a post. `detail` does most of the work: it decides whether the reader may see the
 * post, counts the view, takes the fields of the list item and then replaces or adds what the page
 * needs. `lockFor` and `placeFor` supply the lock and the place. The handlers change the post
 * record itself, so a share noted here is what `getPacketInfo` checks later for a packet meant for
 * sharers.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { getFavouriteIds, toggleFavourite } from '../city/favourites.ts'
import { getDefaultAddress, hasMembershipCard, type Member } from '../city/members.ts'
import { formatDistance, parsePlace } from '../city/places.ts'
import { toStoreListItem } from '../stores/listing.ts'
import { getCategoryNames, getStoreAttestation, toPostListItem } from './listing.ts'
import { getPacketInfo } from './packets.ts'
import { getPost, getVisiblePosts, type Post } from './posts.ts'

/**
 * A `mid` in this list lets a member read posts that aren't shown and decide on waiting ones.
 */
const reviewers = [1001]

const reviews = (member?: Member) => member !== undefined && reviewers.includes(member.mid)

/**
 * Returns how the later pictures are locked for the reader. 1: until they pay, 2: until they have a membership card, 0:
 * not locked.
 */
function lockFor({ locked, member, opened }: Post, city: City, reader?: Member) {
  if (!locked || (reader && reader.mid === member)) return 0
  // A guest has no card, so he gets 2 here and 1 on the next line.
  if (locked === 'members') return reader && hasMembershipCard(reader, city.now()) ? 0 : 2
  // `opened` receives the reader's `mid` when his order for `payfor` 5 is paid.
  return reader && opened.includes(reader.mid) ? 0 : 1
}

/** The post's place. `addressid` is the reader's default address, if the post has an item for sale. */
function placeFor(post: Post, context: ActionContext) {
  // Falls back to '' for a guest, a sold item, a price of 0 or a reader without a default address.
  const addressid = (post.price && !post.sold && context.member && getDefaultAddress(context.member)?.id) || ''
  if (!post.place) return { address: '', addressid }
  const { address, lat, lng } = post.place
  return {
    address,
    addressid,
    location: { lat: String(lat), lng: String(lng) },
    distance: formatDistance(parsePlace(context.fields), post.place),
  }
}

export default {
  pocket: {
    detail(context) {
      const { city, fields, member } = context
      const post = getPost(city, fields.id)
      // `sold` is the id of the order that bought the item, so the buyer is found through that
      // order.
      const buyer = post.sold && city.order(post.sold).buyer
      const isTheirs = member && [post.member, buyer].includes(member.mid)
      const mayRead = post.state === 'shown' || isTheirs || reviews(member)
      if (!mayRead) throw new Refusal('信息不存在或已删除')
      // Counted after the check above, so a refused request adds nothing, and before
      // `toPostListItem` reads `looks`: with 7 earlier views, the response says 8.
      post.looks++
      const { one, two } = getCategoryNames(post)
      const listed = toPostListItem(city, post, member)
      const lock = lockFor(post, city, member)
      // The order of the keys matters. `listed` comes first, so that the full `img`, the
      // `video_link` and the `attestation` below replace the shortened or different values of the
      // list item.
      return {
        ...listed,
        img: post.pictures,
        video_link: post.video ?? '',
        attestation: getStoreAttestation(city, post.member, 2),
        one_name: one,
        two_name: two,
        hidevideo: lock,
        videoprice: typeof post.locked === 'number' ? post.locked.toFixed(2) : '0.00',
        diylist: post.answers.map(({ kind, title, value }) => ({ id: kind, data: { title, value } })),
        ...placeFor(post, context),
        likeids: listed.fabulous_avatar,
        remark: post.remark,
        remarkcolor: '#5a6068',
        info_total: getVisiblePosts(city).filter((one) => one.member === post.member).length,
        is_collection: getFavouriteIds(city, member, 'post').includes(post.id) ? 1 : 0,
        tipsflag: lock === 2 ? 1 : 0,
        comment_total: post.comments.length,
        replyStatus: 1,
        commentStatus: 1,
        transferom: post.oldPrice ?? '',
        ...getPacketInfo(post, member),
      }
    },

    collection: (context) => {
      toggleFavourite(context.city, requireMember(context), 'post', getPost(context.city, context.fields.id).id)
    },

    shareNum(context) {
      const post = getPost(context.city, context.fields.id)
      // A guest's share raises the number, but only a signed-in member is remembered in `sharers`.
      // Sharing twice adds the `mid` twice, which makes no difference to a lookup with `includes`.
      post.shares++
      if (context.member) post.sharers.push(context.member.mid)
    },

    examinePocket(context) {
      const { city, fields } = context
      if (!reviews(requireMember(context))) throw new Refusal('您不是审核员')
      const post = getPost(city, fields.id)
      // A decision moves the post out of 'waiting', so a second reviewer can't overturn it here.
      if (post.state !== 'waiting') throw new Refusal('这条信息已经审核过了')
      // Any `status` other than '1' refuses the post. Passing it clears `reason`.
      const passed = fields.status === '1'
      Object.assign(post, { state: passed ? 'shown' : 'refused', reason: passed ? undefined : fields.reason })
    },

    getPocketStore({ city, fields }) {
      const here = parsePlace(fields)
      return (getPost(city, fields.pocketid).stores ?? []).map((id) => toStoreListItem(city, city.store(id), here))
    },
  },

  store: {
    userShopList({ city, fields }) {
      // `mid` of the request is text, so the owner's number is converted before comparing. Without
      // `mid` the list is empty.
      const own = city.stores.filter(({ owner }) => String(owner) === fields.mid)
      return own.map((store) => toStoreListItem(city, store, parsePlace(fields)))
    },
  },
} satisfies Actions
