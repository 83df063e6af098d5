/*
 * Expands a short table into complete goods for store 2. Ids, kinds, stock and sales follow from
 * the position, so inserting an entry changes those of all later ones; new entries belong at the
 * end.
 */
import type { Goods, GoodsRow } from '../city/goods.ts'

/**
 * The fifth entry (at = 4) gets id 23105, kind 'rush', stock 16 and 68 % 60 = 8 sold.
 */
const sold: [name: string, art: string, price: number, shelf: Goods['shelf']][] = [
  ['旧年历包书皮', 'books_notebook', 6, 'off'],
  ['春天的诗集三本', 'books_bookmark', 48, 'off'],
  ['信纸和信封一套', 'love-letter_fountain-pen', 18, 'off'],
  ['读书会：海边的晚上', 'open-book_hot-beverage', 25, 'off'],
  ['手账本，蓝色封面', 'notebook_fountain-pen', 32, 'off'],
  ['盲盒书签五张', 'bookmark_wrapped-gift', 12, 'off'],
  ['儿童绘本二手两本', 'open-book_books', 20, 'off'],
  ['帆布袋，去年的图案', 'shopping-bags_notebook', 22, 'off'],
  ['写字课体验一次', 'fountain-pen_notebook', 39, 'off'],
  ['小说任选，第二本半价', 'books_open-book', 45, 'off'],
  ['旧杂志一捆', 'books_love-letter', 15, 'off'],
  ['一整面墙的旧书', 'books_wrapped-gift', 999, 'refused'],
  ['读书灯，暖光', 'open-book_fountain-pen', 66, 'review'],
  ['受潮的明信片', 'love-letter_bookmark', 3, 'bin'],
]

/** Goods of the bookshop that aren't on sale. */
export const unlistedGoods: GoodsRow[] = sold.map(([name, art, price, shelf], at) => ({
  id: 23101 + at,
  kind: at % 4 ? 'groupon' : 'rush',
  store: 2,
  name,
  art,
  price,
  oldPrice: price * 1.5,
  stock: 20 - at,
  sold: (at * 17) % 60,
  shelf,
  about: `${name}，来店里自取。`,
}))
