/*
 * Answers the list requests of the dating area. `homeList` picks one of three sources: the people
 * a matchmaker may recommend, a matchmaker's clients, or the visible people who match the search
 * fields. It puts them in order with `sorted` and turns them into list items. `toPeoplePage` adds
 * paging and is shared with the visit lists.
 */
import type { ActionContext, Actions } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { distance, isInRegion, type Place, parsePlace } from '../city/places.ts'
import { paginate } from '../city/records.ts'
import { datingSettings } from './choices.ts'
import { findInteraction, getNameAndAvatar, getPerson, matchmakers, type Person, people } from './data.ts'
import { getPersonPlace, getPublicVideo, isPinned, toPersonListItem } from './personListItem.ts'

export const getVisiblePeople = (city: City) => people(city).filter(({ state }) => state === 'shown')

/** Sorts pinned profiles first, then by distance (`sort` 2), by views (3), or by date. */
function sorted(city: City, list: Person[], sort: string, from?: Place) {
  // Lower ranks come first, so views and dates are negated to put the largest at the top.
  const by: Record<string, (person: Person) => number> = {
    // Without a viewer's position all distances are 0, and the people keep the order they came in.
    2: (person) => (from ? distance(from, getPersonPlace(person)) : 0),
    3: ({ views }) => -views,
  }
  const rank = by[sort] ?? (({ since }: Person) => -since)
  const top = (person: Person) => (isPinned(person, city.now()) ? 0 : 1)
  // The second comparison counts only if the first gives 0, that is, if both profiles are pinned
  // or neither is.
  return list.toSorted((one, other) => top(one) - top(other) || rank(one) - rank(other))
}

const fits = ({ city, fields }: ActionContext) => {
  const { nickname = '', gneder, area_id, get_type, marriage, education_type } = fields
  // A missing, empty or '0' choice means no restriction. Values are compared as text because
  // profiles may hold numbers while request fields are strings: 2 matches '2'.
  const wanted = (value: unknown, choice = '0') => choice === '0' || choice === '' || String(value) === choice
  // The conditions are joined, so a person has to meet each of them. `get_type` '1' asks for a
  // video that can be seen without unlocking. '2' asks for a member's own profile, since those
  // brought by a matchmaker have `mid` 0.
  return (person: Person) =>
    getNameAndAvatar(city, person).nickname.includes(nickname.trim()) &&
    wanted(person.profile.gneder, gneder) &&
    isInRegion(person.profile.current_area || person.profile.current_city, area_id) &&
    (get_type !== '1' || Boolean(getPublicVideo(person))) &&
    (get_type !== '2' || person.mid > 0) &&
    wanted(person.profile.marital_status, marriage) &&
    wanted(person.profile.education, education_type)
}

/** Returns a matchmaker's clients. Only the matchmaker herself sees profiles that are under review or rejected. */
function caredFor({ city, member, fields }: ActionContext) {
  const own = matchmakers(city).some(({ id, mid }) => String(id) === fields.matchmaker_id && mid === member?.mid)
  return (own ? people(city) : getVisiblePeople(city)).filter(
    ({ matchmaker }) => String(matchmaker) === fields.matchmaker_id,
  )
}

/** Returns people whom the matchmaker can recommend to a client or, with `is_recommend` 2, has recommended. */
function recommended({ city, fields }: ActionContext) {
  const { is_recommend, member_id } = fields
  const { id, profile } = getPerson(city, member_id)
  // Both sides of the comparison are booleans. With '2' it keeps people who have a recommendation
  // entry, otherwise those who have none.
  return getVisiblePeople(city).filter(
    (one) =>
      String(one.profile.gneder) !== String(profile.gneder) &&
      Boolean(findInteraction(city, 'recommended', id, one.id)) === (is_recommend === '2'),
  )
}

export function toPeoplePage({ city, fields }: ActionContext, list: Person[], cared = false) {
  const { rows, pages } = paginate(list, fields.page)
  const from = parsePlace(fields)
  return {
    list: rows.map((person) => toPersonListItem(city, person, from, cared)),
    total: pages,
    university: datingSettings(city).university,
  }
}

export default {
  dating: {
    homeList(context) {
      const { city, fields } = context
      const from = parsePlace(fields)
      const inOrder = (found: Person[]) => sorted(city, found, fields.sort, from)
      // The recommendation form expects all people in one response, without pages.
      if (fields.is_recommend)
        return inOrder(recommended(context)).map((person) => toPersonListItem(city, person, from))
      // The search fields do not apply to a matchmaker's clients. `cared` is true here even for
      // other viewers, but they get only 'shown' profiles, whose state text is empty.
      const answer = fields.matchmaker_id
        ? toPeoplePage(context, inOrder(caredFor(context)), true)
        : toPeoplePage(context, inOrder(getVisiblePeople(city).filter(fits(context))))
      // The caller chooses the shape of the answer: the object with page count and campus mode, or
      // the bare list.
      return fields.is_total === '1' ? answer : answer.list
    },
  },
} satisfies Actions
