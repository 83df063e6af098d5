/*
 * Keeps each city's resumes and job applications, and turns them into the shapes that readers
 * need. A resume stores the dates of its form in seconds, and serializeResume and toResumeForm
 * turn them into date text on copies. An application links a job id to a resume id, so the way
 * back to the applicant's member id leads through getResume. After applyForJob has added an
 * application, simulateEmployer can move it through its states with timers. Each timer checks
 * again that job and application still exist, because deleting an account removes the resume and
 * its applications.
 */
import { isAnsweredByUser, sendMessage } from '../chat/messages.ts'
import type { ActionContext } from '../city/actions.ts'
import { day, formatDate, hour, minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { onAccountDeleted } from '../city/members.ts'
import { getById, type Id, newId, perCity, remove } from '../city/records.ts'
import { getRegionName } from '../city/regions.ts'
import { createFirstResumes } from './firstResumes.ts'
import { type Job, jobs } from './jobs.ts'
import { findPosition, getLabelTitle, getPositionTitle } from './terms.ts'

interface Entry {
  start_time: number
  end_time: number
  /**
   * Entries may hold further fields. dated copies them unchanged and replaces only the two times.
   */
  [field: string]: string | number
}
/** Dates are in seconds. */
interface Form {
  birth_time: number
  expect_position: string[]
  work_experience: Entry[]
  educational_experience: Entry[]
  [field: string]: unknown
}
export interface Resume {
  id: number
  /**
   * The id of the member who owns the resume. It is not the resume's own id, which applications
   * refer to.
   */
  mid: number
  /**
   * In milliseconds, unlike the dates in the form, so it goes to formatDate without the factor
   * 1000.
   */
  time: number
  form: Form
}

export const resumes = perCity(createFirstResumes)

export const getResume = (city: City, id: Id) => getById(resumes(city), id, '简历不存在或已删除')
/**
 * Without a signed-in member the comparison is with undefined, which equals no number, so the
 * result is undefined.
 */
export const findOwnResume = ({ city, member }: Pick<ActionContext, 'city' | 'member'>) =>
  resumes(city).find(({ mid }) => mid === member?.mid)

const dayOf = (seconds: number) => formatDate(seconds * 1000)
const dated = (entries: Entry[]) =>
  entries.map((entry) => ({ ...entry, start_time: dayOf(entry.start_time), end_time: dayOf(entry.end_time) }))

/**
 * The form counts these states from 1, so 1 gives the first text and 5 the last. Any other value
 * gives undefined.
 */
const workStates = ['随时上岗', '一周之内', '一月之内', '考虑中', '无换岗意向']

/** Returns the resume as employers see it. */
export function serializeResume(city: City, { id, mid, time, form }: Resume) {
  // An average year has 365.25 days of 86,400 seconds. A difference of 800,000,000 seconds is
  // about 25.35 years, which is shown as age 25.
  const years = (city.now() / 1000 - form.birth_time) / (365.25 * 86_400)
  return {
    id,
    mid,
    name: form.name,
    phone: form.phone,
    avatar: form.avatar,
    gender_text: Number(form.gender) === 3 ? '女' : '男',
    age: Math.floor(years),
    experience: getLabelTitle(3, form.experience_label_id as Id),
    education: getLabelTitle(1, form.education_label_id as Id),
    salary: `${form.expect_salary_min}-${form.expect_salary_max}元`,
    region: getRegionName((form.expect_work_area || form.expect_work_city) as Id),
    city: getRegionName(form.expect_work_city as Id),
    work_status_text: workStates[Number(form.work_status) - 1],
    expect_position_list: form.expect_position.map(getPositionTitle),
    self_evaluation: form.self_evaluation ?? '',
    create_time_text: formatDate(time),
    work_experience: dated(form.work_experience),
    educational_experience: dated(form.educational_experience),
  }
}

/** Returns the resume as its owner edits it. */
export const toResumeForm = ({ form }: Resume) => ({
  ...form,
  birth_time: dayOf(form.birth_time),
  work_experience: dated(form.work_experience),
  educational_experience: dated(form.educational_experience),
  show_expect_position: form.expect_position.map(findPosition),
  show_avatar: form.avatar,
})

/** `state` 0: not read, 1: read, 2: invited to an interview, 3: interview finished. */
interface JobApplication {
  id: number
  job: number
  resume: number
  state: 0 | 1 | 2 | 3
  time: number
}
/** State texts for the applicant. */
export const applicationStateTexts = ['已投递', '已查看', '邀请面试', '面试完成']

/** Earlier applications for jobs at the bookshop and the teahouse. */
const sent: [job: number, resume: number, state: JobApplication['state']][] = [
  [22001, 22104, 0],
  [22001, 22103, 1],
  [22001, 22105, 2],
  [22002, 22104, 1],
  [22012, 22105, 0],
  [22012, 22108, 1],
  [22012, 22103, 2],
  [22012, 22101, 3],
]
export const applications = perCity((city) =>
  sent.map(([job, resume, state], at): JobApplication => {
    // The first entry gets id 22201 and a time 10 hours before the city was founded, the eighth
    // gets 22208 and 45 hours. The list therefore runs from newest to oldest, and applyForJob
    // keeps this order by adding at the front.
    return { id: 22201 + at, job, resume, state, time: city.founded - (at + 2) * 5 * hour }
  }),
)

export function applyForJob(city: City, job: Job, resume: Resume) {
  const all = applications(city)
  const application: JobApplication = { id: newId(all), job: job.id, resume: resume.id, state: 0, time: city.now() }
  all.unshift(application)
  return application
}
// The resume must be looked up before anything is removed, because its id selects the
// applications. For a member without a resume, both conditions compare with undefined and match
// nothing.
onAccountDeleted((city, mid) => {
  const own = resumes(city).find((one) => one.mid === mid)
  remove(applications(city), ({ resume }) => resume === own?.id)
  remove(resumes(city), (one) => one === own)
})
export const hasApplied = (city: City, job: number, resume?: Resume) =>
  applications(city).some((one) => one.job === job && one.resume === resume?.id)

export const getEmployer = ({ store, member }: Job) => (store ? { store } : { member })

/** Simulates the employer's next steps, unless the user of the app answers for this employer. */
export function simulateEmployer(city: City, application: JobApplication, job: Job) {
  // The three delays are scheduled together and all count from the call, not from the previous
  // step.
  const steps: [ms: number, state: JobApplication['state']][] = [
    [minute / 2, 1],
    [2 * minute, 2],
    [day, 3],
  ]
  for (const [ms, state] of steps) {
    city.schedule(ms, () => {
      // Checked when the timer runs, not when it is set. A user who takes over this employer later
      // thus stops the remaining steps.
      if (isAnsweredByUser(city, getEmployer(job))) return
      // Both lists are searched for the same objects, not for equal ids. This also protects
      // getResume below: deleting an account removes the application with the resume, so the step
      // ends here.
      if (job.state !== 'open' || !jobs(city).includes(job) || !applications(city).includes(application)) return
      application.state = state
      if (state !== 2) return
      const text = `您好，看了您的简历，想请您来聊聊“${job.form.title}”。明天下午三点，${job.form.work_address}，方便吗？`
      sendMessage(city, getEmployer(job), { member: getResume(city, application.resume).mid }, 0, text, false)
    })
  }
}
