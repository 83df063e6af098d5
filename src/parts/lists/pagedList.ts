import { type MaybeRef, reactive, toRaw, unref, watch } from 'vue'
import { failureReason, reloadOnReturn, retryWhileOpen } from '@/app/load'
import { usePage } from '@/app/usePage'
import { type LooseList, toArray } from '@/app/values'
import type { Fields } from '@/platform/http'

interface Options<T, D> {
  /** The field of the response data that contains the rows. Default: "list". Use "" if the data itself is the array. */
  list?: string
  /**
   * How the list knows its last page. Default: "total".
   * - The name of a field, or a function: the number of pages, which is in the first page's data.
   * - "empty": the list ends with a page that has no rows.
   * - A number: the list ends with a page that has fewer rows than this number.
   */
  end?: string | 'empty' | number | ((data: Partial<D>) => unknown)
  /** The fields that identify a row. Default: `id`. */
  by?: (keyof T)[]
  /**
   * The request field for the page number. Default: "page". With `false`, the request has no page number, and the
   * response contains the whole list.
   */
  page?: string | false
  /** Load nothing until `reload` is called. Needed if the filters must first get their initial values. */
  wait?: boolean
  /** Load the list again at every return to the page. Default: only on a new day or after a new sign-in. */
  reloadOnReturn?: boolean
}

/** One page of the list, as in its last response. */
interface Part<T> {
  rows: T[]
  /** This is the last page. */
  ends: boolean
  /** The page must be loaded again when it becomes visible. */
  old: boolean
  /** The end of this page, in px from the top of the scrolled content. */
  bottom: number
}

export interface PagedList<T = unknown, D extends object = object> {
  rows: T[]
  /**
   * The data of the first page, which may also contain banners and filter options. It stays until the next response,
   * even when the list starts again.
   */
  data: Partial<D>
  /** The data of the newest response, such as totals. It is empty while the list starts again. */
  figures: Partial<D>
  /** The first request has ended, even if it failed. */
  done: boolean
  loading: boolean
  /** The last request has failed. `loadMore` repeats it. */
  failed: boolean
  /** The server's reason for refusing the request. */
  refused?: string
  /** There are no more pages. */
  ended: boolean
  loadMore: () => Promise<void> | undefined
  /** Starts again at the first page. The list does this by itself when the request fields change. */
  reload: () => Promise<void>
  /** Loads the list again: visible pages at once, other pages when they become visible. */
  refresh: () => Promise<void>
}

/**
 * A list that the server sends in pages. Pages are loaded one at a time, and outdated responses are ignored. When
 * `action` or `fields` change, the rows disappear and the list starts again. If `fields` returns nothing, the list is
 * empty and sends no request. Some actions contain the page number in their address. Then `action` is a function of the
 * page number.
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
  /** The last request got no response. */
  let isLost = false
  /** The list needs another page. */
  let grows = false
  let scrolled = 0
  let latestRequest = 0
  /**
   * `sent` is the last request. `question` is the same without the user's position, because a new position alone
   * doesn't start the list again.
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
      return page.awaitReload(ask())
    },
  }) as PagedList<T, D>

  /** Returns the text that identifies a row. It is empty if the row has no id. */
  const idOf = (row: T) =>
    by
      .map((name) => row?.[name] ?? '')
      .join(' ')
      .trim()
  const nameOf = (row: T) => idOf(row) || JSON.stringify(row)

  /**
   * Returns whether a page of the list is visible, or close to it. In a short list, and in an area that scrolls by
   * itself, this is always true.
   */
  function isNear(at: number) {
    const screen = page.frame?.clientHeight ?? 0
    const top = parts[at - 1]?.bottom ?? 0
    return parts.length < 4 || (top < scrolled + 1.5 * screen && parts[at].bottom > scrolled - 0.5 * screen)
  }

  /**
   * Returns the index of the page to load now, or -1 if there is none. The first page comes first, because it contains
   * new rows. Then come visible pages that are outdated, and then another page if the list needs one.
   */
  function next() {
    const old = parts.findIndex((part, at) => part.old && (!at || isNear(at)))
    return old < 0 && grows ? parts.length : old
  }

  async function ask() {
    const request = ++latestRequest
    sent = wanted()
    if (question !== questionOf(sent)) {
      // Also submit search text that the user has typed but not confirmed.
      page.emitListReload()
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
        typeof action === 'function' ? [action(number), {}] : [unref(action), pageField ? { [pageField]: number } : {}]
      const outcome = await page.request<D>(address, { ...about, ...named }, { readOnly: true })
      if (request !== latestRequest) return
      if (!outcome.done) {
        isLost = Boolean(outcome.lost)
        return void Object.assign(state, { loading: false, done: true, failed: true, refused: failureReason(outcome) })
      }
      take(at, outcome.done.data || {})
    }
    state.loading = false
  }

  /**
   * Keeps the rows that new rows have pushed out of their page. They move to the top of the next page, even before that
   * page is loaded again.
   */
  function pushOn(at: number, rows: T[]) {
    const last = rows.length && nameOf(rows.at(-1)!)
    const placeIn = (part: Part<T>) => part.rows.findIndex((row) => nameOf(row) === last)
    const [part, ...below] = parts.slice(at)
    // If the last row was on a later page before, the rows have moved up, and none was pushed out.
    if (!last || !below.length || below.some((one) => placeIn(one) >= 0)) return
    below[0].rows = [...part.rows.slice(placeIn(part) + 1), ...below[0].rows]
  }

  /** Returns all rows without duplicates. New rows may have pushed a row onto a page that was already loaded. */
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
    // Keep the same object for an unchanged row, so that Vue doesn't render it again.
    const rows = toArray((list ? answer[list as keyof D] : answer) as LooseList<T>).map((row) => {
      const same = before.get(nameOf(row))
      return same && JSON.stringify(same) === JSON.stringify(row) ? same : row
    })
    const data = at ? state.data : answer
    const pages = typeof end === 'function' ? end(data) : data[end as keyof D]
    const least = end === 'empty' ? 1 : end
    const ends = !pageField || (typeof least === 'number' ? rows.length < least : at + 1 >= Number(pages || 0))
    const isNew = at === parts.length
    if (isNew) grows = false
    else pushOn(at, rows)
    const part = { rows, ends, old: false, bottom: parts[at]?.bottom ?? Number.POSITIVE_INFINITY }
    parts.splice(at, ends ? parts.length : 1, part)
    const all = joined()
    // Some servers repeat the last page for every higher page number.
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
