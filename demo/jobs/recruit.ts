import type { Actions, Ask } from '../city/actions.ts'
import { day, dayText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { classes } from '../city/filters.ts'
import { pageOf } from '../city/records.ts'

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

/** What stores look for. */
export const jobs = [
  { id: 22001, store: 3, title: '周末茶艺师，可学徒', salary: '30-45元/时', welfare: '包两餐 员工茶 弹性排班', ago: 1 },
  { id: 22002, store: 3, title: '后厨点心', salary: '6千-8千', welfare: '包两餐 五险', ago: 4 },
]

/** As the lists of the app read them. */
export const listedJobs = (city: City, some = jobs) =>
  some.map(({ id, store, title, salary, welfare, ago }) => {
    const { name, logo, attested, areaid } = city.store(store)
    return {
      id,
      title,
      salary,
      is_top: 0,
      welfare_list: welfare.split(' '),
      release: {
        logo,
        name,
        is_authentication: attested ? 1 : 0,
        nature: '个体工商户',
        scale: '20人以下',
        industry: '餐饮',
      },
      region: areaid === 331302 ? '湖滨区' : '青澜市',
      release_time: dayText(city.founded - ago * day),
    }
  })

/** Those of one store, or all. */
function homeList({ city, fields: { release_sid, page, page_index } }: Ask) {
  const found = jobs.filter((job) => !release_sid || String(job.store) === release_sid)
  const { rows, pages } = pageOf(found, page, Number(page_index) || 10)
  return { list: listedJobs(city, rows), total: pages }
}

export default { recruit: { industryList, homeList } } satisfies Actions
