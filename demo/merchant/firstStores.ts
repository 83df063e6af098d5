/*
 * Gives a new member a job at an existing store and a set of own stores, one entry of `begun` at a
 * time. Open stores go into the city, while the others exist only as profiles with their state.
 * Goods and past bills are added for entries that have something to sell, and one catch-up at the
 * end runs all the queued bills.
 */
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { foundGoods, type GoodsRow } from '../city/goods.ts'
import type { Member } from '../city/members.ts'
import { newId } from '../city/records.ts'
import { foundStore, type StoreRow } from '../city/stores.ts'
import { found, type Profile, profiles } from '../stores/profiles.ts'
import { regulars } from './past.ts'
import { hire } from './staff.ts'

/**
 * `reason` and `sells` are optional; a missing one becomes an empty text or an empty list in the
 * loop.
 */
type Row = Pick<StoreRow, 'name' | 'cate' | 'street' | 'number' | 'art' | 'about'> & {
  state: Profile['state']
  reason?: string
  sells?: Pick<GoodsRow, 'kind' | 'name' | 'art' | 'about' | 'price' | 'oldPrice' | 'sent'>[]
}

/** One that runs, and one in each state on the way there. */
const begun: Row[] = [
  {
    name: '清风文具铺',
    cate: 201,
    street: '环湖东路',
    number: 12,
    art: 'fountain-pen_notebook_pencil',
    about: '笔可以试，纸可以摸。',
    state: 'open',
    sells: [
      {
        kind: 'rush',
        name: '钢笔清洗加墨水一瓶',
        art: 'fountain-pen_love-letter',
        about: '带笔来，十分钟洗好。',
        price: 19.9,
        oldPrice: 35,
      },
      {
        kind: 'groupon',
        name: '手账本三本',
        art: 'notebook_pencil',
        about: '横线、方格、空白各一本，寄到家。',
        price: 36,
        oldPrice: 54,
        sent: true,
      },
    ],
  },
  {
    name: '未完待续咖啡',
    cate: 105,
    street: '荷风路',
    number: 52,
    art: 'teacup-without-handle_books_croissant',
    about: '地方租好了，招牌还在路上。',
    state: 'unpaid',
  },
  {
    name: '月牙修车铺',
    cate: 301,
    street: '环湖东路',
    number: 31,
    art: 'bicycle_hammer-and-wrench_bell',
    about: '链条、刹车、补胎，等一杯茶的工夫。',
    state: 'checking',
  },
  {
    name: '慢慢裁缝铺',
    cate: 302,
    street: '望湖路',
    number: 18,
    art: 'thread_t-shirt_scissors',
    about: '旧衣服改一改，还能穿十年。',
    state: 'refused',
    reason: '店铺地址和执照上的不一样，请核对后重新提交',
  },
  {
    name: '晴天花草',
    cate: 202,
    street: '荷风路',
    number: 77,
    art: 'sunflower_potted-plant_tulip',
    about: '只卖晒过太阳的花。',
    state: 'open',
  },
]

/** What somebody new has to look after: stores of their own, the first with a month of bills, and one to help out at. */
export function firstStores(city: City, { mid }: Member) {
  hire(city, 3, mid, 3)
  // `state`, `reason` and `sells` are split off here, so that `row` holds nothing but store fields
  // when it reaches `foundStore`.
  for (const { state, reason = '', sells = [], ...row } of begun) {
    // Read again in each pass, because the store added before must count. Open stores are pushed
    // only to `city.stores`, so this relies on `profiles` including those too.
    const id = newId(profiles(city).map(({ store }) => store))
    const given = { id, owner: mid, areaid: 331302, hours: '09:00-20:00', tags: '新店', score: 5, likes: 0 }
    const store = foundStore({ ...given, ...row, plain: true })
    // Code that goes through `city.stores` doesn't meet a store that is unpaid, in review or
    // refused.
    if (state === 'open') city.stores.push(store)
    else profiles(city).push({ ...found(store, city), state, reason, ends: 0 })
    for (const goods of sells) {
      const more = { id: newId(city.allGoods), store: id, stock: 50, sold: 0 }
      city.allGoods.push(...foundGoods([{ ...goods, ...more }], city.now()))
    }
    // `ago` counts days back from now, so these events are already due when `catchUp` runs after
    // the loop.
    if (sells.length) for (const [ago, happen] of regulars(id, 30)) city.later(-ago * day, () => happen(city))
  }
  city.catchUp()
}
