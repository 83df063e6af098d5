import { Refusal } from '../city/actions.ts'
import {
  cartesianProduct,
  type Goods,
  getLastOptionId,
  getOptionCombinations,
  getOptionStock,
  listPrice,
  setSpecs,
} from '../city/goods.ts'
import { roundToCents } from '../city/money.ts'
import { parseAmount, parseCount } from '../city/parseFields.ts'

/** An option group, such as size, in the format of the merchant's form. */
export interface OptionGroup {
  id: number
  title: string
  items: { id: number; title: string }[]
}
/** A combination of options with its price and stock. The form identifies it by its title. */
export interface VariantRow {
  title: string
  price: string
  stock: string
  oldPrice?: string
  perDay?: string
}

const asText = (value: unknown) => JSON.stringify(value, (_, part) => (typeof part === 'number' ? String(part) : part))
/** Compares values from a form, which may send numbers as text. */
export const isUnchanged = (one: unknown, other: unknown) => asText(one) === asText(other)

const titleOf = (set: { title: string }[]) => set.map(({ title }) => title).join('+')

export const getOptionGroups = ({ specs }: Goods): OptionGroup[] =>
  specs.map(({ title, options }, at) => ({
    id: at + 1,
    title,
    items: options.map(({ id, title }) => ({ id, title })),
  }))

export const getVariantRows = (goods: Goods): VariantRow[] =>
  goods.specs.length
    ? getOptionCombinations(goods).map((set) => {
        const options = set.map(({ id }) => id)
        return {
          title: titleOf(set),
          price: listPrice(goods, { options }).toFixed(2),
          stock: String(getOptionStock(goods, options)),
        }
      })
    : []

/** Returns a row for each combination of options. Existing rows keep their values. */
export function buildVariantRows(groups: OptionGroup[], before: VariantRow[]): VariantRow[] {
  if (!groups.length) return []
  for (const { items } of [{ items: groups }, ...groups]) {
    const twice = items.find(({ title }, at) => items.findIndex((one) => one.title === title) < at)
    if (twice) throw new Refusal(`“${twice.title}”写了两次，请换一个名称`)
  }
  return cartesianProduct(groups.map(({ items }) => items)).map(
    (set) => before.find(({ title }) => title === titleOf(set)) ?? { title: titleOf(set), price: '', stock: '' },
  )
}

export const sharesStock = ({ variants }: Goods) => Object.values(variants).every(({ stock }) => stock === undefined)

/**
 * Replaces the options of goods. Options that remain keep their ids, because carts contain them. If the variants share
 * one stock and no row changes it, they still share it afterwards.
 */
export function setVariants(goods: Goods, groups: OptionGroup[], rows: VariantRow[]) {
  const before = sharesStock(goods) ? getVariantRows(goods) : []
  const shared = rows.every((row) => before.some((one) => one.title === row.title && one.stock === String(row.stock)))
  const known = goods.specs.flatMap(({ options }) => options)
  let last = getLastOptionId(goods)
  const kept = new Set(groups.flatMap(({ items }) => items.map(({ id }) => Number(id))))
  const specs = groups.map(({ title, items }, at) => ({
    title,
    options: items.map((item) => {
      const before =
        known.find(({ id }) => id === Number(item.id)) ??
        goods.specs[at]?.options.find((one) => one.title === item.title && !kept.has(one.id))
      return { id: before?.id ?? ++last, title: item.title, extra: 0 }
    }),
  }))
  const variants: Goods['variants'] = {}
  const lacks: Goods['unavailable'] = {}
  for (const set of groups.length ? cartesianProduct(specs.map(({ options }) => options)) : []) {
    const row = rows.find(({ title }) => title === titleOf(set))
    const key = set.map(({ id }) => id).join('_')
    if (!row) lacks[key] = 'unmade'
    else {
      variants[key] = {
        price: parseAmount(`“${row.title}”的价格`, row.price),
        ...(row.oldPrice !== undefined && { oldPrice: parseAmount(`“${row.title}”的市场价`, row.oldPrice) }),
        ...(!shared && { stock: parseCount(`“${row.title}”的库存`, row.stock) }),
        perDay: parseCount(`“${row.title}”的单日库存`, row.perDay || '0'),
      }
      if (shared && goods.unavailable[key]) lacks[key] = goods.unavailable[key]
    }
  }
  setSpecs(goods, specs)
  Object.assign(goods, { variants, unavailable: lacks })
  if (!shared) goods.stock = Object.values(variants).reduce((sum, { stock = 0 }) => sum + stock, 0)
}

/** Changes the base price. The options keep their own prices, so their surcharges (`extra`) are adjusted. */
export function setPrice(goods: Goods, price: number) {
  for (const one of goods.specs[0]?.options ?? []) one.extra = roundToCents(one.extra + goods.price - price)
  goods.price = price
}
