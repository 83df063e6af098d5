/*
 * Lists the codes used up at the stores where the signed-in member has the 'verify' duty. Those
 * stores limit everything that follows, so a `storeid` from the request can narrow the result but
 * never widen it. The filters are applied first, then paging.
 */
import { type Actions, signedIn } from '../city/actions.ts'
import { dayText } from '../city/calendar.ts'
import { pageOf } from '../city/records.ts'
import { usesAt } from '../orders/codes.ts'
import { kindOf } from './orders.ts'
import { worksAt } from './staff.ts'
import { shownUse } from './verifying.ts'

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
      // `time` holds two timestamps in seconds, separated by a comma. Comparing days instead of
      // moments is what includes the whole last day.
      const [from, to] = (fields.time || '').split(',').map((seconds) => dayText(Number(seconds) * 1000))
      const uses = all.filter(
        ({ order, time }) =>
          (!fields.type || order.plugin === fields.type) &&
          (!fields.storeid || String(order.store) === fields.storeid) &&
          (!fields.time || (dayText(time) >= from && dayText(time) <= to)),
      )
      const { rows, pages } = pageOf(uses, fields.page)
      // Built from the unfiltered uses, so the type menu keeps its other choices after one is
      // picked.
      const kinds = new Map(all.map(({ order }) => [order.plugin, kindOf(order)]))
      // The totals cover all filtered uses, not just this page. One use with three codes adds 1 to
      // `allnum` and 3 to `allfen`.
      return {
        list: rows.map((use) => {
          const { avatar, nickname } = city.member(use.order.buyer)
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
} satisfies Actions
