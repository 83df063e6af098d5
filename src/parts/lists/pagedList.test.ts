/*
 * Tests the paged list without a real page or server. `fetch` is replaced by a stub that records
 * each request in `asked` and leaves it open until the test answers it by its index. So a test
 * decides the order of responses, loses some of them, and then compares the rows and the flags of
 * the list. The page around the list is a plain object whose handlers the tests call to simulate
 * scrolling and returning.
 */
import { expect, test, vi } from 'vitest'
import { createApp, effectScope, reactive } from 'vue'
import { type OpenPage, pageKey } from '@/platform/pageStack'
import { type PagedList, usePagedList } from './pagedList'

/** Creates a list on its own page. The test answers each request itself, with rows or with a failure. */
function openList(options?: Parameters<typeof usePagedList>[2]) {
  // The requests in the order in which they were sent. `answer` without rows loses the response,
  // and `total` is the number of pages.
  const asked: { page: string; kind: string; answer: (rows?: unknown[], total?: number) => Promise<void> }[] = []
  vi.stubGlobal('fetch', (_url: string, { body }: { body: URLSearchParams }) => {
    return new Promise((done, fail) => {
      asked.push({
        page: String(body.get('page')),
        kind: String(body.get('kind')),
        async answer(list, total = 3) {
          const text = JSON.stringify({ errno: 0, data: { list, total } })
          // `fetch` also rejects with a TypeError when the connection fails.
          if (list) done({ status: 200, headers: new Headers(), text: async () => text })
          else fail(new TypeError('no connection'))
          // A timeout runs after all pending promise callbacks, so the list has processed the
          // response when `answer` returns.
          await new Promise((later) => setTimeout(later))
        },
      })
    })
  })
  const filter = reactive({ kind: 'a' })
  // This app is never mounted. It only provides the page to the list through `runWithContext`.
  const page = createApp({})
  const handlers = { show: new Set<() => void>(), listReload: new Set(), scroll: new Set<(top: number) => void>() }
  // The visible area is 800 px high. Tests that scroll have to set the height of the content
  // themselves.
  const scrollArea = { scrollHeight: 0, parentElement: { clientHeight: 800 } }
  page.provide(pageKey, { handlers, scrollArea, visible: true, typed: new Set() } as unknown as OpenPage)
  // There is no component here, so the scope owns the watchers and computed values of the list.
  const list = page.runWithContext(() =>
    effectScope().run(() => usePagedList<number>('&do=rows', () => ({ kind: filter.kind }), options)),
  ) as PagedList<number>
  return {
    list,
    asked,
    filter,
    scrollArea,
    comeBack: () => handlers.show.forEach((tell) => void tell()),
    scrollTo: (top: number) => handlers.scroll.forEach((tell) => void tell(top)),
  }
}

/**
 * Loses the responses to these requests. Before each request except the first, the browser reports that it is online
 * again.
 */
async function lose(asked: ReturnType<typeof openList>['asked'], ...places: number[]) {
  for (const at of places) {
    if (at !== places[0]) dispatchEvent(new Event('online'))
    // The next request may be sent only after some promise callbacks, so wait until it is in
    // `asked`.
    await new Promise((later) => setTimeout(later))
    await asked[at].answer()
  }
}

test('pages load one at a time, and a page with a lost response is requested again', async () => {
  const { list, asked } = openList()
  await asked[0].answer([1, 2])
  void list.loadMore()
  // The second call is ignored, because page 2 is still loading.
  void list.loadMore()
  expect(asked.map((one) => one.page)).toEqual(['1', '2'])
  await asked[1].answer()
  expect(list).toMatchObject({ rows: [1, 2], failed: true, ended: false })
  // After the failure, this asks for page 2 again rather than for page 3.
  void list.loadMore()
  await asked[2].answer([3])
  void list.loadMore()
  await asked[3].answer([4])
  expect(asked.map((one) => one.page)).toEqual(['1', '2', '2', '3'])
  expect(list).toMatchObject({ rows: [1, 2, 3, 4], failed: false, ended: true })
  // Page 3 of 3 is loaded, so this sends nothing.
  void list.loadMore()
  expect(asked).toHaveLength(4)
})

