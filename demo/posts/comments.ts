/*
 * Lets members like posts and write, edit or delete comments and replies. Comments live inside
 * their post and replies inside their comment, so an action either finds the post first or
 * searches the lists of the whole city. Writing needs a phone number; editing and deleting go
 * through `change`, which checks the author.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { getById, newId, paginate } from '../city/records.ts'
import { serializeComment } from './listing.ts'
import { getPost, posts } from './posts.ts'

const commentsIn = (city: City) => posts(city).flatMap(({ comments }) => comments)
/** Comments and replies are stored in many lists, so they take their ids from the counter of the posts. */
const newCommentId = (city: City) => newId(posts(city))

/** Returns the member who writes a comment or a reply. Only members with a phone number can do that. */
function requireCommenter(context: ActionContext) {
  const member = requireMember(context)
  if (String(context.city.platformInfor.cancomment) === '1') throw new Refusal('评论功能已关闭')
  if (!member.mobile) throw new Refusal('未绑定手机号')
  return member
}

function requireText({ fields }: ActionContext) {
  const text = fields.text?.trim()
  if (!text) throw new Refusal('请输入内容')
  return text
}

/** Edits a text (`type` 1) or deletes it. Only its author can do that. */
function change<T extends { id: number; member: number; text: string }>(context: ActionContext, lists: T[][]) {
  const { id, type } = context.fields
  // Ids come from one counter for the whole city, so a search through all lists at once finds the
  // right entry.
  const one = getById(lists.flat(), id, '评论不存在或已删除')
  if (one.member !== requireMember(context).mid) throw new Refusal('只能修改自己的评论')
  // Edits in place. Any other type removes the entry from its original list, which is why the
  // callers pass the stored arrays and not a flat copy.
  if (type === '1') one.text = requireText(context)
  else for (const list of lists) if (list.includes(one)) list.splice(list.indexOf(one), 1)
}

export default {
  pocket: {
    fabulous(context) {
      const { mid } = requireMember(context)
      const post = getPost(context.city, context.fields.id)
      const liked = post.likes.includes(mid)
      // A second call takes the like back.
      post.likes = liked ? post.likes.filter((one) => one !== mid) : [...post.likes, mid]
    },

    commentList({ city, fields }) {
      // `page_index` is the page size, 10 if it is missing or 0, and `total` counts pages, not
      // comments.
      const { rows, pages } = paginate(getPost(city, fields.id).comments, fields.page, Number(fields.page_index) || 10)
      return { list: rows.map((comment) => serializeComment(city, comment)), total: pages }
    },

    comment(context) {
      const { city, fields } = context
      const { mid } = requireCommenter(context)
      const id = newCommentId(city)
      // Newest comments come first. `requireText` runs before `unshift`, so a refused text leaves
      // the list unchanged.
      getPost(city, fields.id).comments.unshift({
        id,
        member: mid,
        text: requireText(context),
        time: city.now(),
        replies: [],
      })
      return { cid: id, amid: mid }
    },

    changeComment: (context) =>
      change(
        context,
        posts(context.city).map(({ comments }) => comments),
      ),

    reply(context) {
      const { city, fields } = context
      const { mid } = requireCommenter(context)
      const { comments } = getPost(city, fields.id)
      const comment = getById(comments, fields.cid, '评论不存在或已删除')
      const id = newCommentId(city)
      // Unlike comments, replies are stored oldest first.
      comment.replies.push({ id, member: mid, to: city.member(fields.amid).mid, text: requireText(context) })
      return id
    },

    changeReply: (context) =>
      change(
        context,
        commentsIn(context.city).map(({ replies }) => replies),
      ),
  },
} satisfies Actions
