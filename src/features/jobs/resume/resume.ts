import type { LooseList, Value } from '@/app/values'

/** A resume as employers see it. */
export interface Resume {
  id: Value
  mid?: Value
  name?: string
  phone?: string
  avatar?: string
  gender_text?: string
  age?: Value
  experience?: string
  education?: string
  salary?: string
  region?: string
  city?: string
  expect_position_list?: LooseList<string>
  work_status_text?: string
  create_time_text?: string
  self_evaluation?: string
  work_experience?: LooseList<Experience>
  educational_experience?: LooseList<Experience>
}

/** A project or a school. The server may add fields. */
export type Experience = Partial<
  Record<'title' | 'corporate_name' | 'content' | 'school' | 'major' | 'start_time' | 'end_time', string>
>
