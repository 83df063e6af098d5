import type { Experience } from './resume'

interface Field {
  name: keyof Experience
  /** `label` is shown in the form, `listLabel` in the list. */
  label: string
  listLabel: string
  placeholder: string
  long?: true
  optional?: true
}

/** Texts and fields of the two lists in a resume. */
export const experienceKinds = {
  work_experience: {
    title: '项目经历',
    add: '添加项目经历',
    missing: '请完善项目经历',
    period: '项目时间',
    start: '请选择项目开始时间',
    end: '请选择项目结束时间',
    fields: [
      { name: 'title', label: '项目名称', listLabel: '项目名称', placeholder: '请填写项目名称' },
      { name: 'corporate_name', label: '公司名称', listLabel: '所在企业', placeholder: '请填写公司名称' },
      { name: 'content', label: '项目内容', listLabel: '基本描述', placeholder: '请填写项目内容', long: true },
    ] as Field[],
  },
  educational_experience: {
    title: '教育经历',
    add: '添加教育经历',
    missing: '请完善教育经历',
    period: '就读时间',
    start: '请选择就读时间',
    // Platform rule: this text says 请选 instead of 请选择.
    end: '请选毕业时间',
    fields: [
      { name: 'school', label: '学校名称', listLabel: '学校名称', placeholder: '请填写学校名称' },
      { name: 'major', label: '所属专业', listLabel: '就读专业', placeholder: '请填写就读专业', optional: true },
    ] as Field[],
  },
}
export type ExperienceKind = keyof typeof experienceKinds
export type Experiences = Record<ExperienceKind, Experience[]>
