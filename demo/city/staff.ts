import { type ActionContext, Refusal, requireMember } from './actions.ts'
import type { City } from './city.ts'
import { usesApp } from './members.ts'
import type { Order } from './orders.ts'
import { getById, type Id, newId, perCity } from './records.ts'
import type { Store } from './stores.ts'

/** Staff roles by the number that the app receives as `ismain`. */
export const roles = { 1: '店长', 2: '核销员', 3: '管理员', 4: '业务员' }
export type Role = keyof typeof roles

export interface Clerk {
  id: number
  store: number
  mid: number
  name: string
  mobile: string
  role: Role
  /** A disabled clerk has no permissions. */
  on: boolean
}

/**
 * Roles by permission. `look`: see orders and figures, `verify`: redeem codes, `manage`: handle orders, goods and
 * customers, `lead`: handle money and staff.
 */
const duties = { look: [1, 2, 3, 4], verify: [1, 2, 3], manage: [1, 3], lead: [1] }
type Duty = keyof typeof duties
export const hasDuty = ({ role, on }: Clerk, duty: Duty) => on && duties[duty].includes(role)

const clerk = (city: City, id: number, store: number, mid: number, role: Role): Clerk => {
  const { nickname: name, mobile } = city.member(mid)
  return { id, store, mid, name, mobile, role, on: true }
}

/** The staff of all stores, without the owners. */
export const clerks = perCity((city) => [
  clerk(city, 23001, 2, 1011, 2),
  clerk(city, 23002, 3, 1001, 3),
  clerk(city, 23003, 2, 1013, 4),
  clerk(city, 20003, 20001, 1001, 3),
  clerk(city, 19301, 19003, 1001, 3),
])

/** Returns the owner, with the id 0, followed by the clerks. */
export const getStaff = (city: City, { id, owner }: Store): Clerk[] => [
  clerk(city, 0, id, owner, 1),
  ...clerks(city).filter(({ store }) => store === id),
]

export const worksAt = (city: City, store: Store, mid: number, duty: Duty) =>
  getStaff(city, store).some((one) => one.mid === mid && hasDuty(one, duty))

export function hire(city: City, store: number, mid: number, role: Role) {
  const hired = clerk(city, newId(clerks(city)), store, mid, role)
  clerks(city).push(hired)
  return hired
}

/** Returns the store and the signed-in member's role there. Refuses members without the permission. */
export function requireDuty(context: ActionContext, storeid: Id, duty: Duty): { store: Store; clerk: Clerk } {
  const { mid } = requireMember(context)
  const store = context.city.store(storeid)
  const own = getById(getStaff(context.city, store), mid, '您不是这家店的店员', 'mid')
  if (!own.on) throw new Refusal('您的店员身份已停用，请联系店长')
  if (!hasDuty(own, duty)) throw new Refusal(`${roles[own.role]}没有这项权限，请联系店长`)
  return { store, clerk: own }
}

/** Returns whether a user of the app leads the store. If so, the stand-in city does nothing there by itself. */
export const isStoreRunByUser = (city: City, storeid: number | undefined) =>
  city.stores.some(
    (store) =>
      store.id === storeid &&
      getStaff(city, store).some((one) => hasDuty(one, 'lead') && usesApp(city.member(one.mid))),
  )

/** Returns whether a user of the app handles the order, as the store's manager or as its worker. */
export const isOrderHandledByUser = (city: City, { store, worker }: Order) =>
  isStoreRunByUser(city, store) || Boolean(worker && usesApp(city.member(worker)))
