/*
 * Handles the employer's side: posting and editing jobs, fees, pinning, applications and
 * interviews. A new job of a member goes straight to review, while a store's job stays 'unpaid'
 * until its fee order is paid and `onPaid` starts the review. The review callback opens or refuses
 * the job and schedules a few applications. Actions on an existing job or application pass through
 * `ownJob` first. Orders and scheduled callbacks run later, so they check the job's state again at
 * that time.
 */
import { sendMessage } from '../chat/messages.ts'
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { day, formatDate, formatDateTime, minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { usesApp } from '../city/members.ts'
import { onOrderPaid, placeFeeOrder } from '../city/orders.ts'
import { isInRegion } from '../city/places.ts'
import { getById, newId, paginate, remove } from '../city/records.ts'
import { submitForReview } from '../city/review.ts'
import { requireDuty } from '../city/staff.ts'
import { getJob, getOpenJob, type Job, type JobState, jobs } from './jobs.ts'
import { applications, applyForJob, getEmployer, getResume, type Resume, resumes, serializeResume } from './resumes.ts'
import { disclaimers, findPosition } from './terms.ts'

/** Stores pay this fee in yuan to post a job. Members post jobs for free. */
const fee = 20
/**
 * Prices are in yuan. `recruitTop` looks plans up by `day`, so each number of days may occur only
 * once.
 */
const plans = [
  { day: 3, price: 9 },
  { day: 7, price: 18 },
  { day: 30, price: 58 },
]

/** Returns the job if the member may manage it. */
function ownJob(context: ActionContext, id = context.fields.id) {
  const job = getJob(context.city, id)
  // For a store's job, the duty at the store counts and not who posted it, so another manager can
  // take over. A private job belongs to its poster alone.
  if (job.store) requireDuty(context, job.store, 'manage')
  else if (job.member !== requireMember(context).mid) throw new Refusal('这不是您发布的职位')
  // Callers change this object and search the list for it with `indexOf`, so it must be the stored
  // record, not a copy.
  return job
}
/**
 * The right to handle an application comes from its job, so this passes the job's id to `ownJob`.
 */
function ownApplication(context: ActionContext) {
  const application = getById(applications(context.city), context.fields.id, '这份简历已经删除')
  return { application, job: ownJob(context, String(application.job)) }
}

/** Jobs with a short description are refused. For other jobs, the first people apply soon after the review. */
const startReview = (city: City, job: Job) =>
  submitForReview(city, job, () => {
    const released = city.now()
    // Counts characters, so "招人" (2) is refused and a text of six passes.
    if (String(job.form.job_description).length < 6) {
      return { state: 'refused', reason: '职位描述太简单，请写清楚工作内容和时间', released }
    }
    // Leaves out the poster and members for whom `usesApp` holds, so no application is made in
    // their name.
    const others = resumes(city).filter(({ mid }) => !usesApp(city.member(mid)) && mid !== job.member)
    // Compares the first digit only: a job in industry "4" suits someone who wants "421" or "423".
    const able = others.filter(({ form }) => form.expect_position.some((id) => id[0] === String(job.form.industry_pid)))
    // At most two people apply, after one and two minutes. If nobody fits the industry, the first
    // two of the others do.
    for (const [at, resume] of (able.length ? able : others).slice(0, 2).entries()) {
      city.schedule((at + 1) * minute, () => {
        // Checked when the timer fires. An edited job is reviewed again and schedules the same
        // people again, and the employer may have invited one meanwhile; neither may lead to a
        // second application.
        const sent = applications(city).some((one) => one.job === job.id && one.resume === resume.id)
        // Deleting a job doesn't change its `state`, so its place in the list is checked as well.
        if (job.state === 'open' && jobs(city).includes(job) && !sent) applyForJob(city, job, resume)
      })
    }
    return { state: 'open', reason: '', released }
  })

/**
 * The part of a fee order that differs between posting and pinning. A `detail` given here replaces
 * the job title.
 */
type Offer = Pick<Parameters<typeof placeFeeOrder>[2], 'purpose' | 'detail' | 'price' | 'onPaid'>
/** Creates an order for a fee. The order can be paid only while the job is in one of `states`. */
const createJobOrder = (
  { city, member }: ActionContext,
  { id, store, form }: Job,
  offer: Offer,
  ...states: JobState[]
) => ({
  orderid: placeFeeOrder(city, member!, {
    detail: String(form.title),
    ...offer,
    plugin: 'recruit',
    about: id,
    picture: store ? city.store(store).logo : undefined,
    // Looks the job up by id again, because it may have been deleted or changed since the order
    // was placed.
    available() {
      if (!states.includes(getJob(city, id).state)) throw new Refusal('职位状态已变化，请刷新')
    },
  }),
  type: 'recruit',
})
// `about` is the job id that `createJobOrder` put into the order.
onOrderPaid('recruit', (order) => {
  order.result = { recruit_id: String(order.about) }
})

export function placeJobFeeOrder(context: ActionContext, job: Job) {
  // The review of a store's job hangs on this callback: without payment the job stays 'unpaid'.
  const publication = { purpose: '发布招聘', price: fee, onPaid: () => startReview(context.city, job) }
  return createJobOrder(context, job, publication, 'unpaid')
}

/**
 * Creates a job, or replaces the form of an existing one if the request has an `id`. Status 1
 * tells the app that an order must be paid, status 0 that nothing is due.
 */
function save(context: ActionContext) {
  const { city, fields } = context
  const { mid } = requireMember(context)
  const form: Job['form'] = JSON.parse(fields.data)
  if (!form.title || !findPosition(String(form.position_id))) throw new Refusal('请填写职位名称和具体职位')
  if (fields.id) {
    const job = ownJob(context)
    if (job.state === 'unpaid') throw new Refusal('请先支付发布费用')
    // The employer of a job can't change, whatever the request says.
    job.form = { ...form, recruitment_type: job.store ? 2 : 1 }
    // Each edit leads to a new review, but not to a second fee.
    startReview(city, job)
    return { status: 0 }
  }
  // The store comes from the request, so the duty there is checked before the job is tied to it.
  const store = fields.sid ? requireDuty(context, fields.sid, 'manage').store.id : undefined
  const job: Job = {
    id: newId(jobs(city)),
    member: mid,
    store,
    state: 'unpaid',
    reason: '',
    released: city.now(),
    topUntil: 0,
    views: 0,
    form: { ...form, recruitment_type: store ? 2 : 1 },
  }
  // The job must be in the list before the order is placed, since `available` finds it there by
  // id.
  jobs(city).unshift(job)
  if (store) return { status: 1, ...placeJobFeeOrder(context, job) }
  startReview(city, job)
  return { status: 0 }
}

/** The industry for each category in the filter: the app filters resumes by the categories of takeout stores. */
const industries: Record<string, string> = { 1: '1', 2: '1', 3: '1', 4: '2', 5: '2' }

function matchesFilters(
  { form }: Resume,
  { area_id, job_type, cate_one, salary_min, salary_max }: ActionContext['fields'],
) {
  // Without a known category this is an empty string, which every position id starts with. A
  // resume without positions still fails.
  const industry = industries[cate_one] ?? ''
  // Salaries match if the ranges overlap: 6000-9000 fits a search for 8000-10000. `salary_min`
  // counts only together with `salary_max`.
  return (
    isInRegion(String(form.expect_work_area || form.expect_work_city), area_id) &&
    (!Number(job_type) || String(form.job_type) === job_type) &&
    form.expect_position.some((id) => id.startsWith(industry)) &&
    (!salary_max ||
      (Number(form.expect_salary_min) <= Number(salary_max) && Number(form.expect_salary_max) >= Number(salary_min)))
  )
}

export default {
  recruit: {
    // Serves three requests: a post saves, a call without `id` gets only the disclaimers for a new
    // form, and a call with one gets the stored form.
    editRecruit(context) {
      if (context.fields.type === 'post') return save(context)
      if (!context.fields.id) return { disclaimers }
      const { form, reason } = ownJob(context)
      const [show_industry_pid, show_industry_id, show_position_id] = [
        form.industry_pid,
        form.industry_id,
        form.position_id,
      ].map((id) => findPosition(String(id)))
      return { ...form, show_industry_pid, show_industry_id, show_position_id, reason, disclaimers }
    },

    recruitChangeStatus(context) {
      const job = ownJob(context)
      const opens = context.fields.status === '4'
      // Only 'closed' can be reopened and only 'open' closed, so this action can't take a job past
      // payment or review.
      if (job.state !== (opens ? 'closed' : 'open')) throw new Refusal('职位状态已变化，请刷新')
      job.state = opens ? 'open' : 'closed'
      return new Success(opens ? '已重新打开' : '招聘已结束')
    },

    deleteRecruit(context) {
      const { city } = context
      const job = ownJob(context)
      if (job.state === 'open') throw new Refusal('请先结束招聘')
      // The applications must go too: `getMyJobSearch` looks up the job of each one and would fail
      // on a missing job.
      jobs(city).splice(jobs(city).indexOf(job), 1)
      remove(applications(city), (one) => one.job === job.id)
    },

    recruitTop(context) {
      const { city, fields } = context
      if (fields.type !== 'post') return plans.map(({ day, price }) => ({ day, price: price.toFixed(2) }))
      const job = ownJob(context, fields.recruit_id)
      const plan = getById(plans, fields.top_day, '没有这个置顶选项', 'day')
      const pin = {
        purpose: '职位置顶',
        detail: `${job.form.title}（${plan.day}天）`,
        price: plan.price,
        // Adds to the time that is left: with two days to go, a plan of 7 gives nine days. An
        // expired pin counts from the moment of payment.
        onPaid() {
          job.topUntil = Math.max(job.topUntil, city.now()) + plan.day * day
        },
      }
      // The app offers a plan right after the job is paid, before its review ends.
      return createJobOrder(context, job, pin, 'checking', 'open')
    },

    submitResumeList(context) {
      const { city, fields } = context
      const job = ownJob(context)
      const { rows } = paginate(
        applications(city).filter((one) => one.job === job.id),
        fields.page,
      )
      // `submit_id` identifies the application, which `deleteSubmit` and `interviewEnd` need; the
      // spread fields describe the resume.
      const list = rows.map(({ id, resume, state, time }) => ({
        ...serializeResume(city, getResume(city, resume)),
        submit_id: id,
        status: state,
        create_time_text: formatDate(time),
      }))
      return { list }
    },

    /** People who look for a similar position come first. */
    resumeList(context) {
      const { city, fields } = context
      const position = fields.position_id ?? ''
      // Counts the leading digits that agree, for the best of the wanted positions. For "423", the
      // id "421" gives 2, "413" gives 1 and "521" gives 0. Without a position all get 0.
      const closeness = (ids: string[]) =>
        Math.max(...ids.map((id) => [3, 2, 1].find((level) => id.slice(0, level) === position.slice(0, level)) ?? 0))
      // `filter` makes a new array, so sorting leaves the shared list alone. Sorting is stable:
      // the second sort keeps the order by time among equally close resumes.
      const found = resumes(city)
        .filter((one) => one.mid !== context.member?.mid && matchesFilters(one, fields))
        .sort((one, other) => (fields.sort === '4' ? other.time - one.time : 0))
        .sort((one, other) => closeness(other.form.expect_position) - closeness(one.form.expect_position))
      const { rows, pages } = paginate(found, fields.page)
      return { list: rows.map((one) => serializeResume(city, one)), total: pages }
    },

    deleteSubmit(context) {
      const { application } = ownApplication(context)
      const all = applications(context.city)
      all.splice(all.indexOf(application), 1)
    },

    interviewEnd(context) {
      const { application } = ownApplication(context)
      if (application.state !== 2) throw new Refusal('还没有邀请面试')
      application.state = 3
      return new Success('面试已完成')
    },

    inviteAnInterview(context) {
      const { city, fields } = context
      const job = ownJob(context, fields.recruit_id)
      // Called for its check alone: it throws if the job isn't open.
      getOpenJob(city, job.id)
      const resume = getResume(city, fields.resume_id)
      // The app sends seconds, the city's clock uses milliseconds.
      const time = Number(fields.interview_time) * 1000
      // Written as a negation so that a missing or malformed time, which becomes NaN, is refused
      // too.
      if (!(time > city.now())) throw new Refusal('面试时间已经过去了')
      const application = applications(city).find((one) => one.job === job.id && one.resume === resume.id)
      // An employer may invite someone who hasn't applied; the application is then created first.
      // State 2 means invited, and `interviewEnd` accepts no other.
      Object.assign(application ?? applyForJob(city, job, resume), { state: 2 })
      const text = `邀请您面试“${job.form.title}”：${formatDateTime(time)}，${fields.interview_area}`
      sendMessage(city, getEmployer(job), { member: resume.mid }, 0, text)
      return new Success('邀请成功')
    },
  },
} satisfies Actions
