import { type Actions, type Ask, Refusal } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import { byId, pageOf } from '../city/records.ts'
import { type Review, reviews } from '../orders/reviews.ts'
import { atWork } from './staff.ts'

/** A comment on one of the member's stores. */
function commentOf(ask: Ask, id = ask.fields.commentid) {
  const comment = byId(reviews(ask.city), id, '评价不存在或已删除')
  return { comment, store: atWork(ask, comment.store, 'manage').store }
}

/** Good, middling, bad: what each filter lets through. */
const ranks: Record<string, number[]> = { 1: [4, 5], 2: [2, 3], 3: [1] }

function goodsOf({ city }: Ask, { goods, store }: Review) {
  const { name, pictures, price, oldPrice } = goods
    ? city.goods(goods)
    : { ...city.store(store), price: 0, oldPrice: 0 }
  return { name, picture: pictures[0], price, oldPrice }
}

export default {
  store: {
    commentList(ask) {
      const { storeid, rank, page, personal } = ask.fields
      // Whoever offers homemaking has no comments yet.
      const id = personal ? 0 : atWork(ask, storeid, 'manage').store.id
      const wanted = reviews(ask.city)
        .filter(({ store, stars }) => store === id && (!rank || ranks[rank].includes(stars)))
        .sort((one, other) => other.time - one.time)
      const { rows, pages } = pageOf(wanted, page)
      const list = rows.map((one) => {
        const { avatar: headimg, nickname } = ask.city.member(one.mid)
        return {
          id: one.id,
          status: one.hidden ? '0' : '1',
          replyone: one.reply ? 2 : 1,
          goodsimg: goodsOf(ask, one).picture,
          text: one.text,
          star: one.stars,
          headimg,
          nickname,
          replytextone: one.reply ?? '',
        }
      })
      return { list, totalpage: pages }
    },

    hideCommnet(ask) {
      const { comment } = commentOf(ask)
      comment.hidden = !comment.hidden
    },

    commnetDetail(ask) {
      const { comment, store } = commentOf(ask)
      const { avatar, nickname } = ask.city.member(comment.mid)
      const goods = goodsOf(ask, comment)
      return {
        avatar,
        nickname,
        createtime: minuteText(comment.time),
        star: comment.stars,
        text: comment.text,
        pic: comment.pictures,
        goodsimg: goods.picture,
        goodsname: goods.name,
        goodsprcie: goods.price.toFixed(2),
        goodsoldprice: goods.oldPrice.toFixed(2),
        replylist: comment.reply ? [{ id: comment.id, nickname: store.name, content: comment.reply }] : [],
      }
    },

    commentReply(ask) {
      const { comment } = commentOf(ask)
      const text = ask.fields.replytext?.trim()
      if (!text) throw new Refusal('请输入回复内容')
      if (comment.reply) throw new Refusal('已经回复过了，删除原来的回复就可以重写')
      comment.reply = text
    },
  },

  housekeep: {
    deleteMessage(ask) {
      commentOf(ask, ask.fields.id).comment.reply = undefined
    },
  },
} satisfies Actions
