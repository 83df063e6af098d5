import { type MaybeRef, reactive, toRaw, unref, watch } from 'vue'
import { askOnReturn, reasonOf, retryWhileOpen } from '@/app/load'
import { usePage } from '@/app/usePage'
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

/** A page of the list as it was last answered. */
interface Part<T> {
  rows: T[]
  /** Nothing follows it. */
  ends: boolean
  /** It is asked for once more when it comes into sight. */
  old: boolean
  /** How far down the screen's page it ended when the next one was asked for. */
  bottom: number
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
  /** The last request was lost or refused; `more` asks for the same again. */
  failed: boolean
  /** Why the server has refused it, in its words. */
  refused?: string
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
 * A list that the server hands out in pages. One page is asked for at a time, a failed one again; an answer to a question
 * that is no longer asked changes nothing. When its action or its fields change, the list starts again by itself, and the
 * rows go at once. Where `fields` gives nothing, there is nothing to ask for: the list is empty. Some actions take the page
 * number in their address: these are functions of it.
 */
export function usePagedList<T, D extends object = Record<string, unknown>>(
  action: MaybeRef<string> | ((page: number) => string),
  fields: (page: number) => Fields | undefined | false | 0 | '' = () => ({}),
  options: Options<T, D> = {},
) {
  const { list = 'list', end = 'total', page: pageField = 'page', wait = false } = options
  const by = options.by ?? (['id'] as (keyof T)[])
  const page = usePage()
  let parts: Part<T>[] = []
  /** The last answer got lost. */
  let isLost = false
  /** A further page is wanted. */
  let grows = false
  let scrolled = 0
  let newest = 0
  /** What was last asked for, and the question in it: to have moved on since is none. */
  let sent: string | undefined
  let question: string | undefined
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
      if (state.loading || (state.ended && !state.failed)) return
      const last = parts.at(-1)
      if (last) last.bottom = page.scrollHeight()
      grows ||= !state.failed
      return ask()
    },
    reload() {
      parts = []
      grows = true
      state.ended = false
      return ask()
    },
    async refresh() {
      if (sent === undefined) return
      for (const part of parts) part.old = true
      return page.soon(ask())
    },
  }) as PagedList<T, D>

  /** Empty where nothing tells the row from others. */
  const idOf = (row: T) =>
    by
      .map((name) => row?.[name] ?? '')
      .join(' ')
      .trim()
  const nameOf = (row: T) => idOf(row) || JSON.stringify(row)

  /** A short list is in sight as a whole, and so is one in an area that scrolls by itself. */
  function isNear(at: number) {
    const screen = page.frame?.clientHeight ?? 0
    const top = parts[at - 1]?.bottom ?? 0
    return parts.length < 4 || (top < scrolled + 1.5 * screen && parts[at].bottom > scrolled - 0.5 * screen)
  }

  /** The page to ask for now: the first, which brings what is new, then what is old and in sight, then one more. */
  function next() {
    const old = parts.findIndex((part, at) => part.old && (!at || isNear(at)))
    return old < 0 && grows ? parts.length : old
  }

  async function ask() {
    const asked = ++newest
    sent = wanted()
    if (question !== questionOf(sent)) {
      // Words may have been typed that nobody has confirmed: they go along.
      page.tellAsk()
      sent = wanted()
      question = questionOf(sent)
      parts = []
      grows = true
      Object.assign(state, { rows: [], figures: {}, ended: false })
    }
    Object.assign(state, { loading: true, failed: false, refused: undefined })
    for (let at = next(); at >= 0; at = next()) {
      const number = at + 1
      const about = fields(number)
      if (!about) {
        grows = false
        return void Object.assign(state, { data: {}, loading: false, done: true, ended: true })
      }
      const [address, named] =
        typeof action === 'function' ? [action(number), {}] : [unref(action), { [pageField]: number }]
      const outcome = await page.outcome<D>(address, { ...about, ...named }, { asks: true })
      if (asked !== newest) return
      if (!outcome.done) {
        isLost = Boolean(outcome.lost)
        return void Object.assign(state, { loading: false, done: true, failed: true, refused: reasonOf(outcome) })
      }
      take(at, outcome.done.data || {})
    }
    state.loading = false
  }

  /** What new rows push out of a page stands on the next one, also before that is asked for. */
  function pushOn(at: number, rows: T[]) {
    const last = rows.length && nameOf(rows.at(-1)!)
    const placeIn = (part: Part<T>) => part.rows.findIndex((row) => nameOf(row) === last)
    const [part, ...below] = parts.slice(at)
    // One that was further down has moved up, as behind a row that has gone.
    if (!last || !below.length || below.some((one) => placeIn(one) >= 0)) return
    below[0].rows = [...part.rows.slice(placeIn(part) + 1), ...below[0].rows]
  }

  /** All rows, each once: what has come in above a row may have moved it on to a page that is there already. */
  function joined() {
    const there = new Set<string>()
    return parts.flatMap(({ rows }) => {
      const more = rows.filter((row) => !there.has(idOf(row)))
      for (const id of more.map(idOf)) if (id) there.add(id)
      return more
    })
  }

  function take(at: number, answer: Partial<D>) {
    const shown = state.rows.map((row) => toRaw(row) as T)
    const before = new Map(shown.map((row) => [nameOf(row), row]))
    // What is as it was isn't drawn again.
    const rows = itemsOf((list ? answer[list as keyof D] : answer) as Loose<T>).map((row) => {
      const same = before.get(nameOf(row))
      return same && JSON.stringify(same) === JSON.stringify(row) ? same : row
    })
    const data = at ? state.data : answer
    const pages = typeof end === 'function' ? end(data) : data[end as keyof D]
    const least = end === 'empty' ? 1 : end
    const ends = typeof least === 'number' ? rows.length < least : at + 1 >= Number(pages || 0)
    const isNew = at === parts.length
    if (isNew) grows = false
    else pushOn(at, rows)
    const part = { rows, ends, old: false, bottom: parts[at]?.bottom ?? Number.POSITIVE_INFINITY }
    parts.splice(at, ends ? parts.length : 1, part)
    const all = joined()
    // Some servers give the last page again and again.
    if (isNew && at && typeof least === 'number') part.ends ||= all.length === shown.length
    if (all.length !== shown.length || all.some((row, place) => row !== shown[place]))
      state.rows = all as typeof state.rows
    Object.assign(state, { data, figures: { ...data, ...answer }, ended: parts.at(-1)!.ends, done: true })
  }

  page.onScroll((top) => {
    scrolled = top
    if (!state.loading && !state.failed && next() >= 0) void ask()
  })
  watch(wanted, (now) => {
    if (sent !== now) void state.refresh()
  })
  if (!wait) void state.reload()

  askOnReturn(state.refresh, options.askOnReturn)
  retryWhileOpen(() => state.failed && isLost, state.more)
  return state
}
