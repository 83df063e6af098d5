import { lastPosition } from '@/app/city'
import type { Id } from '@/app/values'

/** A class of merchants, with those that it falls into by its id. */
export interface Trades {
  parents?: { id: Id; name: string; logo?: string }[] | ''
  childrens?: Record<string, { id: Id; name: string; num?: Id }[]> | unknown[] | ''
}

/** Where there are none below any class, an empty list comes in place of the record. */
export const tradesBelow = ({ childrens }: Trades, id: Id) =>
  (childrens && !Array.isArray(childrens) && childrens[id]) || []

/** What lists of merchants are asked for with. */
export const everyone = () => ({
  ...lastPosition(),
  sort: '' as Id,
  cate_one: '0' as Id,
  cate_two: '' as Id,
  city_id: '' as Id,
})

const folder = 'pages/subPages2/phoneBook'
export const bookPages = {
  home: `${folder}/phoneBook`,
  merchant: `${folder}/logistics/logistics`,
  trade: `${folder}/goodsClass/goodsClass`,
  form: `${folder}/enterForm/enterForm`,
  own: `${folder}/myGoods/myGoods`,
}
