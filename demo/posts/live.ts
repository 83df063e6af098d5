/*
 * Serves the live rooms and their recordings from the fixed list `rooms`. `listing` joins a room
 * with its store, the store's owner and its goods, and both list handlers use it. `playBack`
 * doesn't need the city: it builds the addresses of the segments from the room's `segments` count.
 */
import type { Actions } from '../city/actions.ts'
import { day, hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getMinPrice, goodsKinds } from '../city/goods.ts'
import { getById, paginate } from '../city/records.ts'

/** `starts` is in ms from the city's start. */
const rooms = [
  { id: 27101, store: 4, name: '今天到店的花，一枝一枝说给你听', status: 101, starts: -hour / 2, segments: 0 },
  { id: 27102, store: 2, name: '今晚开新书：顺便聊聊书店的灯', status: 102, starts: 5 * hour, segments: 0 },
  { id: 27103, store: 9, name: '灯塔客栈的早晨，从海平线开始', status: 103, starts: -3 * day, segments: 12 },
  { id: 27104, store: 5, name: '老港的雨伞是怎么修好的', status: 103, starts: -9 * day, segments: 2 },
]

/**
 * Shows at most four goods, while `goodsnum` counts the store's whole priced range: with six such
 * goods, four are listed and `goodsnum` is 6.
 */
function listing(city: City, { id, store, name, status, starts, segments }: (typeof rooms)[0]) {
  const shop = city.store(store)
  // Goods with a price of 0 are left out of both the list and the count.
  const all = city.goodsOnSale.filter((one) => one.store === store && one.price > 0)
  const goods = all.slice(0, 4)
  // May find nobody, in which case the store's name and logo stand in for the host's.
  const owner = city.members.find(({ mid }) => mid === shop.owner)
  // `starttime` is in seconds, while `founded` and `starts` are in ms. Room 27101 starts half an
  // hour before the city does, so its value is 1800 below the city's own start in seconds.
  return {
    roomid: id,
    name,
    cover_img: goods[0]?.picture ?? shop.logo,
    anchor_name: owner?.nickname ?? shop.name,
    anchor_img: owner?.avatar ?? shop.logo,
    share_img: owner?.avatar ?? shop.logo,
    live_status: status,
    starttime: Math.floor((city.founded + starts) / 1000),
    is_playback: segments ? 1 : 0,
    goods: goods.map(({ id, name, picture, kind, oldPrice }, at) => ({
      name,
      cover_img: picture,
      url: `pages/subPages/goods/index?goods_id=${id}&goodsType=${goodsKinds[kind]}`,
      price: getMinPrice(goods[at]).toFixed(2),
      price2: oldPrice?.toFixed(2) ?? '',
      price_type: oldPrice ? '3' : '1',
    })),
    goodsnum: all.length,
  }
}

export default {
  wxapp: {
    liveList: ({ city }) => ({ list: rooms.map((room) => listing(city, room)), total_page: 1 }),

    // Unlike `liveList`, this follows the requested `page`. The second banner takes its name from
    // `rooms[2]`, which has to stay the room 27103 that its link opens.
    newLiveList({ city, fields }) {
      const { rows } = paginate(rooms, fields.page)
      const advs = [
        { thumb: '/pictures/scenes/market.png', link: 'pages/subPages/live/index' },
        {
          thumb: '/pictures/scenes/harbour.png',
          link: `pages/subPages/liveBack/liveBack?id=27103&name=${encodeURIComponent(rooms[2].name)}`,
        },
      ]
      return { list: rows.map((room) => listing(city, room)), advs, bgc: '#f3f1ec' }
    },

    playBack({ fields }) {
      const { segments } = getById(rooms, fields.room_id, '没有找到这个直播间')
      // Segments are numbered from 1. A room with `segments` 0 gives an empty list, and the 12
      // segments of room 27103 need a second page at 10 per page.
      const all = Array.from({ length: segments }, (_, at) => ({ media_url: `/pictures/film.webm?segment=${at + 1}` }))
      const { rows, pages } = paginate(all, fields.page, 10)
      return { live_replay: rows, total_page: pages }
    },
  },
} satisfies Actions
