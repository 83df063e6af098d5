/*
 * Turns a table of members into the resumes that a city starts with. Name, phone, picture and
 * region come from the member's account, the texts from the row, and the remaining choices cycle
 * with the position in the table. Form dates are in seconds, while `time` on the resume uses the
 * same unit as `city.founded`.
 */
import { day, toTimestamp } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getCityId, getProvinceId } from '../city/regions.ts'
import type { Resume } from './resumes.ts'
import { findPosition } from './terms.ts'

interface ResumeRow {
  mid: number
  woman?: true
  birth: string
  /** Ids of positions in terms.ts. */
  positions: string
  /**
   * Must contain a hyphen: "6000-9000" is split into the lowest and the highest expected salary.
   */
  pay: string
  about: string
  /** The last job. `work` describes it. */
  company: string
  job: string
  work: string
}

// biome-ignore format: three lines for each resume
const rows: ResumeRow[] = [
  { mid: 1004, birth: '1996-04-12', positions: '423,421', pay: '6000-9000',
    about: '拍了八年照片，会布光，能熬夜，自带相机。',
    company: '星野照相馆', job: '摄影师', work: '证件照、婚礼和小剧场剧照。' },
  { mid: 1005, birth: '1979-09-03', positions: '521,522', pay: '7000-9000',
    about: '家电、单车、门锁都能修。修不好不收钱。',
    company: '青澜电器厂', job: '维修班长', work: '带六个人，管三条线。' },
  { mid: 1006, woman: true, birth: '1992-02-20', positions: '221', pay: '5000-7000',
    about: '认得三百种花，起得早。',
    company: '阿茉花房', job: '花艺师', work: '婚礼和酒店的花。' },
  { mid: 1008, woman: true, birth: '1995-11-08', positions: '112,123', pay: '6000-8000',
    about: '会做面包，也会修烤箱。',
    company: '青苔咖啡', job: '烘焙师', work: '每天四十条吐司。' },
  { mid: 1011, woman: true, birth: '1988-06-15', positions: '611,622', pay: '5000-8000',
    about: '教了十二年语文，周末有空。',
    company: '青澜二小', job: '语文老师', work: '带过三届毕业班。' },
  { mid: 1012, birth: '1985-01-30', positions: '513,522,711', pay: '8000-10000',
    about: '力气大，嘴不碎，有 C1 驾照。',
    company: '大力家政', job: '搬家队长', work: '一天最多五单。' },
  { mid: 1013, woman: true, birth: '1994-08-22', positions: '811,822,413', pay: '12000-18000',
    about: '写代码十年，羽毛球业余二级。',
    company: '云渡软件', job: '前端开发', work: '做过三个订场系统。' },
  { mid: 1014, woman: true, birth: '1966-03-18', positions: '532', pay: '4000-6000',
    about: '盘扣、滚边、改裤脚，眼睛还行。',
    company: '石榴裁缝店', job: '裁缝', work: '三十年老店。' },
]

export const createFirstResumes = (city: City) =>
  rows.map(({ mid, woman, birth, positions, pay, about, company, job, work }, at): Resume => {
    // The member must exist and have at least one address, because the region is read from the
    // first.
    const { nickname, mobile, avatar, addresses } = city.member(mid)
    const [expect_salary_min, expect_salary_max] = pay.split('-')
    const area = String(addresses[0].areaid)
    // Roughly the eighteenth birthday, in seconds; 365.25 averages out leap years. School starts
    // at this moment and lasts 9.4e7 seconds, about three years. The dates of the last job are
    // offsets from it too.
    const grown = toTimestamp(birth) / 1000 + 18 * 365.25 * 86_400
    // Ids start at 22101, and each resume is a day older than the one before. Gender is 2 for men
    // and 3 for women, as in `recruitDesc`, where 1 means either. Position ids that `findPosition`
    // doesn't know are dropped.
    return {
      id: 22101 + at,
      mid,
      time: city.founded - (at + 1) * day,
      form: {
        name: nickname,
        birth_time: toTimestamp(birth) / 1000,
        phone: mobile,
        gender: woman ? 3 : 2,
        expect_work_province: getProvinceId(area),
        expect_work_city: getCityId(area),
        expect_work_area: area,
        education_label_id: String(2 + (at % 3)),
        experience_label_id: String(3 + (at % 3)),
        work_status: 1 + (at % 5),
        job_type: 1 + (at % 2),
        expect_salary_min,
        expect_salary_max,
        expect_position: positions.split(',').filter((id) => findPosition(id)),
        avatar,
        self_evaluation: about,
        work_experience: [
          { title: job, corporate_name: company, content: work, start_time: grown + 4e7, end_time: grown + 2e8 },
        ],
        educational_experience: [{ school: '青澜职业学院', major: '', start_time: grown, end_time: grown + 9.4e7 }],
      },
    }
  })
