/*
 * Handles the applicant's side: searching jobs and hiring companies, keeping a resume, applying
 * and following applications. `homeList` also serves employers, and `wanted` decides which jobs
 * they may see. `submitResume` needs a saved resume and creates an application, whose state then
 * moves from 0 to seen (1), invited (2) and interviewed (3). The jobs, resumes and applications
 * are the same per-city lists that `hiring.ts` changes.
 */
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { cityCentre, formatDistance, isInRegion, parsePlace } from '../city/places.ts'
import { newId, paginate } from '../city/records.ts'
import { getRegionName } from '../city/regions.ts'
import { requireDuty, worksAt } from '../city/staff.ts'
import { getStoreProfile } from '../stores/profiles.ts'
import { getCompanyInfo, getCompanyOption } from './companies.ts'
import { placeJobFeeOrder } from './hiring.ts'
import {
  getJob,
  getMonthlySalary,
  getOpenJob,
  getOpenJobs,
  isPinned,
  type Job,
  jobStates,
  jobs,
  toJobListItem,
} from './jobs.ts'
import {
  applicationStateTexts,
  applications,
  applyForJob,
  findOwnResume,
  getResume,
  hasApplied,
  type Resume,
  resumes,
  serializeResume,
  simulateEmployer,
  toResumeForm,
} from './resumes.ts'
import { getLabels, getLabelTitle, getPositionsBelow, warning } from './terms.ts'

/**
 * Orders by the app's `sort` code, highest first: release date, pay, views. Pay compares the upper
 * end, so 6000-8000 comes before 7000-7500 and negotiable jobs come last.
 */
const orders: Record<string, (one: Job, other: Job) => number> = {
  1: (one, other) => other.released - one.released,
  2: (one, other) => getMonthlySalary(other)[1] - getMonthlySalary(one)[1],
  3: (one, other) => other.views - one.views,
}

/** Returns the jobs for a list: all open ones or, with `is_private`, all jobs of one employer. */
function wanted(context: ActionContext) {
  const { city, fields, member } = context
  const { release_sid: sid, release_mid: mid, recruitment_type, is_private, status } = fields
  const own = is_private === '1'
  // The private view includes unpaid, refused and closed jobs, so it requires the duty at the
  // store or, without a store, the caller's own `release_mid`.
  if (own && sid) requireDuty(context, sid, 'manage')
  else if (own && String(requireMember(context).mid) !== mid) throw new Refusal('只能查看自己发布的职位')
  /**
   * A store that invites an applicant from a chat sends no `release_sid`. Find the jobs of all stores that the member
   * manages.
   */
  const forStores = status === '4' && recruitment_type === '2' && !sid
  // With `release_mid`, only private jobs match, not those that the member posted for a store.
  // With neither id, every job does.
  const isTheirs = ({ store, member: poster }: Job) => {
    if (forStores) return store && member && worksAt(city, city.store(store), member.mid, 'manage')
    return sid ? String(store) === sid : !mid || (!store && String(poster) === mid)
  }
  // `filter` returns a new array, so the sort below doesn't reorder the shared list.
  const sorted = jobs(city).filter((job) => (own || job.state === 'open') && isTheirs(job) && fits(job, fields))
  const top = (job: Job) => Number(isPinned(city, job))
  // Pinned jobs come first, and the chosen order applies within both groups. An unknown code means
  // newest first.
  return sorted.sort((one, other) => top(other) - top(one) || (orders[fields.sort] ?? orders[1])(one, other))
}

function fits(job: Job, fields: ActionContext['fields']) {
  const { form } = job
  const codes = ['industry_pid', 'industry_id', 'position_id', 'job_type', 'recruitment_type']
  // A code that is missing, empty or 0 doesn't filter.
  if (codes.some((name) => Number(fields[name]) && String(form[name]) !== fields[name])) return false
  const [min, max] = getMonthlySalary(job)
  // The ranges must overlap. For 5000-7000, a job with 6000-8000 passes and one for 30 an hour
  // (4800) doesn't. Negotiable jobs have a `max` of 0 and drop out once a salary is set.
  if (fields.salary_max && (!max || max < Number(fields.salary_min) || min > Number(fields.salary_max))) return false
  const area = String(form.work_area || form.work_city)
  return isInRegion(area, fields.area_id) && String(form.title).includes((fields.title ?? '').trim())
}

