/*
 * Hands out a form and stores what a member fills in; the last saved set of answers comes back as
 * the questions' values.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { getForm } from './formRecords.ts'

export default {
  im: {
    /** Returns the form with the member's last answers. */
    getDiyformInfo({ city, fields, member }) {
      // Takes the answers out, so that other members' entries stay out of the response.
      const { answers, ...form } = getForm(city, fields.formid)
      const saved = answers.findLast((one) => one.mid === member?.mid)
      if (!saved) return form
      return {
        ...form,
        list: form.list.map(({ data, ...rest }, at) => ({ ...rest, data: { ...data, value: saved.datas[at].data } })),
      }
    },

    saveDiyformInfo(context) {
      const { mid } = requireMember(context)
      const { diyformid, formid, datas } = context.fields
      const form = getForm(context.city, diyformid)
      // `formid` must equal the form's `listid` here, while `diyformid` carries its `id`.
      if (form.listid !== formid) throw new Refusal('表单不存在或已删除')
      form.answers.push({ mid, datas: JSON.parse(datas) })
    },
  },
} satisfies Actions
