import { computed, nextTick, onScopeDispose, reactive, ref, watch } from 'vue'
import { navigationTo } from '@/app/links'
import { once } from '@/app/once'
import { appState } from '@/app/state'
import { usePage } from '@/app/usePage'
import { isOne, itemsOf } from '@/app/values'
import { timeNow } from '@/platform/now'
import { read, write } from '@/platform/storage'
import { drop, isOwn, type Unsent, unsent } from './unsent'

/** What a message is: for text its HTML stands in `content`, for the others an address or an id. */
export const kinds = { text: 0, picture: 1, video: 2, card: 3, resume: 4 } as const

export interface Message {
  id: string | number
  type?: string | number
  // Platform rule: `is_my` 1 is a message of the other side, 0 one's own.
  is_my?: string | number
  avatar?: string
  content?: string
  date_time?: string
  /** Sends it once more: it hasn't gone out. */
  again?: () => unknown
}

/** One of many, as lists of them show it. */
export interface Conversation {
  id: string | number
  other_party_id: string | number
  other_party_type: string | number
  avatar?: string
  nickname?: string
  /** How many messages haven't been read. */
  total?: string
  type?: string | number
  content?: string
  date_time?: string
}

interface Answer {
  /** The oldest first; page 1 has the newest. */
  list: Message[]
  total: number | string
  im_type?: number | string
  receive_name?: string
}

const pause = 5000

/**
 * The conversation that the page's query names. While the page is on top the server is asked every five seconds for what is
 * new, until it refuses. `rich`: new messages bring the end into sight, and an answer may hold one of them alone.
 */
