import type { Actions } from '../city/actions.ts'
import { allAnd, area, classes, near, options, usual } from '../city/filters.ts'

const serviceClasses = classes(
  '保洁 日常保洁 深度保洁 开荒保洁',
  '家电清洗 空调 油烟机 洗衣机',
  '月嫂',
  '搬家',
  '维修 水电 家具 门窗',
)

const filters = { top: usual, area, class: allAnd(serviceClasses) }

export default {
  housekeep: {
    /** With type 1 of what customers ask for, else of who offers. */
    housekeepSelectInfo: ({ fields }) => ({
      ...filters,
      orders: fields.type === '1' ? options('最新发布 预算最高 离我最近', 1) : near,
    }),
  },
} satisfies Actions
