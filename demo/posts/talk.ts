/*
 * Lets members like a post, comment on it and reply to comments. Comments are stored in their post
 * and replies in their comment, but `change` finds either by its id alone, across the whole city.
 * Both kinds of new text pass through `speaker` and `said`, while a change needs just the sign-in
 * of the writer.
 */
import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { byId, newId, pageOf } from '../city/records.ts'
import { shownComment } from './listing.ts'
import { postOf, posts } from './posts.ts'

const commentsIn = (city: City) => posts(city).flatMap(({ comments }) => comments)

/** Who says something has left a number, and says more than nothing. */
function speaker(ask: Ask) {
  const member = signedIn(ask)
  if (String(ask.city.platformInfor.cancomment) === '1') throw new Refusal('评论功能已关闭')
  if (!member.mobile) throw new Refusal('未绑定手机号')
  return member
}

function said({ fields }: Ask) {
  const text = fields.text?.trim()
  if (!text) throw new Refusal('请输入内容')
  return text
}

/** Changes a text (`type` 1) or takes it out of its list; only its writer may. */
function change<T extends { id: number; member: number; text: string }>(ask: Ask, lists: T[][]) {
  const { id, type } = ask.fields
  // `flat` gives a new array with the same objects. That is enough to edit a text, but a removal
  // has to find the original list that holds the object.
  const one = byId(lists.flat(), id, '评论不存在或已删除')
  if (one.member !== signedIn(ask).mid) throw new Refusal('只能修改自己的评论')
  if (type === '1') one.text = said(ask)
  else for (const list of lists) if (list.includes(one)) list.splice(list.indexOf(one), 1)
}

/** Likes, comments and what is answered to them. */
export default {
  pocket: {
    fabulous(ask) {
      const { mid } = signedIn(ask)
      const post = postOf(ask.city, ask.fields.id)
      // A second call takes the like back, so a member is in the list at most once.
      const liked = post.likes.includes(mid)
      post.likes = liked ? post.likes.filter((one) => one !== mid) : [...post.likes, mid]
    },

    commentList({ city, fields }) {
      // A missing, zero or non-numeric `page_index` gives pages of 10 comments.
      const { rows, pages } = pageOf(postOf(city, fields.id).comments, fields.page, Number(fields.page_index) || 10)
      return { list: rows.map((comment) => shownComment(city, comment)), total: pages }
    },

    comment(ask) {
      const { city, fields } = ask
      const { mid } = speaker(ask)
      // Counts the comments of all posts, because `changeComment` gets no post and an id must be
      // unique in the city.
      const id = newId(commentsIn(city))
      postOf(city, fields.id).comments.unshift({ id, member: mid, text: said(ask), time: city.now(), replies: [] })
      return { cid: id, amid: mid }
    },

    changeComment: (ask) =>
      change(
        ask,
        posts(ask.city).map(({ comments }) => comments),
      ),

    reply(ask) {
      const { city, fields } = ask
      const { mid } = speaker(ask)
      const { comments } = postOf(city, fields.id)
      const comment = byId(comments, fields.cid, '评论不存在或已删除')
      const id = newId(commentsIn(city).flatMap(({ replies }) => replies))
      // `amid` is the member who is answered. `comment` returns its author under the same name.
      comment.replies.push({ id, member: mid, to: city.member(fields.amid).mid, text: said(ask) })
      return id
    },

    changeReply: (ask) =>
      change(
        ask,
        commentsIn(ask.city).map(({ replies }) => replies),
      ),
  },
} satisfies Actions
