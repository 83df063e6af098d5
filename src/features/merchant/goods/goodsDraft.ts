import { toBase64Json } from '@/app/base64'
import { useForm } from '@/app/load'
import { isSameValue } from '@/app/mergeForm'
import { usePage } from '@/app/usePage'
import { hasValue, isYes, type LooseList, toArray } from '@/app/values'
import type { Choice } from '@/parts/choices'
import { useCurrentStore } from '../currentStore'
import { numberRowsFor } from './kinds'

/** An option group, such as size, with its options. */
interface SpecGroup {
  id: number | string
  title: string
  items: { id: number | string; title: string }[]
}
/** A combination with one option of each group. The server creates these rows. */
export interface OptionRow {
  title: string
  price: string
  stock: string | number
}
export type LadderStep = Record<'price' | 'vip_price' | 'max', string | number>
type BargainRule = Record<'rule_pice' | 'rule_start' | 'rule_end', string | number>

/** Times are in seconds. */
export interface Goods {
  name: string
  thumb: string
  thumbs: string[]
  tag: (string | number)[]
  spec: SpecGroup[]
  options: OptionRow[]
  rules: BargainRule[]
  lp_set: LadderStep[]
  detail: string
  describe: string
  starttime: number | ''
  endtime: number | ''
  cutofftime: number | ''
  [field: string]: unknown
}

interface Reply {
  goods?: Record<string, unknown>
  type: LooseList<string>
  cate: LooseList<Choice>
  presettags: LooseList<Choice>
  express: LooseList<Choice>
}

export interface GoodsDraft {
  kind: string
  kinds: string[]
  categories: Choice[]
  tags: Choice[]
  express: Choice[]
  goods: Goods
}

export const blankLadderStep = (): LadderStep => ({ max: '', price: '', vip_price: '' })

const numberOr = (value: unknown, otherwise: unknown) => (hasValue(value) ? value : otherwise)

function draftOf({ goods: sent, cate, presettags, express }: Reply, kind: string, kinds: string[]): GoodsDraft {
  const goods = sent || {}
  const [categories, templates] = [toArray(cate), toArray(express)]
  const list = <T>(field: string) => toArray(goods[field] as LooseList<T>)
  const seconds = (field: string) => Number(goods[field]) || ''
  return {
    kind,
    kinds,
    categories,
    tags: toArray(presettags),
    express: templates,
    goods: {
      ...goods,
      name: String(goods.name ?? ''),
      thumb: String(goods.thumb ?? ''),
      detail: String(goods.detail ?? ''),
      describe: String(goods.describe ?? ''),
      thumbs: list('thumbs'),
      tag: list('tag'),
      spec: list<SpecGroup>('spec').map((group) => ({ ...group, items: toArray(group.items) })),
      options: list('options'),
      rules: list('rules'),
      lp_set: goods.lp_set ? list('lp_set') : [blankLadderStep()],
      starttime: seconds('starttime'),
      endtime: seconds('endtime'),
      cutofftime: seconds('cutofftime'),
      cateid: goods.name ? goods.cateid : (categories[0]?.id ?? goods.cateid),
      expressid: numberOr(goods.expressid, templates[0]?.id ?? ''),
      is_describe_tip: numberOr(goods.is_describe_tip, 0),
      lp_status: Number(goods.lp_status) || 0,
      usestatus: numberOr(goods.usestatus, 0),
      cutoffstatus: numberOr(goods.cutoffstatus, 0),
      status: numberOr(goods.status, 0),
      optionstatus: numberOr(goods.optionstatus, 0),
    },
  }
}

const sentFields = [
  ...['aloneprice', 'name', 'unit', 'cateid', 'thumb', 'thumbs', 'optionstatus', 'price', 'oldprice', 'retainage'],
  ...['appointment', 'tag', 'op_one_limit', 'num', 'usestatus', 'expressid', 'cutoffstatus', 'cutoffday', 'describe'],
  ...['detail', 'status', 'spec', 'options', 'rules', 'helplimit', 'dayhelpcount', 'joinlimit', 'onlytimes'],
  ...['grouptime', 'peoplenum', 'lp_status', 'is_describe_tip'],
]

/** Returns the fields for saving. The server expects times in milliseconds here, although it sends them in seconds. */
export function toGoodsRequest({ goods, kind }: Pick<GoodsDraft, 'goods' | 'kind'>) {
  const several = isYes(goods.optionstatus)
  const ms = (seconds: number | '') => (seconds ? seconds * 1000 : '')
  return {
    ...Object.fromEntries(sentFields.map((field) => [field, goods[field]])),
    type: kind,
    starttime: ms(goods.starttime),
    endtime: ms(goods.endtime),
    cutofftime: ms(goods.cutofftime),
    ...(several && { spec: toBase64Json(goods.spec), options: toBase64Json(goods.options) }),
    ...(kind === 'bargain' && goods.rules.length > 0 && { rules: toBase64Json(goods.rules) }),
    ...(hasLadderPrices({ goods, kind }) && { lp_set: JSON.stringify(goods.lp_set) }),
  }
}

export const hasLadderPrices = ({ goods, kind }: Pick<GoodsDraft, 'goods' | 'kind'>) =>
  kind === 'rush' && isYes(goods.lp_status)

export function useGoodsDraft() {
  const page = usePage()
  const about = { storeid: useCurrentStore().value ?? '', id: page.options.id ?? '' }
  /** Goods types that the store may create. Only the first response contains them. */
  let kinds: string[] = []
  let wanted = page.options.type ?? ''
  const firstTimes: Partial<Goods> = {}

  const draft = useForm<GoodsDraft>(async (fetchData) => {
    async function load(type: string): Promise<GoodsDraft | undefined> {
      const reply = await fetchData<Reply>('&p=Store&do=createGoods', { type, ...about })
      if (!reply?.data) return
      if (!kinds.length) kinds = toArray(reply.data.type)
      wanted = type || kinds[0] || ''
      return wanted === type ? draftOf(reply.data, type, kinds) : load(wanted)
    }
    const now = await load(wanted)
    // The server's default times for new goods change with every request. Keep the first ones, so that they don't look
    // like a colleague's change.
    if (now && !about.id)
      for (const time of ['starttime', 'endtime', 'cutofftime'] as const)
        now.goods[time] = firstTimes[time] ||= now.goods[time]
    // If the new goods type fails to load, the form keeps the previous one.
    if (!now) wanted = draft.data.kind ?? wanted
    // Reset fields that the new goods type doesn't show; otherwise their values would be sent unseen.
    else if (draft.data.goods && now.kind !== draft.data.kind) {
      const { optionstatus, spec, options, lp_status } = now.goods
      Object.assign(draft.data.goods, now.kind === 'bargain' && { optionstatus, spec, options }, { lp_status })
      const fields = numberRowsFor(now.kind).map(({ field }) => field)
      const gone = numberRowsFor(draft.data.kind!).filter(({ field }) => !fields.includes(field))
      for (const { field } of gone) draft.data.goods[field] = now.goods[field]
      // Some goods types have their own categories and tags.
      if (!isSameValue(draft.data.categories, now.categories)) draft.data.goods.cateid = now.goods.cateid
      if (!isSameValue(draft.data.tags, now.tags)) draft.data.goods.tag = now.goods.tag
    }
    return now
  })

  return {
    draft,
    about,
    /** Changes the goods type after the server has sent the data for it. */
    changeKind(kind: string) {
      if (kind === draft.data.kind) return
      wanted = kind
      draft.done = false
      void draft.refresh()
    },
  }
}
