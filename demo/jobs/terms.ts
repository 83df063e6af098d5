import type { Id } from '../city/records.ts'

/** Options that the operators manage. 1: education, 2: welfare, 3: experience. */
const lists = {
  1: '初中及以下 高中 大专 本科 硕士及以上',
  2: '包吃 包住 五险一金 带薪年假 弹性排班 节日福利 员工折扣 老师傅带 全勤奖',
  3: '无经验 1年以下 1-3年 3-5年 5年以上',
}
export const getLabels = (type: Id) =>
  (lists[type as keyof typeof lists] ?? '').split(' ').map((title, at) => ({ id: String(at + 1), title }))
export const getLabelTitle = (type: Id, id: Id) => getLabels(type).find((one) => one.id === String(id))?.title ?? ''

/** Industries, their categories, and the positions in them. Each id starts with the id of the level above. */
const tree = [
  '餐饮 厨房:中餐厨师,面点师,帮厨 前厅:服务员,茶艺师,咖啡师 管理:店长,采购',
  '零售 门店:导购,收银员,理货员 花艺:花艺师,配送员',
  '住宿 前台:前台接待,夜班值守 客房:客房服务员,客房主管',
  '文化娱乐 教学:钢琴老师,手工老师,教练 现场:灯光师,场务,摄影助理',
  '生活服务 家政:保洁员,月嫂,搬运工 维修:维修工,水电工 美业:理发师,裁缝,宠物美容师',
  '教育 辅导:语文家教,数学家教,英语家教 托管:晚托老师,助教',
  '物流 运输:货车司机,外卖骑手 仓储:分拣员,仓管员',
  '互联网 开发:前端开发,后端开发 设计:平面设计师,短视频剪辑',
]

export interface Position {
  id: string
  title: string
}
const numbered = (titles: string[], above = '') => titles.map((title, at) => ({ id: `${above}${at + 1}`, title }))

const positions: Position[] = tree.flatMap((line, at) => {
  const [industry, ...parts] = line.split(' ')
  const id = String(at + 1)
  const below = parts.flatMap((part, at) => {
    const [title, titles] = part.split(':')
    const within = `${id}${at + 1}`
    return [{ id: within, title }, ...numbered(titles.split(','), within)]
  })
  return [{ id, title: industry }, ...below]
})

/** Returns the level directly below an id or, without an id, the industries. */
export const getPositionsBelow = (above: Id = '') =>
  positions.filter(({ id }) => id.length === String(above).length + 1 && id.startsWith(String(above)))
export const findPosition = (id: Id) => positions.find((one) => one.id === String(id))
export const getPositionTitle = (id: Id) => findPosition(id)?.title ?? ''

export const disclaimers =
  '请勿向求职者收取押金、培训费等任何费用，不得扣押证件。虚假招聘一经核实，职位下架并停用发布权限。'
export const warning =
  '职位信息由发布者提供，平台只做形式审核。面试时请核对营业执照，不要交押金、服装费、体检费，不要交出身份证原件。遇到收费或异地面试，请先联系平台客服。'
