/*
 * Builds one volunteer sign-up form for a city and finds forms by id. `foundForms` writes the
 * questions as short tuples and turns them into the format of `Form`, with dates counted from the
 * city's founding. Saved answers are pushed onto these same `Form` objects, so they last only as
 * long as `forms(city)` returns that list again.
 */
import { day, formatDate, toTimestamp } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getById, type Id, perCity } from '../city/records.ts'

/** A form that an operator has designed, in the format that the app reads. */
export interface Form {
  id: string
  listid: string
  title: string
  base: { align?: string }
  /** Questions of the form. `id` is the type of a question, `data` its settings. */
  list: { id: string; key: string; data: Record<string, unknown> }[]
  /**
   * `datas` runs parallel to `list`: `datas[0]` answers `list[0]`, so changing the order of the
   * questions would misplace saved answers.
   */
  answers: { mid: number; datas: { data: unknown }[] }[]
}

/**
 * The flags are the strings 'true' and 'false': `regions('province')` gives province 'true', city
 * 'false' and area 'false'.
 */
const regions = (...levels: ('province' | 'city' | 'area')[]) =>
  Object.fromEntries((['province', 'city', 'area'] as const).map((level) => [level, String(levels.includes(level))]))

function foundForms(now: number): Form[] {
  // A clock time 21 days after the founding, divided by 1000 to turn milliseconds into seconds.
  const stamp = (clock: string) => toTimestamp(formatDate(now + 21 * day), clock) / 1000
  const questions: [id: string, key: string, title: string, data: Record<string, unknown>][] = [
    ['text', 'name', '姓名', { is_required: 1, placeholder: '请输入真实姓名', length: 20 }],
    ['textarea', 'about', '自我介绍', { height: 160, placeholder: '做过哪些志愿服务？', tipdetail: '写两三句就好' }],
    ['select', 'shirt', '衣服尺码', { is_required: 1, options: ['S', 'M', 'L', 'XL'] }],
    ['checkbox', 'jobs', '愿意做的事', { is_required: 1, options: ['引导观众', '看管物品', '分发饮水', '清理场地'] }],
    ['time', 'arrival', '到场时间', { time_stamp: stamp('08:30') }],
    ['datetime', 'shift', '服务时段', { start_time_stamp: stamp('09:00'), end_time_stamp: stamp('18:00') }],
    ['city', 'home', '现居住地', regions('province', 'city', 'area')],
    ['city', 'origin', '籍贯', regions('province', 'city')],
    ['city', 'studied', '就读省份', regions('province')],
    ['img', 'portrait', '证件照', { is_required: 1, number: 1, tipdetail: '用于制作工作证' }],
    ['img', 'works', '过往活动照片', { number: 3 }],
  ]
  const list = questions.map(([id, key, title, data]) => ({ id, key, data: { title, ...data } }))
  return [{ id: '1', listid: '31', title: '湖滨音乐节志愿者报名', base: {}, list, answers: [] }]
}

export const forms = perCity((city) => foundForms(city.founded))
export const getForm = (city: City, id: Id) => getById(forms(city), id, '表单不存在或已删除')