/** Stores that are hiring. */
const companies = (city: City) =>
  city.stores.filter(({ id }) => Number(getStoreProfile(city, id).form.recruit_switch) && openJobsOf(city, id))
/**
 * `companies` uses this count as a condition: a store without open jobs isn't listed, even if its
 * recruiting switch is on.
 */
const openJobsOf = (city: City, id: number) => getOpenJobs(city).filter(({ store }) => store === id).length

/**
 * Distances are measured from the city centre unless the caller passes a place.
 */
export const getHiringCompanies = (city: City, place = cityCentre) =>
  companies(city).map((store) => ({
    id: store.id,
    ...getCompanyInfo(city, store.id),
    storename: store.name,
    area: getRegionName(store.areaid),
    distances_text: formatDistance(place, store),
    release_recruit: openJobsOf(city, store.id),
  }))

function enterpriseList({ city, fields }: ActionContext) {
  const place = parsePlace(fields)
  // Turns the distance text back into kilometres to sort by it: "1.2km" gives 1.2 and "800m" gives
  // 0.8.
  const far = (text: string) => Number.parseFloat(text) / (text.endsWith('km') ? 1 : 1000)
  const found = getHiringCompanies(city, place).filter(({ id }) => {
    const chosen = { industry: fields.recruit_industry_id, nature: fields.nature, scale: fields.scale }
    // `getCompanyOption` falls back to a default, so a store that never filled in its profile can
    // match as well. Filters that are empty or 0 are skipped.
    return (
      isInRegion(city.store(id).areaid, fields.area_id) &&
      Object.entries(chosen).every(
        ([term, value]) => !Number(value) || getCompanyOption(city, id, term as 'nature') === value,
      )
    )
  })
  type Company = (typeof found)[number]
  // Hides the `orders` for jobs above: here the codes mean nearest, most open jobs and highest id.
  // Without a known code, the number of open jobs decides.
  const orders: Record<string, (one: Company, other: Company) => number> = {
    1: (one, other) => far(one.distances_text) - far(other.distances_text),
    2: (one, other) => other.release_recruit - one.release_recruit,
    3: (one, other) => other.id - one.id,
  }
  const { rows, pages } = paginate(found.sort(orders[fields.sort] ?? orders[2]), fields.page)
  return { list: rows, total: pages }
}

function saveResume(context: ActionContext) {
  const { city, fields } = context
  const { mid } = requireMember(context)
  const form: Resume['form'] = JSON.parse(fields.data)
  if (!form.name || !form.phone || !form.expect_position?.length) throw new Refusal('请填写姓名、电话和期望职位')
  const own = findOwnResume(context)
  // A member has one resume. Saving again keeps its id, because applications refer to the resume
  // by that id.
  if (own) Object.assign(own, { form, time: city.now() })
  else resumes(city).push({ id: newId(resumes(city)), mid, time: city.now(), form })
  return new Success('简历已保存')
}

