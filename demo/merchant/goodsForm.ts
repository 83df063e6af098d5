/*
 * Translates between goods and the merchant's form in both directions. `toGoodsForm` turns goods
 * into the texts and numbers the form shows, and `applyGoodsForm` parses a sent form back into the
 * goods. Saving works on a copy until everything has been checked, then writes the result into the
 * original object. Delivery terms are kept apart from the goods, in `checkoutTerms` under the
 * goods' id, so both directions have to handle them separately.
 */
import { Refusal } from '../city/actions.ts'
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { createGoodsFromRows, type Goods, type GoodsKind } from '../city/goods.ts'
import { roundToCents } from '../city/money.ts'
import { parseAmount, parseCount, parseJson, splitList } from '../city/parseFields.ts'
import { newId } from '../city/records.ts'
import { getPurchaseNotice } from '../goods/detail.ts'
import { checkoutTerms } from '../orders/terms.ts'
import {
  getOptionGroups,
  getVariantRows,
  isUnchanged,
  type OptionGroup,
  setPrice,
  setVariants,
  sharesStock,
  type VariantRow,
} from './choices.ts'

/** Goods types by their names in the merchant's form. */
export const formKinds = {
  rush: 'rush',
  groupon: 'groupon',
  fightgroup: 'tvfightgroup',
  bargain: 'bargain',
} satisfies Record<string, GoodsKind>
export type FormKind = keyof typeof formKinds

/** Shipping costs in yuan. */
const freights = [0, 5, 6, 8, 12]
/**
 * The id is the position in `freights` plus one, so 6 yuan has id 3. `applyGoodsForm` subtracts
 * the one again.
 */
export const shippingOptions = freights.map((yuan, at) => ({ id: at + 1, name: yuan ? `同城快递 ${yuan} 元` : '包邮' }))

/** Fields that are kept as they were typed. */
const asTyped = `unit cateid retainage appointment cutoffstatus cutofftime cutoffday describe is_describe_tip helplimit
  dayhelpcount joinlimit onlytimes grouptime`.split(/\s+/)

const yuan = (amount: number) => amount.toFixed(2)
const seconds = (time: number) => Math.floor(time / 1000)

/**
 * Makes goods that are off sale and not yet in `city.allGoods`; adding them is up to the caller.
 * Their empty name also tells `applyGoodsForm` that they have never been saved. Values in `more`
 * win over the defaults.
 */
export function createBlankGoods(city: City, store: number, kind: GoodsKind, more: Partial<Goods> = {}): Goods {
  const row = { id: newId(city.allGoods), kind, store, name: '', about: '', price: 0, stock: 0, sold: 0, art: '' }
  const [goods] = createGoodsFromRows([row], city.now())
  return { ...goods, picture: '', pictures: [], detail: '', likes: 0, shelf: 'off', ...more }
}

export function toGoodsForm(city: City, goods: Goods) {
  // Goods without stored terms count as free shipping, which gives `expressid` 1.
  const { either, freight = 0 } = checkoutTerms(city)[goods.id] ?? {}
  // The typed fields come first, so that the keys below can replace some of them: an empty
  // `grouptime` becomes 24, and an empty `cateid` is derived from the store's category, 201 giving
  // 2.
  return {
    ...Object.fromEntries(asTyped.map((field) => [field, goods.form[field] ?? ''])),
    ...getPurchaseNotice(goods),
    id: goods.id,
    name: goods.name,
    cateid: goods.form.cateid || Math.floor(city.store(goods.store).cate / 100),
    starttime: seconds(goods.starts),
    endtime: seconds(goods.ends),
    cutofftime: seconds(Number(goods.form.cutofftime) || 0),
    thumb: goods.picture,
    thumbs: goods.pictures,
    price: yuan(goods.price),
    oldprice: yuan(goods.oldPrice),
    aloneprice: yuan(goods.alonePrice),
    num: String(goods.stock),
    op_one_limit: String(goods.limit),
    peoplenum: String(goods.groupSize || 2),
    grouptime: goods.form.grouptime || '24',
    tag: goods.tags,
    usestatus: either ? '2' : goods.sent ? '1' : '0',
    expressid: freights.indexOf(freight) + 1,
    detail: goods.detail,
    status: goods.shelf === 'on' ? '1' : '0',
    optionstatus: goods.specs.length ? '1' : '0',
    spec: getOptionGroups(goods),
    options: getVariantRows(goods),
    rules: (goods.cuts ?? []).map(({ above, from, to }) => ({ rule_pice: above, rule_start: from, rule_end: to })),
    lp_status: goods.tiers.length ? '1' : '0',
    ...(goods.tiers.length && {
      lp_set: goods.tiers.map(({ to, price, off = goods.memberOff }) => ({
        max: to,
        price: yuan(price),
        vip_price: yuan(price - off),
      })),
    }),
  }
}

type Fields = Record<string, string>

/** Returns the bargain rules, highest price first. */
function cutsIn(fields: Fields) {
  // `toGoodsForm` sends these amounts as numbers, so they may come back as numbers and are turned
  // into text before parsing.
  const amount = (text: string) => parseAmount('砍价规则', String(text))
  const rules = parseJson<Record<'rule_pice' | 'rule_start' | 'rule_end', string>[]>(fields.rules)
  const cuts = rules
    // Skip rules that were added but left empty.
    .filter((rule) => Object.values(rule).some((text) => text !== ''))
    .map((rule) => ({ above: amount(rule.rule_pice), from: amount(rule.rule_start), to: amount(rule.rule_end) }))
  // Equal bounds are accepted: 1 to 1 passes, 2 to 1 is refused.
  if (cuts.some(({ from, to }) => from > to)) throw new Refusal('砍价范围的第一个数要小于第二个数')
  return cuts.sort((one, other) => other.above - one.above)
}

