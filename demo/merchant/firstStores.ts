import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { newId } from '../city/records.ts'
import { foundStore, type StoreRow } from '../city/stores.ts'
import { found, type Profile, profiles } from '../stores/profiles.ts'
import { hire } from './staff.ts'

type Row = Pick<StoreRow, 'name' | 'cate' | 'street' | 'number' | 'art' | 'about'> & {
  state: Profile['state']
  reason?: string
}

/** A store in each state on the way to one that runs. */
const begun: Row[] = [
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

/** What somebody new has to look after: a shop that runs, a counter to help out at, and stores of his own that don't run yet. */
export function firstStores(city: City, { mid }: Member) {
  hire(city, 2, mid, 1)
  hire(city, 3, mid, 2)
  for (const { state, reason = '', ...row } of begun) {
    const id = newId(profiles(city).map(({ store }) => store))
    const given = { id, owner: mid, areaid: 331302, hours: '09:00-20:00', tags: '新店', score: 5, likes: 0 }
    const store = foundStore({ ...given, ...row, plain: true })
    if (state === 'open') city.stores.push(store)
    else profiles(city).push({ ...found(store, city), state, reason, ends: 0 })
  }
}
