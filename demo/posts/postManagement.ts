/*
 * Lets authors delete their posts, renew them and ask the price of a promotion, and turns a post
 * into the row that its author sees in a list. The actions get their post through
 * `requireOwnPost`, which refuses a member who didn't write it. Deleting one post and deleting an
 * account both end in `deletePost`.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { type Member, onAccountDeleted } from '../city/members.ts'
import { formatFullAddress } from '../places/addresses.ts'
import { toPostListItem } from './listing.ts'
import { findFeeOrder, getRefreshPrice, promotionPrice } from './orders.ts'
import { refundPacket } from './packets.ts'
import { getPost, type Post, posts } from './posts.ts'

export const postStates = { shown: 0, waiting: 1, refused: 2, unpaid: 5, deleted: 9 }

export function toOwnPostListItem(city: City, post: Post, reader?: Member) {
  const sale = post.sold ? city.order(post.sold) : undefined
  return {
    ...toPostListItem(city, post, reader),
    status: postStates[post.state],
    reason: post.reason ?? '',
    redpackstatus: post.packet ? 1 : 0,
    fullchnnel: post.promoted ? 1 : 0,
    orderid: findFeeOrder(city, post)?.id ?? '',
    ...(sale && {
      buynickname: sale.address?.name,
      buymobile: sale.address?.mobile,
      address: sale.address && formatFullAddress(sale.address),
    }),
  }
}

export function requireOwnPost(context: ActionContext) {
  const post = getPost(context.city, context.fields.id)
  if (post.member !== requireMember(context).mid) throw new Refusal('这不是您发布的信息')
  return post
}

/**
 * The post must be in the city's list: for an absent one `indexOf` gives -1, and `splice` would
 * take out the last post. The refund comes first, while the post is still in place.
 */
function deletePost(city: City, post: Post) {
  refundPacket(city, post)
  if (post.sold) post.state = 'deleted'
  else posts(city).splice(posts(city).indexOf(post), 1)
}
onAccountDeleted((city, mid) => {
  // `filter` makes a new array, so the loop doesn't skip posts while `deletePost` takes them out
  // of the city's list.
  for (const post of posts(city).filter(({ member }) => member === mid)) deletePost(city, post)
})

export default {
  pocket: {
    delete: (context) => deletePost(context.city, requireOwnPost(context)),

    refreshPocket(context) {
      const post = requireOwnPost(context)
      const price = getRefreshPrice(post, context)
      // A free refresh happens at once. If there is a price, this call just reports it and leaves
      // the time as it was.
      if (!price) post.time = context.city.now()
      return { prcie: price.toFixed(2) }
    },

    channelPocket(context) {
      if (requireOwnPost(context).promoted) throw new Refusal('这条信息已经推广了')
      return { prcie: promotionPrice.toFixed(2) }
    },
  },
} satisfies Actions
