import { createCategories } from '../city/filters.ts'

export const serviceCategories = createCategories(
  '保洁 日常保洁 深度保洁 擦玻璃',
  '家电清洗 空调 油烟机 洗衣机',
  '搬家 居民搬家 小件搬运',
  '维修 水电 家具 门窗',
  '照护 接孩子 陪老人 遛狗喂猫',
  '居家 整理收纳 改衣服 磨刀',
)

const entry = ({ id, name }: { id: number; name: string }) => ({ id: String(id), title: name })

/** The categories in the server's format for forms. */
export const categoryTree = serviceCategories.map((one) => ({ ...entry(one), list: (one.list ?? []).map(entry) }))
const narrow = categoryTree.flatMap(({ list }) => list)
export const findCategories = (ids: number[]) => narrow.filter(({ id }) => ids.includes(Number(id)))
export const getCategoryName = (id: number) => narrow.find((one) => one.id === String(id))?.title ?? ''
export const getCategoryNames = (ids: number[]) => findCategories(ids).map(({ title }) => title)

/** `typeid` is a category or a subcategory. An empty `typeid` matches everything. */
export const isInCategory = (ids: number[], typeid = '') =>
  !Number(typeid) || ids.some((id) => String(id) === typeid || String(Math.floor(id / 10)) === typeid)
