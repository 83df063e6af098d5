/*
 * Keeps track of what people do with each other's profiles and serves the pages built on it: the
 * profile page, unlocking, favourites, visit lists and recommendations. The shared state is one
 * list of interactions per city, each with a kind, a `by` and a `whom`. `recordInteraction` and
 * `removeInteraction` change it, and its order serves as the order in time. A first visit also
 * schedules a simulated reaction, which goes through the same functions.
 */
import { type ActionContext, type Actions, Refusal } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { usesApp } from '../city/members.ts'
import { paginate } from '../city/records.ts'
import { getRegionName } from '../city/regions.ts'
import { datingSettings, getOptionTitle } from './choices.ts'
import {
  findInteraction,
  getNameAndAvatar,
  getPerson,
  hasPlan,
  type Interaction,
  interactions,
  matchmakers,
  type Person,
  people,
  requireOwnPerson,
} from './data.ts'
import { getVisiblePeople, toPeoplePage } from './people.ts'
import { countCollectors, getAge } from './personListItem.ts'

/** Records an interaction, which replaces an earlier one of the same kind. */
export function recordInteraction(city: City, kind: Interaction['kind'], by: number, whom: number) {
  // Removing first keeps at most one entry for a kind and pair, and moves a repeated one to the
  // end. The list thus stays ordered from oldest to newest, on which `getPeopleByInteraction`
  // relies.
  removeInteraction(city, kind, by, whom)
  // Nothing is stored unless both ids belong to existing people. The delayed calls from `lookBack`
  // pass through this check as well, at the time they run.
  if (![by, whom].every((id) => people(city).some((person) => person.id === id))) return
  interactions(city).push({ kind, by, whom, time: city.now() })
}

/**
 * Does nothing if there is no such interaction. `indexOf` compares by identity, so `bond` has to
 * be the stored object: a copy would give -1, and `splice` would then drop the last entry.
 */
export function removeInteraction(city: City, kind: Interaction['kind'], by: number, whom: number) {
  const bond = findInteraction(city, kind, by, whom)
  if (bond) interactions(city).splice(interactions(city).indexOf(bond), 1)
}

/** 1: my favourites, 2: people who added me, 3: people I viewed, 4: people who viewed me. */
const recordTypes: Record<string, [kind: Interaction['kind'], own: 'by' | 'whom']> = {
  1: ['collected', 'by'],
  2: ['collected', 'whom'],
  3: ['seen', 'by'],
  4: ['seen', 'whom'],
}

/** Returns the people in one of the viewer's lists, newest first. */
export function getPeopleByInteraction(city: City, { id }: Person, type = '1') {
  // `own` names the side on which the viewer stands, and the result is taken from the opposite
  // side. With type '2' the filter keeps entries whose `whom` is the viewer and returns the people
  // in `by`. An unknown type falls back to the favourites.
  const [kind, own] = recordTypes[type] ?? recordTypes[1]
  const found = interactions(city).filter((bond) => bond.kind === kind && bond[own] === id)
  return found.toReversed().map((bond) => getPerson(city, bond[own === 'by' ? 'whom' : 'by']))
}

/** Returns the full profile for the member page. */
function inFull({ city, member }: ActionContext, person: Person) {
  const { profile } = person
  // Undefined for guests and for members without a dating profile. The flags `is_exchange` and
  // `is_collection` are then 0.
  const viewer = people(city).find(({ mid }) => member && mid === member.mid)
  const text = (of: Parameters<typeof getOptionTitle>[1], id: unknown) => getOptionTitle(city, of, id)
  // Ids without a title, such as those of an option that no longer exists, drop out instead of
  // showing as blanks.
  const titles = (of: 'label' | 'live', ids: unknown[]) => ids.map((id) => text(of, id)).filter(Boolean)
  const kept = ['introduce', 'realname', 'height', 'weight', 'nation', 'income', 'work', 'vehicle', 'require']
  const bounds = ['min_age', 'max_age', 'min_height', 'max_height']
  const contacts = ['wechat_number', 'qq_number', 'phone']
  // Form fields may be absent from a profile. Texts then become '' and the bounds become 0, which
  // also replaces a bound that is not a number.
  return {
    ...Object.fromEntries([...kept, ...contacts].map((name) => [name, profile[name] ?? ''])),
    ...Object.fromEntries(bounds.map((name) => [name, Number(profile[name]) || 0])),
    id: person.id,
    mid: String(person.mid),
    nickname: getNameAndAvatar(city, person).nickname,
    gneder: profile.gneder,
    age: getAge(person, city.now()),
    current_address: getRegionName(profile.current_city) + getRegionName(profile.current_area),
    hometown_address: getRegionName(profile.hometown_city) + getRegionName(profile.hometown_area),
    is_vip: hasPlan(person, city.now()) ? 1 : 0,
    label_list: titles('label', profile.label_id),
    university: datingSettings(city).university,
    marital_status_text: text('marital_status', profile.marital_status),
    education_text: text('education', profile.education),
    live_text: text('live', profile.live),
    travel_text: text('travel', profile.travel),
    require_marital: text('marital_status', profile.require_marital_status) || '不限',
    require_education_text: text('education', profile.require_education) || '不限',
    tags: titles('live', profile.tags),
    photo_show: profile.photo_show,
    video_show: profile.video,
    is_exchange: viewer && findInteraction(city, 'unlocked', viewer.id, person.id) ? 1 : 0,
    switch_info: Number(profile.is_open_base),
    switch_tel: Number(profile.is_open_contact),
    switch_phone: Number(profile.is_open_photo),
    is_collection: viewer && findInteraction(city, 'collected', viewer.id, person.id) ? 1 : 0,
    collection: countCollectors(city, person),
  }
}

