/*
 * Serves the merchant's goods pages: the list, the form, saving, and moving goods between shelf
 * states. The actions check the member's duty at the store before they touch its goods, and the
 * form's values are handled in `goodsForm.ts`. What customers can buy depends on `shelf` together
 * with the start and end times, from which `getGoodsStatus` derives the status shown. Putting
 * goods on sale goes through `putOnShelf`, where some stores get a review first.
 */
import { type ActionContext, type Actions, Refusal } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Goods, getCurrentTier, goodsKinds } from '../city/goods.ts'
import { getFormFingerprint, parseJson } from '../city/parseFields.ts'
import { getById, paginate, perCity } from '../city/records.ts'
import { hasDuty, requireDuty } from '../city/staff.ts'
import { storeCategories } from '../city/stores.ts'
import { tagExplanations } from '../goods/pageExtras.ts'
import { buildVariantRows, type OptionGroup, type VariantRow } from './choices.ts'
import {
  applyGoodsForm,
  createBlankGoods,
  type FormKind,
  formKinds,
  shippingOptions,
  toGoodsForm,
} from './goodsForm.ts'

const allKinds = Object.keys(formKinds) as FormKind[]
/** Stores with restricted rights. All other stores may create everything. */
const rights: Record<number, { kinds?: FormKind[]; activities?: false }> = {
  1: { activities: false },
  3: { kinds: ['groupon', 'rush'] },
  7: { kinds: [] },
  10: { kinds: [], activities: false },
}
/**
 * An empty list isn't replaced by the default, so store 7 may create nothing, while a store
 * without an entry may create every kind.
 */
const kindsFor = (store: number) => rights[store]?.kinds ?? allKinds
/** Stores whose goods go on sale only after a review of one minute. */
const reviewed = new Set([3, 4])

/**
 * Returns the status in the merchant's lists. 1: not started, 2: on sale, 3: ended, 4: off sale, 5: in review, 6:
 * refused, 8: in the recycle bin.
 */
export function getGoodsStatus(city: City, { shelf, starts, ends }: Goods) {
  // The times matter only while goods are on the shelf. Goods that end exactly now already count
  // as ended.
  if (shelf === 'on') return starts > city.now() ? 1 : ends > city.now() ? 2 : 3
  return { off: 4, review: 5, refused: 6, bin: 8, gone: 0 }[shelf]
}
/** Tabs that show more than one status. */
const tabs: Record<string, number[]> = { 1: [1, 5], 4: [3, 4, 6] }

/**
 * Uses the request's `storeid` unless the caller passes another id.
 */
export const requireManagedStore = (context: ActionContext, id = context.fields.storeid) =>
  requireDuty(context, id, 'manage').store

/** Returns the goods if they belong to the store in the request and the member may manage it. */
export function requireOwnGoods(context: ActionContext, id: string) {
  // The search covers only this store's goods, so an id from another store is refused just like an
  // unknown one. Goods in the recycle bin are still found, which lets them be put back on sale;
  // 'gone' ones are not.
  const store = requireManagedStore(context)
  const own = context.city.allGoods.filter((one) => one.store === store.id && one.shelf !== 'gone')
  return getById(own, id, '这不是本店的商品')
}

export function putOnShelf(city: City, goods: Goods) {
  // Goods already on sale stay there, so saving their form doesn't send them through another
  // review.
  if (goods.shelf === 'on') return
  goods.shelf = reviewed.has(goods.store) ? 'review' : 'on'
  // Scheduled for every store, but it acts only on goods still in review after the minute. Goods
  // that were binned or taken off in the meantime stay as they are.
  city.schedule(minute, () => {
    if (goods.shelf === 'review') goods.shelf = 'on'
  })
}

/** If goods were deleted while their form was open, saving the form doesn't put them back on sale. */
export function refuseDeleted({ shelf }: Goods, onShelf: boolean) {
  if (onShelf && shelf === 'bin') throw new Refusal('商品已被删除，请先到回收站里上架')
}

/**
 * Switching off changes only goods that are 'on', so goods in the recycle bin stay there when
 * their form is saved.
 */
export function setOnShelf(city: City, goods: Goods, onShelf: boolean) {
  if (onShelf) putOnShelf(city, goods)
  else if (goods.shelf === 'on') goods.shelf = 'off'
}

/**
 * For each store, the last form that created goods. If the app sends it again after a lost response, nothing is created
 * twice.
 */
export const lastCreated = perCity(() => new Map<number, string>())

/** The new state after each operation. Operation 1 (put on sale) is handled separately. */
const shelfByOperation: Record<string, Goods['shelf']> = { 2: 'off', 3: 'bin', 4: 'gone' }

/**
 * Kinds the merchant's list can show, with their names. Goods of other kinds are left out unless
 * the request names their kind in `plugin`.
 */
const listed = {
  rush: '抢购',
  groupon: '团购',
  tvfightgroup: '拼团',
  coupon: '优惠券',
  bargain: '砍价',
  activity: '活动',
}

