import { reactive } from 'vue'
import { usePage } from '@/app/page'
import type { Fields } from '@/platform/http'

interface Options {
  /** Where the reply's data keeps the rows; "" when the data is the list itself. */
  list?: string
  /** Where it keeps the number of pages. Without such a field: "empty" ends with a page without rows, a number with a shorter page. */
  end?: string | 'empty' | number
  /** What the request calls the page number. */
  page?: string
  /** Ask only when told to: by `reload`. */
  wait?: boolean
}

export type PagedList<T = unknown> = ReturnType<typeof usePagedList<T>>

/**
 * A list that the server hands out in pages. The first page replaces the rows, later ones are added. One page is asked
 * for at a time, a failed one again; an answer to a question that is no longer asked changes nothing.
 */
export function usePagedList<T>(action: string, fields: () => Fields = () => ({}), options: Options = {}) {
  const { list = 'list', end = 'pagetotal', page: pageField = 'page', wait = false } = options
  const { post } = usePage()
  let lastPage = 0
  let question = 0

  const state = reactive({
    rows: [] as T[],
    /** The whole data of the newest reply, for what it carries beside the rows. */
    data: {} as Record<string, unknown>,
    /** The first page has been answered, with rows or without. */
    done: false,
    loading: false,
    failed: false,
    /** Nothing more will come. */
    ended: false,
    /** Asks for the next page. */
    more: () => (state.loading || state.ended ? undefined : load(lastPage + 1, question)),
    /** Starts again at the first page, because the question has changed. */
    reload() {
      lastPage = 0
      return load(1, ++question)
    },
    /** Asks for the pages that are on the screen once more, and changes the rows when all have come. */
    refresh,
  })

  async function ask(page: number) {
    const reply = await post<Record<string, unknown>>(action, { ...fields(), [pageField]: page })
    if (!reply) return undefined
    const data = (reply.data || {}) as Record<string, unknown>
    const rows = ((list ? data[list] : data) || []) as T[]
    const few = typeof end === 'number' ? rows.length < end : end === 'empty' ? rows.length === 0 : undefined
    return {
      data,
      rows: Array.isArray(rows) ? rows : Object.values(rows),
      ended: few ?? page >= Number(data[end] || 0),
    }
  }

  async function load(page: number, asked: number) {
    Object.assign(state, { loading: true, failed: false })
    const answer = await ask(page)
    if (asked !== question) return
    Object.assign(state, { loading: false, done: true, failed: !answer })
    if (answer) show(page, answer, page === 1 ? answer.rows : [...state.rows, ...answer.rows])
    else state.ended = false
  }

  async function refresh() {
    const asked = ++question
    const rows: T[] = []
    for (let page = 1, last = Math.max(lastPage, 1); page <= last; page++) {
      const answer = await ask(page)
      if (asked !== question) return
      if (!answer) break
      rows.push(...(answer.rows as T[]))
      if (page === last || answer.ended) return show(page, answer, rows)
    }
    // Rows stay as they are. Where there are none yet, or a page on its way was given up, that can be asked for again.
    if (state.loading || !state.done) Object.assign(state, { loading: false, done: true, failed: true })
  }

  function show(page: number, { data, ended }: { data: Record<string, unknown>; ended: boolean }, rows: unknown[]) {
    lastPage = page
    Object.assign(state, { rows, data, ended, done: true, loading: false, failed: false })
  }

  if (!wait) void state.reload()
  return state
}
