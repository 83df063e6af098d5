import { type Actions, type Ask, Refusal, Success } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Order, orderStates, stateText, wholeOf } from '../city/orders.ts'
import { atWork } from '../merchant/staff.ts'
import { ownOrder } from './list.ts'
import { arrive, note, photoOf, riderOf, rides } from './parcels.ts'
import { returns } from './returns.ts'

function shown(city: City, order: Order) {
  const store = city.store(order.store)
  const { bill } = order
  const yuan = (amount = 0) => amount.toFixed(2)
  const rider = riderOf(city, order)
  const { get_time = '', goto_time = '' } = 'get_time' in rider ? rider : {}
  const way = goto_time ? '已送达，请确认' : get_time ? '骑手正在路上，离您还有一公里左右' : '骑手正在去店里取餐'
  return {
    id: order.id,
    orderid: order.id,
    afterid: returns(city).findLast((one) => one.order === order.id)?.id ?? '',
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
    createtime: minuteText(order.placed),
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
    fishimg: photoOf(city, order),
    order_rider: rider,
    tiptext: order.state === 'toReceive' ? way : '',
  }
}

export default {
  citydelivery: {
    orderDetail(ask: Ask) {
      const order = ownOrder(ask, ask.fields.id)
      const ride = rides(ask.city).find((ids) => ids.includes(order.id)) ?? [order.id]
      const { covers = ride.map((id) => ask.city.order(id)) } =
        order.state === 'unpaid' ? wholeOf(ask.city, order) : order
      return { storelist: covers.map((one) => shown(ask.city, one)) }
    },

    finishOrder(ask: Ask) {
      const { id, type, fishimg } = ask.fields
      const order = type === '2' ? ask.city.order(id) : ownOrder(ask, id)
      if (type === '2') atWork(ask, order.store, 'manage')
      if (order.state !== 'toReceive' && order.state !== 'toUse') throw new Refusal('订单还没有送达')
      arrive(ask.city, order)
      if (type !== '2') return new Success('已确认收到')
      note(ask.city, order, { photo: fishimg })
      return new Success('订单已完成')
    },
  },
} satisfies Actions