/**
 * Returns the prices that rise as goods are sold. A step has its own member discount (`off`) only if it differs from
 * `memberOff`.
 */
function tiersIn(fields: Fields, memberOff: number) {
  // With the switch off, the result is empty and saving removes any earlier steps.
  if (fields.lp_status !== '1') return []
  return parseJson<Record<'max' | 'price' | 'vip_price', string>[]>(fields.lp_set).map((step) => {
    const price = parseAmount('阶梯价', String(step.price))
    // A step at 20 with a member price of 18 has a discount of 2. If `memberOff` is 2 as well,
    // `off` is left out and `toGoodsForm` fills it in from `memberOff`. Rounding is needed for the
    // comparison, since a difference like 0.3 - 0.1 isn't exactly 0.2.
    const off = roundToCents(price - parseAmount('会员价', String(step.vip_price)))
    return { to: parseCount('最大销售量', String(step.max)), price, ...(off !== memberOff && { off }) }
  })
}

/** Saves the form's values in the goods. If a value is invalid, throws a refusal before anything has changed. */
export function applyGoodsForm(city: City, goods: Goods, fields: Fields) {
  // A deep copy, so that nested values such as variants can be changed while a later refusal still
  // leaves the goods untouched.
  const changed = structuredClone(goods)
  const price = parseAmount('价格', fields.price)
  const oldPrice = parseAmount('商品市场价', fields.oldprice)
  const num = parseCount('商品库存', fields.num)
  // Without a start the goods start now, and without an end they run for 30 days from the start.
  const starts = Number(fields.starttime) || city.now()
  const ends = Number(fields.endtime) || starts + 30 * day
  if (!fields.name?.trim()) throw new Refusal('请填写商品名称')
  if (ends <= starts) throw new Refusal('活动结束时间要晚于开始时间')
  if (goods.kind === 'bargain' && price >= oldPrice) throw new Refusal('底价要低于市场价，好友才有得砍')

  if (goods.kind === 'tvfightgroup') {
    changed.groupSize = parseCount('组团人数', fields.peoplenum)
    changed.alonePrice = parseAmount('单购价', fields.aloneprice || '0')
  }
  if (goods.kind === 'bargain') {
    const cuts = cutsIn(fields)
    // An empty rule list is stored only if the goods had rules before or are new. Other bargain
    // goods without rules keep `cuts` undefined.
    if (cuts.length || goods.cuts || !goods.name) changed.cuts = cuts
  } else {
    const groups = parseJson<OptionGroup[]>(fields.spec)
    const rows = parseJson<VariantRow[]>(fields.options)
    // Compares the form with what `toGoodsForm` would send for these goods. If the merchant didn't
    // touch the choices, the existing variants are kept instead of being set again.
    if (!isUnchanged([groups, rows], [getOptionGroups(goods), getVariantRows(goods)])) {
      setVariants(changed, groups, rows)
    }
  }
  // Runs after the variants are set, so that it works on the new ones.
  setPrice(changed, price)
  // If the variants have stocks of their own, the form's total is checked above but not used.
  if (sharesStock(changed)) changed.stock = num

  if (goods.kind === 'rush') {
    changed.tiers = tiersIn(fields, goods.memberOff)
    // Keeps the number already sold under the steps. With an initial stock of 100 and 70 left, 30
    // are sold; entering a stock of 50 makes the initial stock 80. If the goods had no steps
    // before, the count starts at zero.
    if (changed.tiers.length)
      changed.initialStock = changed.stock + (goods.tiers.length ? goods.initialStock - goods.stock : 0)
  }

  // The short text is derived again only when the detail changes, so an `about` from elsewhere
  // survives other edits. Tags become spaces, which keeps the words around them apart, and the
  // result is cut to 60 characters.
  if (fields.detail !== goods.detail)
    changed.about = (fields.detail ?? '')
      .replace(/<[^>]*>/g, ' ')
      .trim()
      .slice(0, 60)
  // An `expressid` of 3 picks index 2, which is 6 yuan. A missing or unknown id gives undefined,
  // and the stored freight is then kept.
  const freight = freights[Number(fields.expressid) - 1]
  // The first lasting change, so whatever can refuse the form must stay above it. `either` is
  // written even when undefined, because leaving it out would let an earlier true survive the
  // spread.
  checkoutTerms(city)[goods.id] = {
    ...checkoutTerms(city)[goods.id],
    either: fields.usestatus === '2' || undefined,
    ...(freight !== undefined && { freight }),
  }
  // Writes into the existing object, since `city.allGoods` and scheduled callbacks refer to it.
  // `shelf` keeps its value here; `saveGoods` sets it afterwards.
  Object.assign(goods, changed, {
    name: fields.name.trim(),
    oldPrice,
    starts,
    ends,
    picture: fields.thumb ?? '',
    pictures: splitList(fields.thumbs),
    detail: fields.detail ?? '',
    limit: Number(fields.op_one_limit) || 0,
    tags: splitList(fields.tag),
    sent: fields.usestatus === '1',
    form: Object.fromEntries(asTyped.map((field) => [field, fields[field] ?? ''])),
  } satisfies Partial<Goods>)
}
