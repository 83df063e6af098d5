/*
 * Defines the classes, sort orders and tabs that lists can be filtered by, and serves them through
 * two actions. Short strings are expanded by classes and options into numbered records, and
 * entries reshapes classes into the fields that the filter panel reads. The numbers come from
 * positions in those strings, so inserting or reordering a word changes the values that requests
 * send. SelectInfo returns a prepared set, while cateList works from the stores of the city.
 */
import type { Actions } from '../city/actions.ts'
import { isWithin } from '../city/places.ts'
import { storeClasses } from '../city/stores.ts'
import { articleClasses } from '../info/articles.ts'
import { postClasses } from '../posts/posts.ts'

/**
 * `list` holds the narrower classes. It may be missing, as in the added "全部" entry, so readers
 * need a fallback.
 */
interface Class {
  id: number
  name: string
  list?: Class[]
}

/** "美食 火锅 面馆": a class, and what it falls into. */
export const classes = (...lines: string[]): Class[] =>
  lines.map((line, at) => {
    // The first line gets id 1 and its children 11, 12, 13; the second gets 2 and 21, 22. A line
    // should have at most nine children: an eleventh under the first would get 21, which is taken.
    const [name, ...list] = line.split(' ')
    return { id: at + 1, name, list: list.map((name, below) => ({ id: (at + 1) * 10 + below + 1, name })) }
  })

/** What business cards stand under. */
export const tradeClasses = classes('餐饮 面馆 茶饮 海鲜 烘焙', '设计 品牌 摄影', '服务 维修 鲜花')

const serviceClasses = classes(
  '保洁 日常保洁 深度保洁 开荒保洁',
  '家电清洗 空调 油烟机 洗衣机',
  '月嫂',
  '搬家',
  '维修 水电 家具 门窗',
)

/** Classes as filters name them. A list that waits for the narrower choice offers all of a class there. */
export const entries = (classes: Class[], waits = false) =>
  classes.map(({ id, name, list = [] }) => {
    // The extra entry with id 0 is added only where there are narrower classes; a class without
    // any keeps an empty list.
    const below = waits && list.length ? [{ id: 0, name: '全部' }, ...list] : list
    // The same id goes out under two keys and the same name under two more, as text, since the
    // numbers above are only used internally.
    const narrower = below.map(({ id, name }) => ({ id: String(id), cate_two: String(id), name, title: name }))
    return { id: String(id), cate_one: String(id), name, title: name, list: narrower }
  })
/**
 * Puts a choice for everything in front, with id 0. It has no list of its own, so it stays without
 * narrower choices even when `waits` is set.
 */
const allAnd = (classes: Class[], waits = false) => entries([{ id: 0, name: '全部' }, ...classes], waits)

/** "最新 浏览最多": options, numbered from `first`. */
const options = (titles: string, first = 0) =>
  titles.split(' ').map((title, at) => ({ title, val: String(at + first) }))
/**
 * The subscript is the key under which the tab's choices stand in the same filter set, as "orders"
 * does, though some tabs name a key that the set leaves out.
 */
const tabs = (...named: [title: string, subscript: string][]) =>
  named.map(([title, subscript]) => ({ title, subscript, status: 1 }))

/**
 * Unlike the other filters, this one and the next are query strings, not lists of choices.
 */
const area = 'do=areaList'
const industry = 'p=recruit&do=industryList'
const usual = tabs(['全城', 'area'], ['分类', 'class'], ['排序', 'orders'])
/**
 * Counts from 1, so "离我最近" is "1" and "最新入驻" is "4". The orders of type 1 keep the default start
 * and begin at "0".
 */
const near = options('离我最近 人气最高 评分最高 最新入驻', 1)

/** The filters of each kind of list. Beyond three tabs they stand in the panel of further filters. */
export const filters: Record<string, Record<string, unknown>> = {
  1: { top: usual, area, class: allAnd(postClasses), orders: options('最新发布 浏览最多 分享最多 点赞最多') },
  2: { top: usual, area, class: allAnd(storeClasses, true), orders: near },
  3: {
    top: tabs(['排序', 'orders'], ['分类', 'class']),
    class: allAnd(classes('居家', '美食', '数码', '卡券')),
    orders: options('综合 积分从低到高 积分从高到低 兑换最多', 1),
  },
  4: {
    top: usual,
    area,
    class: allAnd(tradeClasses, true),
    orders: options('最新 人气最高 离我最近', 1),
  },
  5: {
    top: usual,
    area,
    class: allAnd(classes('快餐 盖饭 汉堡', '甜品饮料 奶茶 蛋糕', '夜宵', '生鲜', '超市')),
    orders: near,
  },
  6: {
    top: usual,
    area,
    class: allAnd(classes('家政维修 开锁 水电 搬家', '餐饮', '医院', '学校', '政务')),
    orders: near,
  },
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
  需求列表: { top: usual, area, class: allAnd(serviceClasses), orders: options('最新发布 预算最高 离我最近', 1) },
  服务列表: { top: usual, area, class: allAnd(serviceClasses), orders: near },
  文章头条: {
    top: tabs(['分类', 'class'], ['排序', 'orders']),
    class: allAnd(articleClasses),
    orders: options('最新 最热', 1),
  },
}

export default {
  platform: {
    // An unknown or missing type gets an empty object instead of an error.
    SelectInfo: ({ fields }) => filters[fields.type] ?? {},
  },
  store: {
    /** In a district: the classes that have a store there. */
    cateList({ city, fields: { areaid } }) {
      const there = city.stores.filter((one) => isWithin(one.areaid, areaid))
      // Stores are compared with the narrower classes only, so a class without a list never counts
      // as present.
      const isThere = ({ list }: Class) => list?.some((one) => there.some((store) => store.cate === one.id))
      // No area, or an id ending in "00" such as 331400, stands for a whole city and skips the
      // check, so classes without stores appear too. For a district such as 331402, a class that
      // is kept still offers its full list, including narrower classes without a store there.
      return entries(!areaid || areaid.endsWith('00') ? storeClasses : storeClasses.filter(isThere), true)
    },
  },
} satisfies Actions
