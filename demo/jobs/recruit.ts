import type { Actions, Ask } from '../city/actions.ts'
import { classes } from '../city/filters.ts'

const industries = classes(
  '互联网 前端开发 后端开发 产品 测试',
  '餐饮 厨师 服务员 店长',
  '零售 收银 导购 理货',
  '教育 老师 助教',
  '物流 司机 分拣',
)
const positions = classes('初级', '中级', '资深')

/** Industries, what they fall into, and for the first of them its positions. */
function industryList({ fields: { type, pid } }: Ask) {
  const narrower = industries.find((one) => String(one.id) === pid)?.list ?? []
  const list = type === '3' ? (pid.startsWith('1') ? positions : []) : type === '2' ? narrower : industries
  return list.map(({ id, name }) => ({ id: type === '3' ? `${pid}${id}` : String(id), title: name }))
}

export default { recruit: { industryList } } satisfies Actions
