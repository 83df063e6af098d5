import { type Ask, Refusal, signedIn } from '../city/actions.ts'
import type { Goods } from '../city/goods.ts'
import { records } from '../city/records.ts'
import { rowsOf } from './choices.ts'

/** What a form says of some goods' stock: of the whole, and by the title of each choice. */
const stockIn = (goods: Goods) =>
  new Map([['', String(goods.stock)], ...rowsOf(goods).map(({ title, stock }) => [title, stock] as const)])

const opened = records(() => new Map<string, { stock: Map<string, string>; shelf: Goods['shelf'] }>())
const keyOf = (ask: Ask, goods: Goods) => `${signedIn(ask).mid} ${goods.id}`

/** Remembers what somebody has before them of goods that sell on meanwhile. */
export const open = (ask: Ask, goods: Goods) =>
  void opened(ask.city).set(keyOf(ask, goods), { stock: stockIn(goods), shelf: goods.shelf })

/**
 * Goods are saved from a form that was opened earlier. Returns what its numbers mean now: a stock that nobody has touched
 * is what is left of it.
 */
export function sinceOpened(ask: Ask, goods: Goods) {
  const before = opened(ask.city).get(keyOf(ask, goods))
  if (goods.shelf === 'bin' && before && before.shelf !== 'bin')
    throw new Refusal('商品刚刚被删除了，可以在回收站里找到')
  const now = stockIn(goods)
  return (typed: string | number, title = '') =>
    before?.stock.get(title) === String(typed) ? (now.get(title) ?? String(typed)) : String(typed)
}

/**
 * Whether goods belong on the shelf after such a form, which says `on` or not: where nobody has touched that, they stay where
 * somebody else has put them meanwhile.
 */
export function belongsOnShelf(ask: Ask, goods: Goods, on: boolean) {
  const before = opened(ask.city).get(keyOf(ask, goods))
  return before && on === (before.shelf === 'on') ? goods.shelf === 'on' : on
}
