import type { Actions, Ask } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { distance, isWithin, type Place, placeOf } from '../city/places.ts'
import { pageOf } from '../city/records.ts'
import { rules } from './choices.ts'
import { isOnTop, listed, openFilm, placeFor } from './listed.ts'
import { bondOf, faceOf, type Person, people, personWith } from './register.ts'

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

/** Of a matchmaker: those in her care, or whom she has recommended to one of them already, or not yet. */
function ofMatchmaker({ city, fields }: Ask) {
  const { matchmaker_id, is_recommend, member_id } = fields
  if (!is_recommend) return people(city).filter(({ matchmaker }) => String(matchmaker) === matchmaker_id)
  const { id, profile } = personWith(city, member_id)
  return shown(city).filter(
    (one) =>
      String(one.profile.gneder) !== String(profile.gneder) &&
      Boolean(bondOf(city, 'recommended', id, one.id)) === (is_recommend === '2'),
  )
}

export function page({ city, fields }: Ask, list: Person[]) {
  const { rows, pages } = pageOf(list, fields.page)
  const from = placeOf(fields)
  return {
    list: rows.map((person) => listed(city, person, from)),
    total: pages,
    university: rules(city).university,
  }
}

export default {
  dating: {
    homeList(ask) {
      const { city, fields } = ask
      const found = fields.matchmaker_id ? ofMatchmaker(ask) : shown(city).filter(fits(ask))
      const answer = page(ask, sorted(city, found, fields.sort, placeOf(fields)))
      return fields.is_total === '1' ? answer : answer.list
    },
  },
} satisfies Actions
