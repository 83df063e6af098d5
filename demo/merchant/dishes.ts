/*
 * Manages a store's takeout dishes and the menu sections they belong to. Sizes in the form are the
 * options of a single group: `sizesOf` turns goods into form rows, and `saveDeliveryGoods` turns
 * the rows back into variants through `setVariants`. A dish refers to its section by name, while
 * the form uses ids, so the methods translate between them and a rename must also update the
 * dishes.
 */
import { type ActionContext, type Actions, Refusal } from '../city/actions.ts'
import { type Goods, listPrice } from '../city/goods.ts'
import { getFormFingerprint, parseAmount, parseCount, parseJson, splitList } from '../city/parseFields.ts'
import { getById, newId, paginate } from '../city/records.ts'
import { getMenuSections, menuSections } from '../takeout/sections.ts'
import { getPackingFee } from '../takeout/shops.ts'
import { getVariantRows, isUnchanged, setPrice, setVariants } from './choices.ts'
import { getGoodsStatus, lastCreated, putOnShelf, requireManagedStore, requireOwnGoods, setOnShelf } from './goods.ts'
import { createBlankGoods } from './goodsForm.ts'

const isDish = ({ kind }: Goods) => kind === 'citydelivery'

const ownSection = (context: ActionContext, store: number, id: string) =>
  getById(getMenuSections(context.city, store), id, '没有找到这个分类')

interface Size {
  id?: number
  name: string
  price: string
  oldprice: string
  allstock: string
  daystock: string
}

/**
 * Works for goods with one option group. Then a variant's key is just the option's id, and the
 * rows are in the same order as the options, which `rows[at]` relies on. Without a market price of
 * its own, a size shows that of the goods, or else its list price. A daily limit of 0 is shown as
 * the whole stock.
 */
function sizesOf(goods: Goods): Size[] {
  const rows = getVariantRows(goods)
  return (goods.specs[0]?.options ?? []).map(({ id, title }, at) => ({
    id,
    name: title,
    price: listPrice(goods, { options: [id] }).toFixed(2),
    oldprice: (goods.variants[id]?.oldPrice ?? (goods.oldPrice || listPrice(goods, { options: [id] }))).toFixed(2),
    allstock: rows[at].stock,
    daystock: String(goods.variants[id]?.perDay || rows[at].stock),
  }))
}

