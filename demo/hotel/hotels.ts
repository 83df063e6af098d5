import type { City } from '../city/city.ts'
import { perCity } from '../city/records.ts'
import type { Store, StoreRow } from '../city/stores.ts'

const house = { owner: 1010, hours: '00:00-24:00', hotel: true } as const

/** Hotels beside the two in `demo/stores/streets`. */
export const hotels: StoreRow[] = [
  {
    ...house,
    id: 19001,
    name: '铁锚青年旅舍',
    cate: 502,
    areaid: 331303,
    street: '铁锚弄',
    number: 6,
    tags: '床位 公共厨房 行李寄存',
    score: 4,
    likes: 742,
    art: 'anchor_bed_luggage',
    about: '老船员宿舍改的，上下铺，公共厨房每晚有人煮面，路过的都有一碗。',
  },
  {
    ...house,
    id: 19002,
    name: '望湖阁',
    cate: 501,
    areaid: 331302,
    street: '望湖路',
    number: 88,
    tags: '湖景套房 早餐 露台',
    score: 5,
    likes: 1320,
    art: 'castle_couch-and-lamp_wine-glass',
    about: '山腰上的二十间套房，最高的那间有个露台，能看见整面湖。',
    cardDiscount: 9,
  },
  {
    ...house,
    id: 19003,
    name: '茶山民宿',
    cate: 502,
    areaid: 331305,
    street: '茶山路',
    number: 41,
    tags: '茶园 可带狗 自家菜',
    score: 5,
    likes: 968,
    art: 'evergreen-tree_teacup-without-handle_potted-plant',
    about: '三间房，开门就是茶园。清明前后住客可以跟着去采茶，采多采少都算你的。',
  },
  {
    ...house,
    id: 19004,
    name: '学府商务酒店',
    cate: 501,
    areaid: 331304,
    street: '学府路',
    number: 120,
    tags: '近大学城 钟点房 自助洗衣',
    score: 3,
    likes: 415,
    art: 'hotel_bed_books',
    about: '离大学正门两百米，送孩子报到和考试的家长住得最多。',
  },
  {
    ...house,
    id: 19005,
    name: '星海车站旅馆',
    cate: 501,
    areaid: 331305,
    street: '星海街',
    number: 3,
    tags: '车站旁 钟点房 24小时前台',
    score: 4,
    likes: 530,
    art: 'bellhop-bell_luggage_shower',
    about: '出站过马路就到。等夜车的人来洗个澡、睡两个小时，行李我们看着。',
  },
  {
    ...house,
    id: 19006,
    name: '盐仓小屋',
    cate: 502,
    areaid: 331303,
    street: '盐仓路',
    number: 17,
    tags: '整间出租',
    score: 0,
    likes: 12,
    art: 'derelict-house_bed',
    about: '',
    plain: true,
  },
]

/** Facilities of a whole hotel, not of a room. */
const facilities = ['免费停车', '无线网络', '行李寄存', '早餐厅', '电梯']
export const getFacilities = ({ id, score }: Store) =>
  facilities
    .filter((_, at) => score > 0 && (id + at) % 3 > 0)
    .map((title, at) => ({ title, image: `/pictures/icons/hotel/choose.png?${at}` }))

/** Only one hotel has a video and a panorama. */
export const hotelVideos: Record<number, { videourl: string; panorama: string }> = {
  10: { videourl: '/pictures/film.webm', panorama: '/pictures/scenes/lake.png?season=summer' },
}

const recommended = perCity(() => [10, 9, 19002, 19003])
export const getRecommendedHotels = (city: City) => recommended(city).map((id) => city.store(id))
