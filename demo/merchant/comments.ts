/*
 * Lets a store's staff, or a worker who was reviewed, list, hide and answer reviews. The methods
 * for a single review go through `commentOf`, which finds it and checks the permission before
 * anything is read or changed. A review holds at most one reply, stored on the review itself, so a
 * reply has no id of its own.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import { getById, paginate } from '../city/records.ts'
import { requireDuty } from '../city/staff.ts'
import { findProviderEntry } from '../homemaking/providerEntries.ts'
import { services } from '../homemaking/services.ts'
import { type Review, reviews } from '../orders/reviews.ts'

/** Returns a comment that the member may reply to, and the name shown with the reply (`answers`). */
function commentOf(context: ActionContext, id = context.fields.commentid) {
  const comment = getById(reviews(context.city), id, '评价不存在或已删除')
  const member = requireMember(context)
  // The reviewed worker answers under their own nickname and needs no role at the store. For
  // others, `requireDuty` makes the check and also supplies the store whose name is shown.
  const answers =
    comment.worker === member.mid ? member.nickname : requireDuty(context, comment.store, 'manage').store.name
  return { comment, answers }
}

/** Star ratings by filter. 1: good, 2: medium, 3: bad. */
const ranks: Record<string, number[]> = { 1: [4, 5], 2: [2, 3], 3: [1] }

/**
 * Looks for a home service first, then for goods. A review with neither shows the store itself,
 * with prices of 0.
 */
function goodsOf({ city }: ActionContext, { goods, store, service }: Review) {
  const done = services(city).find(({ id }) => id === service)
  if (done) return { name: done.title, picture: done.thumb, price: done.price, oldPrice: done.price }
  const { name, pictures, price, oldPrice } = goods
    ? city.goods(goods)
    : { ...city.store(store), price: 0, oldPrice: 0 }
  return { name, picture: pictures[0], price, oldPrice }
}

export default {
  store: {
    commentList(context) {
      const { storeid, rank, page, personal } = context.fields
      // With `personal`, `storeid` is the id of the member's own entry as a provider of home services.
      const { mid } = requireMember(context)
      // If `storeid` isn't the member's own entry, this is false and the list stays empty instead
      // of being refused.
      const entry = personal && String(findProviderEntry(context.city, mid)?.id) === storeid
      const id = personal ? undefined : requireDuty(context, storeid, 'manage').store.id
      // Filtering creates a new array, so sorting doesn't reorder the stored reviews. Rank 2, for
      // example, keeps reviews with 2 or 3 stars.
      const wanted = reviews(context.city)
        .filter(({ store, worker }) => (personal ? entry && worker === mid : store === id))
        .filter(({ stars }) => !rank || ranks[rank].includes(stars))
        .sort((one, other) => other.time - one.time)
      const { rows, pages } = paginate(wanted, page)
      const list = rows.map((one) => {
        const { avatar: headimg, nickname } = context.city.member(one.mid)
        return {
          id: one.id,
          status: one.hidden ? '0' : '1',
          replyone: one.reply ? 2 : 1,
          goodsimg: goodsOf(context, one).picture,
          text: one.text,
          star: one.stars,
          headimg,
          nickname,
          replytextone: one.reply ?? '',
        }
      })
      return { list, totalpage: pages }
    },

    hideCommnet(context) {
      const { comment } = commentOf(context)
      // This is a switch: a second call shows the review again.
      comment.hidden = !comment.hidden
    },

    commnetDetail(context) {
      const { comment, answers } = commentOf(context)
      const { avatar, nickname } = context.city.member(comment.mid)
      const goods = goodsOf(context, comment)
      return {
        avatar,
        nickname,
        createtime: formatDateTime(comment.time),
        star: comment.stars,
        text: comment.text,
        pic: comment.pictures,
        goodsimg: goods.picture,
        goodsname: goods.name,
        goodsprcie: goods.price.toFixed(2),
        goodsoldprice: goods.oldPrice.toFixed(2),
        replylist: comment.reply ? [{ id: comment.id, nickname: answers, content: comment.reply }] : [],
      }
    },

    commentReply(context) {
      const { comment } = commentOf(context)
      // A reply of only spaces becomes empty here and is refused.
      const text = context.fields.replytext?.trim()
      if (!text) throw new Refusal('请输入回复内容')
      if (comment.reply) throw new Refusal('已经回复过了，删除原来的回复就可以重写')
      comment.reply = text
    },
  },

  housekeep: {
    deleteMessage(context) {
      // `id` is the id of the review, which `commnetDetail` also gives to the reply. Clearing the
      // reply allows a new one.
      commentOf(context, context.fields.id).comment.reply = undefined
    },
  },
} satisfies Actions
