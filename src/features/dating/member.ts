import { navigationTo } from '@/app/links'
import type { Id } from '@/app/values'

/** A dating profile in a list. */
export interface Member {
  id: Id
  nickname?: string
  cover?: string
  video?: string
  /** 2: pinned to the top of lists. */
  is_top?: Id
  pv?: Id
  area?: string
  distances_text?: string
  gneder?: Id
  age?: Id
  live?: Id
  live_text?: string
  travel?: Id
  travel_text?: string
  /** In campus mode, `marital_status_text` is the grade and `education_text` is the subject. */
  marital_status_text?: string
  education_text?: string
  work?: string
}

export const openMember = (id: Id) => navigationTo({ url: 'pages/subPages2/blindDate/member/detail', query: { id } })
