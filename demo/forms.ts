/*
 * Serves the forms that operators have designed and keeps what members answer. The state starts
 * from foundForms and is reached through `city.forms`: saving appends an answer, and reading
 * merges a member's latest one into the design. Answers are tied to fields by position alone, so a
 * design must keep the order and number of its fields once someone has answered.
 */
import { type Module, Refusal, signedIn } from './city.ts'

/** A question of a form that an operator has designed: `id` is its kind, `data` what it asks. */
interface Field {
  id: string
  key: string
  data: Record<string, unknown>
}

/**
 * In seconds. The texts carry no time zone, so they are read in the local zone of the running
 * process.
 */
const stamp = (text: string) => Date.parse(text) / 1000
/**
 * The flags are the texts 'true' and 'false', not booleans, so 'false' is truthy in a plain test.
 */
const region = (province: boolean, city: boolean, area: boolean) => ({
  province: String(province),
  city: String(city),
  area: String(area),
})

/** The forms that operators have designed, by their ids, and what members have answered. */
export const foundForms = () => ({
  answers: [] as { mid: number; form: string; datas: { data: unknown }[] }[],
  designs: {
    1: {
      listid: '31',
      title: '湖滨音乐节志愿者报名',
      base: {},
      list: [
        { id: 'text', key: 'name', data: { title: '姓名', is_required: 1, placeholder: '请输入真实姓名', length: 20 } },
        {
          id: 'textarea',
          key: 'about',
          data: { title: '自我介绍', height: 160, placeholder: '做过哪些志愿服务？', tipdetail: '写两三句就好' },
        },
        { id: 'select', key: 'shirt', data: { title: '衣服尺码', is_required: 1, options: ['S', 'M', 'L', 'XL'] } },
        {
          id: 'checkbox',
          key: 'jobs',
          data: { title: '愿意做的事', is_required: 1, options: ['引导观众', '看管物品', '分发饮水', '清理场地'] },
        },
        {
          id: 'time',
          key: 'arrival',
          data: {
            title: '到场时间',
            time_stamp: stamp('2026-09-12T08:30:00'),
            datetime_local: '2026-09-12T08:30:00',
          },
        },
        {
          id: 'datetime',
          key: 'shift',
          data: {
            title: '服务时段',
            start_time_stamp: stamp('2026-09-12T09:00:00'),
            start_time: '2026-09-12T09:00:00',
            end_time_stamp: stamp('2026-09-12T18:00:00'),
            end_time: '2026-09-12T18:00:00',
          },
        },
        { id: 'city', key: 'home', data: { title: '现居住地', ...region(true, true, true) } },
        { id: 'city', key: 'origin', data: { title: '籍贯', ...region(true, true, false) } },
        { id: 'city', key: 'studied', data: { title: '就读省份', ...region(true, false, false) } },
        {
          id: 'img',
          key: 'portrait',
          data: { title: '证件照', is_required: 1, number: 1, tipdetail: '用于制作工作证' },
        },
        { id: 'img', key: 'works', data: { title: '过往活动照片', number: 3 } },
      ] as Field[],
    },
  } as Record<string, { listid: string; title: string; base: { align?: string }; list: Field[] }>,
})

export default {
  /** A form as the member sees it: with the answers given before. */
  getDiyformInfo({ city, fields, member }) {
    const design = city.forms.designs[fields.formid]
    if (!design) throw new Refusal('表单不存在或已删除')
    // Saving only appends, so the last match is the newest answer. A guest has no `mid` and sees
    // the bare design.
    const saved = city.forms.answers.findLast((one) => one.mid === member?.mid && one.form === fields.formid)
    // Copies the field and its data before adding `value`. Writing into the design would show one
    // member's answers to others.
    const list = design.list.map((field, at) =>
      saved ? { ...field, data: { ...field.data, value: saved.datas[at].data } } : field,
    )
    return { ...design, list }
  },

  saveDiyformInfo(ask) {
    const { mid } = signedIn(ask)
    const { diyformid, formid, datas } = ask.fields
    // Here `diyformid` is the key of the design and `formid` its `listid`, so '1' goes with '31'.
    // In getDiyformInfo, `formid` is the key.
    if (ask.city.forms.designs[diyformid]?.listid !== formid) throw new Refusal('表单不存在或已删除')
    ask.city.forms.answers.push({ mid, form: diyformid, datas: JSON.parse(datas) })
  },
} satisfies Module
