import { write } from '../chat/messages.ts'
import { type Actions, type Ask, Refusal, Success, signedIn } from '../city/actions.ts'
import { day, dayText, minute, minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { charge, whenPaid } from '../city/orders.ts'
import { isWithin } from '../city/places.ts'
import { byId, newId, pageOf, remove } from '../city/records.ts'
import { atWork } from '../merchant/staff.ts'
import { type Job, jobOf, jobs, openJob, type State } from './jobs.ts'
import { applications, apply, employerOf, type Resume, resumeOf, resumes, shownResume } from './resumes.ts'
import { disclaimers, positionOf } from './terms.ts'

/** What a store pays for a job; people post theirs for nothing. */
const fee = 20
const plans = [
  { day: 3, price: 9 },
  { day: 7, price: 18 },
  { day: 30, price: 58 },
]

/** A job of one's own, or of a store where one may say so. */
function ownJob(ask: Ask, id = ask.fields.id) {
  const job = jobOf(ask.city, id)
  if (job.store) atWork(ask, job.store, 'manage')
  else if (job.member !== signedIn(ask).mid) throw new Refusal('这不是您发布的职位')
  return job
}
function ownApplication(ask: Ask) {
  const application = byId(applications(ask.city), ask.fields.id, '这份简历已经删除')
  return { application, job: ownJob(ask, String(application.job)) }
}

/** Somebody looks at a job a minute after it was handed in. Once it is open, the first people apply. */
function handIn(city: City, job: Job) {
  job.state = 2
  city.later(minute, () => {
    if (job.state !== 2 || !jobs(city).includes(job)) return
    const complete = String(job.form.job_description).length >= 6
    Object.assign(job, {
      state: complete ? 4 : 3,
      reason: complete ? '' : '职位描述太简单，请写清楚工作内容和时间',
      released: city.now(),
    })
    if (!complete) return
    const others = resumes(city).filter(({ mid }) => !city.member(mid).token && mid !== job.member)
    const able = others.filter(({ form }) => form.expect_position.some((id) => id[0] === String(job.form.industry_pid)))
    for (const [at, resume] of (able.length ? able : others).slice(0, 2).entries()) {
      city.later((at + 1) * minute, () => {
        const sent = applications(city).some((one) => one.job === job.id && one.resume === resume.id)
        if (job.state === 4 && jobs(city).includes(job) && !sent) apply(city, job, resume)
      })
    }
  })
}

type Offer = Pick<Parameters<typeof charge>[2], 'purpose' | 'price' | 'brings'>
/** Asks for money around a job, which has to be in one of these states when it is paid. */
const sell = ({ city, member }: Ask, { id, store, form }: Job, offer: Offer, ...states: State[]) => ({
  orderid: charge(city, member!, {
    ...offer,
    plugin: 'recruit',
    about: id,
    detail: String(form.title),
    picture: store ? city.store(store).logo : undefined,
    available() {
      if (!states.includes(jobOf(city, id).state)) throw new Refusal('职位状态已变化，请刷新')
    },
  }),
  type: 'recruit',
})
whenPaid('recruit', (order) => {
  order.result = { recruit_id: String(order.about) }
})

export const askFee = (ask: Ask, job: Job) =>
  sell(ask, job, { purpose: '发布招聘', price: fee, brings: () => handIn(ask.city, job) }, 1)

function save(ask: Ask) {
  const { city, fields } = ask
  const { mid } = signedIn(ask)
  const form: Job['form'] = JSON.parse(fields.data)
  if (!form.title || !positionOf(String(form.position_id))) throw new Refusal('请填写职位名称和具体职位')
  if (fields.id) {
    const job = ownJob(ask)
    if (job.state === 1) throw new Refusal('请先支付发布费用')
    // Whose it is doesn't change, whatever was sent.
    job.form = { ...form, recruitment_type: job.store ? 2 : 1 }
    handIn(city, job)
    return { status: 0 }
  }
  const store = fields.sid ? atWork(ask, fields.sid, 'manage').store.id : undefined
  const job: Job = {
    id: newId(jobs(city)),
    member: mid,
    store,
    state: 1,
    reason: '',
    released: city.now(),
    topUntil: 0,
    views: 0,
    form: { ...form, recruitment_type: store ? 2 : 1 },
  }
  jobs(city).unshift(job)
  if (store) return { status: 1, ...askFee(ask, job) }
  handIn(city, job)
  return { status: 0 }
}

/** The industries that the classes of takeout stores belong to, by which resumes are filtered, too. */
const industries: Record<string, string> = { 1: '1', 2: '1', 3: '1', 4: '2', 5: '2' }

/** Whether somebody looks for the work that a list is narrowed to. */
function looksFor({ form }: Resume, { area_id, job_type, cate_one, salary_min, salary_max }: Ask['fields']) {
  const industry = industries[cate_one] ?? ''
  return (
    isWithin(String(form.expect_work_area || form.expect_work_city), area_id) &&
    (!Number(job_type) || String(form.job_type) === job_type) &&
    form.expect_position.some((id) => id.startsWith(industry)) &&
    (!salary_max ||
      (Number(form.expect_salary_min) <= Number(salary_max) && Number(form.expect_salary_max) >= Number(salary_min)))
  )
}

export default {
  recruit: {
    editRecruit(ask) {
      if (ask.fields.type === 'post') return save(ask)
      if (!ask.fields.id) return { disclaimers }
      const { form, reason } = ownJob(ask)
      const [show_industry_pid, show_industry_id, show_position_id] = [
        form.industry_pid,
        form.industry_id,
        form.position_id,
      ].map((id) => positionOf(String(id)))
      return { ...form, show_industry_pid, show_industry_id, show_position_id, reason, disclaimers }
    },

    recruitChangeStatus(ask) {
      const job = ownJob(ask)
      const status = Number(ask.fields.status) as State
      if (![4, 5].includes(status) || job.state !== 9 - status) throw new Refusal('职位状态已变化，请刷新')
      job.state = status
      return new Success(status === 4 ? '已重新打开' : '招聘已结束')
    },

    deleteRecruit(ask) {
      const { city } = ask
      const job = ownJob(ask)
      if (job.state === 4) throw new Refusal('请先结束招聘')
      jobs(city).splice(jobs(city).indexOf(job), 1)
      remove(applications(city), (one) => one.job === job.id)
    },

    recruitTop(ask) {
      const { city, fields } = ask
      if (fields.type !== 'post') return plans.map(({ day, price }) => ({ day, price: price.toFixed(2) }))
      const job = ownJob(ask, fields.recruit_id)
      const plan = byId(plans, fields.top_day, '没有这个置顶选项', 'day')
      const keep = () => {
        job.topUntil = Math.max(job.topUntil, city.now()) + plan.day * day
      }
      // Offered as soon as the job is paid, while somebody still looks at it.
      return sell(ask, job, { purpose: `职位置顶${plan.day}天`, price: plan.price, brings: keep }, 2, 4)
    },

    submitResumeList(ask) {
      const { city, fields } = ask
      const job = ownJob(ask)
      const { rows } = pageOf(
        applications(city).filter((one) => one.job === job.id),
        fields.page,
      )
      const list = rows.map(({ id, resume, state, time }) => ({
        ...shownResume(city, resumeOf(city, resume)),
        submit_id: id,
        status: state,
        create_time_text: dayText(time),
      }))
      return { list }
    },

    /** Those who look for such work, then the others. */
    resumeList(ask) {
      const { city, fields } = ask
      const position = fields.position_id ?? ''
      const closeness = (ids: string[]) =>
        Math.max(...ids.map((id) => [3, 2, 1].find((level) => id.slice(0, level) === position.slice(0, level)) ?? 0))
      const found = resumes(city)
        .filter((one) => one.mid !== ask.member?.mid && looksFor(one, fields))
        .sort((one, other) => (fields.sort === '4' ? other.time - one.time : 0))
        .sort((one, other) => closeness(other.form.expect_position) - closeness(one.form.expect_position))
      const { rows, pages } = pageOf(found, fields.page)
      return { list: rows.map((one) => shownResume(city, one)), total: pages }
    },

    deleteSubmit(ask) {
      const { application } = ownApplication(ask)
      const all = applications(ask.city)
      all.splice(all.indexOf(application), 1)
    },

    interviewEnd(ask) {
      const { application } = ownApplication(ask)
      if (application.state !== 2) throw new Refusal('还没有邀请面试')
      application.state = 3
      return new Success('面试已完成')
    },

    inviteAnInterview(ask) {
      const { city, fields } = ask
      const job = ownJob(ask, fields.recruit_id)
      openJob(city, job.id)
      const resume = resumeOf(city, fields.resume_id)
      const time = Number(fields.interview_time) * 1000
      if (!(time > city.now())) throw new Refusal('面试时间已经过去了')
      const application = applications(city).find((one) => one.job === job.id && one.resume === resume.id)
      Object.assign(application ?? apply(city, job, resume), { state: 2 })
      const text = `邀请您面试“${job.form.title}”：${minuteText(time)}，${fields.interview_area}`
      write(city, employerOf(job), { member: resume.mid }, 0, text)
      return new Success('邀请成功')
    },
  },
} satisfies Actions
