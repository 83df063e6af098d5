import { computed, reactive, ref } from 'vue'
import { useLoad } from '@/app/load'
import { useAction } from '@/app/useAction'
import { usePage } from '@/app/usePage'
import { isOneOf, type LooseList, toArray, type Value } from '@/app/values'
import { useToggle } from '@/parts/useToggle'

export interface Reply {
  nickname?: string
  content?: string
}

export interface ServiceReview {
  id: Value
  avatar?: string
  nickname?: string
  /** Formatted date. */
  createtime?: string
  star?: Value
  text?: string
  pic?: LooseList<string>
  /** 0: the member hasn't liked the review. */
  praiseflag?: Value
  praisetotal?: Value
  /** The provider's answer to the review. */
  replytextone?: string
  replylist?: LooseList<Reply>
  replytotal?: Value
}

export interface WithReviews {
  comment?: LooseList<ServiceReview>
  /** Number of pages. */
  commenttotal?: Value
}

/**
 * Loads a details page. Its response contains the first page of reviews, and `more` loads the next one. `refresh`
 * reloads the details and all reviews that were loaded. `onRefusal` are handlers for refusals, by message.
 */
export function useDetailsWithReviews<T extends WithReviews>(
  action: string,
  id: Value,
  onRefusal?: Record<string, () => unknown>,
) {
  const page = usePage()
  const loadedPages = ref(1)
  const fetchReviews = async (fetchData: typeof page.fetchData, number: number) => {
    const reply = await fetchData<LooseList<ServiceReview>>('&p=housekeep&do=showMoreComment', { id, page: number })
    return reply && toArray(reply.data)
  }

  const load = async (fetchData: typeof page.fetchData) => {
    const found = await fetchData<T>(action, { id }, { onRefusal })
    if (!found) return undefined
    const comment = toArray(found.data.comment)
    for (let number = 2; number <= loadedPages.value; number++) {
      const old = await fetchReviews(fetchData, number)
      if (!old) loadedPages.value = number - 1
      else comment.push(...old)
    }
    return { ...found.data, comment }
  }
  // The user may have signed in or bought the membership card on another page.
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

  const isLiked = (cid: Value) => !isOneOf(comments.value.find((one) => isOneOf(one.id, cid))?.praiseflag, 0)
  const like = useToggle(reply, isLiked, (turn, cid: Value) => turn('&p=housekeep&do=clickPraise', { cid }))
  return { reply, reviews: reactive({ rows: comments, ended, more, like, refresh: reply.refresh }) }
}

export type Reviews = ReturnType<typeof useDetailsWithReviews>['reviews']

/** Adds the remaining replies to the shown ones. The server returns either all replies or only the missing ones. */
export function mergeReplies(shown: Reply[], brought: Reply[]) {
  const others = [...brought]
  const isWhole = shown.every(({ nickname, content }) => {
    const at = others.findIndex((one) => one.nickname === nickname && one.content === content)
    return at >= 0 && others.splice(at, 1)
  })
  return isWhole ? brought : [...shown, ...brought]
}
