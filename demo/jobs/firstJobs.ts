/*
 * Turns a compact table into the job records that a city starts with. `createFirstJobs` walks the
 * rows in order and gives each one an id, a poster and its dates; `formOf` fills in the long form
 * that the app edits. Contact and address come from the store or, without one, from the member.
 * The remaining values are derived from `pay`, `ago` and the position in the table, so nothing is
 * random and the order of the rows matters.
 */
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { cityCentre } from '../city/places.ts'
import { getCityId, getProvinceId } from '../city/regions.ts'
import type { Job, JobForm, JobState } from './jobs.ts'

interface JobRow {
  /** The employer: a store, or a member. */
  store?: number
  /**
   * Needed when `store` is absent: `createFirstJobs` relies on one of the two being set.
   */
  member?: number
  title: string
  /** Id of a position in terms.ts. */
  position: string
  /** "6000-8000" a month, "30时" an hour, "200天" a day. Without `pay`, it is negotiable. */
  pay?: string
  /** Days since publication. */
  ago: number
  /** Ids of labels in terms.ts. By default, no experience is required. */
  experience?: number
  /**
   * Has an effect only for monthly or negotiable pay. `formOf` leaves it out of hourly and daily
   * jobs.
   */
  welfare?: number[]
  /**
   * 'open' by default. 'refused' also gives the job a fixed reason.
   */
  state?: JobState
  about: string
}