export function useConversation({ rich }: { rich: boolean }) {
  const page = usePage()
  const { id = '', other_party_id, other_party_type, type } = page.options
  const address = { id, other_party_id, other_party_type, type }
  const to = Object.values(address).join()
  /** Those that the server has taken. */
  const taken = ref<Message[]>([])
  const waiting = computed(() => unsent.filter((one) => one.to === to && isOwn(one)))
  const state = reactive({
    messages: computed(() => [...taken.value, ...waiting.value.map(shown)]),
    name: '',
    /** Why nothing more comes, in the server's words. */
    refused: undefined as string | undefined,
    draft: read('drafts')?.[to] ?? '',
    older: () => adding.go(),
    send: post,
    sendText,
  })
  // It belongs to the conversation, whichever page shows that.
  watch(
    () => state.draft,
    (draft) => write('drafts', { ...read('drafts'), [to]: draft }),
  )
  page.onReturn(() => {
    state.draft = read('drafts')?.[to] ?? state.draft
  })
  let pages = 0
  let oldest = 1
  let callOff = () => {}
  let gone = false
  onScopeDispose(() => {
    gone = true
  })

  /** Whoever has opened it waits for the first answer, and is led away by a refusal. Later ones are read here. */
  let quiet = false

  async function get(number: number) {
    const leads = !quiet
    const fields = { ...address, page: number }
    const { done, refused, lost } = await page.send<Answer>('&p=im&do=get', fields, { asks: true, quiet })
    if (!lost) {
      quiet = true
      state.refused = refused?.message
    }
    if (done) {
      state.name = done.data.receive_name || state.name
      pages = Number(done.data.total) || pages || 1
    }
    if (leads && refused?.data.url && page.onTop) navigationTo({ url: refused.data.url })
    return { answer: done?.data, ended: !done && !lost }
  }

  /** A message stands once, whichever answer brings it. */
  function join(first: Message[], then: Message[]) {
    const known = new Set<string>()
    return [...first, ...then].filter(({ id }) => !known.has(String(id)) && known.add(String(id)))
  }

  /** What is new, back to what is known: after a pause it may fill several pages. */
  async function getNews() {
    let news: Message[] = []
    for (let number = 1; ; number++) {
      const { answer, ended } = await get(number)
      if (!answer) return { ended }
      const list = itemsOf(answer.list)
      if (rich && Number(answer.im_type) === 2) return { news: list.slice(0, 1) }
      news = [...list, ...news]
      const known = new Set(taken.value.map(({ id }) => String(id)))
      if (!known.size || number >= pages || list.some(({ id }) => known.has(String(id)))) return { news }
    }
  }

  /** What has arrived waits no longer. A message stands for one alone: the same may have been sent twice, and got lost once. */
  function settle() {
    for (const message of taken.value) {
      const alike = waiting.value.filter((one) => isSame(message, one))
      const arrived = alike.find(({ done }) => done) ?? alike[0]
      if (arrived) drop(arrived)
      for (const one of alike) one.after = Number(message.id)
    }
    for (const one of waiting.value) if (one.done) drop(one)
  }

  let looks = false
  /** Says whether there was an answer. */
  async function look() {
    callOff()
    looks = true
    const { news, ended } = await getNews()
    looks = false
    if (news) {
      const before = taken.value.length
      taken.value = join(taken.value, news)
      settle()
      if (!before || (rich && taken.value.length > before)) await toEnd()
    }
    callOff()
    if (!ended && page.visible) callOff = page.after(pause, look)
    return Boolean(news)
  }
  void look()
  page.onShow(() => looks || look())
  page.onHide(() => callOff())

  /** Adds what was said before; the message that was at the top stays where it is. */
  const adding = once(async () => {
    const { length } = taken.value
    // What has come meanwhile moves the pages on: the next one may hold nothing that isn't shown.
    while (oldest < pages && taken.value.length === length) {
      const { answer } = await get(oldest + 1)
      if (!answer) return
      oldest++
      const before = page.scrollHeight()
      taken.value = join(itemsOf(answer.list), taken.value)
      await nextTick()
      page.scrollTo(page.scrollHeight() - before)
    }
  })

  async function toEnd() {
    await nextTick()
    page.scrollTo(page.scrollHeight())
  }

  const shown = (one: Unsent): Message => ({
    ...one,
    content: String(one.content),
    is_my: 0,
    avatar: appState.member?.avatar,
    date_time: one.busy ? '发送中' : '',
    again: one.busy ? undefined : () => deliver(one),
  })

  /** Sends something new. A text goes along as it was `typed`. */
  function post(type: number, content: string | number, typed?: string) {
    const id = `${timeNow()} ${unsent.length}`
    unsent.push({ id, mid: appState.member?.mid, to, type, content, typed, busy: true })
    void toEnd()
    return deliver(unsent.at(-1)!)
  }

  /** Messages go out one after another, also once the page has gone. What didn't stays where it is, to be sent again. */
  function deliver(one: Unsent) {
    one.busy = true
    last = last.then(async () => {
      await deliverNow(one)
      one.busy = false
    })
    return last
  }
  let last = Promise.resolve()

  async function deliverNow(one: Unsent) {
    const again = one.after !== undefined
    // One whose answer got lost may have been taken: the conversation says so first.
    if ((again || !pages) && !(await look())) return
    if (!unsent.includes(one)) return
    one.after ??= Math.max(0, ...taken.value.map(({ id }) => Number(id)))
    const fields = { send_id: id, send_type: type, receive_type: other_party_type, receive_id: other_party_id }
    const { type: kind, content } = one
    const { done, refused, lost } = await page.send('&p=im&do=send', { ...fields, type: kind, content })
    if (done) one.done = true
    if ((done || lost) && page.visible) await look().then(toEnd)
    if (done) return drop(one)
    if (lost || gone || ((again || !one.typed) && !refused)) return
    // A text that was refused is back in the box, with those that wait behind it, before what was typed meanwhile.
    const waits = ({ busy, typed, after, ...next }: Unsent) =>
      busy && typed && after === undefined && next.to === to && next.mid === one.mid
    const back = unsent.filter((next) => next === one || waits(next))
    for (const text of back) drop(text)
    state.draft = [...back.map(({ typed }) => typed), state.draft].filter(Boolean).join('\n')
  }

  function sendText(write: (text: string) => string) {
    const { draft } = state
    if (!draft.trim()) return
    state.draft = ''
    void post(kinds.text, write(draft), draft)
  }
  // Keys and the wheel of a mouse pull nothing down.
  page.onScroll((top) => top <= 0 && state.older())
  return state
}

const wordsOf = (html: unknown) => new DOMParser().parseFromString(String(html), 'text/html').body.textContent

/** What tells a message from others: the server may write a text, or the way to a file, anew. */
const gist = (type: number, content: unknown) =>
  type === kinds.text
    ? wordsOf(content)
    : String(content)
        .replace(/[?#].*/, '')
        .split('/')
        .at(-1)

/** Whether a message that the server has taken is one that was sent from here. */
const isSame = ({ id, is_my, type, content }: Message, { after = Number.POSITIVE_INFINITY, ...sent }: Unsent) =>
  !isOne(is_my) &&
  Number(id) > after &&
  Number(type) === sent.type &&
  gist(sent.type, content) === gist(sent.type, sent.content)

const references: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

/** Messages are drawn as rich text on both sides, so what was typed must not be taken for it. */
export const escaped = (text: string) => text.replace(/[&<>"']/g, (sign) => references[sign])
