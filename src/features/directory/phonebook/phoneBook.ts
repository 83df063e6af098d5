/*
 * Turns the two separate category lists of the phone book into one tree and names the paths of its
 * pages.
 */
import { type LooseList, toArray, type Value } from '@/app/values'

interface Category {
  id: Value
  name: string
}
/** Main categories, and their subcategories by the id of the main category. */
export interface CategoryLists {
  parents?: LooseList<Category & { logo?: string }>
  /**
   * Without subcategories, this can be an empty list or an empty text instead of a record.
   */
  childrens?: Record<Value, LooseList<Category & { num?: Value }>> | [] | ''
}

export function toCategoryTree(trades?: CategoryLists | '' | null) {
  const { parents, childrens } = trades || {}
  // An empty list has no entry for an id, so it can be read like a record. An empty text is
  // replaced first.
  const below = (childrens || {}) as Record<Value, LooseList<Category & { num?: Value }>>
  // A main category with id 5 gets the list stored under key 5 as its `children`.
  return toArray(parents).map((trade) => ({ ...trade, children: toArray(below[trade.id]) }))
}

const folder = 'pages/subPages2/phoneBook'
export const phoneBookPages = {
  home: `${folder}/phoneBook`,
  merchant: `${folder}/logistics/logistics`,
  category: `${folder}/goodsClass/goodsClass`,
  form: `${folder}/enterForm/enterForm`,
  own: `${folder}/myGoods/myGoods`,
}