test('a row that moves to the next page appears only once, and rows without an id all stay', async () => {
  // `added` is the number of rows at the end of the second page that are new. In the first case,
  // '2' and 2 are the same id, and the row that was already there stays, with `seen: 5`. In the
  // second case, equal ids don't clash because the types differ.
  const cases: [by: string[] | undefined, first: object[], second: object[], added: number][] = [
    [undefined, [{ id: 1 }, { id: '2', seen: 5 }], [{ id: 2, seen: 6 }, { id: 3 }], 1],
    [['type', 'id'], [{ type: 1, id: 5 }], [{ type: 2, id: 5 }], 1],
    [undefined, [{ paid: 5 }], [{ paid: 5 }], 1],
  ]
  for (const [by, first, second, added] of cases) {
    const { list, asked } = openList({ by } as object)
    await asked[0].answer(first)
    void list.loadMore()
    await asked[1].answer(second)
    expect(list.rows).toEqual([...first, ...second.slice(-added)])
  }
})

test('a stale response for the previous filter does not change the list', async () => {
  const { list, asked, filter } = openList()
  await asked[0].answer([1])
  void list.loadMore()
  filter.kind = 'b'
  void list.reload()
  // The responses arrive in reverse order: first page 1 of filter b, then page 2 of filter a,
  // which must be ignored.
  await asked[2].answer([7], 1)
  await asked[1].answer([2])
  expect(asked[2]).toMatchObject({ page: '1', kind: 'b' })
  expect(list).toMatchObject({ rows: [7], ended: true, loading: false })
})

test('after a lost response, a list with a new filter is requested again from the first page', async () => {
  const { list, asked, filter } = openList()
  await asked[0].answer([1], 1)
  filter.kind = 'b'
  void list.reload()
  await asked[1].answer()
  // The rows of filter a are already gone, and here a single lost response is enough to fail.
  expect(list).toMatchObject({ rows: [], failed: true })
  void list.loadMore()
  expect(asked[2]).toMatchObject({ page: '1', kind: 'b' })
  await asked[2].answer([7])
  expect(list.rows).toEqual([7])
})

test('a refresh updates the list page by page, without missing or duplicate rows', async () => {
  const { list, asked } = openList()
  const ids = () => list.rows.map((row) => (row as unknown as { id: number }).id)
  const rows = (...ids: number[]) => ids.map((id) => ({ id }))
  await asked[0].answer(rows(1, 2, 3))
  void list.loadMore()
  await asked[1].answer(rows(4, 5, 6))
  // Each case starts with the rows that the previous one left behind. `shown` is the list after
  // page 1 has arrived, `then` after page 2. In the first case, 7 is put above the known rows and
  // 6 stays at first. Page 2 then ends with 5, so 6 is dropped, as it now belongs to page 3. In
  // the second case, page 1 goes from 7 straight to 2, so 1 is removed at once.
  const cases: [first: number[], shown: number[], second: number[], then: number[]][] = [
    // The four cases: a new row, a deleted row, many new rows, and a last row that has moved to the top.
    [
      [7, 1, 2],
      [7, 1, 2, 3, 4, 5, 6],
      [3, 4, 5],
      [7, 1, 2, 3, 4, 5],
    ],
    [
      [7, 2, 3],
      [7, 2, 3, 4, 5],
      [4, 5, 6],
      [7, 2, 3, 4, 5, 6],
    ],
    [
      [10, 11, 12],
      [10, 11, 12, 7, 2, 3, 4, 5, 6],
      [13, 7, 2],
      [10, 11, 12, 13, 7, 2],
    ],
    [
      [2, 10, 11],
      [2, 10, 11, 12, 13, 7],
      [12, 13, 7],
      [2, 10, 11, 12, 13, 7],
    ],
  ]
  for (const [first, shown, second, then] of cases) {
    // Empty the same array instead of replacing it, because the stub keeps adding to it. The
    // indexes start at 0 again for each case.
    asked.length = 0
    void list.refresh()
    await asked[0].answer(rows(...first))
    expect(ids()).toEqual(shown)
    await asked[1].answer(rows(...second))
    expect(ids()).toEqual(then)
  }
  expect(list).toMatchObject({ ended: false, loading: false })
})

