import type { Actions, Ask } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { distance, isWithin, type Place, placeOf } from '../city/places.ts'
import { pageOf } from '../city/records.ts'
import { rules } from './choices.ts'
import { isOnTop, listed, openFilm, placeFor } from './listed.ts'
import { bondOf, faceOf, matchmakers, type Person, people, personWith } from './register.ts'

export const shown = (city: City) => people(city).filter(({ state }) => state === 'shown')

/** Those on top first, then the newest, the nearest, or the most looked at. */
function sorted(city: City, list: Person[], sort: string, from?: Place) {
  const by: Record<string, (person: Person) => number> = {
    2: (person) => (from ? distance(from, placeFor(person)) : 0),
    3: ({ views }) => -views,
  }
  const rank = by[sort] ?? (({ since }: Person) => -since)
  const top = (person: Person) => (isOnTop(person, city.now()) ? 0 : 1)
  return list.toSorted((one, other) => top(one) - top(other) || rank(one) - rank(other))
}

const fits = ({ city, fields }: Ask) => {
  const { nickname = '', gneder, area_id, get_type, marriage, education_type } = fields
  const wanted = (value: unknown, choice = '0') => choice === '0' || choice === '' || String(value) === choice
  return (person: Person) =>
    faceOf(city, person).nickname.includes(nickname.trim()) &&
    wanted(person.profile.gneder, gneder) &&
    isWithin(person.profile.current_area || person.profile.current_city, area_id) &&
    (get_type !== '1' || Boolean(openFilm(person))) &&
    (get_type !== '2' || person.mid > 0) &&
    wanted(person.profile.marital_status, marriage) &&
    wanted(person.profile.education, education_type)
}

/** Those in a matchmaker's care; she alone sees whom the operators haven't let through, or not yet. */
function caredFor({ city, member, fields }: Ask) {
  const own = matchmakers(city).some(({ id, mid }) => String(id) === fields.matchmaker_id && mid === member?.mid)
  return (own ? people(city) : shown(city)).filter(({ matchmaker }) => String(matchmaker) === fields.matchmaker_id)
}

/** Whom a matchmaker has recommended to somebody already, or not yet. */
function recommended({ city, fields }: Ask) {
  const { is_recommend, member_id } = fields
  const { id, profile } = personWith(city, member_id)
  return shown(city).filter(
    (one) =>
      String(one.profile.gneder) !== String(profile.gneder) &&
      Boolean(bondOf(city, 'recommended', id, one.id)) === (is_recommend === '2'),
  )
}

export function page({ city, fields }: Ask, list: Person[], cared = false) {
  const { rows, pages } = pageOf(list, fields.page)
  const from = placeOf(fields)
  return {
    list: rows.map((person) => listed(city, person, from, cared)),
    total: pages,
    university: rules(city).university,
  }
}

export default {
  dating: {
    homeList(ask) {
      const { city, fields } = ask
      const from = placeOf(fields)
      const inOrder = (found: Person[]) => sorted(city, found, fields.sort, from)
      // Whoever recommends asks once, for all.
      if (fields.is_recommend) return inOrder(recommended(ask)).map((person) => listed(city, person, from))
      const answer = fields.matchmaker_id
        ? page(ask, inOrder(caredFor(ask)), true)
        : page(ask, inOrder(shown(city).filter(fits(ask))))
      return fields.is_total === '1' ? answer : answer.list
    },
  },
} satisfies Actions
