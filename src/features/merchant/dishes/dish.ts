import { packed } from '@/app/base64'
import { handBack } from '@/platform/handBack'

/** Where the parts of the menu are made. */
export const classesPage = 'pages/subPages2/management/foodclassify/foodclassify'

/** One size or sort of a dish. */
export interface Size {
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
  optionArray: Size[]
  /** Where it stands, as the list's tabs call it. */
  status: string
}

export const blankSize = (): Size => ({ name: '', price: '', oldprice: '', daystock: '', allstock: '' })

/** A dish as the server reads it when it is saved. */
export const writtenDish = (dish: Dish, storeid: unknown) => ({
  ...dish,
  optionArray: packed(dish.optionArray),
  optionstatus: dish.optionArray.length ? 1 : 0,
  storeid,
})
/** What the form gives to the list. */
export const savedDish = handBack<ReturnType<typeof writtenDish>>()
