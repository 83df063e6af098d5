import type { Actions } from '../city/actions.ts'
import { allAnd, options, tabs } from '../city/filters.ts'
import { articleClasses } from './articles.ts'

export default {
  headline: {
    headlineSelectInfo: () => ({
      top: tabs(['分类', 'class'], ['排序', 'orders']),
      class: allAnd(articleClasses),
      orders: options('最新 最热', 1),
    }),
  },
} satisfies Actions
