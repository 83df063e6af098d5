/*
 * Holds the sample rows of one city: a member, the stores this member owns, and the goods sold
 * there. The rows refer to each other by number, so an id can only change together with its
 * references. Members, stores and goods count separately, which is why 25001 occurs in all three
 * lists.
 */
import type { GoodsRow } from '../city/goods.ts'
import type { MemberRow } from '../city/members.ts'
import type { StoreRow } from '../city/stores.ts'

/** Members, stores and goods of Songyu, the neighbouring city. */
export const people: MemberRow[] = [
  {
    mid: 25001,
    name: '许海棠',
    portrait: 'woman-student-light',
    areaid: 331402,
    place: '松涛路 16 号',
    about: '松屿人。三条街，两家店，一个渡口，日子过得很满。',
  },
]

/**
 * Spread first in each store, so a store can override it: the third one replaces areaid 331402
 * with 331403.
 */
const common = { owner: 25001, areaid: 331402 }

export const stores: StoreRow[] = [
  {
    ...common,
    id: 25001,
    name: '松屿鱼面',
    cate: 101,
    street: '松涛路',
    number: 16,
    at: { lat: 29.8371, lng: 121.3352 },
    hours: '06:00-20:00',
    tags: '海鲜 现杀现煮',
    score: 5,
    likes: 861,
    art: 'steaming-bowl_fish',
    about: '鱼是早班船带来的，汤是夜里熬的。辣椒在桌上，自己看着办。',
  },
  {
    ...common,
    id: 25002,
    name: '松屿渡口书屋',
    cate: 201,
    street: '渡口街',
    number: 3,
    at: { lat: 29.8349, lng: 121.3411 },
    hours: '09:00-21:00',
    tags: '等船的人 旧书',
    score: 4,
    likes: 432,
    art: 'books_sailboat',
    about: '下一班船还有四十分钟，进来坐。没看完的书可以带上船，到对岸再还。',
  },
  {
    ...common,
    id: 25003,
    name: '外岛自行车行',
    cate: 403,
    areaid: 331403,
    street: '环岛路',
    number: 88,
    at: { lat: 29.8284, lng: 121.3527 },
    hours: '08:00-18:00',
    tags: '周末环岛 可异地还',
    score: 4,
    likes: 297,
    art: 'bicycle_sailboat',
    about: '环岛一圈二十一公里，上坡的时候想想下坡。',
    plain: true,
  },
]

/**
 * `store` names a store id from the list above: the noodles belong to 25001, the bicycle tour to
 * 25003. `art` lists its objects with "_", the main one first.
 */
export const goods: GoodsRow[] = [
  {
    id: 25001,
    kind: 'rush',
    store: 25001,
    name: '黄鱼面加煎蛋',
    art: 'steaming-bowl_fish',
    price: 19.8,
    oldPrice: 32,
    stock: 60,
    sold: 214,
    closes: 9,
    limit: 2,
    about: '整条小黄鱼，先煎后煮，汤白得像牛奶。',
  },
  {
    id: 25002,
    kind: 'groupon',
    store: 25003,
    name: '双人环岛骑行半天',
    art: 'bicycle_sailboat',
    price: 66,
    oldPrice: 96,
    stock: 40,
    sold: 128,
    about: '两辆车、两顶头盔、一张手画的地图。爆胎打电话，老板骑着三轮来接。',
  },
]