test('a refresh or reload of the list fails only after three lost responses', async () => {
  const { list, asked } = openList()
  await asked[0].answer([1], 2)
  void list.loadMore()
  await asked[1].answer([2], 2)
  void list.refresh()
  await asked[2].answer([1], 2)
  // Page 1 has been refreshed, and now page 2 is lost three times. The old rows remain.
  await lose(asked, 3, 4, 5)
  expect(list).toMatchObject({ rows: [1, 2], loading: false, failed: true })
  void list.refresh()
  await asked[6].answer([8], 2)
  await lose(asked, 7)
  dispatchEvent(new Event('online'))
  await new Promise((later) => setTimeout(later))
  // The third attempt succeeds, so two lost responses leave no failure behind.
  await asked[8].answer([9], 2)
  expect(list).toMatchObject({ rows: [8, 9], failed: false, ended: true })
  void list.reload()
  await lose(asked, 9, 10, 11)
  // The filter hasn't changed, so a failed reload keeps the old rows. The next `loadMore` starts
  // again from page 1.
  expect(list).toMatchObject({ rows: [8, 9], failed: true })
  void list.loadMore()
  expect(asked[12].page).toBe('1')
})

test('on return, a long list reloads its visible rows first, and other rows during scrolling', async () => {
  const { list, asked, scrollArea, comeBack, scrollTo } = openList({ reloadOnReturn: true })
  const rows = (page: number, text = '') => [1, 2].map((row) => ({ id: page * 10 + row, text }))
  // Returns the pages requested since the last call, and empties `asked`, so that the indexes
  // start at 0 again.
  const pages = () => asked.splice(0).map((one) => one.page)
  for (let page = 1; page <= 20; page++) {
    if (page > 1) void list.loadMore()
    // With 30 pages in total, the list hasn't ended after the 20 pages loaded here.
    await asked[page - 1].answer(rows(page), 30)
    scrollArea.scrollHeight = page * 2000
  }
  pages()

  // Each page is 2000 px high, so 18,600 to 19,400 px lies within page 10, which covers 18,000 to
  // 20,000 px.
  scrollTo(18_600)
  comeBack()
  await asked[0].answer(rows(1), 30)
  await asked[1].answer(rows(10, 'new'), 30)
  expect(pages()).toEqual(['1', '10'])
  expect(list.rows).toEqual(Array.from({ length: 20 }, (_, at) => rows(at + 1, at === 9 ? 'new' : '')).flat())
  expect(list.loading).toBe(false)

  // At 8600 px, page 5 is visible. It hasn't been updated since the return, so scrolling there
  // requests it.
  scrollTo(8600)
  await asked[0].answer(rows(5, 'new'), 30)
  expect(pages()).toEqual(['5'])
  // Page 10 was already updated after this return, so it isn't requested again.
  scrollTo(18_600)
  expect(pages()).toEqual([])

  // If the user leaves and returns before the responses arrive, the same few pages are loaded again.
  comeBack()
  comeBack()
  await asked[0].answer(rows(1), 30)
  await lose(asked, 1, 2, 3)
  expect(list.failed).toBe(true)
  // After the failure, `loadMore` resumes the update with page 1 and then the visible page 10,
  // instead of requesting page 21.
  void list.loadMore()
  await asked[4].answer(rows(1), 30)
  await asked[5].answer(rows(10, 'new'), 30)
  expect(pages()).toEqual(['1', '1', '1', '1', '1', '10'])
  expect(list).toMatchObject({ loading: false, failed: false })

  void list.refresh()
  await asked[0].answer(rows(1), 30)
  // Page 10 now begins with its former second row and ends with the first row of page 11. So row
  // 101 is gone, and row 111 must not appear twice.
  await asked[1].answer([rows(10)[1], rows(11)[0]], 30)
  expect(pages()).toEqual(['1', '10'])
  const [gone] = rows(10)
  expect(list.rows.map((row) => (row as unknown as { id: number }).id)).toEqual(
    Array.from({ length: 20 }, (_, at) => rows(at + 1).map(({ id }) => id))
      .flat()
      .filter((id) => id !== gone.id),
  )
})

test('a list without a number of pages ends with an empty or a short page', async () => {
  const empty = openList({ end: 'empty' })
  await empty.asked[0].answer([1])
  expect(empty.list.ended).toBe(false)
  void empty.list.loadMore()
  // The response still says 3 pages. With this option, the empty page 2 ends the list anyway.
  await empty.asked[1].answer([])
  expect(empty.list).toMatchObject({ rows: [1], ended: true })

  const short = openList({ end: 2 })
  await short.asked[0].answer([1, 2])
  expect(short.list.ended).toBe(false)
  void short.list.loadMore()
  // A page should have two rows here, so a page with one row is the last.
  await short.asked[1].answer([3])
  expect(short.list.ended).toBe(true)
})
