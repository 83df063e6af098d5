import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import { byId, pageOf } from '../city/records.ts'
import { entryOf } from '../homemaking/entries.ts'
import { services } from '../homemaking/services.ts'
import { type Review, reviews } from '../orders/reviews.ts'
import { atWork } from './staff.ts'

/** A comment on one of the member's stores, or on their own work. */
function commentOf(ask: Ask, id = ask.fields.commentid) {
  const comment = byId(reviews(ask.city), id, '评价不存在或已删除')
  const member = signedIn(ask)
  const answers = comment.worker === member.mid ? member.nickname : atWork(ask, comment.store, 'manage').store.name
  return { comment, answers }
}

/** Good, middling, bad: what each filter lets through. */
const ranks: Record<string, number[]> = { 1: [4, 5], 2: [2, 3], 3: [1] }

function goodsOf({ city }: Ask, { goods, store, service }: Review) {
  const done = services(city).find(({ id }) => id === service)
  if (done) return { name: done.title, picture: done.thumb, price: done.price, oldPrice: done.price }
  const { name, pictures, price, oldPrice } = goods
    ? city.goods(goods)
    : { ...city.store(store), price: 0, oldPrice: 0 }
  return { name, picture: pictures[0], price, oldPrice }
}

export default {
  store: {
    commentList(ask) {
      const { storeid, rank, page, personal } = ask.fields
      // A neighbour's number is that of their entry.
      const { mid } = signedIn(ask)
      const entry = personal && String(entryOf(ask.city, mid)?.id) === storeid
      const id = personal ? undefined : atWork(ask, storeid, 'manage').store.id
      const wanted = reviews(ask.city)
        .filter(({ store, worker }) => (personal ? entry && worker === mid : store === id))
        .filter(({ stars }) => !rank || ranks[rank].includes(stars))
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
      const { comment, answers } = commentOf(ask)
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
        replylist: comment.reply ? [{ id: comment.id, nickname: answers, content: comment.reply }] : [],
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
