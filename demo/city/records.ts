import { Refusal } from './actions.ts'
import type { City } from './city.ts'

const all: ((city: City) => unknown)[] = []

/**
 * Stores the data of an area separately for each city. The data is created on first use:
 *
 *   export const chats = perCity((city) => createChats(city.founded))
 *   chats(city).push(…)        in actions; tests use app.city
 *
 * Use it also for an area's own data about members, stores or goods, and refer to them by id.
 */
export function perCity<T extends object>(create: (city: City) => T) {
  const kept = new WeakMap<City, T>()
  const of = (city: City) => {
    const record = kept.get(city) ?? create(city)
    kept.set(city, record)
    return record
  }
  all.push(of)
  return of
}

/** Returns the city with the data of all areas. */
export const getCityData = (city: City) => [city, ...all.map((of) => of(city))]

/** Requests send ids as text. */
export type Id = number | string | undefined

/** Returns a record by id. If it doesn't exist, the user reads the message `missing`. */
export function getById<T>(list: T[], id: Id, missing: string, key = 'id' as keyof T): T {
  const record = list.find((one) => String(one[key]) === String(id))
  if (!record) throw new Refusal(missing)
  return record
}

/** Changes the list itself. */
export const remove = <T>(list: T[], goes: (one: T) => boolean) =>
  void list.splice(0, list.length, ...list.filter((one) => !goes(one)))

const given = new WeakMap<object, number>()

/**
 * Returns an id for a record that is created while the city runs. It is higher than all ids in the initial data, and
 * never reuses the id of a deleted record. If records can be deleted, pass the stored array and no copy, because each
 * array has its own counter.
 */
export function newId(list: { id: number }[]) {
  const id = Math.max(90_000, given.get(list) ?? 0, ...list.map((one) => one.id)) + 1
  given.set(list, id)
  return id
}

/** One page of a list, and how many pages there are. */
export function paginate<T>(list: T[], page = '1', size = 10) {
  const from = (Number(page) - 1) * size
  return { rows: list.slice(from, from + size), pages: Math.ceil(list.length / size) }
}
