import { Refusal } from '../city/actions.ts'
import { day, formatDate } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { onAccountDeleted } from '../city/members.ts'
import { getById, type Id, perCity } from '../city/records.ts'
import { regionTree } from '../city/regions.ts'
import { getCompanyInfo } from './companies.ts'
import { getLabels, getLabelTitle } from './terms.ts'

export const jobStates = { 1: '待付款', 2: '审核中', 3: '已驳回', 4: '招聘中', 5: '已结束' }
export type JobState = keyof typeof jobStates

export type JobForm = Record<string, string | number | string[]>

export interface Job {
  id: number
  /** The member who posted the job, for themselves or for `store`. */
  member: number
  store?: number
  state: JobState
  reason: string
  released: number
  /** The job is at the top of the lists until this time. */
  topUntil: number
  views: number
  form: JobForm
}

type Row = [
  employer: number,
  position: string,
  pay: string,
  ago: number,
  title: string,
  about: string,
  state?: JobState,
]

/** Employers up to 999 are stores. Pay is "6000-8000" a month, "30时" an hour, "200天" a day, or empty for negotiable. */
const rows: Row[] = [
  [3, '122', '30时', 1, '周末茶艺师，可学徒', '周末两天，上午十点到下午六点。会泡茶最好，不会也教，手要稳，话要轻。'],
  [3, '112', '6000-8000', 4, '后厨点心', '会做两三样江南点心，愿意跟着季节换花样。早上八点到下午四点，包两餐。'],
  [1, '112', '6000-7500', 2, '清晨拉面师傅', '四点半和面，十一点下班。汤不用你管，面要筋道。'],
  [1, '121', '4200-5000', 9, '面馆跑堂', '记性好，嗓门亮，忙的时候不急。'],
  [6, '111', '9000-12000', 3, '海鲜炒锅', '三年以上海鲜排档经验，会看鱼，不怕火。晚上五点到一点。'],
  [6, '113', '4500-5500', 6, '杀鱼备菜', '手快，不怕腥，收摊后一起吃夜宵。'],
  [19, '131', '8000-10000', 5, '火锅店店长', '带过十人以上的班，会排班、会盘点，也会哄哭闹的小孩。'],
  [19, '121', '25时', 1, '火锅店晚市服务员', '五点到九点半，学生也行，忙完就走。'],
  [11, '123', '5000-6500', 2, '咖啡师', '会拉花不稀奇，记得老客人喝什么才稀奇。'],
  [7, '112', '5500-7000', 8, '烘焙师', '凌晨五点的烤箱归你。会开酥，会用天然酵母优先。'],
  [25, '123', '200天', 3, '周末调酒学徒', '不喝酒也能学。周五、周六晚上七点到一点。'],
  [2, '212', '4000-4800', 7, '书店店员', '爱看书不是必须，爱整理是。每周休两天，员工买书七折。'],
  [4, '221', '5000-6500', 2, '花艺师', '早上五点去花市，下午三点下班。会包手捧优先。'],
  [20, '213', '4000-4600', 12, '果铺理货', '搬得动二十斤，认得出烂果子。'],
  [8, '222', '150天', 4, '送菜员', '骑三轮，每天早上两个小时，把菜送到五个小区。'],
  [9, '312', '4500-5200', 5, '客栈夜班', '晚上十点到早上七点。有一条狗陪你。'],
  [10, '311', '5000-6000', 1, '酒店前台', '会说英语加三百。三班倒，包住。'],
  [10, '321', '4200-5000', 10, '客房服务员', '一天十二间，做完就下班。'],
  [15, '412', '120时', 6, '陶艺老师', '周末带亲子班，一次两小时，耐心第一。'],
  [18, '413', '100时', 3, '羽毛球教练', '教孩子，也教不服气的大人。有证书优先。'],
  [16, '422', '180天', 2, '小剧场场务', '演出日下午两点到散场，能搬道具，能悄悄走路。'],
  [22, '423', '5000-6000', 7, '摄影助理', '提灯、修片、逗笑小朋友。可以带作品来。'],
  [23, '413', '22时', 9, '乐园安全员', '盯着蹦床，不看手机。'],
  [17, '511', '40时', 1, '钟点保洁', '自己选时间，一单两小时起，工具都有。'],
  [17, '513', '300天', 2, '搬家师傅', '两人一车，当天结账。'],
  [5, '521', '5000-7000', 11, '修理铺学徒', '能修的就别扔。愿意学，三年出师。'],
  [13, '531', '6000-10000', 4, '理发师', '底薪加提成，老客人多，不推销卡。'],
  [14, '533', '5500-7000', 8, '宠物美容师', '被抓过还喜欢猫的人，请来。'],
  [12, '711', '6000-7500', 3, '收送衣物司机', 'C1 驾照，熟悉澜东的小路。'],
  [1004, '423', '300天', 2, '婚礼跟拍助手', '这个周六，早上六点到晚上九点，管三顿饭。'],
  [1011, '613', '150时', 5, '给孩子找英语家教', '五年级，每周三、周五晚上一个半小时，想先把胆子练大。'],
  [1014, '532', '', 6, '找会盘扣的人', '旗袍季忙不过来，会做盘扣的姐妹来坐坐，价钱当面说。'],
  [1013, '811', '', 1, '周末帮我改个小程序', '羽毛球馆的订场页面老是卡，懂前端的朋友看看。'],
  [2, '822', '6000-8000', 20, '书店短视频剪辑', '一周两条，讲书，不讲段子。', 5],
  [2, '131', '', 3, '高薪店长', '待遇从优，面议。', 3],
]

