/*
 * Builds a ready-made store for a member in a fixed order: the store, its goods, a month of past
 * bills, then a welcome message. The bills are queued with times in the past and run at once, when
 * the store and its goods are already in the city.
 */
import { sendMessage } from '../chat/messages.ts'
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { createGoodsFromRows, type GoodsRow } from '../city/goods.ts'
import type { Member } from '../city/members.ts'
import { newId } from '../city/records.ts'
import { createStoreFromRow } from '../city/stores.ts'
import { getStoreProfiles } from '../stores/profiles.ts'
import { pastCounterBills } from './past.ts'

const shop = {
  name: '清风文具铺',
  cate: 201,
  areaid: 331302,
  street: '环湖东路',
  number: 12,
  hours: '09:00-20:00',
  tags: '可以试写',
  art: 'fountain-pen_notebook_pencil',
  about: '笔可以试，纸可以摸。',
  score: 5,
  likes: 36,
}
const shelf: Pick<GoodsRow, 'kind' | 'name' | 'art' | 'about' | 'price' | 'oldPrice' | 'sent'>[] = [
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
]
/**
 * Id of the member who sends the welcome message.
 */
const tailor = 1014

/** Gives a new member a store with a month of bills, so that the merchant pages have something to show. */
export function giveFirstStore(city: City, { mid }: Member) {
  const id = newId(getStoreProfiles(city).map(({ store }) => store))
  city.stores.push(createStoreFromRow({ ...shop, id, owner: mid, plain: true }))
  for (const goods of shelf) {
    // The id is worked out inside the loop because the goods of the previous pass must already
    // count. Outside it, both goods would get the same id.
    const more = { id: newId(city.allGoods), store: id, stock: 50, sold: 0 }
    city.allGoods.push(...createGoodsFromRows([{ ...goods, ...more }], city.now()))
  }
  // A negative delay lies in the past: a bill with `ago` 3 is due three days before now.
  for (const [ago, happen] of pastCounterBills(id, 30)) city.schedule(-ago * day, () => happen(city))
  city.runDueEvents()
  const text = `欢迎搬来青澜！${shop.name}的老沈去外地带孙子了，铺子托给你看着，这个月的账都在“我的店铺”里。`
  sendMessage(city, { member: tailor }, { member: mid }, 0, text, false)
}