// biome-ignore format: two lines for each job
const rows: JobRow[] = [
  { store: 3, title: '周末茶艺师，可学徒', position: '122', pay: '30时', ago: 1,
    about: '周末两天，上午十点到下午六点。会泡茶最好，不会也教，手要稳，话要轻。' },
  { store: 3, title: '后厨点心', position: '112', pay: '6000-8000', ago: 4, experience: 3, welfare: [2, 5, 8],
    about: '会做两三样江南点心，愿意跟着季节换花样。早上八点到下午四点，包两餐。' },
  { store: 1, title: '清晨拉面师傅', position: '112', pay: '6000-7500', ago: 2, experience: 3, welfare: [2, 5, 8],
    about: '四点半和面，十一点下班。汤不用你管，面要筋道。' },
  { store: 1, title: '面馆跑堂', position: '121', pay: '4200-5000', ago: 9, welfare: [1, 4, 7],
    about: '记性好，嗓门亮，忙的时候不急。' },
  { store: 6, title: '海鲜炒锅', position: '111', pay: '9000-12000', ago: 3, experience: 4, welfare: [1, 4, 7],
    about: '三年以上海鲜排档经验，会看鱼，不怕火。晚上五点到一点。' },
  { store: 6, title: '杀鱼备菜', position: '113', pay: '4500-5500', ago: 6, welfare: [1, 4, 7],
    about: '手快，不怕腥，收摊后一起吃夜宵。' },
  { store: 19, title: '火锅店店长', position: '131', pay: '8000-10000', ago: 5, experience: 4, welfare: [1, 4, 7],
    about: '带过十人以上的班，会排班、会盘点，也会哄哭闹的小孩。' },
  { store: 19, title: '火锅店晚市服务员', position: '121', pay: '25时', ago: 1,
    about: '五点到九点半，学生也行，忙完就走。' },
  { store: 11, title: '咖啡师', position: '123', pay: '5000-6500', ago: 2, experience: 3, welfare: [2, 5, 8],
    about: '会拉花不稀奇，记得老客人喝什么才稀奇。' },
  { store: 7, title: '烘焙师', position: '112', pay: '5500-7000', ago: 8, experience: 3, welfare: [2, 5, 8],
    about: '凌晨五点的烤箱归你。会开酥，会用天然酵母优先。' },
  { store: 25, title: '周末调酒学徒', position: '123', pay: '200天', ago: 3,
    about: '不喝酒也能学。周五、周六晚上七点到一点。' },
  { store: 2, title: '书店店员', position: '212', pay: '4000-4800', ago: 7, welfare: [2, 5, 8],
    about: '爱看书不是必须，爱整理是。每周休两天，员工买书七折。' },
  { store: 4, title: '花艺师', position: '221', pay: '5000-6500', ago: 2, experience: 3, welfare: [2, 5, 8],
    about: '早上五点去花市，下午三点下班。会包手捧优先。' },
  { store: 20, title: '果铺理货', position: '213', pay: '4000-4600', ago: 12, welfare: [1, 4, 7],
    about: '搬得动二十斤，认得出烂果子。' },
  { store: 8, title: '送菜员', position: '222', pay: '150天', ago: 4,
    about: '骑三轮，每天早上两个小时，把菜送到五个小区。' },
  { store: 9, title: '客栈夜班', position: '312', pay: '4500-5200', ago: 5,
    about: '晚上十点到早上七点。有一条狗陪你。' },
  { store: 10, title: '酒店前台', position: '311', pay: '5000-6000', ago: 1, experience: 3, welfare: [2, 5, 8],
    about: '会说英语加三百。三班倒，包住。' },
  { store: 10, title: '客房服务员', position: '321', pay: '4200-5000', ago: 10, about: '一天十二间，做完就下班。' },
  { store: 15, title: '陶艺老师', position: '412', pay: '120时', ago: 6, experience: 3,
    about: '周末带亲子班，一次两小时，耐心第一。' },
  { store: 18, title: '羽毛球教练', position: '413', pay: '100时', ago: 3,
    about: '教孩子，也教不服气的大人。有证书优先。' },
  { store: 16, title: '小剧场场务', position: '422', pay: '180天', ago: 2,
    about: '演出日下午两点到散场，能搬道具，能悄悄走路。' },
  { store: 22, title: '摄影助理', position: '423', pay: '5000-6000', ago: 7, welfare: [2, 5, 8],
    about: '提灯、修片、逗笑小朋友。可以带作品来。' },
  { store: 23, title: '乐园安全员', position: '413', pay: '22时', ago: 9, about: '盯着蹦床，不看手机。' },
  { store: 17, title: '钟点保洁', position: '511', pay: '40时', ago: 1, about: '自己选时间，一单两小时起，工具都有。' },
  { store: 17, title: '搬家师傅', position: '513', pay: '300天', ago: 2, experience: 3, about: '两人一车，当天结账。' },
  { store: 5, title: '修理铺学徒', position: '521', pay: '5000-7000', ago: 11, welfare: [1, 4, 7],
    about: '能修的就别扔。愿意学，三年出师。' },
  { store: 13, title: '理发师', position: '531', pay: '6000-10000', ago: 4, experience: 3, welfare: [1, 4, 7],
    about: '底薪加提成，老客人多，不推销卡。' },
  { store: 14, title: '宠物美容师', position: '533', pay: '5500-7000', ago: 8, experience: 3, welfare: [1, 4, 7],
    about: '被抓过还喜欢猫的人，请来。' },
  { store: 12, title: '收送衣物司机', position: '711', pay: '6000-7500', ago: 3, about: 'C1 驾照，熟悉澜东的小路。' },
  { member: 1004, title: '婚礼跟拍助手', position: '423', pay: '300天', ago: 2,
    about: '这个周六，早上六点到晚上九点，管三顿饭。' },
  { member: 1011, title: '给孩子找英语家教', position: '613', pay: '150时', ago: 5,
    about: '五年级，每周三、周五晚上一个半小时，想先把胆子练大。' },
  { member: 1014, title: '找会盘扣的人', position: '532', ago: 6, experience: 3,
    about: '旗袍季忙不过来，会做盘扣的姐妹来坐坐，价钱当面说。' },
  { member: 1013, title: '周末帮我改个小程序', position: '811', ago: 1, experience: 3,
    about: '羽毛球馆的订场页面老是卡，懂前端的朋友看看。' },
  { store: 2, title: '书店短视频剪辑', position: '822', pay: '6000-8000', ago: 20, state: 'closed',
    about: '一周两条，讲书，不讲段子。' },
  { store: 2, title: '高薪店长', position: '131', ago: 3, experience: 4, welfare: [1, 4, 7], state: 'refused',
    about: '待遇从优，面议。' },
]

