import { type Actions, Refusal, signedIn } from '../city/actions.ts'
import { formOf } from './formRecords.ts'

export default {
  im: {
    /** A form as the member sees it: with the answers given before. */
    getDiyformInfo({ city, fields, member }) {
      const { answers, ...form } = formOf(city, fields.formid)
      const saved = answers.findLast((one) => one.mid === member?.mid)
      if (!saved) return form
      return {
        ...form,
        list: form.list.map(({ data, ...rest }, at) => ({ ...rest, data: { ...data, value: saved.datas[at].data } })),
      }
    },

    saveDiyformInfo(ask) {
      const { mid } = signedIn(ask)
      const { diyformid, formid, datas } = ask.fields
      const form = formOf(ask.city, diyformid)
      if (form.listid !== formid) throw new Refusal('表单不存在或已删除')
      form.answers.push({ mid, datas: JSON.parse(datas) })
    },
  },
} satisfies Actions
