import { computed, reactive, ref } from 'vue'
import { useLoad } from '@/app/load'
import { useAction } from '@/app/useAction'
import { usePage } from '@/app/usePage'
import { type Id, isOneOf, type LooseList, toArray } from '@/app/values'
import { useToggle } from '@/parts/useToggle'

export interface Reply {
  nickname?: string
  content?: string
}

/** What a customer says of a service. */
export interface ServiceReview {
  id: Id
  avatar?: string
  nickname?: string
  /** As it is shown. */
  createtime?: string
  star?: Id
  text?: string
  pic?: LooseList<string>
  /** 0: the member doesn't like it yet. */
  praiseflag?: Id
  praisetotal?: Id
  /** What the provider says to it. */
  replytextone?: string
  replylist?: LooseList<Reply>
  replytotal?: Id
}

/** What comes with a page that tells what customers say. */
export interface WithReviews {
  comment?: LooseList<ServiceReview>
  /** How many pages there are. */
  commenttotal?: Id
}

/**
 * The reply of a page that tells what customers say: the first page of it comes along, `more` asks for the next one,
 * `refresh` for the whole page with as many as were there. `like` turns that of the reader. `leads` are those of `page.post`.
 */
export function useDetailsWithReviews<T extends WithReviews>(
  action: string,
  id: Id,
  leads?: Record<string, () => unknown>,
) {
  const page = usePage()
  const loadedPages = ref(1)
  const fetchReviews = async (ask: typeof page.fetchData, number: number) => {
    const reply = await ask<LooseList<ServiceReview>>('&p=housekeep&do=showMoreComment', { id, page: number })
    return reply && toArray(reply.data)
  }

  const load = async (ask: typeof page.fetchData) => {
    const found = await ask<T>(action, { id }, { leads })
    if (!found) return undefined
    const comment = toArray(found.data.comment)
    for (let number = 2; number <= loadedPages.value; number++) {
      const old = await fetchReviews(ask, number)
      if (!old) loadedPages.value = number - 1
      else comment.push(...old)
    }
    return { ...found.data, comment }
  }
  // Whoever comes back may have signed in, or hold the membership card by now.
  const reply = useLoad<T>(load, { reloadOnReturn: true })

  const comments = computed(() => toArray(reply.data.comment))
  const more = useAction(async () => {
    const before = reply.data
    const next = await page.whileLoading('加载中', () => fetchReviews(page.fetchData, loadedPages.value + 1))
    if (!next || reply.data !== before) return
    loadedPages.value++
    reply.data.comment = [...comments.value, ...next]
  })
  const ended = computed(() => loadedPages.value >= (Number(reply.data.commenttotal) || 1))

  const isLiked = (cid: Id) => !isOneOf(comments.value.find((one) => one.id === cid)?.praiseflag, 0)
  const like = useToggle(reply, isLiked, (turn, cid: Id) => turn('&p=housekeep&do=clickPraise', { cid }))
  return { reply, reviews: reactive({ rows: comments, ended, more, like, refresh: reply.refresh }) }
}

export type Reviews = ReturnType<typeof useDetailsWithReviews>['reviews']

/**
 * The replies to an evaluation, once the server was asked for the others: it may bring all of them, or only those that were
 * missing.
 */
export function mergeReplies(shown: Reply[], brought: Reply[]) {
  const others = [...brought]
  const isWhole = shown.every(({ nickname, content }) => {
    const at = others.findIndex((one) => one.nickname === nickname && one.content === content)
    return at >= 0 && others.splice(at, 1)
  })
  return isWhole ? brought : [...shown, ...brought]
}
