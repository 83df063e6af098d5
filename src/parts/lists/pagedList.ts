import { type MaybeRef, reactive, unref, watch } from 'vue'
import { usePage } from '@/app/page'
import { itemsOf, type Loose } from '@/app/values'
import type { Fields } from '@/platform/http'

interface Options {
  /** Where the reply's data keeps the rows; "" when the data is the list itself. */
  list?: string
  /**
   * Where the first page's data keeps the number of pages. Without such a field: "empty" ends with a page without rows,
   * a number with a shorter page. A function finds it where it lies deeper.
   */
  end?: string | 'empty' | number | ((data: Record<string, unknown>) => unknown)
  /** What the request calls the page number. */
  page?: string
  /** The first question waits for `reload`, as that of a list does whose filters begin with choices of their own. */
  wait?: boolean
}

export type PagedList<T = unknown> = ReturnType<typeof usePagedList<T>>

/**
 * A list that the server hands out in pages. The first page replaces the rows, later ones are added. One page is asked
 * for at a time, a failed one again; an answer to a question that is no longer asked changes nothing. When its action
 * or its fields change, the list starts again by itself. Some actions take the page number in their address: these are functions of it.
 */
export function usePagedList<T>(
  action: MaybeRef<string> | ((page: number) => string),
  fields: (page: number) => Fields = () => ({}),
  options: Options = {},
) {
  const { list = 'list', end = 'total', page: pageField = 'page', wait = false } = options
  const { post } = usePage()
  /** The last page on the screen. */
  let lastPage = 0
  let question = 0
  /** What the first page was last asked for with. */
  let about: string | undefined
  /** What the rows on the screen answer. */
  let answered: string | undefined
  const wanted = () => JSON.stringify([unref(action), fields(1)])

  const state = reactive({
    rows: [] as T[],
    /** The whole data of the first page, for what it carries beside the rows. */
    data: {} as Record<string, unknown>,
    /** The first page has been answered, with rows or without. */
    done: false,
    loading: false,
    /** The last request was lost; `more` asks for what is missing. */
    failed: false,
    /** Nothing more will come. */
    ended: false,
    /** Asks for the next page. */
    more: () => (state.loading || state.ended ? undefined : load(lastPage + 1)),
    /** Starts again at the first page, where more has changed than the fields. */
    reload() {
      lastPage = 0
      state.ended = false
      return load(1)
    },
    /** Asks for the pages that are on the screen once more. */
    refresh: () => load(1, lastPage),
  })

  /** Asks for pages one after another, and changes the rows when all have come. */
  async function load(first: number, last = first) {
    const asked = ++question
    state.loading = true
    if (first === 1) about = wanted()
    let { data } = state
    let rows = (first === 1 ? [] : state.rows) as T[]
    let ended = false
    let page = first
    for (; ; page++) {
      const [address, named] =
        typeof action === 'function' ? [action(page), {}] : [unref(action), { [pageField]: page }]
      const reply = await post<Record<string, unknown>>(address, { ...fields(page), ...named })
      if (asked !== question) return
      if (!reply) {
        // Rows of a former question must not stay; those that would have come anew may.
        if (answered !== about) state.rows = []
        return void Object.assign(state, { loading: false, done: true, failed: !state.ended })
      }
      const answer = reply.data || {}
      const more = itemsOf((list ? answer[list] : answer) as Loose<T>)
      if (page === 1) data = answer
      rows = [...rows, ...more]
      if (typeof end === 'number') ended = more.length < end
      else if (end === 'empty') ended = !more.length
      else ended = page >= Number((typeof end === 'function' ? end(data) : data[end]) || 0)
      if (ended || page >= last) break
    }
    lastPage = page
    answered = about
    Object.assign(state, { rows, data, ended, loading: false, done: true, failed: false })
  }

  watch(wanted, (now) => {
    if (about !== undefined && about !== now) void state.reload()
  })
  if (!wait) void state.reload()
  return state
}
