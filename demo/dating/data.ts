import { type ActionContext, Refusal, requireMember } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { onAccountDeleted } from '../city/members.ts'
import { getById, type Id, perCity, remove } from '../city/records.ts'
import { createFirstComments, createFirstDynamics } from './firstDynamics.ts'
import { createFirstInteractions, createFirstMatchmakers, createFirstPeople } from './firstPeople.ts'

/** What others see only once the operators have looked at it. */
interface Moderated {
  state: 'checking' | 'refused' | 'shown'
  /** What has to be changed first. */
  reason?: string
}

/** Somebody who would like to meet somebody. */
export interface Person extends Moderated {
  id: number
  /** The member who this is; 0: somebody without an account, whom a matchmaker has brought. */
  mid: number
  /** All that the form of the app has sent, by its names. */
  profile: DatingProfile
  /** When the profile was first written, in ms. */
  since: number
  views: number
  /** Until when it stands before the others. */
  topUntil?: number
  /** What was bought: others may be looked at more closely until a day, and so many times after it. */
  plan?: { ends?: number; uses?: number }
  /** Who takes care of them. */
  matchmaker?: number
}

export interface DatingProfile {
  realname: string
  /** 1: a man, 2: a woman. */
  gneder: Id
  /** In seconds. */
  birth: Id
  current_area: Id
  introduce: string
  /** What a matchmaker calls somebody without an account, and their portrait. */
  falsename: string
  falseavatar: string
  /** 2: everybody sees it, 1: only who has unlocked it. */
  is_open_base: Id
  is_open_contact: Id
  is_open_photo: Id
  // biome-ignore lint/suspicious/noExplicitAny: most fields are kept as they came
  [field: string]: any
}

/** What somebody has done about somebody else. */
export interface Interaction {
  kind: 'collected' | 'seen' | 'unlocked' | 'recommended'
  /** The one who did it; of a recommendation, the one it was meant for. */
  by: number
  whom: number
  time: number
}

/** A few words and pictures out of somebody's day. */
export interface Dynamic extends Moderated {
  id: number
  person: number
  content: string
  photos: string[]
  video: string
  place?: { lat: number; lng: number; address: string }
  time: number
  views: number
  /** The people who like it. */
  likes: number[]
}

/** What somebody says about a dynamic, or to somebody who has. */
export interface DynamicComment {
  id: number
  dynamic: number
  person: number
  content: string
  /** The remark that it answers. */
  answers?: number
  time: number
  likes: number[]
}

export interface Matchmaker {
  id: number
  /** The member who this is. */
  mid: number
  state: Moderated['state'] | 'unpaid'
  reason?: string
  nickname: string
  phone: string
  wechat: string
  qq: string
  about: string
  avatar: string
  code: string
}

export const people = perCity(createFirstPeople)
export const interactions = perCity(createFirstInteractions)
export const dynamics = perCity(createFirstDynamics)
export const dynamicComments = perCity(createFirstComments)
export const matchmakers = perCity(createFirstMatchmakers)

onAccountDeleted((city, mid) => {
  remove(matchmakers(city), (one) => one.mid === mid)
  const own = people(city).find((one) => one.mid === mid)
  if (!own) return
  remove(people(city), (one) => one === own)
  remove(interactions(city), ({ by, whom }) => [by, whom].includes(own.id))
  const said = dynamics(city).filter(({ person }) => person === own.id)
  remove(dynamics(city), (one) => said.includes(one))
  const gone = dynamicComments(city).filter(
    ({ person, dynamic }) => person === own.id || said.some(({ id }) => id === dynamic),
  )
  remove(dynamicComments(city), (one) => gone.includes(one) || gone.some(({ id }) => id === one.answers))
})

export const getPerson = (city: City, id: Id) => getById(people(city), id, '这位会员已经不在这里了')

/** The one who asks; sent to write a profile without one. */
export function requireOwnPerson(context: ActionContext) {
  const { mid } = requireMember(context)
  const person = people(context.city).find((one) => one.mid === mid)
  if (!person) throw new Refusal('请先完善您的相亲资料', { data: { is_perfect: 1 } })
  return person
}

/** What others call somebody, and their portrait. */
export function getNameAndAvatar(city: City, { mid, profile }: Person) {
  const { nickname, avatar } = mid ? city.member(mid) : { nickname: profile.falsename, avatar: profile.falseavatar }
  return { nickname, avatar }
}

export const findInteraction = (city: City, kind: Interaction['kind'], by: number | undefined, whom: number) =>
  interactions(city).find((one) => one.kind === kind && one.by === by && one.whom === whom)

export const hasPlan = ({ plan = {} }: Person, now: number) => (plan.ends ?? 0) > now || (plan.uses ?? 0) > 0

/** The operators look at what somebody has written; within a minute others see it, or its author learns what to change. */
export function moderate(city: City, work: Moderated, text: () => string) {
  Object.assign(work, { state: 'checking', reason: undefined })
  city.schedule(minute / 2, () => {
    const tellsNumber = /\d[\d -]{5,}\d/.test(text())
    work.state = tellsNumber ? 'refused' : 'shown'
    work.reason = tellsNumber ? '文字里留了号码，请删掉，联系方式写在专门的栏里' : undefined
  })
}
