/*
 * Holds the data of the job form and turns it into a request. `newJob` sets the defaults and
 * thereby defines `JobDraft`; the form keeps the fields of both job types, and `toJobRequest`
 * picks the matching ones on sending.
 */
import { isOneOf, type LooseList, type Value } from '@/app/values'
import type { Choice } from '@/parts/choices'

export const newJob = (recruitment_type: Value) => ({
  title: '',
  recruitment_type,
  /** 1: full-time, 2: part-time. Each type has its own salary fields. */
  job_type: 1 as Value,
  welfare: [] as Value[],
  /** 1: negotiable, 2: salary range. */
  full_type: 1 as Value,
  full_salary_min: '',
  full_salary_max: '',
  part_salary: '',
  part_type: 1 as Value,
  part_settlement: 1 as Value,
  contacts: '',
  contact_phone: '',
  work_address: '',
  work_lat: '' as Value,
  work_lng: '' as Value,
  gender: 1 as Value,
  age_min: '',
  age_max: '',
  people_number: '',
  education_label_id: '' as Value,
  experience_label_id: '' as Value,
  job_description: '',
})
export type JobDraft = ReturnType<typeof newJob>

/**
 * Every field may be missing, and `welfare` may arrive as a loose list, so it needs converting
 * before use.
 */
export interface SavedJob extends Omit<Partial<JobDraft>, 'welfare'> {
  welfare?: LooseList<Value>
  work_province?: Value
  work_city?: Value
  work_area?: Value
  show_industry_pid?: Choice
  show_industry_id?: Choice
  show_position_id?: Choice
  disclaimers?: string
}

/**
 * Space-separated names in the format that `fillForm` expects for `codes`: a saved 0 leaves the
 * form's default in place.
 */
export const jobCodes =
  'recruitment_type job_type full_type part_type part_settlement gender education_label_id experience_label_id'
export const readOnlyJobFields =
  'show_industry_pid show_industry_id show_position_id show_expect_position show_avatar logo disclaimers reason'

export const isPartTime = ({ job_type }: JobDraft) => isOneOf(job_type, 2)
export const hasSalaryRange = (job: JobDraft) => !isPartTime(job) && isOneOf(job.full_type, 2)

/** Leaves out the salary fields of the other job type, which the form still holds. */
export function toJobRequest(job: JobDraft) {
  const { part_type, part_salary, part_settlement, ...fullTime } = job
  // Part-time jobs also lose `welfare`. Negotiable pay keeps `full_type` but sends no minimum or
  // maximum.
  const { welfare, full_type, full_salary_min, full_salary_max, ...common } = fullTime
  if (isPartTime(job)) return { ...common, part_type, part_salary, part_settlement }
  return hasSalaryRange(job) ? fullTime : { ...common, welfare, full_type }
}

/** Returns the position of a saved job in the format of the position picker. */
export function parsePosition({ show_industry_pid, show_industry_id, show_position_id }: SavedJob) {
  // All three levels are needed: ids 3 and 12 without a position give an empty list.
  const path = [show_industry_pid?.id, show_industry_id?.id, show_position_id?.id].filter((id) => id !== undefined)
  return show_position_id && path.length === 3 ? [{ ...show_position_id, path }] : []
}