export default {
  store: {
    getStoreGoods(context) {
      const { city, fields } = context
      // The 'look' duty is enough to see the list. `manages` then decides whether the app is told
      // to hide the editing controls.
      const { store, clerk } = requireDuty(context, fields.sid, 'look')
      const { id } = store
      const manages = hasDuty(clerk, 'manage')
      // Tab 4 shows statuses 3, 4 and 6; a tab without an entry, such as 2, shows just its own
      // number.
      const shown = tabs[fields.status] ?? [Number(fields.status)]
      // `filter` returns a new array, so `reverse` puts the latest goods first without disturbing
      // `city.allGoods`.
      const found = city.allGoods
        .filter(
          (one) =>
            one.store === id &&
            (fields.plugin ? one.kind === fields.plugin : one.kind in listed) &&
            one.name.includes(fields.keyword ?? '') &&
            shown.includes(getGoodsStatus(city, one)),
        )
        .reverse()
      const { rows, pages } = paginate(found, fields.page, Number(fields.page_index) || 10)
      return {
        total: pages,
        hidegoods: Number(!manages || !kindsFor(id).length),
        activityflag: Number(manages && rights[id]?.activities !== false),
        pluginlist: [
          { name: '全部商品', plugin: '' },
          ...Object.entries(listed).map(([plugin, name]) => ({ name, plugin })),
        ],
        list: rows.map((one) => {
          // Goods without variants get empty texts for both ends of the range, because `Math.min`
          // of nothing would be Infinity.
          const prices = Object.values(one.variants).map(({ price }) => price)
          return {
            id: one.id,
            type: goodsKinds[one.kind],
            logo: one.picture,
            goods_name: one.name,
            stk: one.stock,
            buy_num: one.sold,
            status: String(getGoodsStatus(city, one)),
            price: (getCurrentTier(one)?.price ?? one.price).toFixed(2),
            minprice: prices.length ? Math.min(...prices).toFixed(2) : '',
            maxprice: prices.length ? Math.max(...prices).toFixed(2) : '',
            hidegoods: Number(!manages),
            creategoodstype: allKinds.find((word) => formKinds[word] === one.kind) ?? '',
          }
        }),
      }
    },

    changeGoodsStatus(context) {
      const goods = requireOwnGoods(context, context.fields.goodsid)
      const { operation } = context.fields
      // An unknown operation leaves the shelf as it was. After operation 4 the goods are 'gone'
      // and `requireOwnGoods` no longer finds them, so no later request can bring them back.
      if (operation !== '1') goods.shelf = shelfByOperation[operation] ?? goods.shelf
      else if (goods.ends <= context.city.now()) throw new Refusal('活动已经结束，请先修改结束时间')
      else putOnShelf(context.city, goods)
    },

    createGoods(context) {
      const { city, fields } = context
      const store = requireManagedStore(context)
      // Without an id, the blank goods only supply an empty tag list here and are never added to
      // the city.
      const goods = fields.id
        ? requireOwnGoods(context, fields.id)
        : createBlankGoods(city, store.id, formKinds[fields.type as FormKind] ?? 'rush')
      // The goods' own tags join the preset ones, so that a tag typed earlier can still be chosen.
      // The set drops duplicates.
      const tags = new Set([...Object.keys(tagExplanations), ...goods.tags])
      return {
        goods: fields.id
          ? toGoodsForm(city, goods)
          : { thumbs: [], spec: [], tag: [], rules: [], optionstatus: '0', starttime: Math.floor(city.now() / 1000) },
        type: kindsFor(store.id),
        cate: storeCategories.map(({ id, name }) => ({ id, name })),
        presettags: [...tags].map((title) => ({ id: title, title })),
        express: shippingOptions,
      }
    },

    specToOption: ({ fields }) =>
      buildVariantRows(parseJson<OptionGroup[]>(fields.spec), parseJson<VariantRow[]>(fields.options)),

    saveGoods(context) {
      const { city, fields } = context
      const store = requireManagedStore(context)
      const kind = fields.type as FormKind
      // A repeated form ends as a success without creating anything. Only the store's latest
      // creation is remembered, so the same form sent after a different one creates goods again.
      if (!fields.id && lastCreated(city).get(store.id) === getFormFingerprint(fields)) return
      // Applies to new goods only: a store can still edit goods of a kind it may no longer create.
      if (!fields.id && !kindsFor(store.id).includes(kind)) throw new Refusal('这家店还不能发布这类商品')
      const goods = fields.id ? requireOwnGoods(context, fields.id) : createBlankGoods(city, store.id, formKinds[kind])
      if (formKinds[kind] !== goods.kind) throw new Refusal('商品类型不能更改')
      refuseDeleted(goods, fields.status === '1')
      // This throws on invalid input, so it has to come before the goods join the city and the
      // fingerprint is stored. Otherwise a refused form would leave blank goods behind, and
      // sending it again would look like a success.
      applyGoodsForm(city, goods, fields)
      if (!fields.id) {
        city.allGoods.push(goods)
        lastCreated(city).set(store.id, getFormFingerprint(fields))
      }
      setOnShelf(city, goods, fields.status === '1')
    },
  },
} satisfies Actions
