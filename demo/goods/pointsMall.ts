/*
 * Serves the front page and the goods list of the points shop without changing any state. The
 * front page combines the member's balance with fixed banners and a chat group; the list narrows
 * the goods of kind `consumption` by name and category, then sorts them and returns pages of six.
 */
import type { Actions } from '../city/actions.ts'
import type { Goods } from '../city/goods.ts'
import { paginate } from '../city/records.ts'
import { findChatGroup } from './pageExtras.ts'

/** Ids of the goods in each category. The categories are defined in setup.ts. */
const classes: Record<string, number[]> = { 1: [801, 803, 806], 2: [802, 805, 807], 4: [804] }

/**
 * Sort 1 has no entry, so `sort` receives undefined and compares the goods as strings. Plain
 * objects all give the same string, and the stable sort leaves their order alone.
 */
const orders: Record<string, (one: Goods, other: Goods) => number> = {
  2: (one, other) => one.points - other.points,
  3: (one, other) => other.points - one.points,
  4: (one, other) => other.sold - one.sold,
}

export default {
  consumption: {
    // Guests get a balance of 0. Category 401 leads to chat group 4, since `findChatGroup` divides
    // by 100 and rounds down.
    homeInfo: ({ city, member }) => ({
      integral: member?.points ?? 0,
      adv: [
        { thumb: '/pictures/scenes/tea.png', link: 'pages/subPages/goods/index?goods_id=802&goodsType=integral' },
        { thumb: '/pictures/scenes/lake.png', link: 'pages/subPages/signdesk/index/index' },
        { thumb: '/pictures/scenes/market.png', link: 'pages/subPages2/drawGame/drawGame?id=1' },
      ],
      community: findChatGroup(401, city.platformInfor.phone),
    }),

    homeList({ city, fields }) {
      const { cate_id, sort, search = '', page } = fields
      // A missing or zero `cate_id` skips the category test. A category without an entry in
      // `classes`, such as 3, gives an empty list.
      const found = city.goodsOnSale
        .filter(({ kind, name }) => kind === 'consumption' && name.includes(search))
        .filter(({ id }) => !Number(cate_id) || classes[cate_id]?.includes(id))
        .sort(orders[sort])
      const { rows, pages } = paginate(found, page, 6)
      return {
        list: rows.map((goods) => ({
          id: goods.id,
          url: `pages/subPages/goods/index?goods_id=${goods.id}&goodsType=integral`,
          thumb: goods.picture,
          title: goods.name,
          use_credit1: goods.points,
          use_credit2: goods.price,
          old_price: goods.oldPrice,
        })),
        total: pages,
      }
    },
  },
} satisfies Actions