/** Guesses the required experience from the job's text, and returns its id in `getLabels(3)`. */
function experienceIn(text: string) {
  if (/学徒|也教|学生/.test(text)) return '1'
  return /三年以上|店长/.test(text) ? '4' : /师|教练|会|懂/.test(text) ? '3' : '1'
}

const unit: Record<string, number> = { 时: 1, 天: 2 }
function formOf([employer, position, pay, ago, title, job_description]: Row, city: City): JobForm {
  const [, part, per] = pay.match(/^(\d+)([时天])$/) ?? []
  const [min, max] = pay.split('-')
  const store = employer < 1000 ? city.store(employer) : undefined
  const writer = city.member(store?.owner ?? employer)
  const [home] = writer.addresses
  const area = String(store?.areaid ?? home.areaid)
  return {
    title,
    industry_pid: position[0],
    industry_id: position.slice(0, 2),
    position_id: position,
    recruitment_type: store ? 2 : 1,
    ...(part
      ? { job_type: 2, part_salary: part, part_type: unit[per], part_settlement: 1 + (ago % 4) }
      : {
          job_type: 1,
          // Jobs from members are short and have no benefits.
          welfare: getLabels(2)
            .map(({ id }) => id)
            .filter((id) => store && (Number(id) * (ago + title.length)) % 3 === 1),
          ...(max ? { full_type: 2, full_salary_min: min, full_salary_max: max } : { full_type: 1 }),
        }),
    contacts: writer.nickname,
    contact_phone: store?.mobile ?? writer.mobile,
    work_province: `${area.slice(0, 2)}0000`,
    work_city: `${area.slice(0, 4)}00`,
    work_area: area,
    work_address: store?.address ?? home.place,
    work_lat: store?.lat ?? 30.2741,
    work_lng: store?.lng ?? 120.1551,
    gender: 1,
    age_min: '18',
    age_max: String(45 + (ago % 3) * 5),
    people_number: String(1 + (ago % 3)),
    education_label_id: String(1 + (ago % 3)),
    experience_label_id: experienceIn(title + job_description),
    job_description,
  }
}

export const jobs = perCity((city) =>
  rows.map((row, at): Job => {
    const [employer, , , ago, , , state = 4] = row
    const store = employer < 1000 ? employer : undefined
    return {
      id: 22001 + at,
      member: store ? city.store(store).owner : employer,
      store,
      state,
      reason: state === 3 ? '请写清楚工作内容、时间和薪资范围，不要用“高薪”这样的字眼' : '',
      released: city.founded - ago * day,
      topUntil: at % 11 === 4 ? city.founded + 3 * day : 0,
      views: 20 + ((at * 37) % 400),
      form: formOf(row, city),
    }
  }),
)

onAccountDeleted((city, mid) => {
  for (const job of jobs(city)) if (job.member === mid && !job.store) job.state = 5
})

export const getJob = (city: City, id: Id) => getById(jobs(city), id, '该职位已删除')
/** Like `getJob`, but refuses jobs that aren't open. */
export function getOpenJob(city: City, id: Id) {
  const job = getJob(city, id)
  if (job.state !== 4) throw new Refusal('该职位已结束招聘，看看别的吧')
  return job
}
export const getOpenJobs = (city: City) => jobs(city).filter(({ state }) => state === 4)
export const isPinned = (city: City, { topUntil }: Job) => topUntil > city.now()

/** Returns the pay for a month, to compare hourly, daily and monthly pay. */
export function getMonthlySalary({ form }: Job): [min: number, max: number] {
  const { job_type, part_salary, part_type, full_salary_min = 0, full_salary_max = 0 } = form
  if (Number(job_type) !== 2) return [Number(full_salary_min), Number(full_salary_max)]
  const month = Number(part_salary) * (Number(part_type) === 1 ? 160 : 22)
  return [month, month]
}

function payText({ job_type, part_salary, part_type, full_type, full_salary_min, full_salary_max }: JobForm) {
  if (Number(job_type) === 2) return `${part_salary}元/${Number(part_type) === 1 ? '时' : '天'}`
  return Number(full_type) === 2 ? `${full_salary_min}-${full_salary_max}元/月` : '面议'
}

export function getRegionName(id: Id) {
  const cities = regionTree().flatMap(({ area }) => area)
  return [...cities, ...cities.flatMap(({ dist }) => dist)].find((one) => one.id === String(id))?.name ?? ''
}

export function toJobListItem(city: City, job: Job) {
  const { id, member, store, released, form } = job
  const { nickname, avatar } = city.member(member)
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
