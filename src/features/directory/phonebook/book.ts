import { type Id, itemsOf, type Loose } from '@/app/values'

interface Trade {
  id: Id
  name: string
}
/** Classes of merchants, and those that they fall into, by the id of each. */
export interface Trades {
  parents?: Loose<Trade & { logo?: string }>
  childrens?: Record<Id, Loose<Trade & { num?: Id }>> | [] | ''
}

/** Each class with those below it. */
export function treeOf(trades?: Trades | '' | null) {
  const { parents, childrens } = trades || {}
  const below = (childrens || {}) as Record<Id, Loose<Trade & { num?: Id }>>
  return itemsOf(parents).map((trade) => ({ ...trade, children: itemsOf(below[trade.id]) }))
}

const folder = 'pages/subPages2/phoneBook'
export const bookPages = {
  home: `${folder}/phoneBook`,
  merchant: `${folder}/logistics/logistics`,
  trade: `${folder}/goodsClass/goodsClass`,
  form: `${folder}/enterForm/enterForm`,
  own: `${folder}/myGoods/myGoods`,
}
