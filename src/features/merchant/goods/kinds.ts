/*
 * Supplies the words and the number rows of a form for goods, depending on the goods type. The
 * type arrives as a plain string, and both exported functions look it up in the same table, so an
 * unknown code leads to a fallback text instead of an error. `numberRowsFor` selects the rows for
 * a type in table order and fills in the price title.
 */
import { lookUp } from '@/app/values'

/** The server's names for the goods types that merchants can create. */
type GoodsKindCode = 'rush' | 'groupon' | 'fightgroup' | 'bargain'

const words: Record<GoodsKindCode, { name: string; price: string }> = {
  rush: { name: '抢购', price: '抢购价' },
  groupon: { name: '团购', price: '团购价' },
  fightgroup: { name: '拼团', price: '组团价' },
  bargain: { name: '砍价', price: '底价' },
}

export const kindName = (kind: string) => lookUp(words, kind)?.name ?? ''

interface NumberRow {
  field: string
  title: string
  placeholder: string
  required?: boolean
  /** True for an amount in yuan with up to two decimals, otherwise a whole number. */
  amount?: boolean
  /** Goods types that have this field. Default: all. */
  kinds?: GoodsKindCode[]
}

const unlessBargain: GoodsKindCode[] = ['rush', 'groupon', 'fightgroup']
/**
 * Rows spread this first, so a row's own `placeholder` replaces the general one, as in `oldprice`.
 */
const amount = { amount: true, placeholder: '请输入价格(元)' }
/**
 * The empty title of `price` is a marker: `numberRowsFor` puts the type's own price word there.
 */
const rows: NumberRow[] = [
  { ...amount, field: 'price', title: '', required: true },
  { ...amount, field: 'aloneprice', title: '单购价', required: true, kinds: ['fightgroup'] },
  { ...amount, field: 'oldprice', title: '商品市场价', placeholder: '请输入商品市场价(元)', required: true },
  { ...amount, field: 'retainage', title: '核销尾款', placeholder: '请输入核销尾款(元)', kinds: ['rush', 'groupon'] },
  { field: 'appointment', title: '预约时间', placeholder: '请输入预约时间(时)' },
  { field: 'op_one_limit', title: '单人限购', placeholder: '请输入单人限购(次)', kinds: unlessBargain },
  { field: 'num', title: '商品库存', placeholder: '请输入商品库存', required: true },
  { field: 'peoplenum', title: '组团人数', placeholder: '请输入组团人数(人)', required: true, kinds: ['fightgroup'] },
  { field: 'grouptime', title: '组团时间', placeholder: '请输入组团时间(小时)', required: true, kinds: ['fightgroup'] },
  {
    field: 'helplimit',
    title: '好友帮砍限制数量',
    placeholder: '请输入好友帮砍限制数量(人)',
    required: true,
    kinds: ['bargain'],
  },
  {
    field: 'dayhelpcount',
    title: '每天帮砍人数限制',
    placeholder: '请输入每天帮砍好友人数限制(人)',
    required: true,
    kinds: ['bargain'],
  },
  {
    field: 'onlytimes',
    title: '每人可砍价次数',
    placeholder: '请输入每人可砍价次数(次)',
    required: true,
    kinds: ['bargain'],
  },
  {
    field: 'joinlimit',
    title: '允许参与人数',
    placeholder: '请输入允许参与人数(人)',
    required: true,
    kinds: ['bargain'],
  },
]

/**
 * For example, "groupon" gets `price` with the title 团购价, then `oldprice`, `retainage`,
 * `appointment`, `op_one_limit` and `num`. An unknown code gets only the rows without `kinds`.
 * Each row is copied, so the shared table keeps its empty title for the next call.
 */
export const numberRowsFor = (kind: string) =>
  rows
    .filter(({ kinds }) => !kinds || kinds.includes(kind as GoodsKindCode))
    .map((row) => ({ ...row, title: row.title || (lookUp(words, kind)?.price ?? '抢购价') }))
