/*
 * Generates the dishes of store 29001: eight noodles with twelve toppings each, and four drinks.
 * Stock, sales and sizes are calculated from a dish's position in the list, so they are the same
 * on every run.
 */
import type { GoodsRow } from '../city/goods.ts'

/**
 * The order decides the ids. Toppings run fastest, so the first 拌面 is at position 12 and gets
 * 29101 + 12 = 29113. Another topping would shift the ids of later dishes.
 */
const noodles = ['汤面', '拌面', '炒面', '米线', '馄饨面', '刀削面', '河粉', '粉丝煲']
const toppings: [name: string, art: string, price: number][] = [
  ['雪菜肉丝', 'leafy-green', 15],
  ['番茄鸡蛋', 'tomato_egg', 14],
  ['红烧牛肉', 'cut-of-meat', 24],
  ['葱油', 'onion', 11],
  ['香菇青菜', 'mushroom_leafy-green', 13],
  ['鲜虾', 'shrimp', 26],
  ['爆鳝', 'fish', 28],
  ['大排', 'meat-on-bone', 20],
  ['卤鸡腿', 'poultry-leg', 19],
  ['麻辣肥肠', 'hot-pepper', 23],
  ['三鲜', 'shrimp_mushroom', 18],
  ['蟹黄', 'crab', 36],
]
/**
 * Their ids start at 29301, above the last noodle dish at 29196. Position 3, the fourth drink, is
 * for members only.
 */
const drinks: [name: string, art: string, price: number][] = [
  ['冰豆浆', 'glass-of-milk', 5],
  ['酸梅汤', 'cup-with-straw_ice', 6],
  ['热姜茶', 'teacup-without-handle', 6],
  ['桂花米酿', 'sake', 9],
]

/** A long menu for tests: every noodle with every topping. */
export const nightMenu: GoodsRow[] = [
  ...noodles
    .flatMap((noodle) => toppings.map(([name, art, price]) => ({ name: name + noodle, art, price, noodle })))
    .map(
      ({ noodle, art, ...dish }, at): GoodsRow => ({
        ...dish,
        id: 29101 + at,
        kind: 'citydelivery',
        store: 29001,
        art: `steaming-bowl_${art}`,
        section: noodle,
        stock: at % 17 === 9 ? 0 : 60,
        sold: (at * 37) % 420,
        specs: at % 2 ? undefined : { 份量: { 小碗: 0, 大碗: 4 } },
        about: '面现下，浇头现炒，汤单独装。',
      }),
    ),
  ...drinks.map(
    ([name, art, price], at): GoodsRow => ({
      id: 29301 + at,
      kind: 'citydelivery',
      store: 29001,
      name,
      art,
      price,
      stock: 90,
      sold: 210 + at * 31,
      section: '喝的',
      membersOnly: at === 3,
      about: '自家做的，当天喝完。',
    }),
  ),
]
