import type { City } from '../city/city.ts'
import type { Goods } from '../city/goods.ts'
import { getDefaultAddress, type Member } from '../city/members.ts'
import { distance, isInRegion, type Place } from '../city/places.ts'
import type { Store, StoreRow } from '../city/stores.ts'

/** 1: the store delivers. 2: the platform's riders deliver. 0: the customer collects the order. */
export type DeliveryMode = 0 | 1 | 2

export interface DeliveryTerms {
  ways: DeliveryMode[]
  /** Packaging fee for each item, in yuan. */
  packing: number
  /** Delivery fee in yuan. Each kilometre adds one yuan. */
  freight: number
  /** `range`: longest delivery distance in km. `least`: minimum order in yuan. */
  range: number
  least: number
}

const usual: DeliveryTerms = { ways: [1, 2, 0], packing: 1, freight: 3, range: 8, least: 0 }
const special: Record<number, Partial<DeliveryTerms>> = {
  1: { least: 10 },
  3: { ways: [0], packing: 0 },
  7: { ways: [2, 0], packing: 2, freight: 5, range: 15 },
  19: { ways: [1, 2, 0], packing: 3, least: 40 },
  20: { packing: 0, range: 3 },
  29001: { ways: [1, 2, 0], range: 20, least: 15 },
}
/** Terms that merchants have changed in the app. */
const changed = new WeakMap<Store, Partial<DeliveryTerms>>()
export const getDeliveryTerms = (store: Store) => ({ ...usual, ...special[store.id], ...changed.get(store) })
export const changeDeliveryTerms = (store: Store, terms: Partial<DeliveryTerms>) => void changed.set(store, terms)
export const getPackingFee = ({ form }: Goods, store: Store) =>
  Number(form.deliveryprice ?? getDeliveryTerms(store).packing)

/** An address without coordinates counts as the centre of its city. In a city without an agent, it is out of range. */
export function getDeliveryPlace(city: City, buyer: Member): Place {
  const [first] = city.agents
  const { lat, lng, areaid = first.areaid } = getDefaultAddress(buyer) ?? {}
  const middle = city.agents.find((one) => isInRegion(areaid, one.areaid))
  return { lat: lat ?? Number(middle?.lat ?? 0), lng: lng ?? Number(middle?.lng ?? 0) }
}

export const getDeliveryDistance = (city: City, buyer: Member, store: Store) =>
  distance(getDeliveryPlace(city, buyer), store)

/** A guest has no address, so the fee leaves out the distance. */
export function getDeliveryFee(city: City, store: Store, buyer?: Member) {
  const { freight, range } = getDeliveryTerms(store)
  return freight + (buyer ? Math.floor(Math.min(range, getDeliveryDistance(city, buyer, store))) : 0)
}

/** A store that is open at night. */
export const stores: StoreRow[] = [
  {
    id: 29001,
    name: '长明面档',
    owner: 1007,
    cate: 101,
    areaid: 331302,
    street: '望湖路',
    number: 88,
    hours: '15:00-06:00',
    tags: '开到天亮 自由搭配 送得快',
    score: 5,
    likes: 1203,
    art: 'steaming-bowl_egg_crescent-moon',
    about: '八种面，十二样浇头，自己配。凌晨四点还亮着的那盏灯，就是这里。',
    takeout: true,
  },
]
