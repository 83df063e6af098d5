import { computed, nextTick, onScopeDispose, reactive, ref, watch } from 'vue'
import { navigationTo } from '@/app/links'
import { appState } from '@/app/state'
import { useAction } from '@/app/useAction'
import { usePage } from '@/app/usePage'
import { isYes, toArray } from '@/app/values'
import { serverNow } from '@/platform/now'
import { readStorage, writeStorage } from '@/platform/storage'
import { isMine, removeUnsent, type UnsentMessage, unsentMessages } from './unsentMessages'

/**
 * Types of messages. `content` holds HTML for a text, a URL for a picture or a video, and an id for a card or a resume.
 */
export const messageTypes = { text: 0, picture: 1, video: 2, card: 3, resume: 4 } as const

export interface Message {
  id: string | number
  type?: string | number
  // Platform rule: `is_my` is 1 for messages from the other side, and 0 for the member's own.
  is_my?: string | number
  avatar?: string
  content?: string
  date_time?: string
  /** Missing unless sending has failed. */
  resend?: () => unknown
}

export const isOwn = ({ is_my }: Message) => !isYes(is_my)

export interface Conversation {
  id: string | number
  other_party_id: string | number
  other_party_type: string | number
  avatar?: string
  nickname?: string
  /** Number of unread messages. */
  total?: string
  type?: string | number
  content?: string
  date_time?: string
}

interface Answer {
  /** The oldest message comes first. Page 1 holds the newest messages. */
  list: Message[]
  total: number | string
  im_type?: number | string
  receive_name?: string
}

const pollInterval = 5000

/**
 * Loads the conversation that the page address names. While the page is on top, it polls for new messages, until the
 * server refuses. `rich`: new messages scroll the page to the end, and if `im_type` is 2, only the first message of the
 * response is new.
 */
