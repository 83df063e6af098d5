import { type Actions, type Ask, Refusal, Success, signedIn } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { isWithin, kilometres, placeOf } from '../city/places.ts'
import { newId, pageOf } from '../city/records.ts'
import { atWork, worksAt } from '../merchant/staff.ts'
import { profileOf } from '../stores/profiles.ts'
import { chosenBy, companyFacts } from './companies.ts'
import { askFee } from './hiring.ts'
import { isTop, type Job, jobOf, jobs, listed, monthly, openJob, openJobs, regionName, states } from './jobs.ts'
import {
  answerTo,
  applications,
  applicationTexts,
  apply,
  editedResume,
  hasApplied,
  ownResume,
  type Resume,
  resumeOf,
  resumes,
  shownResume,
} from './resumes.ts'
import { labelOf, labels, positionsBelow, warning } from './terms.ts'

const orders: Record<string, (one: Job, other: Job) => number> = {
  1: (one, other) => other.released - one.released,
  2: (one, other) => monthly(other)[1] - monthly(one)[1],
  3: (one, other) => other.views - one.views,
}

/** The jobs that a list asks for: anybody's open ones, or with `is_private` all of an employer's own. */
function wanted(ask: Ask) {
  const { city, fields, member } = ask
  const { release_sid: sid, release_mid: mid, recruitment_type, is_private, status } = fields
  const own = is_private === '1'
  if (own && sid) atWork(ask, sid, 'manage')
  else if (own && String(signedIn(ask).mid) !== mid) throw new Refusal('只能查看自己发布的职位')
  /** Whoever invites somebody for a store, but for which isn't known. */
  const forStores = status === '4' && recruitment_type === '2' && !sid
  const isTheirs = ({ store, member: poster }: Job) => {
    if (forStores) return store && member && worksAt(city, city.store(store), member.mid, 'manage')
    return sid ? String(store) === sid : !mid || (!store && String(poster) === mid)
  }
  const sorted = jobs(city).filter((job) => (own || job.state === 4) && isTheirs(job) && fits(job, fields))
  const top = (job: Job) => Number(isTop(city, job))
  return sorted.sort((one, other) => top(other) - top(one) || (orders[fields.sort] ?? orders[1])(one, other))
}

function fits(job: Job, fields: Ask['fields']) {
  const { form } = job
  const codes = ['industry_pid', 'industry_id', 'position_id', 'job_type', 'recruitment_type']
  if (codes.some((name) => Number(fields[name]) && String(form[name]) !== fields[name])) return false
  const [min, max] = monthly(job)
  if (fields.salary_max && (!max || max < Number(fields.salary_min) || min > Number(fields.salary_max))) return false
  const area = String(form.work_area || form.work_city)
  return isWithin(area, fields.area_id) && String(form.title).includes((fields.title ?? '').trim())
}

/** The stores that look for people. */
const companies = (city: City) =>
  city.stores.filter(({ id }) => Number(profileOf(city, id).form.recruit_switch) && openJobsOf(city, id))
const openJobsOf = (city: City, id: number) => openJobs(city).filter(({ store }) => store === id).length

export const listedCompanies = (city: City, place = placeOf(city.agents[0])) =>
  companies(city).map((store) => ({
    id: store.id,
    ...companyFacts(city, store.id),
    storename: store.name,
    area: regionName(store.areaid),
    distances_text: kilometres(place, store),
    release_recruit: openJobsOf(city, store.id),
  }))

function enterpriseList({ city, fields }: Ask) {
  const place = placeOf(fields)
  const far = (text: string) => Number.parseFloat(text) / (text.endsWith('km') ? 1 : 1000)
  const found = listedCompanies(city, place).filter(({ id }) => {
    const chosen = { industry: fields.recruit_industry_id, nature: fields.nature, scale: fields.scale }
    return (
      isWithin(city.store(id).areaid, fields.area_id) &&
      Object.entries(chosen).every(([term, value]) => !Number(value) || chosenBy(city, id, term as 'nature') === value)
    )
  })
  type Company = (typeof found)[number]
  const orders: Record<string, (one: Company, other: Company) => number> = {
    1: (one, other) => far(one.distances_text) - far(other.distances_text),
    2: (one, other) => other.release_recruit - one.release_recruit,
    3: (one, other) => other.id - one.id,
  }
  const { rows, pages } = pageOf(found.sort(orders[fields.sort] ?? orders[2]), fields.page)
  return { list: rows, total: pages }
}