/**
 * Simulates the reaction to a visit: the visited person views the visitor's profile, and may add the visitor to the
 * favourites. Members who use the app react themselves.
 */
function lookBack(city: City, { id, mid }: Person, viewer: Person) {
  // A `mid` of 0 marks a profile brought by a matchmaker. No member stands behind it, so its
  // reaction is always simulated.
  if (mid && usesApp(city.member(mid))) return
  // The return visit follows after a third of a minute, before any favourite.
  city.schedule(minute / 3, () => recordInteraction(city, 'seen', id, viewer.id))
  // Only odd ids add the visitor, which makes the outcome vary between people but stay the same
  // for each of them: 13101 does it, 13102 does not.
  if (id % 2) city.schedule(minute, () => recordInteraction(city, 'collected', id, viewer.id))
}

export default {
  dating: {
    // Opening a profile is itself recorded as a visit. Refusals come before the counters, so a
    // refused request leaves neither a view nor a visit.
    getMemberInfo(context) {
      const { city, fields, member } = context
      const person = getPerson(city, fields.id)
      const viewer = people(city).find(({ mid }) => member && mid === member.mid)
      const isOwn = viewer === person
      const cares = matchmakers(city).some(({ id, mid }) => id === person.matchmaker && mid === member?.mid)
      // The matchmaker who looks after the person learns the reason for a rejection. Other
      // visitors get the general message below.
      if (cares && person.reason) throw new Refusal(`资料没有通过审核：${person.reason}`)
      if (!isOwn && person.state !== 'shown') throw new Refusal('这份资料正在审核，过一会儿再来看看')
      // Visits by guests count as views too, but they leave no interaction, because there is no
      // profile to record as `by`.
      if (!isOwn) person.views++
      if (viewer && !isOwn) {
        // The lookup has to come before the recording. In the opposite order the visit would
        // already be there, and `lookBack` would never run.
        if (!findInteraction(city, 'seen', viewer.id, person.id)) lookBack(city, person, viewer)
        recordInteraction(city, 'seen', viewer.id, person.id)
      }
      return inFull(context, person)
    },

    /** Unlocks a profile permanently. This takes one of the plan's `uses`, unless the plan is valid until a date. */
    seeMemberInfo(context) {
      const { city, fields } = context
      const viewer = requireOwnPerson(context)
      const person = getPerson(city, fields.member_id)
      if (person === viewer) return { status: 0 }
      // An unlocked profile stays unlocked, so asking again costs nothing, even after the plan has
      // run out.
      if (!findInteraction(city, 'unlocked', viewer.id, person.id)) {
        const { plan = {} } = viewer
        if (!hasPlan(viewer, city.now())) throw new Refusal('开通会员后可以查看对方的资料')
        // Days take precedence over uses. A person with 3 uses and a plan that still runs keeps
        // all 3, and once the date has passed the next unlock leaves 2. `hasPlan` has to succeed
        // first, because this line expects a plan with something left in it.
        if (!((plan.ends ?? 0) > city.now())) plan.uses!--
        recordInteraction(city, 'unlocked', viewer.id, person.id)
      }
      return { status: 1 }
    },

    /** Adds a person to the favourites, or removes a person who is already there. With `is_cancel` 2, it only adds. */
    collectionOperation(context) {
      const { city, fields } = context
      const viewer = requireOwnPerson(context)
      const { id } = getPerson(city, fields.id)
      if (id === viewer.id) throw new Refusal('不能收藏自己')
      // The lookup decides between adding and removing. With `is_cancel` '2' a repeated request
      // changes nothing, so the entry also keeps its time and its place in the list.
      const isKept = findInteraction(city, 'collected', viewer.id, id)
      if (!isKept) recordInteraction(city, 'collected', viewer.id, id)
      else if (fields.is_cancel !== '2') removeInteraction(city, 'collected', viewer.id, id)
    },

    // `toPeoplePage` cuts the list into pages without sorting it, so the order from newest to
    // oldest survives.
    recordList: (context) =>
      toPeoplePage(context, getPeopleByInteraction(context.city, requireOwnPerson(context), context.fields.type)),

    /** People whom the matchmaker has recommended come first. */
    recommendMember(context) {
      const { city, fields } = context
      const viewer = requireOwnPerson(context)
      // The rank is 0 for recommended people and 1 for the rest. Sorting is stable, so within both
      // groups the order of the people list remains.
      const recommended = (person: Person) => (findInteraction(city, 'recommended', viewer.id, person.id) ? 0 : 1)
      // `filter` returns a new array, which is why sorting in place does not disturb the stored
      // people.
      const found = getVisiblePeople(city)
        .filter((person) => String(person.profile.gneder) !== String(viewer.profile.gneder))
        .sort((one, other) => recommended(one) - recommended(other))
      const { rows, pages } = paginate(found, fields.page, 5)
      const list = rows.map((person) => ({
        id: person.id,
        cover_show: person.profile.show_cover,
        nickname: getNameAndAvatar(city, person).nickname,
        gneder: person.profile.gneder,
        age: getAge(person, city.now()),
        area: getRegionName(person.profile.current_area),
        is_vip: hasPlan(person, city.now()) ? 1 : 0,
        label_list: person.profile.label_id.map((id: unknown) => getOptionTitle(city, 'label', id)),
      }))
      // `total` is the number of pages, at five people a page, and not the number of people.
      return { list, total: pages }
    },
  },
} satisfies Actions
