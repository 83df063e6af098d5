/*
 * Feeds `createFormMerger` form values and server values in turn, and checks the merged form and
 * the collected conflicts. The first `merge` returns the server's values and keeps them as the
 * baseline. Each later call compares with the server's values from the call before it.
 */
import { expect, test } from 'vitest'
import { createFormMerger } from './mergeForm'

const row = (title: string, price: number, stock: number) => ({ title, price, stock })

// Each case lists the server's first values, the form after the user's edits, the server's new
// values and the expected form. Where an added row is already saved, 大 has id 0 in the form, but
// gets the key 2 from the server's row of the same name. Both become one row with id 2, and "9.00"
// counts as equal to 9.
test.each([
  ['another field', { name: 'a', price: 9 }, { name: 'b', price: 9 }, { name: 'a', price: 7 }, { name: 'b', price: 7 }],
  ['the same field', { price: 9 }, { price: 8 }, { price: 7 }, { price: 8 }],
  [
    'the last digits of a bank card number',
    { card: '6222021234567890123', name: 'a' },
    { card: '6222021234567890123', name: 'b' },
    { card: '6222021234567890321', name: 'a' },
    { card: '6222021234567890321', name: 'b' },
  ],
  [
    'another field of the same row, and has added and deleted rows',
    [row('小', 5, 3), row('大', 9, 3)],
    [row('小', 6, 3), row('大', 9, 3), row('中', 7, 1)],
    [row('小', 5, 2), row('特大', 12, 1)],
    [row('小', 6, 2), row('中', 7, 1), row('特大', 12, 1)],
  ],
  [
    'a row that the user has deleted',
    [row('小', 5, 3), row('大', 9, 3)],
    [row('大', 9, 3)],
    [row('小', 5, 2), row('大', 9, 2)],
    [row('大', 9, 2)],
  ],
  [
    'the name of a row, and a row that the user added is already saved',
    [{ id: 1, name: '小', price: 5 }],
    [
      { id: 1, name: '小', price: 6 },
      { id: 0, name: '大', price: 9 },
      { id: 0, name: '中', price: 7 },
    ],
    [
      { id: 1, name: '小碗', price: 5 },
      { id: 2, name: '大', price: '9.00' },
    ],
    [
      { id: 1, name: '小碗', price: 6 },
      { id: 2, name: '大', price: 9 },
      { id: 0, name: '中', price: 7 },
    ],
  ],
  [
    'a list whose rows have no id or name',
    [{ max: 1 }, { max: 2 }],
    [{ max: 1 }],
    [{ max: 1 }, { max: 3 }],
    [{ max: 1 }],
  ],
  [
    'a list of pictures and a row without id or name',
    { pictures: ['a.png', 'b.png'], flats: [{ price: 5, size: 70 }] },
    { pictures: ['b.png', 'c.png'], flats: [{ price: 5, size: 72 }] },
    { pictures: ['a.png', 'b.png', 'd.png'], flats: [{ price: 6, size: 70 }] },
    { pictures: ['b.png', 'c.png', 'd.png'], flats: [{ price: 6, size: 72 }] },
  ],
  [
    'a value to a similar one, such as 571 to 0571',
    { tel: '571', deposit: '', price: 9 },
    { tel: '571', deposit: '', price: 8 },
    { tel: '0571', deposit: 0, price: '9.00' },
    { tel: '0571', deposit: 0, price: 8 },
  ],
  ['the selected region', [], ['33', '3302', '330205'], ['33', '3303'], ['33', '3302', '330205']],
])("the user's edits stay in the form when another person has changed %s", (_, before, typed, now, shown) => {
  const { merge } = createFormMerger<unknown>()
  merge(undefined, before)
  expect(merge(typed, now)).toEqual(shown)
})

test('a conflict over the stock is reported only once, even if the stock keeps changing', () => {
  const form = createFormMerger<object>()
  const goods = (num: number, price = 9) => ({ options: [{ title: '大碗', num, price }] })
  // 20 becomes the baseline. At 19, the user's 300 differs from both numbers, which is a conflict.
  // At 18 and 17, the same field has already been reported.
  for (const num of [20, 19, 18, 17]) expect(form.merge(goods(300), goods(num))).toEqual(goods(num === 20 ? 20 : 300))
  expect(form.conflicts).toEqual([{ row: '大碗', ours: 300, theirs: 19 }])
  // The stock is still 17, so only the price adds a conflict: 9 has become 8 in the form and 7 on
  // the server.
  form.merge(goods(300, 8), goods(17, 7))
  expect(form.conflicts).toHaveLength(2)
  // The deletion wins over the edited row. It is recorded under the row's path, not a field's, so
  // the earlier reports don't suppress it.
  expect(form.merge(goods(300, 8), { options: [] })).toEqual({ options: [] })
  expect(form.conflicts[2]).toEqual({ row: '大碗', isGone: true })
})

test('after a lost response, an identical selection on the server is not a conflict', () => {
  const form = createFormMerger<object>()
  form.merge({}, { labels: ['81', '83'], jobs: [] })
  // The labels are compared as a whole, sorted as text, so 82 equals "82". The job is matched by
  // its id, and keeps `level`, which `saved` lacks.
  const shown = { labels: ['81', '83', 82], jobs: [{ id: 311, title: '会计', level: 3 }] }
  const saved = { labels: ['81', '82', '83'], jobs: [{ id: '311', title: '会计' }] }
  expect(form.merge(shown, saved)).toEqual(shown)
  expect(form.conflicts).toEqual([])
})
