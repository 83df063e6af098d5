import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Store } from '../city/stores.ts'

/** Data that the store's own page shows, but no list of stores. */
export interface StorePageExtras {
  video: string
  panorama: string
  album: string[]
  /** Certificates by title. */
  papers: Record<string, { type: string; value: string | string[] }>
  community?: { imgUrl: string; name: string; introduce: string; community_id: string; phone: string }
  /** Explanations of the store's tags. */
  explained: Record<string, string>
  news: News[]
  /** The owner has filled in nothing but the name. */
  bare?: true
}

export interface News {
  id: number
  time: number
  content: string
  pictures: string[]
  /** Customers see only news in the state `sent`. */
  state: (typeof newsStates)[number]
}
/** The server's status codes are the indexes: 0 is `checking`. */
export const newsStates = ['checking', 'waiting', 'sent', 'refused'] as const
export const sentNews = ({ news }: StorePageExtras) => news.filter(({ state }) => state === 'sent')

type Special = Partial<Omit<StorePageExtras, 'news'>> & {
  news?: [daysAgo: number, content: string, state?: News['state']][]
}

const special: Record<number, Special> = {
  2: {
    community: {
      imgUrl: '/pictures/logos/books.png',
      name: '半亩读书会',
      introduce: '每周六下午，二楼，一壶茶一本书',
      community_id: '读书',
      phone: '0571-000-1002',
    },
    explained: {
      可以坐一下午: '二楼靠窗的位子不限时，点不点喝的都行。',
      周末读书会: '每周六下午三点，先到先坐，一共十八把椅子。',
    },
    news: [
      [1, '新到一批旧版地图，最老的一张上，青澜湖还叫青蓝泊。'],
      [6, '猫生了，三只。暂时不送人，可以来看，别抱。'],
      [15, '全城最低价！！！加微信领券！！！', 'refused'],
    ],
  },
  3: {
    video: '/pictures/film.webm',
    news: [[2, '秋茶封坛，想留一坛写名字的，本周内告诉小满。']],
  },
  // A store without any details, to test empty fields.
  13: { bare: true },
  24: { panorama: '/pictures/scenes/lake.png?season=summer' },
}

export function createPageExtras({ id, attested, pictures, logo }: Store, city: City): StorePageExtras {
  const { news = [], ...more } = special[id] ?? {}
  return {
    video: '',
    panorama: '',
    album: pictures,
    papers: attested
      ? {
          统一社会信用代码: { type: 'text', value: `9133130${id}MA2QL${id}0X` },
          营业执照: { type: 'pic', value: '/pictures/icons/yyzz.png' },
        }
      : {},
    explained: {},
    ...more,
    news: news.map(([ago, content, state = 'sent'], at) => ({
      id: 28_000 + id * 10 + at,
      time: city.founded - ago * day,
      content,
      pictures: pictures.slice(at, at + 2).concat(at ? [] : logo),
      state,
    })),
  }
}
