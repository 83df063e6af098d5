import type { Id, Loose } from '@/app/values'

/** Somebody who looks for work, as others see them. */
export interface Resume {
  id: Id
  mid?: Id
  name?: string
  phone?: string
  avatar?: string
  gender_text?: string
  age?: Id
  experience?: string
  education?: string
  salary?: string
  region?: string
  expect_position_list?: Loose<string>
  work_status_text?: string
  create_time_text?: string
  self_evaluation?: string
  work_experience?: Loose<Entry>
  educational_experience?: Loose<Entry>
}

/** Something that somebody has worked on, or a school. The server may add fields. */
export type Entry = Partial<
  Record<'title' | 'corporate_name' | 'content' | 'school' | 'major' | 'start_time' | 'end_time', string>
>