export function useConversation({ rich }: { rich: boolean }) {
  const page = usePage()
  const { id = '', other_party_id, other_party_type, type } = page.options
  const address = { id, other_party_id, other_party_type, type }
  const to = Object.values(address).join()
  const serverMessages = ref<Message[]>([])
  const unsentHere = computed(() => unsentMessages.filter((one) => one.to === to && isMine(one)))
  const state = reactive({
    messages: computed(() => [...serverMessages.value, ...unsentHere.value.map(toMessage)]),
    name: '',
    /** Reason for the server's refusal, which ends the polling. */
    refused: undefined as string | undefined,
    draft: readStorage('drafts')?.[to] ?? '',
    loadOlder: () => addOlder.run(),
    send: sendNew,
    sendText,
  })
  // Share the draft through the storage, because two pages can show the same conversation.
  watch(
    () => state.draft,
    (draft) => writeStorage('drafts', { ...readStorage('drafts'), [to]: draft }),
  )
  page.onReturn(() => {
    state.draft = readStorage('drafts')?.[to] ?? state.draft
  })
  let pages = 0
  let oldest = 1
  let cancelPoll = () => {}
  let disposed = false
  onScopeDispose(() => {
    disposed = true
  })

  /** A refusal of the first request shows a message and may open another page. Later refusals only show in the chat. */
  let quiet = false

  async function loadPage(number: number) {
    const isFirstRequest = !quiet
    const fields = { ...address, page: number }
    const { done, refused, lost } = await page.send<Answer>('&p=im&do=get', fields, { readOnly: true, quiet })
    if (!lost) {
      quiet = true
      state.refused = refused?.message
    }
    if (done) {
      state.name = done.data.receive_name || state.name
      pages = Number(done.data.total) || pages || 1
    }
    if (isFirstRequest && refused?.data.url && page.onTop) navigationTo({ url: refused.data.url })
    return { answer: done?.data, ended: !done && !lost }
  }

  /** Joins two lists. Messages with the same id appear only once. */
  function mergeMessages(first: Message[], then: Message[]) {
    const known = new Set<string>()
    return [...first, ...then].filter(({ id }) => !known.has(String(id)) && known.add(String(id)))
  }

  /** Loads pages until one holds a known message: after a pause, new messages may fill several pages. */
  async function loadNew() {
    let news: Message[] = []
    for (let number = 1; ; number++) {
      const { answer, ended } = await loadPage(number)
      if (!answer) return { ended }
      const list = toArray(answer.list)
      if (rich && Number(answer.im_type) === 2) return { news: list.slice(0, 1) }
      news = [...list, ...news]
      const known = new Set(serverMessages.value.map(({ id }) => String(id)))
      if (!known.size || number >= pages || list.some(({ id }) => known.has(String(id)))) return { news }
    }
  }

  /**
   * Removes unsent messages that have arrived. A message from the server removes only one of them, because the member
   * may have sent the same text twice.
   */
  function dropDelivered() {
    for (const message of serverMessages.value) {
      const alike = unsentHere.value.filter((one) => isSameMessage(message, one))
      const arrived = alike.find(({ done }) => done) ?? alike[0]
      if (arrived) removeUnsent(arrived)
      for (const one of alike) one.after = Number(message.id)
    }
    for (const one of unsentHere.value) if (one.done) removeUnsent(one)
  }

  let polling = false
  /** Returns whether the messages could be loaded. */
  async function poll() {
    cancelPoll()
    polling = true
    const { news, ended } = await loadNew()
    polling = false
    if (news) {
      const before = serverMessages.value.length
      serverMessages.value = mergeMessages(serverMessages.value, news)
      dropDelivered()
      if (!before || (rich && serverMessages.value.length > before)) await scrollToEnd()
    }
    cancelPoll()
    if (!ended && page.visible) cancelPoll = page.after(pollInterval, poll)
    return Boolean(news)
  }
  void poll()
  page.onShow(() => polling || poll())
  page.onHide(() => cancelPoll())

  /** Loads older messages and keeps the scroll position. */
  const addOlder = useAction(async () => {
    const { length } = serverMessages.value
    // New messages shift the pages, so the next page may hold only messages that are already shown.
    while (oldest < pages && serverMessages.value.length === length) {
      const { answer } = await loadPage(oldest + 1)
      if (!answer) return
      oldest++
      const before = page.scrollHeight()
      serverMessages.value = mergeMessages(toArray(answer.list), serverMessages.value)
      await nextTick()
      page.scrollTo(page.scrollHeight() - before)
    }
  })

  async function scrollToEnd() {
    await nextTick()
    page.scrollTo(page.scrollHeight())
  }

  const toMessage = (one: UnsentMessage): Message => ({
    ...one,
    content: String(one.content),
    is_my: 0,
    avatar: appState.member?.avatar,
    date_time: one.busy ? '发送中' : '',
    resend: one.busy ? undefined : () => deliver(one),
  })

  /** `typed` is a text before its conversion to HTML. */
  function sendNew(type: number, content: string | number, typed?: string) {
    const id = `${serverNow()} ${unsentMessages.length}`
    unsentMessages.push({ id, mid: appState.member?.mid, to, type, content, typed, busy: true })
    void scrollToEnd()
    return deliver(unsentMessages.at(-1)!)
  }

  /**
   * Sends messages one after another, even after the page has closed. A failed message stays in the chat, to be sent
   * again.
   */
  function deliver(one: UnsentMessage) {
    one.busy = true
    last = last.then(async () => {
      await deliverNow(one)
      one.busy = false
    })
    return last
  }
  let last = Promise.resolve()

  async function deliverNow(one: UnsentMessage) {
    const again = one.after !== undefined
    // The server may have stored the message although its response was lost: check the conversation first.
    if ((again || !pages) && !(await poll())) return
    if (!unsentMessages.includes(one)) return
    one.after ??= Math.max(0, ...serverMessages.value.map(({ id }) => Number(id)))
    const fields = { send_id: id, send_type: type, receive_type: other_party_type, receive_id: other_party_id }
    const { type: kind, content } = one
    const { done, refused, lost } = await page.send('&p=im&do=send', { ...fields, type: kind, content })
    if (done) one.done = true
    if ((done || lost) && page.visible) await poll().then(scrollToEnd)
    if (done) return removeUnsent(one)
    if (lost || disposed || ((again || !one.typed) && !refused)) return
    // Put a refused text back into the input, followed by the texts that wait behind it and by the current draft.
    const waits = ({ busy, typed, after, ...next }: UnsentMessage) =>
      busy && typed && after === undefined && next.to === to && next.mid === one.mid
    const back = unsentMessages.filter((next) => next === one || waits(next))
    for (const text of back) removeUnsent(text)
    state.draft = [...back.map(({ typed }) => typed), state.draft].filter(Boolean).join('\n')
  }

  function sendText(write: (text: string) => string) {
    const { draft } = state
    if (!draft.trim()) return
    state.draft = ''
    void sendNew(messageTypes.text, write(draft), draft)
  }
  // Keys and the mouse wheel can't pull the page down, so older messages also load at the top.
  page.onScroll((top) => top <= 0 && state.loadOlder())
  return state
}

const textOf = (html: unknown) => new DOMParser().parseFromString(String(html), 'text/html').body.textContent

/** Identifies a message by its content. The server may rewrite the HTML of a text or the URL of a file. */
const contentKey = (type: number, content: unknown) =>
  type === messageTypes.text
    ? textOf(content)
    : String(content)
        .replace(/[?#].*/, '')
        .split('/')
        .at(-1)

const isSameMessage = (message: Message, { after = Number.POSITIVE_INFINITY, ...sent }: UnsentMessage) =>
  isOwn(message) &&
  Number(message.id) > after &&
  Number(message.type) === sent.type &&
  contentKey(sent.type, message.content) === contentKey(sent.type, sent.content)

const references: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

/** Both sides show messages as HTML, so typed text must be escaped. */
export const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (sign) => references[sign])
