import { Refusal } from './actions.ts'
import type { City } from './city.ts'

const all: ((city: City) => unknown)[] = []

/**
 * What an area keeps for itself, made when somebody first looks:
 *
 *   export const chats = perCity((city) => createChats(city.founded))
 *   chats(city).push(…)        in actions, and in tests with app.city
 *
 * What it knows about members, stores or goods of others it keeps here too, by their ids.
 */
export function perCity<T extends object>(found: (city: City) => T) {
  const kept = new WeakMap<City, T>()
  const of = (city: City) => {
    const record = kept.get(city) ?? found(city)
    kept.set(city, record)
    return record
  }
  all.push(of)
  return of
}

/** The city with all that its areas keep. */
export const getCityData = (city: City) => [city, ...all.map((of) => of(city))]

/** Requests bring ids as text. */
export type Id = number | string | undefined

/** One of a list. When there is none, the user is told so. */
export function getById<T>(list: T[], id: Id, missing: string, key = 'id' as keyof T): T {
  const record = list.find((one) => String(one[key]) === String(id))
  if (!record) throw new Refusal(missing)
  return record
}

/** Takes some out of a list for good. */
export const remove = <T>(list: T[], goes: (one: T) => boolean) =>
  void list.splice(0, list.length, ...list.filter((one) => !goes(one)))

const given = new WeakMap<object, number>()

/** For what comes up while the city is running. Ids that are written down are smaller, and that of a deleted one never comes again. */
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
