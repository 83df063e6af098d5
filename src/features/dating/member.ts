import { navigationTo } from '@/app/links'
import type { Id } from '@/app/values'

/** Somebody who would like to meet somebody, as lists have them. */
export interface Member {
  id: Id
  nickname?: string
  cover?: string
  video?: string
  /** 2: on top of the others. */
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
  /** At schools the grade and the subject. */
  marital_status_text?: string
  education_text?: string
  work?: string
}

export const openMember = (id: Id) => navigationTo({ url: 'pages/subPages2/blindDate/member/detail', query: { id } })
