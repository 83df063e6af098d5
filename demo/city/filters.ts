/** `list` holds the subcategories. */
export interface Category {
  id: number
  name: string
  list?: Category[]
}

/** Creates a category from each line: "美食 火锅 面馆" is 美食 with two subcategories. */
export const createCategories = (...lines: string[]): Category[] =>
  lines.map((line, at) => {
    const [name, ...list] = line.split(' ')
    return { id: at + 1, name, list: list.map((name, below) => ({ id: (at + 1) * 10 + below + 1, name })) }
  })

/**
 * Returns categories in the server's filter format. `waits` is for lists that reload only after a subcategory is
 * selected: it adds 全部 (all) to the subcategories.
 */
export const toFilterOptions = (classes: Category[], waits = false) =>
  classes.map(({ id, name, list = [] }) => {
    const below = waits && list.length ? [{ id: 0, name: '全部' }, ...list] : list
    const narrower = below.map(({ id, name }) => ({ id: String(id), cate_two: String(id), name, title: name }))
    return { id: String(id), cate_one: String(id), name, title: name, list: narrower }
  })
export const toFilterOptionsWithAll = (classes: Category[], waits = false) =>
  toFilterOptions([{ id: 0, name: '全部' }, ...classes], waits)

/** Converts "最新 浏览最多" to two options, numbered from `first`. */
export const numberOptions = (titles: string, first = 0) =>
  titles.split(' ').map((title, at) => ({ title, val: String(at + first) }))
/**
 * Each tab has a title, and the name of the response field with its options. The app moves all tabs after the third
 * into a separate panel.
 */
export const createFilterTabs = (...named: [title: string, subscript: string][]) =>
  named.map(([title, subscript]) => ({ title, subscript, status: 1 }))

export const areaListQuery = 'do=areaList'
export const defaultTabs = createFilterTabs(['全城', 'area'], ['分类', 'class'], ['排序', 'orders'])
export const storeSortOptions = numberOptions('离我最近 人气最高 评分最高 最新入驻', 1)

export const jobTypes = numberOptions('全职 兼职', 1)
export const salaryRanges = [
  { title: '3千以下', salary_min: 0, salary_max: 3000 },
  { title: '3千-5千', salary_min: 3000, salary_max: 5000 },
  { title: '5千-8千', salary_min: 5000, salary_max: 8000 },
  { title: '8千-1.2万', salary_min: 8000, salary_max: 12000 },
  { title: '1.2万以上', salary_min: 12000, salary_max: 100000 },
]
