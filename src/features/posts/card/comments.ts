import { reactive } from 'vue'
import { requireSignIn } from '@/app/session'
import { appState } from '@/app/state'
import { usePage } from '@/app/usePage'
import { isOneOf, type LooseList, toArray, type Value } from '@/app/values'
import { textTypedSince } from '@/parts/forms/requiredFields'
import type { PagedList } from '@/parts/lists/pagedList'
import type { Fields } from '@/platform/http'
import { openPopup } from '@/platform/popups'
import { confirmText, showConfirm, showToast } from '@/platform/prompts'
import { areCommentsClosed, type Comment, commentsOf, type Post, type Reply } from '../post'

/** The texts on a card in a list, and those on the post's own page. */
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
    // Platform rule: this question calls a reply a comment.
    dropReply: '确认删除此条评论?',
  },
}

/**
 * A comment or a reply that the member is writing. `send` returns true if the text was sent and the member has typed
 * nothing since.
 */
export interface CommentDraft {
  text: string
  placeholder: string
  send: (text: string) => Promise<boolean>
}

/**
 * Writes, edits and deletes the comments on a post and their replies. On the post's own page, `list` holds the
 * comments, and `reloadCount` loads their number again. On a card in a list, both are missing.
 */
export function useCommentActions(post: () => Post, list?: PagedList<Comment>, reloadCount?: () => unknown) {
  const page = usePage()
  const texts = list ? words.page : words.card
  const me = () => appState.member ?? {}
  const isMine = (author?: Value) => author !== undefined && String(author) === String(me().mid)
  /**
   * Texts that were typed but not sent, by the comment or reply that they answer. The box shows them when it opens
   * again.
   */
  const unsent = new Map<string, string>()

  const comments = () => (list ? list.rows : commentsOf(post()))
  async function reload() {
    if (list) {
      await list.refresh()
      return reloadCount?.()
    }
    const fields = { id: post().id, page: 1, page_index: Math.max(10, comments().length + 1) }
    const reply = await page.fetchData<{ list?: LooseList<Comment> }>('&p=pocket&do=commentList', fields)
    if (reply) post().comment_list = { list: reply.data.list }
  }

  async function write(placeholder: string, send: CommentDraft['send'], before?: string, to = placeholder) {
    if (!requireSignIn()) return
    const draft: CommentDraft = reactive({
      text: before ?? unsent.get(to) ?? '',
      placeholder,
      async send(text) {
        if (!(await send(text))) return false
        const more = textTypedSince(text, draft.text)
        // If the member has typed on meanwhile, a new comment keeps only the added text in the box. An edit keeps the
        // whole text, because it replaces the old one.
        if (before === undefined || !more) draft.text = more
        // If the box was closed before the response, the sent text was stored as unsent: replace it.
        if (before === undefined) unsent.set(to, more)
        return !more
      },
    })
    const sent = await openPopup<true>(() => import('./CommentBox.vue'), { draft })
    if (before === undefined) unsent.set(to, sent ? '' : draft.text)
  }

  const sendText = <T>(action: string, fields: Fields) =>
    page.post<T>(action, fields, { visibleIn: '评论', for: fields, onFailure: reload })

  function editText(placeholder: string, said: Comment | Reply, action: string, done: string) {
    const { id, content = '' } = said
    return write(
      placeholder,
      async (text) => {
        if (text === content) {
          showToast('请先进行修改')
          return false
        }
        if (!(await page.post(action, { id, type: 1, text }, { onFailure: reload }))) return false
        void page.showSuccess(done)
        said.content = text
        void reload()
        return true
      },
      content,
    )
  }

  async function deleteText(question: string, action: string, { id, content }: Comment | Reply) {
    if (await showConfirm(confirmText(question, content)))
      await page.postAndRefresh(action, { id, type: 0 }, reload, { successText: '删除成功' })
  }

  const changeComment = '&p=pocket&do=changeComment'
  const changeReply = '&p=pocket&do=changeReply'

  return {
    isMine,

    writeComment: () =>
      write(texts.comment, async (content) => {
        const fields = { text: content, id: post().id }
        const done = await sendText<{ cid?: Value; amid?: Value }>('&p=pocket&do=comment', fields)
        if (!done) return false
        void page.showSuccess('评论成功')
        if (list) {
          void reload()
          return true
        }
        const { cid = '', amid = me().mid } = done.data || {}
        const comment = { id: cid, mid: amid, nickname: me().nickname, avatar: me().avatar, content, list: [] }
        post().comment_list = { list: [comment, ...comments()] }
        return true
      }),

    /** Replies to a comment, or to the reply `to` under that comment. */
    replyTo(comment: Comment, to?: Reply) {
      if (areCommentsClosed()) return
      const [amid, name] = to ? [to.smid, to.reply_name] : [comment.mid, comment.nickname]
      const send = async (content: string) => {
        const fields = { id: post().id, cid: comment.id, amid, text: content }
        const done = await sendText<Value>('&p=pocket&do=reply', fields)
        if (!done) return false
        if (!list) showToast('回复成功')
        // A reload may have replaced the comment's object meanwhile.
        const answered = comments().find(({ id }) => isOneOf(id, comment.id)) ?? comment
        const written = { id: done.data, smid: me().mid, reply_name: me().nickname, name, content }
        answered.list = [...toArray(answered.list), written]
        return true
      }
      void write(`回复${name ?? ''}:`, send, undefined, `${comment.id} ${to?.id ?? ''}`)
    },

    editComment: (comment: Comment) => editText(texts.comment, comment, changeComment, texts.commentChanged),

    editReply(reply: Reply) {
      if (list || !areCommentsClosed()) void editText('回复:', reply, changeReply, texts.replyChanged)
    },

    deleteComment: (comment: Comment) => deleteText('确认删除此条评论?', changeComment, comment),
    deleteReply: (reply: Reply) => deleteText(texts.dropReply, changeReply, reply),
  }
}

export type CommentActions = ReturnType<typeof useCommentActions>
