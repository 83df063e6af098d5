/*
 * Holds the filter choices of the city's lists and answers the requests for them. Short text lines
 * are expanded into numbered classes, options and tabs once, when the module loads, and the
 * handlers then pick a ready table by the kind of list, or cut it down for one district. Areas and
 * places depend on the city asked for, with the first agent as the fallback. The tables are shared
 * between answers, so a handler must copy before it changes anything.
 */
import type { Ask, Module } from './city.ts'
import { placesNear } from './map.ts'

interface Class {
  id: string
  name: string
  title: string
  /**
   * Set on a class of the top level only; those below carry `cate_two` instead. Both repeat the
   * id.
   */
  cate_one?: string
  cate_two?: string
  list?: Class[]
}

/** "餐饮 火锅 面馆": a class, and what it falls into. Ids count from 1, those below begin with their parent's. */
const classes = (...lines: string[]): Class[] =>
  lines.map((line, at) => {
    const [name, ...below] = line.split(' ')
    // The id comes from the position in the list, so a new line belongs at the end: inserted
    // earlier, it would renumber those after it.
    const id = String(at + 1)
    const narrower = below.map((name, at) => {
      // The second name below class 1 gets '102', the first below class 3 '301'.
      const id_two = `${id}0${at + 1}`
      return { id: id_two, cate_two: id_two, name, title: name }
    })
    // A class with nothing below it gets an empty list, which withAll leaves without an entry for
    // all.
    return { id, cate_one: id, name, title: name, list: narrower }
  })

/** Lists that wait for the narrower choice offer all of a class there. */
const withAll = (list: Class[]) =>
  list.map((one) =>
    one.list?.length ? { ...one, list: [{ id: '0', cate_two: '0', name: '全部', title: '全部' }, ...one.list] } : one,
  )

export const postClasses = classes(
  '二手 手机数码 家具家电 母婴玩具 书籍文具',
  '求职 全职 兼职 零工',
  '房屋 整租 合租 短租 求租',
  '宠物 领养 寻宠 用品',
  '寻物 失物 招领',
  '拼车',
  '便民',
)
/**
 * The order matters beyond the ids, since cateList offers just the first four in one district.
 */
export const storeClasses = classes(
  '美食 火锅 面馆 海鲜 烧烤 茶点',
  '丽人 美发 美甲 护肤',
  '休闲 影院 茶馆 棋牌 密室',
  '生活 洗衣 开锁 维修 家电清洗',
  '酒店',
  '亲子 早教 乐园 摄影',
  '汽车 洗车 保养 陪练',
  '健身',
  '超市',
  '医药',
  '花店',
)
const serviceClasses = classes(
  '保洁 日常保洁 深度保洁 开荒保洁',
  '家电清洗 空调 油烟机 洗衣机',
  '月嫂',
  '搬家',
  '维修 水电 家具 门窗',
)

/** "最新 浏览最多": options, numbered from `first`. */
const options = (titles: string, first = 0) =>
  titles.split(' ').map((title, at) => ({ title, val: String(at + first) }))
const tabs = (...named: [title: string, subscript: string][]) =>
  named.map(([title, subscript]) => ({ title, subscript, status: 1 }))

/**
 * This and the next line are handed out as they stand, in place of a list of choices.
 */
const area = 'do=areaList'
const industry = 'p=recruit&do=industryList'
const usual = tabs(['全城', 'area'], ['分类', 'class'], ['排序', 'orders'])
/**
 * Numbered from 1, so 离我最近 is '1', unlike lists that leave out `first` and start at '0'.
 */
const near = options('离我最近 人气最高 评分最高 最新入驻', 1)

/** The filters of each kind of list. Beyond three tabs they stand in the panel of further filters. */
const filters: Record<string, Record<string, unknown>> = {
  1: { top: usual, area, class: postClasses, orders: options('最新发布 浏览最多 分享最多 点赞最多') },
  2: { top: usual, area, class: withAll(storeClasses), orders: near },
  3: {
    top: tabs(['排序', 'orders'], ['分类', 'class']),
    class: classes('居家', '美食', '数码', '卡券'),
    orders: options('综合 积分从低到高 积分从高到低 兑换最多', 1),
  },
  4: {
    top: usual,
    area,
    class: withAll(classes('餐饮 厨师 店长', '教育 老师 教练', '地产 经纪人 设计师', '法律', '医疗')),
    orders: options('最新 人气最高 离我最近', 1),
  },
  5: { top: usual, area, class: classes('快餐 盖饭 汉堡', '甜品饮料 奶茶 蛋糕', '夜宵', '生鲜', '超市'), orders: near },
  6: { top: usual, area, class: classes('家政维修 开锁 水电 搬家', '餐饮', '医院', '学校', '政务'), orders: near },
  7: {
    top: tabs(
      ['区域', 'nwe_area'],
      ['职位', 'industry'],
      ['排序', 'orders'],
      ['工作性质', 'job_type'],
      ['招聘类型', 'recruitment_type'],
      ['月薪', 'salary'],
    ),
    area,
    industry,
    orders: options('最新发布 薪资最高 离我最近', 1),
    job_type: options('全职 兼职', 1),
    recruitment_type: options('个人招聘 企业招聘', 1),
    salary: [
      { title: '3千以下', salary_min: 0, salary_max: 3000 },
      { title: '3千-5千', salary_min: 3000, salary_max: 5000 },
      { title: '5千-8千', salary_min: 5000, salary_max: 8000 },
      { title: '8千-1.2万', salary_min: 8000, salary_max: 12000 },
      { title: '1.2万以上', salary_min: 12000, salary_max: 100000 },
    ],
  },
  8: {
    top: tabs(
      ['区域', 'nwe_area'],
      ['行业', 'industry'],
      ['排序', 'orders'],
      ['企业性质', 'nature'],
      ['企业规模', 'scale'],
    ),
    area,
    industry,
    orders: options('离我最近 职位最多 最新入驻', 1),
    nature: options('民营 国有 外资 事业单位', 1),
    scale: options('20人以下 20-99人 100-499人 500人以上', 1),
  },
  9: {
    top: tabs(
      ['排序', 'sort'],
      ['性别', 'gneder'],
      ['区域', 'area_id'],
      ['资料', 'get_type'],
      ['婚姻', 'marriage'],
      ['学历', 'education_type'],
    ),
    sort: options('最新加入 离我最近 人气最高', 1),
    gneder: options('不限 男 女', 1),
    get_type: options('有视频 已认证', 1),
    marriage: options('未婚 离异 丧偶', 1),
    education_type: options('大专以下 大专 本科 硕士以上', 1),
  },
  需求列表: { top: usual, area, class: serviceClasses, orders: options('最新发布 预算最高 离我最近', 1) },
  服务列表: { top: usual, area, class: serviceClasses, orders: near },
  文章头条: {
    top: tabs(['分类', 'class'], ['排序', 'orders']),
    class: classes('本地 民生 交通 天气', '探店 美食 好物', '活动', '人物'),
    orders: options('最新 最热', 1),
  },
}

