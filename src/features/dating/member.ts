import { navigationTo } from '@/app/links'
import type { Value } from '@/app/values'

/** A dating profile in a list. */
export interface Member {
  id: Value
  nickname?: string
  cover?: string
  video?: string
  /** 2: pinned to the top of lists. */
  is_top?: Value
  pv?: Value
  area?: string
  distances_text?: string
  gneder?: Value
  age?: Value
  live?: Value
  live_text?: string
  travel?: Value
  travel_text?: string
  /** In campus mode, `marital_status_text` is the grade and `education_text` is the subject. */
  marital_status_text?: string
  education_text?: string
  work?: string
}

export const openMember = (id: Value) => navigationTo({ url: 'pages/subPages2/blindDate/member/detail', query: { id } })
