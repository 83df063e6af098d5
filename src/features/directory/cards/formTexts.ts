/**
 * Provides the texts of the card form for companies and schools. Both use the same three field
 * names, so a school card keeps the year in `company` and the major in `branch`.
 */
type Row = 'company' | 'branch' | 'position'
const row = (name: Row, title: string, placeholder = `请填写${title}`) => ({ name, title, placeholder })
/**
 * For example, the title 年级 gives the placeholder 请填写年级(选填).
 */
const optional = (name: Row, title: string) => row(name, title, `请填写${title}(选填)`)

export const formTexts = {
  company: {
    hint: '完善个人名片的用户，更容易获得商业人脉，并得到平台名片榜单推荐',
    section: '企业信息',
    rows: [row('company', '公司'), row('branch', '部门'), row('position', '职位')],
    about: '请填写一句话介绍负责业务',
  },
  school: {
    hint: '完善个人名片的用户，更容易获得学校人脉，并得到平台名片榜单推荐',
    section: '个人信息',
    rows: [optional('company', '年级'), optional('branch', '专业'), optional('position', '校内职务')],
    about: '请简要介绍你自己(例如:获奖经历)',
  },
}