/** The districts of the city. */
export const districts = [
  { id: '331302', name: '湖滨区' },
  { id: '331303', name: '老城区' },
  { id: '331304', name: '港湾区' },
  { id: '331305', name: '青山区' },
  { id: '331306', name: '高新区' },
  { id: '331307', name: '临海县' },
]

const industries = classes(
  '互联网 前端开发 后端开发 产品 测试',
  '餐饮 厨师 服务员 店长',
  '零售 收银 导购 理货',
  '教育 老师 助教',
  '物流 司机 分拣',
)
const positions = ['初级', '中级', '资深']

/** Only the first industry names positions. */
function industryList({ fields: { type, pid = '' } }: Ask) {
  // Type 3 asks for positions. For pid '101' they are '10101', '10102' and '10103'. The test by
  // first digit holds while there are fewer than ten industries, as a tenth would have the id
  // '10'.
  if (type === '3') return pid.startsWith('1') ? positions.map((title, at) => ({ id: `${pid}0${at + 1}`, title })) : []
  // Type 2 asks for what is below the industry `pid`, and other types get the industries
  // themselves. An unknown `pid` gives an empty list.
  const list = type === '2' ? industries.find((one) => one.id === pid)?.list : industries
  return (list ?? []).map(({ id, title }) => ({ id, title }))
}

/** The part of the server's modules that has to do with filters. */
export const platform = {
  // An unknown kind gets an empty object, not undefined.
  SelectInfo: ({ fields }) => filters[fields.type] ?? {},

  // The entry for the whole city comes first, already selected, and has the city's own id, where
  // the others have a district's.
  areaList({ city, fields: { city_id } }) {
    const { areaid: id, areaname: name } = city.agents.find((agent) => agent.areaid === city_id) ?? city.agents[0]
    return { name, list: [{ id, name: `全${name}`, select: 1 }, ...districts] }
  },

  /** What is around a point, or around the middle of a city. */
  cityLocation({ city, fields }) {
    const { areaid, areaname, lat, lng } = city.agents.find((one) => one.areaid === fields.citycode) ?? city.agents[0]
    // `||` makes an empty text fall back to the city's middle too. The two coordinates fall back
    // separately.
    const location = { lat: Number(fields.lat || lat), lng: Number(fields.lng || lng) }
    const ad_info = { adcode: areaid, city: areaname, city_code: areaid, district: districts[0].name, location }
    const pois = placesNear(location).map((place) => ({ ...place, ad_info }))
    // Needs at least one place from placesNear, because the first one lends its address.
    const formatted_addresses = { recommend: pois[0].address }
    return { ad_info, address_component: { city: areaname }, formatted_addresses, pois }
  },
} satisfies Module

export const housekeep = {
  // Only '1' asks for the list of requests; other values get the services.
  housekeepSelectInfo: ({ fields }) => filters[fields.type === '1' ? '需求列表' : '服务列表'],
} satisfies Module

export const headline = { headlineSelectInfo: () => filters.文章头条 } satisfies Module

/** In the last district there are fewer classes than in the rest of the city. */
export const pocket = {
  // The slice leaves 寻物, 拼车 and 便民 with their ids 5 to 7, so an id means the same class in every
  // district.
  classList: ({ fields }) => ({ list: fields.areaid === '331307' ? postClasses.slice(4) : postClasses }),
} satisfies Module

export const store = {
  // The slice comes before withAll, so the four classes that remain still get their entry for all.
  cateList: ({ fields }) => withAll(fields.areaid === '331307' ? storeClasses.slice(0, 4) : storeClasses),
} satisfies Module

export const recruit = { industryList } satisfies Module
