import { type ActionContext, Refusal, requireMember } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { onAccountDeleted } from '../city/members.ts'
import { getById, type Id, perCity, remove } from '../city/records.ts'
import { createFirstComments, createFirstDynamics } from './firstDynamics.ts'
import { createFirstInteractions, createFirstMatchmakers, createFirstPeople } from './firstPeople.ts'

/** Content that the operators review before others can see it. */
interface Moderated {
  state: 'checking' | 'refused' | 'shown'
  reason?: string
}

export interface Person extends Moderated {
  id: number
  /** Id of the member's account. 0: a matchmaker added this person, who has no account. */
  mid: number
  /** All fields that the profile form has sent. */
  profile: DatingProfile
  /** When the profile was created, in ms. */
  since: number
  views: number
  /** The profile is pinned to the top of lists until this time, in ms. */
  topUntil?: number
  /** The paid plan. Until `ends`, unlocking profiles is free. After that, each unlock takes one of the `uses`. */
  plan?: { ends?: number; uses?: number }
  matchmaker?: number
}

interface DatingProfile {
  realname: string
  /** 1: male, 2: female. */
  gneder: Id
  /** Date of birth as a Unix time, in seconds. */
  birth: Id
  current_area: Id
  introduce: string
  /** Nickname and avatar of a person without an account. */
  falsename: string
  falseavatar: string
  /**
   * The next three fields hide facts, contact details and photos. 1: hidden until unlocked, 2: visible to everybody.
   */
  is_open_base: Id
  is_open_contact: Id
  is_open_photo: Id
  // biome-ignore lint/suspicious/noExplicitAny: most fields are stored as received
  [field: string]: any
}

/** What one person has done with another person's profile. */
export interface Interaction {
  kind: 'collected' | 'seen' | 'unlocked' | 'recommended'
  /**
   * `by` is the person who viewed, collected or unlocked the profile of `whom`. For a recommendation, `by` is the
   * person who receives it.
   */
  by: number
  whom: number
  time: number
}

export interface DatingPost extends Moderated {
  id: number
  person: number
  content: string
  photos: string[]
  video: string
  place?: { lat: number; lng: number; address: string }
  time: number
  views: number
  /** Ids of the people who like the post. */
  likes: number[]
}

export interface DynamicComment {
  id: number
  dynamic: number
  person: number
  content: string
  /** Id of the comment to which this comment replies. */
  answers?: number
  time: number
  likes: number[]
}

export interface Matchmaker {
  id: number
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

/** Returns the member's own dating profile. If there is none, the refusal opens the profile form. */
export function requireOwnPerson(context: ActionContext) {
  const { mid } = requireMember(context)
  const person = people(context.city).find((one) => one.mid === mid)
  if (!person) throw new Refusal('请先完善您的相亲资料', { data: { is_perfect: 1 } })
  return person
}

export function getNameAndAvatar(city: City, { mid, profile }: Person) {
  const { nickname, avatar } = mid ? city.member(mid) : { nickname: profile.falsename, avatar: profile.falseavatar }
  return { nickname, avatar }
}

export const findInteraction = (city: City, kind: Interaction['kind'], by: number | undefined, whom: number) =>
  interactions(city).find((one) => one.kind === kind && one.by === by && one.whom === whom)

export const hasPlan = ({ plan = {} }: Person, now: number) => (plan.ends ?? 0) > now || (plan.uses ?? 0) > 0

/**
 * Simulates the operators' review. After 30 seconds the content is published, or rejected if `text` contains a phone
 * number.
 */
export function moderate(city: City, work: Moderated, text: () => string) {
  Object.assign(work, { state: 'checking', reason: undefined })
  city.schedule(minute / 2, () => {
    const tellsNumber = /\d[\d -]{5,}\d/.test(text())
    work.state = tellsNumber ? 'refused' : 'shown'
    work.reason = tellsNumber ? '文字里留了号码，请删掉，联系方式写在专门的栏里' : undefined
  })
}
