import { type Id, type LooseList, nonEmptyRecord, toArray } from '@/app/values'
import type { Choices } from '@/parts/choices'

/** What a member writes about themselves. Fields that the form doesn't show go back as they came. */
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
  /** 2: everybody sees it, 1: only who has unlocked it. */
  is_open_base: 1 as Id,
  is_open_contact: 1 as Id,
  is_open_photo: 1 as Id,
  /** At schools: what somebody would like to do together. */
  tags: [] as Id[],
  /** How a matchmaker shows somebody without an account. */
  falseavatar: '',
  falsename: '',
})

export type Profile = ReturnType<typeof newProfile> & {
  id?: Id
  /** The account that it belongs to; 0: none. */
  mid?: Id
}

/** What the server gives to the form. */
export interface ProfileResponse {
  marital_status?: Choices
  education?: Choices
  registered_residence_type?: Choices
  live?: Choices
  travel?: Choices
  label?: Choices
  /** 1: the wording for schools. */
  university?: Id
  /** An empty list for who has written nothing yet. */
  info?: Partial<Profile> | unknown[] | ''
  /** Terms to agree to, as HTML. */
  disclaimers?: string
  /** 0: the member may hide this. */
  hidePrivacy?: Id
  hidePhone?: Id
  hidePhoto?: Id
}

const lists = ['photo', 'photo_show', 'label_id', 'tags'] as const
const bounds = ['min_age', 'max_age', 'min_height', 'max_height'] as const

/** The stored profile, ready to be changed; undefined for who has none. */
export function storedProfile({ info }: ProfileResponse): Profile | undefined {
  const stored = nonEmptyRecord(info)
  if (!stored) return undefined
  const profile: Profile = { ...newProfile(), ...stored }
  for (const name of lists) Object.assign(profile, { [name]: toArray(stored[name] as LooseList<string>) })
  for (const name of bounds) if (!Number(profile[name])) profile[name] = ''
  return profile
}
