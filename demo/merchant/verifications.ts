/*
 * Lists redeemed codes, either across the stores of a member or for one store, and redeems a code
 * that staff enter. Both lists filter what getRedemptions returns, cut out one page and format its
 * entries with shownUse. Their totals are taken from the filtered uses before paging, so they
 * cover all pages. Access depends on the 'verify' duty throughout.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { formatDate, formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { priceOfPieces } from '../city/orders.ts'
import { paginate } from '../city/records.ts'
import { getStaff, requireDuty, worksAt } from '../city/staff.ts'
import { findCode, getRedemptions, type Redemption, redeemCodes } from '../orders/codes.ts'
import { getKindText, getStoreOrders } from './orders.ts'

const ways = [
  { name: '所有类型', type: '' },
  { name: '输码核销', type: '1' },
  { name: '扫码核销', type: '2' },
  { name: '密码核销', type: '4' },
]

/**
 * The price covers only the pieces redeemed together, one per code, and not the whole order.
 * `type` is the way of redeeming here, not the type of the order.
 */
const shownUse = (city: City, { order, codes, by, way, time }: Redemption) => ({
  pluginname: getKindText(order),
  goodimg: order.lines[0].picture,
  remark: order.subject,
  optionname: order.lines[0].option,
  num: codes.length,
  orderprice: priceOfPieces(order, codes.length).toFixed(2),
  verifnickname: city.member(by).nickname,
  createtime: formatDateTime(time),
  type: way,
})

export default {
  member: {
    /** Lists redeemed codes from all stores where the member may redeem codes. A period includes its last day. */
    memberVerifList(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      // The member's duties decide which stores are searched. The storeid of the request can only
      // narrow that: the id of any other store matches nothing.
      const stores = city.stores.filter((store) => worksAt(city, store, mid, 'verify'))
      const all = getRedemptions(
        city,
        stores.map(({ id }) => id),
      )
      // Turning both ends into dates removes the time of day, so a use late on the last day still
      // counts. Without a `time` these values mean nothing, and the filter skips them.
      const [from, to] = (fields.time || '').split(',').map((seconds) => formatDate(Number(seconds) * 1000))
      const uses = all.filter(
        ({ order, time }) =>
          (!fields.type || order.plugin === fields.type) &&
          (!fields.storeid || String(order.store) === fields.storeid) &&
          (!fields.time || (formatDate(time) >= from && formatDate(time) <= to)),
      )
      const { rows, pages } = paginate(uses, fields.page)
      // Built from `all` and not from `uses`, so that choosing one type doesn't remove the others
      // from the menu. The map keeps one entry per plugin.
      const kinds = new Map(all.map(({ order }) => [order.plugin, getKindText(order)]))
      // `allnum` counts redemptions and `allfen` the codes in them: two uses with 2 and 3 codes
      // give 2 and 5.
      return {
        list: rows.map((use) => {
          // Shows the person to whom the first code belongs, or the buyer if the code names
          // nobody.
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
    checkcodeCash(context) {
      const { city, fields } = context
      const { store, clerk } = requireDuty(context, fields.storeid, 'verify')
      // Only paid orders of this store are searched, so a code from another store is reported as
      // not found.
      const found = findCode(city, fields.verifcode?.trim(), getStoreOrders(city, store.id))
      if (!found) throw new Refusal('没有找到这个核销码，请核对后重新输入')
      redeemCodes(city, found.order, [String(found.code.id)], clerk.mid, 1)
    },

    verifList(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'verify')
      const { type, verifmid, time, keyword = '' } = fields
      const [from, to] = (time || '').split(',').map((seconds) => formatDate(Number(seconds) * 1000))
      // The keyword may match the order number or the nickname of whoever redeemed the code; an
      // empty one matches every use.
      const uses = getRedemptions(city, [store.id]).filter(
        (use) =>
          (!type || String(use.way) === type) &&
          (!verifmid || String(use.by) === verifmid) &&
          (!time || (formatDate(use.time) >= from && formatDate(use.time) <= to)) &&
          [use.order.number, city.member(use.by).nickname].some((text) => text.includes(keyword.trim())),
      )
      const { rows, pages } = paginate(uses, fields.page)
      return {
        list: rows.map((use) => ({ orderno: use.order.number, ...shownUse(city, use) })),
        totalpage: pages,
        allnum: uses.length,
        allfen: uses.reduce((sum, { codes }) => sum + codes.length, 0),
        typelist: ways,
        adminlist: getStaff(city, store).map(({ mid, mobile, name }) => ({ mid, mobile, name })),
      }
    },
  },
} satisfies Actions
