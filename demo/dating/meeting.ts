import { type Actions, type Ask, Refusal } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { pageOf } from '../city/records.ts'
import { rules, titleOf } from './choices.ts'
import { ageOf, collectors, regionText } from './listed.ts'
import { page, shown } from './people.ts'
import {
  type Bond,
  bondOf,
  bonds,
  faceOf,
  hasPlan,
  matchmakers,
  ownPerson,
  type Person,
  people,
  personWith,
} from './register.ts'

/** Notes what somebody has done about somebody else; the last time counts. */
export function bind(city: City, kind: Bond['kind'], by: number, whom: number) {
  unbind(city, kind, by, whom)
  if (![by, whom].every((id) => people(city).some((person) => person.id === id))) return
  bonds(city).push({ kind, by, whom, time: city.now() })
}

export function unbind(city: City, kind: Bond['kind'], by: number, whom: number) {
  const bond = bondOf(city, kind, by, whom)
  if (bond) bonds(city).splice(bonds(city).indexOf(bond), 1)
}

/** Each of the viewer's records: the kind of bond, and which end of it the viewer is. */
const recordTypes: Record<string, [kind: Bond['kind'], own: 'by' | 'whom']> = {
  1: ['collected', 'by'],
  2: ['collected', 'whom'],
  3: ['seen', 'by'],
  4: ['seen', 'whom'],
}

/** Whom the viewer has met in one way, the last first. */
export function met(city: City, { id }: Person, type = '1') {
  const [kind, own] = recordTypes[type] ?? recordTypes[1]
  const found = bonds(city).filter((bond) => bond.kind === kind && bond[own] === id)
  return found.toReversed().map((bond) => personWith(city, bond[own === 'by' ? 'whom' : 'by']))
}

/** Everything about somebody, as their page shows it to whoever asks. */
function inFull({ city, member }: Ask, person: Person) {
  const { profile } = person
  const viewer = people(city).find(({ mid }) => member && mid === member.mid)
  const text = (of: Parameters<typeof titleOf>[1], id: unknown) => titleOf(city, of, id)
  const titles = (of: 'label' | 'live', ids: unknown[]) => ids.map((id) => text(of, id)).filter(Boolean)
  const kept = ['introduce', 'realname', 'height', 'weight', 'nation', 'income', 'work', 'vehicle', 'require']
  const bounds = ['min_age', 'max_age', 'min_height', 'max_height']
  const contacts = ['wechat_number', 'qq_number', 'phone']
  return {
    ...Object.fromEntries([...kept, ...contacts].map((name) => [name, profile[name] ?? ''])),
    ...Object.fromEntries(bounds.map((name) => [name, Number(profile[name]) || 0])),
    id: person.id,
    mid: String(person.mid),
    nickname: faceOf(city, person).nickname,
    gneder: profile.gneder,
    age: ageOf(person, city.now()),
    current_address: regionText(profile.current_city, profile.current_area),
    hometown_address: regionText(profile.hometown_city, profile.hometown_area),
    is_vip: hasPlan(person, city.now()) ? 1 : 0,
    label_list: titles('label', profile.label_id),
    university: rules(city).university,
    marital_status_text: text('marital_status', profile.marital_status),
    education_text: text('education', profile.education),
    live_text: text('live', profile.live),
    travel_text: text('travel', profile.travel),
    require_marital: text('marital_status', profile.require_marital_status) || '不限',
    require_education_text: text('education', profile.require_education) || '不限',
    tags: titles('live', profile.tags),
    photo_show: profile.photo_show,
    video_show: profile.video,
    is_exchange: viewer && bondOf(city, 'unlocked', viewer.id, person.id) ? 1 : 0,
    switch_info: Number(profile.is_open_base),
    switch_tel: Number(profile.is_open_contact),
    switch_phone: Number(profile.is_open_photo),
    is_collection: viewer && bondOf(city, 'collected', viewer.id, person.id) ? 1 : 0,
    collection: collectors(city, person),
  }
}

/** Whoever was looked at looks back after a while, and some like whom they find; who uses the app does so themselves. */
function lookBack(city: City, { id, mid }: Person, viewer: Person) {
  if (mid && city.member(mid).token) return
  city.later(minute / 3, () => bind(city, 'seen', id, viewer.id))
  if (id % 2) city.later(minute, () => bind(city, 'collected', id, viewer.id))
}

export default {
  dating: {
    getMemberInfo(ask) {
      const { city, fields, member } = ask
      const person = personWith(city, fields.id)
      const viewer = people(city).find(({ mid }) => member && mid === member.mid)
      const isOwn = viewer === person
      const cares = matchmakers(city).some(({ id, mid }) => id === person.matchmaker && mid === member?.mid)
      if (cares && person.reason) throw new Refusal(`资料没有通过审核：${person.reason}`)
      if (!isOwn && person.state !== 'shown') throw new Refusal('这份资料正在审核，过一会儿再来看看')
      if (!isOwn) person.views++
      if (viewer && !isOwn) {
        if (!bondOf(city, 'seen', viewer.id, person.id)) lookBack(city, person, viewer)
        bind(city, 'seen', viewer.id, person.id)
      }
      return inFull(ask, person)
    },

    /** Unlocks somebody for good; that takes one use of a plan, or none while it holds by days. */
    seeMemberInfo(ask) {
      const { city, fields } = ask
      const viewer = ownPerson(ask)
      const person = personWith(city, fields.member_id)
      if (person === viewer) return { status: 0 }
      if (!bondOf(city, 'unlocked', viewer.id, person.id)) {
        const { plan = {} } = viewer
        if (!hasPlan(viewer, city.now())) throw new Refusal('开通会员后可以查看对方的资料')
        if (!((plan.ends ?? 0) > city.now())) plan.uses!--
        bind(city, 'unlocked', viewer.id, person.id)
      }
      return { status: 1 }
    },

    /** Collects somebody, or no longer; with `is_cancel` 2 nobody is given up. */
    collectionOperation(ask) {
      const { city, fields } = ask
      const viewer = ownPerson(ask)
      const { id } = personWith(city, fields.id)
      if (id === viewer.id) throw new Refusal('不能收藏自己')
      const isKept = bondOf(city, 'collected', viewer.id, id)
      if (!isKept) bind(city, 'collected', viewer.id, id)
      else if (fields.is_cancel !== '2') unbind(city, 'collected', viewer.id, id)
    },

    recordList: (ask) => page(ask, met(ask.city, ownPerson(ask), ask.fields.type)),

    /** Whom somebody could like: those that a matchmaker has recommended come first. */
    recommendMember(ask) {
      const { city, fields } = ask
      const viewer = ownPerson(ask)
      const recommended = (person: Person) => (bondOf(city, 'recommended', viewer.id, person.id) ? 0 : 1)
      const found = shown(city)
        .filter((person) => String(person.profile.gneder) !== String(viewer.profile.gneder))
        .sort((one, other) => recommended(one) - recommended(other))
      const { rows, pages } = pageOf(found, fields.page, 5)
      const list = rows.map((person) => ({
        id: person.id,
        cover_show: person.profile.show_cover,
        nickname: faceOf(city, person).nickname,
        gneder: person.profile.gneder,
        age: ageOf(person, city.now()),
        area: regionText(person.profile.current_area),
        is_vip: hasPlan(person, city.now()) ? 1 : 0,
        label_list: person.profile.label_id.map((id: unknown) => titleOf(city, 'label', id)),
      }))
      return { list, total: pages }
    },
  },
} satisfies Actions
