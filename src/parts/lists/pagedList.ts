import { type MaybeRef, reactive, toRaw, unref, watch } from 'vue'
import { failureReason, reloadOnReturn, retryWhileOpen } from '@/app/load'
import { usePage } from '@/app/usePage'
import { type LooseList, toArray } from '@/app/values'
import type { Fields } from '@/platform/http'

interface Options<T, D> {
  /** The field of the reply's data that holds the rows; "" if the data is the list itself. */
  list?: string
  /**
   * The field of the first page's data that holds the number of pages, or a function that finds it. Where there is
   * none, "empty" ends the list with a page without rows, and a number with a page that has fewer rows.
   */
  end?: string | 'empty' | number | ((data: Partial<D>) => unknown)
  /** The fields that identify a row, where its `id` alone doesn't. */
  by?: (keyof T)[]
  /** The request's field for the page number. */
  page?: string
  /** Nothing is loaded before `reload` is called, for a list whose filters begin with choices of their own. */
  wait?: boolean
  /** Loads the list again whenever the user comes back. */
  reloadOnReturn?: boolean
}

/** A page of the list as it was last answered. */
interface Part<T> {
  rows: T[]
  /** No other page follows this one. */
  ends: boolean
  /** The page is loaded again when it comes into sight. */
  old: boolean
  /** Where this page of the list ends, in px from the top of all that scrolls. */
  bottom: number
}

export interface PagedList<T = unknown, D extends object = object> {
  rows: T[]
  /**
   * What the first page carries beside the rows, such as banners and choices. It stays until the next answer, even when
   * the list starts again.
   */
  data: Partial<D>
  /** What belongs to the newest answer, such as totals. It is empty while the list starts again. */
  figures: Partial<D>
  /** The first page has been answered, with rows or without. */
  done: boolean
  loading: boolean
  /** The last request was lost or refused; `loadMore` repeats it. */
  failed: boolean
  /** Why the server has refused it, in its words. */
  refused?: string
  /** Nothing more will come. */
  ended: boolean
  /** Asks for the next page. */
  loadMore: () => Promise<void> | undefined
  /** Starts again at the first page, where more has changed than the fields, which the list watches itself. */
  reload: () => Promise<void>
  /** Loads the list again: at once what is in sight, all else when it comes into sight. */
  refresh: () => Promise<void>
}

/**
 * A list that the server sends in pages. They are loaded one at a time, and a stale answer changes nothing. When the
 * action or the fields change, the rows go at once, and the list starts again by itself. If `fields` returns nothing,
 * nothing is loaded, and the list is empty. Some actions take the page number in their address: then `action` is a
 * function of it.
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
  /**
   * The last request, and the same without the user's position: if only that has changed, the list doesn't start again.
   */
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
    loadMore() {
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

  /** The text that identifies a row; empty if the row has none. */
  const idOf = (row: T) =>
    by
      .map((name) => row?.[name] ?? '')
      .join(' ')
      .trim()
  const nameOf = (row: T) => idOf(row) || JSON.stringify(row)

  /**
   * Whether a page of the list is in or near sight. All pages of a short list are, and so are those in an area that
   * scrolls by itself.
   */
  function isNear(at: number) {
    const screen = page.frame?.clientHeight ?? 0
    const top = parts[at - 1]?.bottom ?? 0
    return parts.length < 4 || (top < scrolled + 1.5 * screen && parts[at].bottom > scrolled - 0.5 * screen)
  }

  /**
   * The index of the page to load now: the first one, which brings new rows, then old ones in sight, then one more if
   * it is wanted. -1 for none.
   */
  function next() {
    const old = parts.findIndex((part, at) => part.old && (!at || isNear(at)))
    return old < 0 && grows ? parts.length : old
  }

  async function ask() {
    const asked = ++newest
    sent = wanted()
    if (question !== questionOf(sent)) {
      // Search words that were typed but not confirmed count now, too.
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
        return void Object.assign(state, { loading: false, done: true, failed: true, refused: failureReason(outcome) })
      }
      take(at, outcome.done.data || {})
    }
    state.loading = false
  }

  /**
   * Keeps the rows that new ones have pushed out of their page: they stand at the top of the next page, even before
   * that is loaded again.
   */
  function pushOn(at: number, rows: T[]) {
    const last = rows.length && nameOf(rows.at(-1)!)
    const placeIn = (part: Part<T>) => part.rows.findIndex((row) => nameOf(row) === last)
    const [part, ...below] = parts.slice(at)
    // If the last row stood on a later page before, the rows have moved up, and none was pushed out.
    if (!last || !below.length || below.some((one) => placeIn(one) >= 0)) return
    below[0].rows = [...part.rows.slice(placeIn(part) + 1), ...below[0].rows]
  }

  /** All rows, each once: new rows may have pushed one on to a page that was loaded before. */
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
    // A row that hasn't changed stays the same object, so that it isn't drawn again.
    const rows = toArray((list ? answer[list as keyof D] : answer) as LooseList<T>).map((row) => {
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

  reloadOnReturn(state.refresh, options.reloadOnReturn)
  retryWhileOpen(() => state.failed && isLost, state.loadMore)
  return state
}
