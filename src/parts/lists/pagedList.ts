import { type MaybeRef, reactive, unref, watch } from 'vue'
import { usePage } from '@/app/page'
import { itemsOf, type Loose } from '@/app/values'
import type { Fields } from '@/platform/http'

interface Options<D> {
  /** Where the reply's data keeps the rows; "" when the data is the list itself. */
  list?: string
  /**
   * Where the first page's data keeps the number of pages. Without such a field: "empty" ends with a page without rows,
   * a number with a shorter page. A function finds it where it lies deeper.
   */
  end?: string | 'empty' | number | ((data: Partial<D>) => unknown)
  /** What the request calls the page number. */
  page?: string
  /** The first question waits for `reload`, as that of a list does whose filters begin with choices of their own. */
  wait?: boolean
  /** Asks once more for the pages on the screen whenever the user comes back. */
  askOnReturn?: boolean
}

export interface PagedList<T = unknown, D extends object = object> {
  rows: T[]
  /** What the first page carries beside the rows: banners, choices. That of the last question stays until the next is answered. */
  data: Partial<D>
  /** What depends on the question, such as totals: the same as the newest page has it, and empty while a new question waits. */
  figures: Partial<D>
  /** The first page has been answered, with rows or without. */
  done: boolean
  loading: boolean
  /** The last request was lost; `more` asks for the same again. */
  failed: boolean
  /** Nothing more will come. */
  ended: boolean
  /** Asks for the next page. */
  more: () => Promise<void> | undefined
  /** Starts again at the first page, where more has changed than the fields. */
  reload: () => Promise<void>
  /** Asks for the pages that are on the screen once more. */
  refresh: () => Promise<void>
}

/**
 * A list that the server hands out in pages. The first page replaces the rows, later ones are added. One page is asked
 * for at a time, a failed one again; an answer to a question that is no longer asked changes nothing. When its action
 * or its fields change, the list starts again by itself, and the rows go at once. Where `fields` gives nothing, there is
 * nothing to ask for: the list is empty. Some actions take the page number in their address: these are functions of it.
 */
export function usePagedList<T, D extends object = Record<string, unknown>>(
  action: MaybeRef<string> | ((page: number) => string),
  fields: (page: number) => Fields | undefined | false | 0 | '' = () => ({}),
  options: Options<D> = {},
) {
  const { list = 'list', end = 'total', page: pageField = 'page', wait = false, askOnReturn = false } = options
  const page = usePage()
  /** The last page on the screen. */
  let lastPage = 0
  /** The pages that were asked for last, from the first to the last of them. */
  let range: [number, number] = [1, 1]
  let newest = 0
  /** What was last asked for, and the question in it: to have moved on since is none. */
  let sent: string | undefined
  let question: string | undefined
  /** The question that the rows on the screen answer. */
  let answered: string | undefined
  const wanted = () => JSON.stringify([unref(action), fields(1) || null])
  const questionOf = (text: string) =>
    JSON.stringify(JSON.parse(text, (name, value) => (/^(lat|lng)$/.test(name) ? 0 : value)))

  const state = reactive({
    rows: [],
    data: {},
    figures: {},
    done: false,
    loading: false,
    failed: false,
    ended: false,
    more() {
      if (state.loading) return
      if (state.failed) return load(...range)
      return state.ended ? undefined : load(lastPage + 1)
    },
    reload() {
      lastPage = 0
      state.ended = false
      return load(1)
    },
    refresh: () => load(1, lastPage),
  }) as PagedList<T, D>

  /** Asks for pages one after another, and changes the rows when all have come. */
  async function load(first: number, last = first) {
    const asked = ++newest
    sent = wanted()
    if (question !== questionOf(sent)) {
      // Words may have been typed that nobody has confirmed: they go along.
      page.tellAsk()
      sent = wanted()
      question = questionOf(sent)
      lastPage = 0
      first = last = 1
      Object.assign(state, { rows: [], figures: {}, ended: false, failed: false })
    }
    range = [first, last]
    state.loading = true
    let { data, figures } = state
    let rows = first === 1 ? [] : state.rows
    let ended = false
    let number = first
    for (; ; number++) {
      const about = fields(number)
      if (!about) return void Object.assign(state, { data: {}, loading: false, done: true, ended: true })
      const [address, named] =
        typeof action === 'function' ? [action(number), {}] : [unref(action), { [pageField]: number }]
      const reply = await page.post<D>(
        address,
        { ...about, ...named },
        { insists: first === 1 && answered === question },
      )
      if (asked !== newest) return
      if (!reply) return void Object.assign(state, { loading: false, done: true, failed: true })
      const answer: Partial<D> = reply.data || {}
      const more = itemsOf((list ? answer[list as keyof D] : answer) as Loose<T>)
      if (number === 1) data = answer
      figures = { ...data, ...answer }
      rows = [...rows, ...more]
      if (typeof end === 'number') ended = more.length < end
      else if (end === 'empty') ended = !more.length
      else ended = number >= Number((typeof end === 'function' ? end(data) : data[end as keyof D]) || 0)
      if (ended || number >= last) break
    }
    lastPage = number
    answered = question
    Object.assign(state, { rows, data, figures, ended, loading: false, done: true, failed: false })
  }

  watch(wanted, (now) => {
    if (sent !== undefined && sent !== now) void state.refresh()
  })
  if (!wait) void state.reload()

  if (askOnReturn) page.onReturn(() => sent !== undefined && state.refresh())
  return state
}
