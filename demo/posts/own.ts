/*
 * Lets authors see and manage their own posts. `ownPost` guards the handlers: it finds the post
 * and refuses anyone but its author. `deletePost` serves both the author's request and `whenGone`,
 * which removes the posts of a member.
 */
import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { type Member, whenGone } from '../city/members.ts'
import { wholeAddress } from '../places/addresses.ts'
import { postListing } from './listing.ts'
import { feeOrder, promotionPrice, refreshPrice } from './orders.ts'
import { takeBackPacket } from './packets.ts'
import { type Post, postOf, posts } from './posts.ts'

export const states = { shown: 0, waiting: 1, refused: 2, unpaid: 5, deleted: 9 }

/** A post as its author sees it in his list. */
export function ownListing(city: City, post: Post, reader?: Member) {
  // Without a sale this is undefined, and spreading it below adds no buyer fields.
  const sale = post.sold ? city.order(post.sold) : undefined
  return {
    ...postListing(city, post, reader),
    status: states[post.state],
    reason: post.reason ?? '',
    redpackstatus: post.packet ? 1 : 0,
    fullchnnel: post.promoted ? 1 : 0,
    orderid: feeOrder(city, post)?.id ?? '',
    ...(sale && {
      buynickname: sale.address?.name,
      buymobile: sale.address?.mobile,
      address: sale.address && wholeAddress(sale.address),
    }),
  }
}

/** The post that its author wants to change. */
export function ownPost(ask: Ask) {
  const post = postOf(ask.city, ask.fields.id)
  if (post.member !== signedIn(ask).mid) throw new Refusal('这不是您发布的信息')
  return post
}

/**
 * The packet is settled first, while the post still has it. A sold post stays in the list as
 * 'deleted', so its order still has a post to refer to; an unsold one is removed.
 */
function deletePost(city: City, post: Post) {
  takeBackPacket(city, post)
  if (post.sold) post.state = 'deleted'
  else posts(city).splice(posts(city).indexOf(post), 1)
}
whenGone((city, mid) => {
  // `filter` makes a new array, so removing posts from the original during the loop skips none.
  for (const post of posts(city).filter(({ member }) => member === mid)) deletePost(city, post)
})

export default {
  pocket: {
    delete: (ask) => deletePost(ask.city, ownPost(ask)),

    refreshPocket(ask) {
      const post = ownPost(ask)
      const price = refreshPrice(post, ask)
      // A free refresh happens at once. Otherwise the post stays as it is and the app gets the
      // price to pay.
      if (!price) post.time = ask.city.now()
      return { prcie: price.toFixed(2) }
    },

    channelPocket(ask) {
      if (ownPost(ask).promoted) throw new Refusal('这条信息已经推广了')
      return { prcie: promotionPrice.toFixed(2) }
    },
  },
} satisfies Actions
