import { type MaybeRef, reactive, toRaw, unref, watch } from 'vue'
import { askOnReturn, usePage } from '@/app/page'
import { itemsOf, type Loose } from '@/app/values'
import type { Fields } from '@/platform/http'

interface Options<T, D> {
  /** Where the reply's data keeps the rows; "" when the data is the list itself. */
  list?: string
  /**
   * Where the first page's data keeps the number of pages. Without such a field: "empty" ends with a page without rows,
   * a number with a shorter page. A function finds it where it lies deeper.
   */
  end?: string | 'empty' | number | ((data: Partial<D>) => unknown)
  /** The fields that tell a row from all others, where its `id` alone doesn't. */
  by?: (keyof T)[]
  /** What the request calls the page number. */
  page?: string
  /** The first question waits for `reload`, as that of a list does whose filters begin with choices of their own. */
  wait?: boolean
  /** Asks anew whenever the user comes back. */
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
  /** Asks once more: at once for what is in sight, for the rest as it comes into sight. */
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
  options: Options<T, D> = {},
) {
  const { list = 'list', end = 'total', page: pageField = 'page', wait = false } = options
  const by = options.by ?? (['id'] as (keyof T)[])
  const page = usePage()
  /** The last page on the screen. */
  let lastPage = 0
  /** By page: how many rows it has brought, and how far down the screen's page they end. */
  const sizes: number[] = []
  const ends: number[] = []
  /** The pages that a refresh hasn't asked for yet. */
  const old = new Set<number>()
  let scrolled = 0
  /** The last question was for a further page. */
  let adds = false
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
      if (state.failed && !adds) return state.refresh()
      if (state.ended) return
      ends[lastPage] = page.scrollHeight()
      return load(lastPage + 1)
    },
    reload() {
      lastPage = 0
      state.ended = false
      return load(1)
    },
    refresh,
  }) as PagedList<T, D>

  const pagesIn = (data: Partial<D>) => Number((typeof end === 'function' ? end(data) : data[end as keyof D]) || 0)

  async function ask(number: number, about: Fields, insists: boolean) {
    const [address, named] =
      typeof action === 'function' ? [action(number), {}] : [unref(action), { [pageField]: number }]
    const reply = await (insists ? page.ask : page.post)<D>(address, { ...about, ...named })
    const answer: Partial<D> = reply?.data || {}
    return reply && { answer, more: itemsOf((list ? answer[list as keyof D] : answer) as Loose<T>) }
  }

  /** Empty where nothing tells the row from others. */
  const idOf = (row?: T) =>
    by
      .map((name) => row?.[name] ?? '')
      .join(' ')
      .trim()

  /** Without those that are there already: whatever has come in above them has moved them on to the next page. */
  function added(rows: T[], more: T[]) {
    const there = new Set(rows.map(idOf))
    return more.filter((row) => !idOf(row) || !there.has(idOf(row)))
  }

  /** What is as it was isn't drawn again. */
  function kept(row: T, at: number) {
    const before = toRaw(state.rows[at]) as T
    return JSON.stringify(row) === JSON.stringify(before) ? before : row
  }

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
    if (first === 1) old.clear()
    adds = first > 1
    state.loading = true
    let { data, figures } = state
    let rows = first === 1 ? [] : state.rows
    let ended = false
    let number = first
    for (; ; number++) {
      const about = fields(number)
      if (!about) return void Object.assign(state, { data: {}, loading: false, done: true, ended: true })
      const reply = await ask(number, about, first === 1 && answered === question)
      if (asked !== newest) return
      if (!reply) return void Object.assign(state, { loading: false, done: true, failed: true })
      const { answer, more } = reply
      const fresh = added(rows, more)
      sizes[number] = fresh.length
      if (number === 1) data = answer
      figures = { ...data, ...answer }
      rows = [...rows, ...fresh]
      if (typeof end === 'number') ended = !fresh.length || more.length < end
      else if (end === 'empty') ended = !fresh.length
      else ended = number >= pagesIn(data)
      if (ended || number >= last) break
    }
    lastPage = number
    answered = question
    if (first === 1) rows = rows.map(kept)
    Object.assign(state, { rows, data, figures, ended, loading: false, done: true, failed: false })
  }

  function isNear(number: number) {
    const screen = page.frame?.clientHeight ?? 0
    const bottom = number < lastPage ? ends[number] : Number.POSITIVE_INFINITY
    return (ends[number - 1] ?? 0) < scrolled + 1.5 * screen && bottom > scrolled - 0.5 * screen
  }

  /** Asks for what is old and in sight, and for what stands beside the rows. Where others stand there now, all have moved. */
  async function renew(): Promise<void> {
    const numbers = [...old].filter((number) => number === 1 || isNear(number))
    if (state.loading || state.failed || !numbers.length) return
    const asked = ++newest
    adds = false
    state.loading = true
    for (const number of numbers) {
      const about = fields(number)
      const reply = about && (await ask(number, about, true))
      if (asked !== newest) return
      if (!reply) return void Object.assign(state, { loading: false, failed: true })
      const { answer, more } = reply
      const start = sizes.slice(1, number).reduce((sum, size) => sum + size, 0)
      const nameOf = (row?: T) => idOf(row) || JSON.stringify(row)
      const stay =
        more.length === sizes[number] && more.every((row, at) => nameOf(row) === nameOf(state.rows[start + at]))
      if (!stay || (number === 1 && pagesIn(answer) !== pagesIn(state.data))) return refreshAll()
      if (number === 1) Object.assign(state, { data: answer, figures: { ...state.figures, ...answer } })
      for (const [at, row] of more.entries()) {
        if (kept(row, start + at) === row) state.rows[start + at] = row
      }
      old.delete(number)
    }
    state.loading = false
    return renew()
  }
  page.onScroll((top) => {
    scrolled = top
    if (old.size) void renew()
  })

  const refreshAll = () => load(1, lastPage)

  async function refresh() {
    if (sent === undefined) return
    // An area that scrolls by itself doesn't make the page longer.
    const isLong = lastPage > 3 && ends[lastPage - 1] > ends[1]
    if (!isLong || sent !== wanted()) return refreshAll()
    for (let number = 1; number <= lastPage; number++) old.add(number)
    state.loading = state.failed = false
    return renew()
  }

  watch(wanted, (now) => {
    if (sent !== undefined && sent !== now) void refreshAll()
  })
  if (!wait) void state.reload()

  askOnReturn(refresh, options.askOnReturn)
  return state
}
