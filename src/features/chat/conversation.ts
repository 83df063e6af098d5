import { nextTick, reactive } from 'vue'
import { navigationTo } from '@/app/links'
import { awaited, once } from '@/app/once'
import { usePage } from '@/app/page'
import { memberStays } from '@/app/session'
import { isOne, itemsOf } from '@/app/values'

/** What a message is: for text its HTML stands in `content`, for the others an address or an id. */
export const kinds = { text: 0, picture: 1, video: 2, card: 3, resume: 4 } as const

export interface Message {
  id: string | number
  type?: string | number
  /** 1: on the left, from the other side; 0: on the right. */
  is_my?: string | number
  avatar?: string
  content?: string
  date_time?: string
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
  const state = reactive({
    messages: [] as Message[],
    name: '',
    draft: '',
    older: () => adding.go(),
    send: post,
    sendText,
  })
  let pages = 0
  let oldest = 1
  let callOff = () => {}

  async function get(number: number, insists = false) {
    const fields = { ...address, page: number }
    const { done, refused, lost } = await page.send<Answer>('&p=im&do=get', fields, { insists })
    if (done) {
      state.name = done.data.receive_name || state.name
      pages = Number(done.data.total) || pages || 1
    }
    if (refused?.data.url && page.onTop) navigationTo({ url: refused.data.url })
    return { answer: done?.data, ended: !done && !lost }
  }

  /** A message stands once, whichever answer brings it. */
  function join(first: Message[], then: Message[]) {
    const known = new Set<string>()
    return [...first, ...then].filter(({ id }) => !known.has(String(id)) && known.add(String(id)))
  }

  /** What is new, back to what is known: after a pause it may fill several pages. */
  async function getNews(insists: boolean) {
    let news: Message[] = []
    for (let number = 1; ; number++) {
      const { answer, ended } = await get(number, insists)
      if (!answer) return { ended }
      const list = itemsOf(answer.list)
      if (rich && Number(answer.im_type) === 2) return { news: list.slice(0, 1) }
      news = [...list, ...news]
      const known = new Set(state.messages.map(({ id }) => String(id)))
      if (!known.size || number >= pages || list.some(({ id }) => known.has(String(id)))) return { news }
    }
  }

  async function look(insists = false) {
    callOff()
    const { news, ended } = await getNews(insists)
    if (news) {
      const before = state.messages.length
      state.messages = join(state.messages, news)
      if (!before || (rich && state.messages.length > before)) await toEnd()
    }
    callOff()
    if (!ended && page.visible) callOff = page.after(pause, () => look())
  }
  page.onShow(() => look())
  page.onHide(() => callOff())

  /** Adds what was said before; the message that was at the top stays where it is. */
  const adding = once(async () => {
    const { length } = state.messages
    // What has come meanwhile moves the pages on: the next one may hold nothing that isn't shown.
    while (oldest < pages && state.messages.length === length) {
      const { answer } = await get(oldest + 1)
      if (!answer) return
      oldest++
      const before = page.scrollHeight()
      state.messages = join(itemsOf(answer.list), state.messages)
      await nextTick()
      page.scrollTo(page.scrollHeight() - before)
    }
  })

  async function toEnd() {
    await nextTick()
    page.scrollTo(page.scrollHeight())
  }

  /** Nothing before the first answer: what that brings isn't new. */
  const newestOwn = () => (pages ? (state.messages.findLast(({ is_my }) => !isOne(is_my))?.id ?? 0) : undefined)

  /**
   * Messages go out one after another, also once the page has gone, but never in the name of whoever signs in next. Says
   * whether the server has taken this one.
   */
  function post(kind: number, content: string | number) {
    const stays = memberStays()
    const sent = last.then(() => stays() && awaited(() => postNow(kind, content)))
    last = sent
    return sent
  }
  let last = Promise.resolve(true)

  /** Without an answer the server has taken it, where it stands among the messages now. */
  async function postNow(kind: number, content: string | number) {
    const fields = { send_id: id, send_type: type, receive_type: other_party_type, receive_id: other_party_id }
    const options = { seenIn: '聊天记录', shows: newestOwn, says: '' }
    const show = () => look(true).then(toEnd)
    return Boolean(await page.change('&p=im&do=send', { ...fields, type: kind, content }, show, options))
  }

  /** Sends what was typed. A text that was not taken is back in the box, before what was typed meanwhile. */
  async function sendText(write: (text: string) => string) {
    const { draft } = state
    if (!draft.trim()) return
    state.draft = ''
    if (!(await post(kinds.text, write(draft)))) state.draft = [draft, state.draft].filter(Boolean).join('\n')
  }
  return state
}

const references: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

/** Messages are drawn as rich text on both sides, so what was typed must not be taken for it. */
export const escaped = (text: string) => text.replace(/[&<>"']/g, (sign) => references[sign])
