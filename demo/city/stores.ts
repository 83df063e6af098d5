import { formatDate, minute, startOfDay } from './calendar.ts'
import { type Account, roundToCents } from './money.ts'
import type { Place } from './places.ts'
import { houseAt } from './streets.ts'

export interface Store extends Account {
  id: number
  name: string
  /** The member id of the merchant. */
  owner: number
  /** Subcategory from `storeCategories`: 101 belongs to category 1. */
  cate: number
  /** The district's area id. */
  areaid: number
  address: string
  /** `lat` and `lng` are GCJ-02 coordinates. */
  lat: number
  lng: number
  /** "09:00-21:30", or two periods separated by a space. "18:00-02:00" ends after midnight. */
  hours: string
  mobile: string
  tags: string[]
  /** 0 to 5. */
  score: number
  logo: string
  pictures: string[]
  /** HTML. */
  about: string
  likes: number
  /** The platform has checked the store's documents (`attested`), and the store has paid a deposit. */
  attested: boolean
  deposit: boolean
  hotel?: boolean
  takeout?: boolean
  /** The store also offers home services. */
  atHome?: boolean
  /** Temporarily closed, even during its opening hours. */
  rests?: boolean
  /**
   * What holders of the membership card pay, in tenths of the price: 8.8 means 88%. `getMemberPriceRate` adds the weekly
   * extra discount.
   */
  cardDiscount?: number
}

export const storeCategories = [
  {
    id: 1,
    name: '美食',
    list: [
      { id: 101, name: '面馆小吃' },
      { id: 102, name: '海鲜排档' },
      { id: 103, name: '火锅' },
      { id: 104, name: '烘焙甜点' },
      { id: 105, name: '茶与咖啡' },
      { id: 106, name: '小酒馆' },
    ],
  },
  {
    id: 2,
    name: '购物',
    list: [
      { id: 201, name: '书店文具' },
      { id: 202, name: '鲜花绿植' },
      { id: 203, name: '水果生鲜' },
    ],
  },
  {
    id: 3,
    name: '生活',
    list: [
      { id: 301, name: '维修' },
      { id: 302, name: '洗衣裁缝' },
      { id: 303, name: '理发' },
      { id: 304, name: '家政搬家' },
      { id: 305, name: '宠物' },
      { id: 306, name: '摄影' },
      { id: 307, name: '房产中介' },
    ],
  },
  {
    id: 4,
    name: '玩乐',
    list: [
      { id: 401, name: '手作' },
      { id: 402, name: '演出' },
      { id: 403, name: '运动' },
      { id: 404, name: '亲子' },
    ],
  },
  {
    id: 5,
    name: '住宿',
    list: [
      { id: 501, name: '酒店' },
      { id: 502, name: '客栈' },
    ],
  },
]

type Said = 'id' | 'name' | 'owner' | 'cate' | 'areaid' | 'hours' | 'score' | 'likes' | 'about'

/** A store in the initial data of an area. */
export interface StoreRow
  extends Pick<Store, Said>,
    Partial<Pick<Store, 'hotel' | 'takeout' | 'atHome' | 'cardDiscount'>> {
  /** A street in streets.ts. A store in any other street needs coordinates in `at`. */
  street: string
  number: number
  at?: Place
  tags: string
  /** Content of the store's pictures, as "books_notebook". The first object is also on its sign. */
  art: string
  /** The store's documents haven't been checked, and it has paid no deposit. */
  plain?: true
}

export function createStoreFromRow({ street, number, at, art, tags, plain, ...row }: StoreRow): Store {
  const main = art.split('_')[0]
  return {
    ...row,
    address: `${street} ${number} 号`,
    ...(at ?? houseAt(street, number)),
    mobile: `0571-000-${row.id + 1000}`,
    tags: tags.split(' '),
    logo: `/pictures/logos/${main}.png`,
    pictures: [`/pictures/stores/${art}.png`, `/pictures/goods/${art}.png`, `/pictures/goods/${art}-2.png`],
    about: `<p>${row.about}</p>`,
    attested: !plain,
    deposit: !plain && row.id % 3 !== 0,
    balance: 0,
    records: [],
  }
}

/** Returns the fields that a merchant doesn't fill in when registering a store. */
export const createBlankStore = () => ({
  tags: [],
  score: 5,
  likes: 0,
  attested: false,
  deposit: false,
  balance: 0,
  records: [],
})

/** The weekday on which the store gives holders of the membership card an extra discount. 0 is Sunday. */
export const getExtraDiscountWeekday = ({ id }: Store) => id % 7
/** What holders of the membership card pay on a day, in tenths of the price: 8.8 means 88%. */
export function getMemberPriceRate(store: Store, time: number) {
  if (!store.cardDiscount) return 10
  const weekday = new Date(formatDate(time)).getUTCDay()
  return roundToCents(store.cardDiscount - (weekday === getExtraDiscountWeekday(store) ? 0.5 : 0))
}

export const isOpen = ({ hours, rests }: Pick<Store, 'hours' | 'rests'>, time: number) =>
  !rests &&
  hours.split(' ').some((part) => {
    const [opens, closes] = part.split('-').map((text) => {
      const [hour, minute] = text.split(':').map(Number)
      return hour * 60 + minute
    })
    const now = (time - startOfDay(time)) / minute
    return closes > opens ? now >= opens && now < closes : now >= opens || now < closes
  })