export default {
  recruit: {
    industryList: ({ fields }) => getPositionsBelow(fields.pid),
    getLabel: ({ fields }) => getLabels(fields.type),

    homeList(context) {
      const { city, fields } = context
      const found = wanted(context)
      // Status, reason and payment order are added only for the employer's own list. An unpaid job
      // gets an order, so that the fee can be paid from there.
      const rowOf = (job: Job) => ({
        ...toJobListItem(city, job),
        ...(fields.is_private === '1' && {
          ...jobStates[job.state],
          reason: job.reason,
          ...(job.state === 'unpaid' && { order_id: placeJobFeeOrder(context, job).orderid, order_plugin: 'recruit' }),
          position_id: job.form.position_id,
        }),
      })
      if (fields.is_total !== '1') return found.map(rowOf)
      // Pages are cut before `rowOf` runs, so fee orders are placed only for the rows returned.
      const { rows, pages } = paginate(found, fields.page, Number(fields.page_index) || 10)
      return { list: rows.map(rowOf), total: pages }
    },

    recruitDesc(context) {
      const { city, fields } = context
      // Closed jobs can be read too, since applicants still reach them from their applications.
      const job = getJob(city, fields.id)
      const { form, store } = job
      // Raised before the answer is built, so `pv` includes this visit.
      job.views++
      // Up to three other open jobs of the same main industry are recommended.
      const like = (one: Job) => one !== job && one.form.industry_pid === form.industry_pid
      return {
        ...toJobListItem(city, job),
        experience: getLabelTitle(3, String(form.experience_label_id)),
        education: getLabelTitle(1, String(form.education_label_id)),
        age: `${form.age_min}-${form.age_max}岁`,
        gender_text: ['男女不限', '男', '女'][Number(form.gender) - 1],
        pv: job.views,
        people_number: form.people_number,
        job_description: form.job_description,
        desc_disclaimers: warning,
        work_address: form.work_address,
        work_lat: form.work_lat,
        work_lng: form.work_lng,
        contact_phone: form.contact_phone,
        recruitment_type: form.recruitment_type,
        release_sid: store ?? '',
        is_delivery: hasApplied(city, job.id, findOwnResume(context)) ? 1 : 0,
        recommend: getOpenJobs(city)
          .filter(like)
          .slice(0, 3)
          .map((one) => toJobListItem(city, one)),
      }
    },

    submitResume(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      const job = getOpenJob(city, fields.id)
      // Checked before the resume, so posters learn the real reason even if they have none.
      if (job.member === mid) throw new Refusal('这是您自己发布的职位')
      const resume = findOwnResume(context)
      if (!resume) throw new Refusal('请先完善简历信息！')
      if (hasApplied(city, job.id, resume)) throw new Refusal('您已经投递过这个职位')
      const application = applyForJob(city, job, resume)
      // Comes after `applyForJob`, because it reacts to the application that was just created.
      simulateEmployer(city, application, job)
      return new Success('投递成功')
    },

    getMyJobSearch(context) {
      const { city, fields } = context
      requireMember(context)
      const resume = findOwnResume(context)
      // Without a resume the id is undefined, no application matches and the list is empty.
      const own = applications(city).filter((one) => one.resume === resume?.id)
      const { rows, pages } = paginate(own, fields.page)
      const list = rows.map(({ job: id, state }) => {
        const job = getJob(city, id)
        // An invited applicant still has an interview, even if the job is closed.
        const over = job.state !== 'open' && state < 2
        // States 0 and 1 show that hiring has ended once the job isn't open; from 2 on, the text
        // of the state stays.
        return { ...toJobListItem(city, job), submit_status_text: over ? '招聘已结束' : applicationStateTexts[state] }
      })
      return { list, total: pages }
    },

    enterpriseList,

    enterpriseDesc({ city, fields }) {
      const { id, name, about, address, lat, lng, pictures } = city.store(fields.id)
      // Only a missing album falls back to the store's pictures; an empty one stays empty.
      const album = getStoreProfile(city, id).form.recruit_adv ?? pictures
      return { id, ...getCompanyInfo(city, id), storename: name, introduction: about, address, lat, lng, album }
    },

    editResume(context) {
      if (context.fields.type === 'post') return saveResume(context)
      requireMember(context)
      const own = findOwnResume(context)
      // Undefined for a member who hasn't saved a resume yet.
      return own && toResumeForm(own)
    },

    resumeDesc({ city, fields, member }) {
      const resume = getResume(city, fields.id)
      // Uses `find` instead of `getJob`, because a resume can be opened without a job and that
      // must not be refused.
      const job = jobs(city).find(({ id }) => String(id) === fields.recruit_id)
      const { store } = job ?? {}
      // True for a manager of the job's store or the poster of a private job. Other readers don't
      // affect the application.
      const employs =
        member && (store ? worksAt(city, city.store(store), member.mid, 'manage') : job?.member === member.mid)
      for (const one of applications(city)) {
        // Marks the application as seen. `||=` changes only 0, so an invitation (2) or a finished
        // interview (3) isn't reset.
        if (employs && one.job === job?.id && one.resume === resume.id) one.state ||= 1
      }
      return serializeResume(city, resume)
    },
  },
} satisfies Actions
