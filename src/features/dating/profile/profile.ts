import { type Id, type LooseList, nonEmptyRecord, toArray } from '@/app/values'
import type { Choices } from '@/parts/choices'

/** Includes fields that the form doesn't show, but sends back. */
export const newProfile = () => ({
  cover: '',
  show_cover: '',
  realname: '',
  gneder: 1 as Id,
  birth: '' as Id,
  height: '' as Id,
  weight: '' as Id,
  nation: '',
  marital_status: 0 as Id,
  work: '',
  education: 0 as Id,
  current_province: '' as Id,
  current_city: '' as Id,
  current_area: '' as Id,
  address: '',
  hometown_province: '' as Id,
  hometown_city: '' as Id,
  hometown_area: '' as Id,
  lng: '' as Id,
  lat: '' as Id,
  registered_residence_type: 0 as Id,
  income: '' as Id,
  live: 0 as Id,
  travel: 0 as Id,
  vehicle: '',
  phone: '',
  wechat_number: '',
  qq_number: '',
  photo: [] as string[],
  photo_show: [] as string[],
  video: '',
  introduce: '',
  label_id: [] as Id[],
  max_age: '' as Id,
  min_age: '' as Id,
  min_height: '' as Id,
  max_height: '' as Id,
  require_marital_status: 0 as Id,
  require_education: 0 as Id,
  require: '',
  /**
   * The next three fields hide facts, contact details and photos. 1: hidden until unlocked, 2: visible to everybody.
   */
  is_open_base: 1 as Id,
  is_open_contact: 1 as Id,
  is_open_photo: 1 as Id,
  /** In campus mode: ids of the activities that the member is interested in. */
  tags: [] as Id[],
  /** Avatar and nickname of a member without an account. */
  falseavatar: '',
  falsename: '',
})

export type Profile = ReturnType<typeof newProfile> & {
  id?: Id
  /** Id of the member's account. 0: no account. */
  mid?: Id
}

export interface ProfileResponse {
  marital_status?: Choices
  education?: Choices
  registered_residence_type?: Choices
  live?: Choices
  travel?: Choices
  label?: Choices
  /** 1: campus mode. */
  university?: Id
  /** The stored profile. An empty list if the member has no profile yet. */
  info?: Partial<Profile> | unknown[] | ''
  /** Terms of use, as HTML. */
  disclaimers?: string
  /** Privacy settings for facts, contact details and photos. 0: the form shows the setting. */
  hidePrivacy?: Id
  hidePhone?: Id
  hidePhoto?: Id
}

const lists = ['photo', 'photo_show', 'label_id', 'tags'] as const
const bounds = ['min_age', 'max_age', 'min_height', 'max_height'] as const

export function storedProfile({ info }: ProfileResponse): Profile | undefined {
  const stored = nonEmptyRecord(info)
  if (!stored) return undefined
  const profile: Profile = { ...newProfile(), ...stored }
  for (const name of lists) Object.assign(profile, { [name]: toArray(stored[name] as LooseList<string>) })
  for (const name of bounds) if (!Number(profile[name])) profile[name] = ''
  return profile
}