export default {
  citydelivery: {
    deliveGoodsList(context) {
      const { city, fields } = context
      const { id } = requireManagedStore(context)
      const catelist = getMenuSections(city, id).map(({ id, name }) => ({ id, name }))
      const section = catelist.find((one) => String(one.id) === fields.cateid)?.name
      // New dishes are added at the end of `allGoods`, so the reversed copy lists them first.
      const found = city.allGoods
        .filter((one) => isDish(one) && one.store === id && String(getGoodsStatus(city, one)) === fields.status)
        .filter((one) => one.name.includes(fields.name ?? '') && (!fields.cateid || one.section === section))
        .reverse()
      const { rows, pages } = paginate(found, fields.page)
      const list = rows.map((one) => ({
        id: one.id,
        thumb: one.picture,
        name: one.name,
        salenum: one.sold,
        status: fields.status,
      }))
      return { list, total: pages, catelist }
    },

    changeGoodStatus(context) {
      const goods = requireOwnGoods(context, context.fields.goodsid)
      const { status } = context.fields
      // Status 2 offers the dish, 8 moves it to the bin, and other values take it off the shelf.
      if (status === '2') putOnShelf(context.city, goods)
      else goods.shelf = status === '8' ? 'bin' : 'off'
    },

    createGoodsPage(context) {
      const { city, fields } = context
      const store = requireManagedStore(context)
      const catelist = getMenuSections(city, store.id).map(({ id, name }) => ({ id, name }))
      if (!fields.id) return { goods: [], catelist }
      const goods = requireOwnGoods(context, fields.id)
      return {
        catelist,
        goods: {
          id: goods.id,
          name: goods.name,
          cateid: catelist.find(({ name }) => name === goods.section)?.id ?? '',
          price: goods.price.toFixed(2),
          oldprice: (goods.oldPrice || goods.price).toFixed(2),
          deliveryprice: getPackingFee(goods, store),
          thumb: goods.picture,
          thumbs: goods.pictures,
          detail: goods.detail,
          optionArray: sizesOf(goods),
          status: getGoodsStatus(city, goods),
        },
      }
    },

    saveDeliveryGoods(context) {
      const { city, fields } = context
      const store = requireManagedStore(context)
      // Ignores a form for a new dish that is sent twice in a row, which would otherwise add the
      // dish twice. The fingerprint is stored only after the dish has been added, so a refused
      // form can be sent again.
      if (!fields.id && lastCreated(city).get(store.id) === getFormFingerprint(fields)) return
      const goods = fields.id
        ? requireOwnGoods(context, fields.id)
        : createBlankGoods(city, store.id, 'citydelivery', { stock: 999 })
      const price = parseAmount('价格', fields.price)
      const oldPrice = parseAmount('市场价', fields.oldprice)
      // Called only for its check. The fee is saved as the text from the form.
      parseAmount('包装费', fields.deliveryprice)
      const section = ownSection(context, store.id, fields.cateid).name
      const before = sizesOf(goods)
      const sizes = parseJson<Size[]>(fields.optionArray)
      // Check only changed sizes. After some sales, an unchanged size may have less stock left than its daily limit.
      const typed = sizes.filter((one) => !before.some((other) => isUnchanged(one, other)))
      for (const { name, daystock, allstock } of typed) {
        if (parseCount(`“${name}”的单日库存`, daystock) > parseCount(`“${name}”的全部库存`, allstock)) {
          throw new Refusal(`“${name}”的单日库存不能多于全部库存`)
        }
      }
      // Unchanged sizes skip `setVariants`, which would otherwise rebuild the variants on each
      // save.
      if (!isUnchanged(sizes, before)) {
        // A new size gets id 0, which makes `setVariants` look for an option with the same title
        // and otherwise assign a new id.
        const group = {
          id: 1,
          title: goods.specs[0]?.title ?? '规格',
          items: sizes.map(({ id = 0, name }) => ({ id, title: name })),
        }
        const rows = sizes.map((one) => ({
          title: one.name,
          price: one.price,
          oldPrice: one.oldprice,
          stock: one.allstock,
          perDay: one.daystock,
        }))
        // Comes before the other changes because it can still refuse a price or stock, and it
        // parses all rows before it changes the goods.
        setVariants(goods, sizes.length ? [group] : [], rows)
      }
      // Needs the former `goods.price` to adjust the surcharges, so the assignment below leaves
      // the price out. With a base of 20 and a surcharge of 3, a new base of 22 gives a surcharge
      // of 1, and the size still costs 23.
      setPrice(goods, price)
      // A market price that isn't above the price is stored as 0, and the form then shows the
      // price in its place.
      Object.assign(goods, {
        name: fields.name,
        section,
        oldPrice: oldPrice > price ? oldPrice : 0,
        picture: fields.thumb ?? '',
        pictures: splitList(fields.thumbs),
        detail: fields.detail ?? '',
        form: { deliveryprice: fields.deliveryprice },
      } satisfies Partial<Goods>)
      if (!fields.id) {
        city.allGoods.push(goods)
        lastCreated(city).set(store.id, getFormFingerprint(fields))
      }
      setOnShelf(city, goods, fields.status === '2')
    },

    storeCateList(context) {
      const list = getMenuSections(context.city, requireManagedStore(context).id)
      return { list: list.map(({ id, name, sort, on }) => ({ id, name, sort, status: Number(on) })) }
    },

    addCate(context) {
      const { city, fields } = context
      const store = requireManagedStore(context).id
      const { id, name = '', sort } = fields
      const there = getMenuSections(city, store)
      if (!name.trim()) throw new Refusal('请输入分类的名称')
      // A section may keep its own name when it is edited. A new one has no id, so an equal name
      // is refused.
      if (there.some((one) => one.name === name && String(one.id) !== id))
        throw new Refusal(`已经有“${name}”这个分类了`)
      const section = id
        ? ownSection(context, store, id)
        : { id: newId(menuSections(city)), store, name, sort: there.length + 1, on: true }
      // Parsed before the push, so that a refused number doesn't leave a half-finished section
      // behind.
      const order = sort ? parseCount('排序', sort) : section.sort
      if (!id) menuSections(city).push(section)
      // Must run while `section.name` is still the former name, as must the `delete` below. After
      // the assignment, the dishes and the closed entry could no longer be found by it.
      for (const one of city.allGoods)
        if (isDish(one) && one.store === store && one.section === section.name) one.section = name
      city.closedSections.delete(`${store} ${section.name}`)
      Object.assign(section, { name, sort: order, on: fields.status === '1' })
      if (!section.on) city.closedSections.add(`${store} ${name}`)
    },

    deleteCate(context) {
      const { city, fields } = context
      // The store is taken from the section, so the permission is checked for the store that owns
      // it.
      const section = getById(menuSections(city), fields.id, '没有找到这个分类')
      requireManagedStore(context, String(section.store))
      // Dishes that are off the shelf or in the bin still block the deletion. Only those marked
      // `gone` don't.
      const used = city.allGoods.some(
        (one) => isDish(one) && one.store === section.store && one.section === section.name && one.shelf !== 'gone',
      )
      if (used) throw new Refusal(`“${section.name}”里还有商品，请先把它们移到别的分类`)
      menuSections(city).splice(menuSections(city).indexOf(section), 1)
    },
  },
} satisfies Actions
