import { isOneOf, nonEmptyRecord, toArray, type Value } from '@/app/values'
import type { GoodsRecord, OptionGroup } from './goodsRecord'

export const optionGroupsOf = ({ optionstatus, spec }: GoodsRecord): OptionGroup[] =>
  Number(optionstatus) > 0 ? toArray(spec?.list) : []

/** Returns the selected option of each group. Options that the goods no longer have count as not selected. */
export const chosenOptions = (goods: GoodsRecord, chosen: (Value | undefined)[]) =>
  optionGroupsOf(goods).map(({ item }, at) => toArray(item).find(({ id }) => isOneOf(id, chosen[at])))

/** Returns id, prices, stock and picture for the selected options. */
export function selectedVariant(goods: GoodsRecord, chosen: (Value | undefined)[]) {
  const variants = toArray(goods.spec?.info)
  const options = chosenOptions(goods, chosen)
  const complete = options.every(Boolean)
  const key = options.map((option) => option?.id ?? '').join('_')
  const variant = options.length ? variants.find(({ specs }) => String(specs) === key) : variants[0]
  // Show the price of the first variant until every group has a selected option.
  const { price, aloneprice, discount_price } = variant ?? (complete ? undefined : variants[0]) ?? goods
  // Goods that haven't loaded, or no longer have this variant, count as sold out.
  const missing = !nonEmptyRecord(goods) || (options.length > 0 && complete && !variant)
  const stock = (options.length ? variant?.stock : undefined) ?? goods.stk ?? ''
  return {
    id: variant?.id ?? '',
    complete,
    price,
    aloneprice,
    discount: discount_price,
    /** Infinite if the server sends no stock: then only the customer's own limit counts. */
    stock: missing ? 0 : stock === '' ? Number.POSITIVE_INFINITY : Number(stock) || 0,
    picture: variant?.thumb || options.findLast((option) => option?.thumb)?.thumb || goods.logo,
  }
}

/** Returns why the customer can't add another piece, or an empty text. */
export function limitMessage(number: number, { buy_limit, user_limit_num }: GoodsRecord) {
  const left = Number(user_limit_num) || 0
  const limited = Number(buy_limit) > 0 || left > 0
  if (!limited || number < left) return ''
  return left ? `您最多可购买${left}件商品` : '购买数量已达上限'
}

/** Returns an error message and the nearest allowed quantity, or nothing if the quantity is valid. */
export function checkQuantity(number: number, stock: number, { user_limit_num }: GoodsRecord) {
  const left = Number(user_limit_num) || 0
  if (number > stock) return { message: '购买数量不能超过库存', allowed: stock }
  if (!(number >= 1)) return { message: '购买数量不能为0', allowed: 1 }
  if (left && number > left) return { message: `您最多可购买${left}件商品`, allowed: left }
}
