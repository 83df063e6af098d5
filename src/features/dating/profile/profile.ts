import { type LooseList, nonEmptyRecord, toArray, type Value } from '@/app/values'
import type { Choices } from '@/parts/choices'

/** Includes fields that the form doesn't show, but sends back. */
export const newProfile = () => ({
  cover: '',
  show_cover: '',
  realname: '',
  gneder: 1 as Value,
  birth: '' as Value,
  height: '' as Value,
  weight: '' as Value,
  nation: '',
  marital_status: 0 as Value,
  work: '',
  education: 0 as Value,
  current_province: '' as Value,
  current_city: '' as Value,
  current_area: '' as Value,
  address: '',
  hometown_province: '' as Value,
  hometown_city: '' as Value,
  hometown_area: '' as Value,
  lng: '' as Value,
  lat: '' as Value,
  registered_residence_type: 0 as Value,
  income: '' as Value,
  live: 0 as Value,
  travel: 0 as Value,
  vehicle: '',
  phone: '',
  wechat_number: '',
  qq_number: '',
  photo: [] as string[],
  photo_show: [] as string[],
  video: '',
  introduce: '',
  label_id: [] as Value[],
  max_age: '' as Value,
  min_age: '' as Value,
  min_height: '' as Value,
  max_height: '' as Value,
  require_marital_status: 0 as Value,
  require_education: 0 as Value,
  require: '',
  /**
   * The next three fields hide facts, contact details and photos. 1: hidden until unlocked, 2: visible to everybody.
   */
  is_open_base: 1 as Value,
  is_open_contact: 1 as Value,
  is_open_photo: 1 as Value,
  /** In campus mode: ids of the activities that the member is interested in. */
  tags: [] as Value[],
  /** Avatar and nickname of a member without an account. */
  falseavatar: '',
  falsename: '',
})

export type Profile = ReturnType<typeof newProfile> & {
  id?: Value
  /** Id of the member's account. 0: no account. */
  mid?: Value
}

export interface ProfileResponse {
  marital_status?: Choices
  education?: Choices
  registered_residence_type?: Choices
  live?: Choices
  travel?: Choices
  label?: Choices
  /** 1: campus mode. */
  university?: Value
  /** The stored profile. An empty list if the member has no profile yet. */
  info?: Partial<Profile> | unknown[] | ''
  /** Terms of use, as HTML. */
  disclaimers?: string
  /** Privacy settings for facts, contact details and photos. 0: the form shows the setting. */
  hidePrivacy?: Value
  hidePhone?: Value
  hidePhoto?: Value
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