/**
 * Codes for `part_type`. `getMonthlySalary` and `payText` read 1 as hourly and other values as
 * daily.
 */
const unit: Record<string, number> = { 时: 1, 天: 2 }
function formOf(
  { store: id, member, pay = '', ago, experience = 1, welfare = [], ...row }: JobRow,
  city: City,
): JobForm {
  // "30时" gives `part` "30" and `per` "时". A monthly range or an empty `pay` doesn't match, and
  // `?? []` then leaves both undefined, which selects the full-time branch below.
  const [, part, per] = pay.match(/^(\d+)([时天])$/) ?? []
  // "6000-8000" gives both ends. Without a hyphen `max` is undefined, so an empty `pay` ends up as
  // `full_type` 1, negotiable.
  const [min, max] = pay.split('-')
  const store = id ? city.store(id) : undefined
  // The owner stands in as the contact person for a store's job.
  const writer = city.member(store?.owner ?? member)
  // The first address is read only for jobs without a store, so a member who posts one needs at
  // least one address.
  const [home] = writer.addresses
  const area = String(store?.areaid ?? home.areaid)
  // The digits of a position id are its path: "122" gives industry "1", sub-industry "12" and
  // position "122". Numbers without a column in the table cycle with `ago`: for `ago` 1,
  // `part_settlement` is 2, `age_max` is "50" and two people are wanted.
  return {
    title: row.title,
    industry_pid: row.position[0],
    industry_id: row.position.slice(0, 2),
    position_id: row.position,
    recruitment_type: store ? 2 : 1,
    ...(part
      ? { job_type: 2, part_salary: part, part_type: unit[per], part_settlement: 1 + (ago % 4) }
      : {
          job_type: 1,
          welfare: welfare.map(String),
          ...(max ? { full_type: 2, full_salary_min: min, full_salary_max: max } : { full_type: 1 }),
        }),
    contacts: writer.nickname,
    contact_phone: store?.mobile ?? writer.mobile,
    work_province: getProvinceId(area),
    work_city: getCityId(area),
    work_area: area,
    work_address: store?.address ?? home.place,
    work_lat: store?.lat ?? cityCentre.lat,
    work_lng: store?.lng ?? cityCentre.lng,
    gender: 1,
    age_min: '18',
    age_max: String(45 + (ago % 3) * 5),
    people_number: String(1 + (ago % 3)),
    education_label_id: String(1 + (ago % 3)),
    experience_label_id: String(experience),
    job_description: row.about,
  }
}

/**
 * Dates count back from `city.founded`, so the jobs look equally old in a city of any age.
 */
export const createFirstJobs = (city: City) =>
  rows.map((row, at): Job => {
    const { store, member, ago, state = 'open' } = row
    // Ids start at 22001, so a new row belongs at the end if the others are to keep theirs. Every
    // eleventh row from index 4 is pinned until three days after the founding: 4, 15 and 26, or
    // ids 22005, 22016 and 22027. Views stay between 20 and 419; index 11 gives 407 % 400 + 20 =
    // 27.
    return {
      id: 22001 + at,
      member: store ? city.store(store).owner : member!,
      store,
      state,
      reason: state === 'refused' ? '请写清楚工作内容、时间和薪资范围，不要用“高薪”这样的字眼' : '',
      released: city.founded - ago * day,
      topUntil: at % 11 === 4 ? city.founded + 3 * day : 0,
      views: 20 + ((at * 37) % 400),
      form: formOf(row, city),
    }
  })