function saveResume(ask: Ask) {
  const { city, fields } = ask
  const { mid } = signedIn(ask)
  const form: Resume['form'] = JSON.parse(fields.data)
  if (!form.name || !form.phone || !form.expect_position?.length) throw new Refusal('请填写姓名、电话和期望职位')
  const own = ownResume(ask)
  if (own) Object.assign(own, { form, time: city.now() })
  else resumes(city).push({ id: newId(resumes(city)), mid, time: city.now(), form })
  return new Success('简历已保存')
}

export default {
  recruit: {
    industryList: ({ fields }) => positionsBelow(fields.pid),
    getLabel: ({ fields }) => labels(fields.type),

    homeList(ask) {
      const { city, fields } = ask
      const found = wanted(ask)
      const rowOf = (job: Job) => ({
        ...listed(city, job),
        ...(fields.is_private === '1' && {
          status: job.state,
          status_text: states[job.state],
          reason: job.reason,
          ...(job.state === 1 && { order_id: askFee(ask, job).orderid, order_plugin: 'recruit' }),
          position_id: job.form.position_id,
        }),
      })
      if (fields.is_total !== '1') return found.map(rowOf)
      const { rows, pages } = pageOf(found, fields.page, Number(fields.page_index) || 10)
      return { list: rows.map(rowOf), total: pages }
    },

    recruitDesc(ask) {
      const { city, fields } = ask
      const job = jobOf(city, fields.id)
      const { form, store } = job
      job.views++
      const like = (one: Job) => one !== job && one.form.industry_pid === form.industry_pid
      return {
        ...listed(city, job),
        experience: labelOf(3, String(form.experience_label_id)),
        education: labelOf(1, String(form.education_label_id)),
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
        is_delivery: hasApplied(city, job.id, ownResume(ask)) ? 1 : 0,
        recommend: openJobs(city)
          .filter(like)
          .slice(0, 3)
          .map((one) => listed(city, one)),
      }
    },

    submitResume(ask) {
      const { city, fields } = ask
      const { mid } = signedIn(ask)
      const job = openJob(city, fields.id)
      if (job.member === mid) throw new Refusal('这是您自己发布的职位')
      const resume = ownResume(ask)
      if (!resume) throw new Refusal('请先完善简历信息！')
      if (hasApplied(city, job.id, resume)) throw new Refusal('您已经投递过这个职位')
      const application = apply(city, job, resume)
      answerTo(city, application, job)
      return new Success('投递成功')
    },

    getMyJobSearch(ask) {
      const { city, fields } = ask
      signedIn(ask)
      const resume = ownResume(ask)
      const own = applications(city).filter((one) => one.resume === resume?.id)
      const { rows, pages } = pageOf(own, fields.page)
      const list = rows.map(({ job: id, state }) => {
        const job = jobOf(city, id)
        // Whoever was invited still has a date there.
        const over = job.state !== 4 && state < 2
        return { ...listed(city, job), submit_status_text: over ? '招聘已结束' : applicationTexts[state] }
      })
      return { list, total: pages }
    },

    enterpriseList,

    enterpriseDesc({ city, fields }) {
      const { id, name, about, address, lat, lng, pictures } = city.store(fields.id)
      const album = profileOf(city, id).form.recruit_adv ?? pictures
      return { id, ...companyFacts(city, id), storename: name, introduction: about, address, lat, lng, album }
    },

    editResume(ask) {
      if (ask.fields.type === 'post') return saveResume(ask)
      signedIn(ask)
      const own = ownResume(ask)
      return own && editedResume(own)
    },

    resumeDesc({ city, fields, member }) {
      const resume = resumeOf(city, fields.id)
      const job = jobs(city).find(({ id }) => String(id) === fields.recruit_id)
      const { store } = job ?? {}
      const employs =
        member && (store ? worksAt(city, city.store(store), member.mid, 'manage') : job?.member === member.mid)
      for (const one of applications(city)) {
        if (employs && one.job === job?.id && one.resume === resume.id) one.state ||= 1
      }
      return shownResume(city, resume)
    },
  },
} satisfies Actions
