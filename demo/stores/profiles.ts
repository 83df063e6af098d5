import { type ActionContext, Refusal, requireMember } from '../city/actions.ts'
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { cancel, type Order, onOrderPaid, pay, placeOrder } from '../city/orders.ts'
import { perCity } from '../city/records.ts'
import { submitForReview } from '../city/review.ts'
import type { Store } from '../city/stores.ts'
import { getServicesByOwner } from '../homemaking/services.ts'
import { createPageExtras, type StorePageExtras } from './pageExtras.ts'

/** A store with the data that only its owner manages. */
export interface StoreProfile extends StorePageExtras {
  /** `city.stores` has the store only after its first approval. */
  store: Store
  state: 'unpaid' | 'checking' | 'refused' | 'open'
  reason: string
  /** End of the paid plan. */
  ends: number
  /** The first one is also `store.cate`. */
  cates: number[]
  /** The latest order for a plan, and the id of the plan. */
  charge?: { order: Order; plan: number }
  /** Form values that only the owner sees, by field name. */
  form: Record<string, unknown>
}

export const createStoreProfile = (store: Store, city: City): StoreProfile => ({
  store,
  state: 'open',
  reason: '',
  ends: city.founded + (20 + ((store.id * 47) % 300)) * day,
  cates: [store.cate],
  form: {
    name: city.member(store.owner).nickname,
    verkey: store.mobile.slice(-4),
    recruit_switch: '1',
    // 307: letting agencies.
    housestatus: store.cate === 307 ? '1' : '0',
    housekeeping: getServicesByOwner(city, { store: store.id }).flatMap(({ cates }) => cates.map(String)),
  },
  ...createPageExtras(store, city),
})

const kept = perCity((city) => city.stores.map((store) => createStoreProfile(store, city)))

/** Includes stores that aren't open yet. */
export function getStoreProfiles(city: City) {
  const all = kept(city)
  for (const store of city.stores)
    if (!all.some((one) => one.store === store)) all.push(createStoreProfile(store, city))
  return all
}

export function getStoreProfile(city: City, id: string | number | undefined): StoreProfile {
  const profile = getStoreProfiles(city).find(({ store }) => String(store.id) === String(id))
  if (!profile) throw new Refusal('没有找到这家店')
  return profile
}

export function requireOwnProfile(context: ActionContext, id: string | undefined) {
  const profile = getStoreProfile(context.city, id)
  if (profile.store.owner !== requireMember(context).mid) throw new Refusal('您不是这家店的店主')
  return profile
}

/** Stores without a logo are refused. */
export const submitStoreForReview = (city: City, profile: StoreProfile) =>
  submitForReview(city, profile, () => {
    const { store } = profile
    if (!store.logo) return { state: 'refused', reason: '请上传店铺LOGO' }
    if (!city.stores.includes(store)) city.stores.push(store)
    return { state: 'open', reason: '' }
  })

const storePlans = [
  { id: 1, name: '新店体验', days: 30, price: 0 },
  { id: 2, name: '半年', days: 180, price: 168 },
  { id: 3, name: '一年', days: 365, price: 298 },
]
/** The free plan is only for new stores. */
export const getStorePlans = (profile?: StoreProfile) => storePlans.filter(({ price }) => price || !profile?.ends)

/** Returns the order for a plan. If the same plan is still unpaid, its order is reused. */
export function orderStorePlan(context: ActionContext, profile: StoreProfile, id: string): Order {
  const plan = getStorePlans(profile).find((one) => String(one.id) === id)
  if (!plan) throw new Refusal('请选择入驻套餐')
  const { city } = context
  const member = requireMember(context)
  const { order: former, plan: wanted } = profile.charge ?? {}
  if (former?.state === 'unpaid') {
    if (wanted === plan.id) return former
    cancel(city, former, member)
  }
  const { id: about, name, logo } = profile.store
  const subject = `${name}：入驻${plan.name}`
  const order = placeOrder(city, member, {
    plugin: 'store',
    about,
    subject,
    price: plan.price,
    picture: logo || undefined,
  })
  profile.charge = { order, plan: plan.id }
  return plan.price ? order : pay(city, order, member, 'balance')
}

onOrderPaid('store', (order, city) => {
  const profile = getStoreProfile(city, order.about)
  const { days } = storePlans.find(({ id }) => id === profile.charge?.plan)!
  profile.ends = Math.max(profile.ends, city.now()) + days * day
  if (profile.state === 'unpaid') submitStoreForReview(city, profile)
})
