import { type Actions, Refusal, signedIn } from '../city/actions.ts'
import { dayText, minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { priceOfPieces } from '../city/orders.ts'
import { pageOf } from '../city/records.ts'
import { codeSaying, type Use, useCodes, usesAt } from '../orders/codes.ts'
import { kindOf, ordersAt } from './orders.ts'
import { atWork, staffOf, worksAt } from './staff.ts'

const ways = [
  { name: '所有类型', type: '' },
  { name: '输码核销', type: '1' },
  { name: '扫码核销', type: '2' },
  { name: '密码核销', type: '4' },
]

/** What was used up, when, and by whom, as lists of it show it. */
const shownUse = (city: City, { order, codes, by, way, time }: Use) => ({
  pluginname: kindOf(order),
  goodimg: order.lines[0].picture,
  remark: order.subject,
  optionname: order.lines[0].option,
  num: codes.length,
  orderprice: priceOfPieces(order, codes.length).toFixed(2),
  verifnickname: city.member(by).nickname,
  createtime: minuteText(time),
  type: way,
})

export default {
  member: {
    /** What was used up wherever the member may look after it. A period includes its last day. */
    memberVerifList(ask) {
      const { city, fields } = ask
      const { mid } = signedIn(ask)
      const stores = city.stores.filter((store) => worksAt(city, store, mid, 'verify'))
      const all = usesAt(
        city,
        stores.map(({ id }) => id),
      )
      const [from, to] = (fields.time || '').split(',').map((seconds) => dayText(Number(seconds) * 1000))
      const uses = all.filter(
        ({ order, time }) =>
          (!fields.type || order.plugin === fields.type) &&
          (!fields.storeid || String(order.store) === fields.storeid) &&
          (!fields.time || (dayText(time) >= from && dayText(time) <= to)),
      )
      const { rows, pages } = pageOf(uses, fields.page)
      const kinds = new Map(all.map(({ order }) => [order.plugin, kindOf(order)]))
      return {
        list: rows.map((use) => {
          const { avatar, nickname } = city.member(use.codes[0].of ?? use.order.buyer)
          return { avatar, nickname, storename: city.store(use.order.store).name, ...shownUse(city, use) }
        }),
        totalpage: pages,
        allnum: uses.length,
        allfen: uses.reduce((sum, { codes }) => sum + codes.length, 0),
        typelist: [{ name: '所有类型', type: '' }, ...[...kinds].map(([type, name]) => ({ name, type }))],
        storelist: [
          { storename: '所有店铺', storeid: '' },
          ...stores.map(({ id, name }) => ({ storename: name, storeid: id })),
        ],
      }
    },
  },

  store: {
    checkcodeCash(ask) {
      const { city, fields } = ask
      const { store, clerk } = atWork(ask, fields.storeid, 'verify')
      const found = codeSaying(city, fields.verifcode?.trim(), ordersAt(city, store.id))
      if (!found) throw new Refusal('没有找到这个核销码，请核对后重新输入')
      useCodes(city, found.order, [String(found.code.id)], clerk.mid, 1)
    },

    verifList(ask) {
      const { city, fields } = ask
      const { store } = atWork(ask, fields.storeid, 'verify')
      const { type, verifmid, time, keyword = '' } = fields
      const [from, to] = (time || '').split(',').map((seconds) => dayText(Number(seconds) * 1000))
      const uses = usesAt(city, [store.id]).filter(
        (use) =>
          (!type || String(use.way) === type) &&
          (!verifmid || String(use.by) === verifmid) &&
          (!time || (dayText(use.time) >= from && dayText(use.time) <= to)) &&
          [use.order.number, city.member(use.by).nickname].some((text) => text.includes(keyword.trim())),
      )
      const { rows, pages } = pageOf(uses, fields.page)
      return {
        list: rows.map((use) => ({ orderno: use.order.number, ...shownUse(city, use) })),
        totalpage: pages,
        allnum: uses.length,
        allfen: uses.reduce((sum, { codes }) => sum + codes.length, 0),
        typelist: ways,
        adminlist: staffOf(city, store).map(({ mid, mobile, name }) => ({ mid, mobile, name })),
      }
    },
  },
} satisfies Actions
