import { toBase64Json } from '@/app/base64'
import { createPageResult } from '@/platform/pageResult'

/** Where the parts of the menu are made. */
export const dishCategoriesPage = 'pages/subPages2/management/foodclassify/foodclassify'

/** One size or sort of a dish. */
export interface DishSize {
  id?: string | number
  name: string
  price: string
  oldprice: string
  daystock: string | number
  allstock: string | number
}

export interface Dish {
  id?: string | number
  name: string
  cateid?: string | number
  price: string | number
  oldprice: string | number
  deliveryprice: string | number
  thumb: string
  thumbs: string[]
  detail: string
  optionArray: DishSize[]
  /** Where it stands, as the list's tabs call it. */
  status: string
}

export const blankSize = (): DishSize => ({ name: '', price: '', oldprice: '', daystock: '', allstock: '' })

/** A dish as the server reads it when it is saved. */
export const toDishRequest = (dish: Dish, storeid: unknown) => ({
  ...dish,
  optionArray: toBase64Json(dish.optionArray),
  optionstatus: dish.optionArray.length ? 1 : 0,
  storeid,
})
/** What the form gives to the list. */
export const dishFormResult = createPageResult<ReturnType<typeof toDishRequest>>()
