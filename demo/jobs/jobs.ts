/*
 * Holds the list of jobs for each city and the rules for reading it: which jobs are open or
 * pinned, what they pay and how a list shows them. The list starts with `createFirstJobs`, and
 * other modules add, change and remove records in place. Searching and sorting by pay go through
 * `getMonthlySalary`, while `payText` shows the pay as entered.
 */
import { Refusal } from '../city/actions.ts'
import { formatDate } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { onAccountDeleted } from '../city/members.ts'
import { getById, type Id, perCity } from '../city/records.ts'
import { getRegionName } from '../city/regions.ts'
import { getCompanyInfo } from './companies.ts'
import { createFirstJobs } from './firstJobs.ts'
import { getLabelTitle } from './terms.ts'

/** Job states, as the employer's list shows them. */
export const jobStates = {
  unpaid: { status: 1, status_text: '待付款' },
  checking: { status: 2, status_text: '审核中' },
  refused: { status: 3, status_text: '已驳回' },
  open: { status: 4, status_text: '招聘中' },
  closed: { status: 5, status_text: '已结束' },
}
export type JobState = keyof typeof jobStates

/**
 * Comes from the app as JSON, so a number may arrive as text. Readers convert with `Number` or
 * `String` before they compare.
 */
export type JobForm = Record<string, string | number | string[]>

export interface Job {
  id: number
  /** The member who posted the job, for themselves or for `store`. */
  member: number
  /**
   * Absent for a private job; `member` is then the employer.
   */
  store?: number
  state: JobState
  reason: string
  released: number
  /** The job is at the top of the lists until this time. */
  topUntil: number
  /**
   * Raised by `recruitDesc` each time someone opens the job.
   */
  views: number
  form: JobForm
}

export const jobs = perCity(createFirstJobs)
onAccountDeleted((city, mid) => {
  // A store's jobs stay, because other managers can handle them. Private jobs are closed but kept,
  // since applications still refer to them.
  for (const job of jobs(city)) if (job.member === mid && !job.store) job.state = 'closed'
})

export const getJob = (city: City, id: Id) => getById(jobs(city), id, '该职位已删除')
/** Like `getJob`, but refuses jobs that aren't open. */
export function getOpenJob(city: City, id: Id) {
  const job = getJob(city, id)
  if (job.state !== 'open') throw new Refusal('该职位已结束招聘，看看别的吧')
  return job
}
export const getOpenJobs = (city: City) => jobs(city).filter(({ state }) => state === 'open')
/**
 * A `topUntil` of 0 means that the job isn't pinned.
 */
export const isPinned = (city: City, { topUntil }: Job) => topUntil > city.now()

/** Returns the pay for a month, to compare hourly, daily and monthly pay. */
export function getMonthlySalary({ form }: Job): [min: number, max: number] {
  const { job_type, part_salary, part_type, full_salary_min = 0, full_salary_max = 0 } = form
  // Negotiable pay has no amounts and gives [0, 0].
  if (Number(job_type) !== 2) return [Number(full_salary_min), Number(full_salary_max)]
  // A month counts as 160 hours or 22 days: 30 an hour gives 4800, 200 a day gives 4400.
  const month = Number(part_salary) * (Number(part_type) === 1 ? 160 : 22)
  return [month, month]
}

function payText({ job_type, part_salary, part_type, full_type, full_salary_min, full_salary_max }: JobForm) {
  if (Number(job_type) === 2) return `${part_salary}元/${Number(part_type) === 1 ? '时' : '天'}`
  return Number(full_type) === 2 ? `${full_salary_min}-${full_salary_max}元/月` : '面议'
}

export function toJobListItem(city: City, job: Job) {
  const { id, member, store, released, form } = job
  const { nickname, avatar } = city.member(member)
  // Both variants of `release` have the same keys, so a list can mix stores and members. Hourly
  // and daily jobs may have no `welfare`, which becomes an empty list.
  return {
    id,
    title: form.title,
    salary: payText(form),
    is_top: isPinned(city, job) ? 1 : 0,
    welfare_list: ((form.welfare ?? []) as string[]).map((id) => getLabelTitle(2, id)),
    release: store
      ? getCompanyInfo(city, store)
      : { logo: avatar, name: nickname, is_authentication: 0, nature: '', scale: '', industry: '' },
    region: getRegionName((form.work_area || form.work_city) as Id),
    release_time: formatDate(released),
  }
}
