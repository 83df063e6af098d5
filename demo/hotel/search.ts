/*
 * Answers the hotel area's requests for its home page, a searchable list and the details of one
 * hotel. The home page and the list share `row`, so a hotel looks alike in both, while the details
 * reuse `serializeRoom` for three room groups. `hotelList` filters the stores by price, region and
 * text, sorts them with a comparator from `orders` and builds rows for the requested page alone.
 * The handlers read the city's state and leave it unchanged.
 */
import type { Actions } from '../city/actions.ts'
import { currentAgent } from '../city/agents.ts'
import { formatDate, formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { distance, formatDistance, isInRegion, type Place, parsePlace } from '../city/places.ts'
import { paginate } from '../city/records.ts'
import type { Store } from '../city/stores.ts'
import { articleCategories, articles } from '../info/articles.ts'
import { getReviews } from '../orders/reviews.ts'
import { getStoreProfile } from '../stores/profiles.ts'
import { getFacilities, getRecommendedHotels, hotelVideos } from './hotels.ts'
import { getAvailableRooms, getLowestRoomPrice, type Room, roomFittings, roomServices } from './rooms.ts'

/**
 * Counts paid hotel orders, so an unpaid booking doesn't raise the number of guests that `row`
 * shows.
 */
const guestsOf = (city: City, { id }: Store) =>
  city.orders.filter(({ plugin, store, paid }) => plugin === 'hotel' && store === id && paid).length

/**
 * A score of 0 leaves both `score` and `buynum` blank. Otherwise `buynum` is a quarter of the
 * likes, rounded down, plus the paid orders: 212 likes and 3 orders give 56.
 */
const row = (city: City, store: Store, here?: Place) => ({
  id: store.id,
  logo: store.logo,
  storename: store.name,
  score: store.score || '',
  buynum: store.score ? Math.floor(store.likes / 4) + guestsOf(city, store) : '',
  hotellabel: store.tags,
  distance: formatDistance(here, store),
  hotelprice: getLowestRoomPrice(city, store.id),
  address: store.address,
})

/**
 * Maps the request's `sort` value to a function that builds a comparator: 1 is cheapest first, 2
 * best score first, 3 nearest first and 4 highest id first. Without a place, 3 returns 0 for each
 * pair, and because sorting is stable the hotels keep the city's order.
 */
const orders: Record<string, (city: City, here?: Place) => (one: Store, other: Store) => number> = {
  1: (city) => (one, other) => getLowestRoomPrice(city, one.id) - getLowestRoomPrice(city, other.id),
  2: () => (one, other) => other.score - one.score,
  3: (_, here) => (one, other) => (here ? distance(here, one) - distance(here, other) : 0),
  4: () => (one, other) => other.id - one.id,
}

/**
 * Numbers and flags become strings here, so a price of 268 is sent as "268.00". `suite` is taken
 * out first because spreading an undefined value adds nothing, which leaves the key out for rooms
 * without one. Filtering the catalogues by id, instead of mapping the room's ids, gives fittings
 * and services the catalogue's order.
 */
export const serializeRoom = ({ suite, ...room }: Room) => ({
  id: room.id,
  roomtype: String(room.kind),
  name: room.name,
  thumb: room.picture,
  images: room.pictures,
  size: String(room.size),
  bednum: String(room.beds),
  ...(suite && { suite: { room: suite[0], office: suite[1], wei: suite[2], kitchen: suite[3] } }),
  breakfast: room.breakfast ? '1' : '0',
  balcony: room.balcony ? '1' : '0',
  price: room.price.toFixed(2),
  facilities: roomFittings.filter(({ id }) => room.fittings.includes(id)),
  service: roomServices.filter(({ id }) => room.services.includes(id)),
  roomdesc: room.about,
  remind: room.remind,
  extrainfo: room.deposit ? [{ title: '押金', content: `每间 ${room.deposit} 元，退房时原路退回。` }] : [],
})

export default {
  hotel: {
    // Recommendations are limited to the current agent's region. `row` gets no place here, so the
    // distance is formatted without a starting point. An article whose category isn't in the
    // flattened lists is labelled 生活.
    hotelIndex: ({ city, fields }) => ({
      adv: [
        { thumb: '/pictures/scenes/lake.png', link: 'pagesA/hotelhomepage/Hoteldetails/Hoteldetails?hotelid=10' },
        { thumb: '/pictures/scenes/harbour.png', link: 'pagesA/hotelhomepage/Hoteldetails/Hoteldetails?hotelid=9' },
      ],
      recommend: getRecommendedHotels(city)
        .filter(({ areaid }) => isInRegion(areaid, currentAgent(city.agents, fields).areaid))
        .map((store) => row(city, store)),
      headline: articles(city)
        .slice(0, 3)
        .map(({ id, title, cate, time, picture }) => ({
          id,
          title,
          classname: articleCategories.flatMap(({ list }) => list).find((one) => one.id === cate)?.name ?? '生活',
          uptime: formatDate(time),
          display_img: picture,
        })),
      text: {
        tjjdtext: '今晚住哪儿',
        tjjddesc: '左右滑动，换一家看看',
        zxzxtext: '城里新鲜事',
        zxzxdesc: '出门前读一读',
        fjjdtext: '附近的酒店',
        fjjddesc: '走几步就到',
      },
    }),

    hotelList({ city, fields }) {
      const { region_id, search = '', minprice, maxprice, sort = '', page } = fields
      const here = parsePlace(fields)
      // A hotel without a finite lowest price is left out. An empty `search` matches any text, so
      // it doesn't narrow the list. Both price limits are inclusive, and an empty or zero
      // `maxprice` means no upper limit: with a minimum of 200 and no maximum, a hotel from 268
      // passes.
      const found = city.stores.filter((store) => {
        const lowest = getLowestRoomPrice(city, store.id)
        return (
          store.hotel &&
          Number.isFinite(lowest) &&
          isInRegion(store.areaid, region_id || currentAgent(city.agents, fields).areaid) &&
          [store.name, store.address, ...store.tags].some((text) => text.includes(search)) &&
          lowest >= Number(minprice || 0) &&
          lowest <= (Number(maxprice) || Number.POSITIVE_INFINITY)
        )
      })
      // `filter` has made a new array, so sorting in place doesn't reorder `city.stores`. A
      // missing or unknown `sort` falls back to distance. Pages hold six hotels.
      const { rows, pages } = paginate(found.sort((orders[sort] ?? orders[3])(city, here)), page, 6)
      return { list: rows.map((store) => row(city, store, here)), total: pages }
    },

    hotelDetail({ city, fields, serverUrl }) {
      const store = city.store(fields.id)
      const { videourl = '', panorama = '' } = hotelVideos[store.id] ?? {}
      // The rooms are fetched once and then split by `ofKind` into kinds 1, 2 and 3.
      const rooms = getAvailableRooms(city, store.id)
      const ofKind = (kind: number) => rooms.filter((room) => room.kind === kind).map(serializeRoom)
      const said = getReviews(city, { store: store.id })
      // A hotel with a score of 0 gets neither pictures nor an introduction. An empty `panorama`
      // stays empty, since `new URL` would turn it into the server's own address. `allnum` counts
      // all the reviews although the list stops at ten.
      return {
        storeinfo: {
          storename: store.name,
          score: store.score,
          address: store.address,
          distance: formatDistance(parsePlace(fields), store),
          lat: String(store.lat),
          lng: String(store.lng),
          adv: store.score ? store.pictures : [],
          videourl,
          panorama: panorama && new URL(panorama, serverUrl).href,
          imgstyle: { width: 750, height: 560 },
          payonline: store.cardDiscount ? '1' : '0',
          introduction: store.score ? '<p>14:00 后入住，12:00 前离店。</p><p>入住请带身份证。</p>' : '',
          hotellabel: getFacilities(store),
        },
        singleroom: ofKind(1),
        suiteroom: ofKind(2),
        hourroom: ofKind(3),
        citydelivery: city.goodsOnSale
          .filter((goods) => goods.kind === 'citydelivery' && goods.store === store.id)
          .slice(0, 4)
          .map(({ id, picture, name, price }) => ({ id, thumb: picture, name, price: price.toFixed(2) })),
        comment: {
          allnum: said.length,
          list: said.slice(0, 10).map(({ mid, stars, text, pictures, time, room }) => ({
            avatar: city.member(mid).avatar,
            nickname: city.member(mid).nickname,
            star: stars,
            settletime: room ? formatDate(room.since) : '',
            roomname: room?.name ?? '',
            text,
            pic: pictures,
            createtime: formatDateTime(time),
          })),
        },
        community: getStoreProfile(city, store.id).community ?? '',
      }
    },
  },
} satisfies Actions
