import { computed, reactive, ref } from 'vue'
import { useLoad } from '@/app/load'
import { once } from '@/app/once'
import { usePage } from '@/app/usePage'
import { type Id, itemsOf, type Loose, same } from '@/app/values'
import { useSwitch } from '@/parts/useSwitch'

export interface Reply {
  nickname?: string
  content?: string
}

/** What a customer says of a service. */
export interface Evaluation {
  id: Id
  avatar?: string
  nickname?: string
  /** As it is shown. */
  createtime?: string
  star?: Id
  text?: string
  pic?: Loose<string>
  /** 0: the member doesn't like it yet. */
  praiseflag?: Id
  praisetotal?: Id
  /** What the provider says to it. */
  replytextone?: string
  replylist?: Loose<Reply>
  replytotal?: Id
}

/** What comes with a page that tells what customers say. */
export interface Evaluated {
  comment?: Loose<Evaluation>
  /** How many pages there are. */
  commenttotal?: Id
}

/**
 * The reply of a page that tells what customers say: the first page of it comes along, `more` asks for the next one,
 * `refresh` for the whole page with as many as were there. `like` turns that of the reader. `leads` are those of `page.post`.
 */
export function useEvaluated<T extends Evaluated>(action: string, id: Id, leads?: Record<string, () => unknown>) {
  const page = usePage()
  const shown = ref(1)
  const further = async (ask: typeof page.ask, number: number) => {
    const reply = await ask<Loose<Evaluation>>('&p=housekeep&do=showMoreComment', { id, page: number })
    return reply && itemsOf(reply.data)
  }

  const load = async (ask: typeof page.ask) => {
    const found = await ask<T>(action, { id }, { leads })
    if (!found) return undefined
    const comment = itemsOf(found.data.comment)
    for (let number = 2; number <= shown.value; number++) {
      const old = await further(ask, number)
      if (!old) shown.value = number - 1
      else comment.push(...old)
    }
    return { ...found.data, comment }
  }
  // Whoever comes back may have signed in, or hold the membership card by now.
  const reply = useLoad<T>(load, { askOnReturn: true })

  const comments = computed(() => itemsOf(reply.data.comment))
  const more = once(async () => {
    const before = reply.data
    const next = await page.whileLoading('加载中', () => further(page.ask, shown.value + 1))
    if (!next || reply.data !== before) return
    shown.value++
    reply.data.comment = [...comments.value, ...next]
  })
  const ended = computed(() => shown.value >= (Number(reply.data.commenttotal) || 1))

  const isLiked = (cid: Id) => !same(comments.value.find((one) => one.id === cid)?.praiseflag, 0)
  const like = useSwitch(reply, isLiked, (turn, cid: Id) => turn('&p=housekeep&do=clickPraise', { cid }))
  return { reply, evaluations: reactive({ rows: comments, ended, more, like, refresh: reply.ask }) }
}

export type Evaluations = ReturnType<typeof useEvaluated>['evaluations']

/**
 * The replies to an evaluation, once the server was asked for the others: it may bring all of them, or only those that were
 * missing.
 */
export function allReplies(shown: Reply[], brought: Reply[]) {
  const others = [...brought]
  const isWhole = shown.every(({ nickname, content }) => {
    const at = others.findIndex((one) => one.nickname === nickname && one.content === content)
    return at >= 0 && others.splice(at, 1)
  })
  return isWhole ? brought : [...shown, ...brought]
}
