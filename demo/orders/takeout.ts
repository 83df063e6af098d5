/*
 * Answers the detail page of a delivery order and takes the confirmation that it has arrived. Both
 * handlers find the order and check who is asking before they go on; `shown` then turns each order
 * of a ride or combined payment into one entry of the page.
 */
import { type ActionContext, type Actions, Refusal, Success } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getCombinedOrder, type Order, orderStates, stateText } from '../city/orders.ts'
import { requireDuty } from '../city/staff.ts'
import { requireOwnOrder } from './list.ts'
import { getDeliveryPhoto, getRiderProgress, markReceived, sharedDeliveries, updateParcel } from './parcels.ts'
import { returnRequests } from './returns.ts'

function shown(city: City, order: Order) {
  const store = city.store(order.store)
  const { bill } = order
  // Parts missing from the bill, or a missing bill, come out as "0.00".
  const yuan = (amount = 0) => amount.toFixed(2)
  const rider = getRiderProgress(city, order)
  const { get_time = '', goto_time = '' } = 'get_time' in rider ? rider : {}
  // The later step is tested first: once `goto_time` is set, it wins over `get_time`.
  const way = goto_time ? '已送达，请确认' : get_time ? '骑手正在路上，离您还有一公里左右' : '骑手正在去店里取餐'
  return {
    id: order.id,
    orderid: order.id,
    afterid: returnRequests(city).findLast((one) => one.order === order.id)?.id ?? '',
    status: orderStates[order.state],
    statustext: stateText(order),
    storename: store.name,
    mobile: store.mobile,
    address: store.address,
    goodlist: order.lines.map(({ picture, name, num, option, price }) => ({
      thumb: picture,
      name,
      num,
      specname: option,
      price: yuan(price),
    })),
    orderno: order.number,
    createtime: formatDateTime(order.placed),
    allexpressprcie: yuan(bill?.freight),
    packingmoney: yuan(bill?.packing),
    bzftext: '包装费',
    allgoodsmoney: yuan(bill?.goods ?? order.price),
    allfulldiscount: yuan(bill?.fullOff),
    redpackcount: yuan(bill?.packetOff),
    creditmoney: yuan(bill?.pointsOff),
    allvipdiscount: yuan(bill?.memberOff),
    allmoney: yuan(order.price),
    num: order.lines.reduce((sum, { num }) => sum + num, 0),
    buyremark: order.remark,
    fishimg: getDeliveryPhoto(city, order),
    order_rider: rider,
    tiptext: order.state === 'toReceive' ? way : '',
  }
}

export default {
  citydelivery: {
    orderDetail(context: ActionContext) {
      const order = requireOwnOrder(context, context.fields.id)
      // An order outside any shared delivery counts as a ride of its own.
      const ride = sharedDeliveries(context.city).find((ids) => ids.includes(order.id)) ?? [order.id]
      // The ride is only the fallback when there are no `suborders`. If orders 5 and 6 share a
      // ride, opening either one lists both.
      const { suborders: covers = ride.map((id) => context.city.order(id)) } =
        order.state === 'unpaid' ? getCombinedOrder(context.city, order) : order
      return { storelist: covers.map((one) => shown(context.city, one)) }
    },

    finishOrder(context: ActionContext) {
      const { id, type, fishimg } = context.fields
      // With type "2" the order is loaded without the ownership check, so the duty check on the
      // next line has to come before anything changes.
      const order = type === '2' ? context.city.order(id) : requireOwnOrder(context, id)
      if (type === '2') requireDuty(context, order.store, 'manage')
      if (order.state !== 'toReceive' && order.state !== 'toUse') throw new Refusal('订单还没有送达')
      markReceived(context.city, order)
      if (type !== '2') return new Success('已确认收到')
      // Only the store's side gets this far; a `fishimg` sent by a buyer is ignored.
      updateParcel(context.city, order, { photo: fishimg })
      return new Success('订单已完成')
    },
  },
} satisfies Actions
