import { reactive, type WritableComputedRef } from 'vue'
import { usePage } from '@/app/page'
import { type Id, itemsOf, same } from '@/app/values'
import { openPopup } from '@/platform/popups'
import { confirmed, showToast } from '@/platform/prompts'
import { read } from '@/platform/storage'
import { type Comment, commentsClosed, type Reply } from '../post'

/** What a card says of comments, and what the post's own page says. */
const words = {
  card: {
    comment: '评论',
    commentChanged: '评论修改成功',
    replyChanged: '修改回复成功',
    dropReply: '确认删除此条回复?',
  },
  page: {
    comment: '评论:',
    commentChanged: '修改成功',
    replyChanged: '修改成功',
    dropReply: '确认删除此条评论?',
  },
}

/** Something that is being written. `send` says whether it went out. */
export interface Draft {
  text: string
  placeholder: string
  send: (text: string) => Promise<boolean>
}

/**
 * Comments on a post and replies to them, on its card or on its page: written, changed and deleted in `comments`. `added`
 * is told of a new comment.
 */
export function useTalk(
  post: () => { id: Id },
  where: keyof typeof words,
  comments: WritableComputedRef<Comment[]>,
  added: (comment: Comment) => void,
) {
  const page = usePage()
  const says = words[where]
  const me = () => read('userinfo') ?? {}
  const isMine = (author?: Id) => author !== undefined && String(author) === String(me().mid)
  /** What was typed and not sent: a card brings it back when somebody writes again. */
  const unsent = { comment: '', reply: '' }

  async function write(kind: keyof typeof unsent, send: Draft['send'], before?: string) {
    const placeholder = kind === 'comment' ? says.comment : '回复:'
    const draft: Draft = reactive({ text: before ?? unsent[kind], placeholder, send })
    const sent = await openPopup<true>(() => import('./WriteBox.vue'), { draft })
    if (before === undefined) unsent[kind] = sent || where === 'page' ? '' : draft.text
  }

  /** Lets the member change a text; the same text isn't sent. */
  function change(kind: keyof typeof unsent, what: Comment | Reply, action: string, done: string) {
    const { id, content = '' } = what
    return write(
      kind,
      async (text) => {
        if (text === content) {
          showToast('请先进行修改')
          return false
        }
        if (!(await page.post(action, { id, type: 1, text }))) return false
        what.content = text
        void page.showSuccess(done)
        return true
      },
      content,
    )
  }

  async function drop(question: string, action: string, id: Id, forget: () => void) {
    if (!(await confirmed(question)) || !(await page.post(action, { id, type: 0 }))) return
    void page.showSuccess('删除成功')
    forget()
  }

  const changeComment = '&p=pocket&do=changeComment'
  const changeReply = '&p=pocket&do=changeReply'

  return {
    isMine,

    comment: () =>
      write('comment', async (content) => {
        const fields = { text: content, id: post().id }
        const reply = await page.post<{ cid?: Id; amid?: Id }>('&p=pocket&do=comment', fields, { seenIn: '评论' })
        if (!reply) return false
        const { cid = '', amid = me().mid } = reply.data || {}
        void page.showSuccess('评论成功')
        added({ id: cid, mid: amid, nickname: me().nickname, avatar: me().avatar, content, list: [] })
        return true
      }),

    /** Answers a comment, or what somebody replied to it. */
    answer(comment: Comment, to?: Reply) {
      if (commentsClosed()) return
      const [amid, name] = to ? [to.smid, to.reply_name] : [comment.mid, comment.nickname]
      void write('reply', async (content) => {
        const fields = { id: post().id, cid: comment.id, amid, text: content }
        const reply = await page.post<Id>('&p=pocket&do=reply', fields, { seenIn: '评论' })
        if (!reply) return false
        if (where === 'card') showToast('回复成功')
        // A card tells what people say to the comment's author; all the rest is on the post's page.
        if (where === 'page' || same(amid, comment.mid)) {
          const written = { id: reply.data, smid: me().mid, reply_name: me().nickname, name, content }
          comment.list = [...itemsOf(comment.list), written]
        } else {
          // Changed all the same, for pages that ask for their posts again then.
          comment.list = [...itemsOf(comment.list)]
        }
        return true
      })
    },

    changeComment: (comment: Comment) => change('comment', comment, changeComment, says.commentChanged),

    changeReply(reply: Reply) {
      if (where === 'page' || !commentsClosed()) void change('reply', reply, changeReply, says.replyChanged)
    },

    dropComment: (comment: Comment) =>
      drop('确认删除此条评论?', changeComment, comment.id, () => {
        comments.value = comments.value.filter(({ id }) => id !== comment.id)
      }),

    dropReply: (comment: Comment, reply: Reply) =>
      drop(says.dropReply, changeReply, reply.id, () => {
        comment.list = itemsOf(comment.list).filter(({ id }) => id !== reply.id)
      }),
  }
}

export type Talk = ReturnType<typeof useTalk>
