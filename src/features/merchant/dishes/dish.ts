/*
 * Describes a dish and its sizes as the back-office form edits them, and turns a finished dish
 * into the request that saves it.
 */
import { toBase64Json } from '@/app/base64'
import { createPageResult } from '@/platform/pageResult'

export const dishCategoriesPage = 'pages/subPages2/management/foodclassify/foodclassify'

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
  /** 2: on sale, 4: off sale. */
  status: string
}

export const blankSize = (): DishSize => ({ name: '', price: '', oldprice: '', daystock: '', allstock: '' })

/**
 * The spread comes first so that the encoded sizes replace the plain array. A dish with two sizes
 * gets optionstatus 1, one with an empty list gets 0.
 */
export const toDishRequest = (dish: Dish, storeid: unknown) => ({
  ...dish,
  optionArray: toBase64Json(dish.optionArray),
  optionstatus: dish.optionArray.length ? 1 : 0,
  storeid,
})
/** Passes the saved dish from the form to the list. */
export const dishFormResult = createPageResult<ReturnType<typeof toDishRequest>>()
