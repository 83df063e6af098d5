import { type Actions, type Ask, Refusal } from '../city/actions.ts'
import { type Goods, listPrice } from '../city/goods.ts'
import { byId, newId, pageOf } from '../city/records.ts'
import { sections, sectionsOf } from '../takeout/sections.ts'
import { packingOf } from '../takeout/shops.ts'
import { isSame, rowsOf, setChoices, setPrice } from './choices.ts'
import { created, ownGoods, putOnShelf, sentBy, shelve, statusOf, workplace } from './goods.ts'
import { blankGoods } from './goodsForm.ts'
import { amountOf, countOf, unpacked } from './typed.ts'

const isDish = ({ kind }: Goods) => kind === 'citydelivery'

const ownSection = (ask: Ask, store: number, id: string) => byId(sectionsOf(ask.city, store), id, '没有找到这个分类')

/** One size of a dish, as merchants write it down. */
interface Size {
  id?: number
  name: string
  price: string
  oldprice: string
  allstock: string
  daystock: string
}

function sizesOf(goods: Goods): Size[] {
  const rows = rowsOf(goods)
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
    deliveGoodsList(ask) {
      const { city, fields } = ask
      const { id } = workplace(ask)
      const catelist = sectionsOf(city, id).map(({ id, name }) => ({ id, name }))
      const section = catelist.find((one) => String(one.id) === fields.cateid)?.name
      const found = city.allGoods
        .filter((one) => isDish(one) && one.store === id && String(statusOf(city, one)) === fields.status)
        .filter((one) => one.name.includes(fields.name ?? '') && (!fields.cateid || one.section === section))
        .reverse()
      const { rows, pages } = pageOf(found, fields.page)
      const list = rows.map((one) => ({
        id: one.id,
        thumb: one.picture,
        name: one.name,
        salenum: one.sold,
        status: fields.status,
      }))
      return { list, total: pages, catelist }
    },

    changeGoodStatus(ask) {
      const goods = ownGoods(ask, ask.fields.goodsid)
      const { status } = ask.fields
      if (status === '2') putOnShelf(ask.city, goods)
      else goods.shelf = status === '8' ? 'bin' : 'off'
    },

    createGoodsPage(ask) {
      const { city, fields } = ask
      const store = workplace(ask)
      const catelist = sectionsOf(city, store.id).map(({ id, name }) => ({ id, name }))
      if (!fields.id) return { goods: [], catelist }
      const goods = ownGoods(ask, fields.id)
      return {
        catelist,
        goods: {
          id: goods.id,
          name: goods.name,
          cateid: catelist.find(({ name }) => name === goods.section)?.id ?? '',
          price: goods.price.toFixed(2),
          oldprice: (goods.oldPrice || goods.price).toFixed(2),
          deliveryprice: packingOf(goods, store),
          thumb: goods.picture,
          thumbs: goods.pictures,
          detail: goods.detail,
          optionArray: sizesOf(goods),
          status: statusOf(city, goods),
        },
      }
    },

    saveDeliveryGoods(ask) {
      const { city, fields } = ask
      const store = workplace(ask)
      if (!fields.id && created(city).get(store.id) === sentBy(ask)) return
      const goods = fields.id ? ownGoods(ask, fields.id) : blankGoods(city, store.id, 'citydelivery', { stock: 999 })
      const price = amountOf('价格', fields.price)
      const oldPrice = amountOf('市场价', fields.oldprice)
      amountOf('包装费', fields.deliveryprice)
      const section = ownSection(ask, store.id, fields.cateid).name
      const before = sizesOf(goods)
      const sizes = unpacked<Size>(fields.optionArray)
      // What was typed: by itself a size may have less left than it may sell in a day.
      const typed = sizes.filter((one) => !before.some((other) => isSame(one, other)))
      for (const { name, daystock, allstock } of typed) {
        if (countOf(`“${name}”的单日库存`, daystock) > countOf(`“${name}”的全部库存`, allstock)) {
          throw new Refusal(`“${name}”的单日库存不能多于全部库存`)
        }
      }
      if (!isSame(sizes, before)) {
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
        setChoices(goods, sizes.length ? [group] : [], rows)
      }
      setPrice(goods, price)
      Object.assign(goods, {
        name: fields.name,
        section,
        oldPrice: oldPrice > price ? oldPrice : 0,
        picture: fields.thumb ?? '',
        pictures: fields.thumbs ? fields.thumbs.split(',') : [],
        detail: fields.detail ?? '',
        form: { deliveryprice: fields.deliveryprice },
      } satisfies Partial<Goods>)
      if (!fields.id) {
        city.allGoods.push(goods)
        created(city).set(store.id, sentBy(ask))
      }
      shelve(city, goods, fields.status === '2')
    },

    storeCateList(ask) {
      const list = sectionsOf(ask.city, workplace(ask).id)
      return { list: list.map(({ id, name, sort, on }) => ({ id, name, sort, status: Number(on) })) }
    },

    addCate(ask) {
      const { city, fields } = ask
      const store = workplace(ask).id
      const { id, name = '', sort } = fields
      const there = sectionsOf(city, store)
      if (!name.trim()) throw new Refusal('请输入分类的名称')
      if (there.some((one) => one.name === name && String(one.id) !== id))
        throw new Refusal(`已经有“${name}”这个分类了`)
      const section = id
        ? ownSection(ask, store, id)
        : { id: newId(sections(city)), store, name, sort: there.length + 1, on: true }
      const order = sort ? countOf('排序', sort) : section.sort
      if (!id) sections(city).push(section)
      for (const one of city.allGoods)
        if (isDish(one) && one.store === store && one.section === section.name) one.section = name
      city.closedSections.delete(`${store} ${section.name}`)
      Object.assign(section, { name, sort: order, on: fields.status === '1' })
      if (!section.on) city.closedSections.add(`${store} ${name}`)
    },

    deleteCate(ask) {
      const { city, fields } = ask
      const section = byId(sections(city), fields.id, '没有找到这个分类')
      workplace(ask, String(section.store))
      const used = city.allGoods.some(
        (one) => isDish(one) && one.store === section.store && one.section === section.name && one.shelf !== 'gone',
      )
      if (used) throw new Refusal(`“${section.name}”里还有商品，请先把它们移到别的分类`)
      sections(city).splice(sections(city).indexOf(section), 1)
    },
  },
} satisfies Actions
