/*
 * Answers a request for one order with what its page shows. orderDetail first gets the order
 * through the check for readable orders, then merges the parts that the helpers build into one
 * flat object; stayOf adds nothing if there is no stay. Codes can be transferred, so the state,
 * the tip and the codes are worked out for the member who asks. Reading can also write: the first
 * getCodes call for a paid store order creates and keeps its codes.
 */
import { createBookingStateLookup, getBookingInfo } from '../activities/bookings.ts'
import { getMeetingInfo } from '../activities/meeting.ts'
import { type Actions, requireMember } from '../city/actions.ts'
import { formatDate, formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getOrderHolder, getPaymentDeadline, type Order, stateText } from '../city/orders.ts'
import { formatStay } from '../hotel/stay.ts'
import { formatFullAddress } from '../places/addresses.ts'
import { codePictureUrl, getCodes, getExpiry, getMemberCodes, redemptionPageUrl } from './codes.ts'
import { getKindNumber, getStateNumber, isRefundable, requireReadableOrder, table } from './list.ts'
import { getParcel } from './parcels.ts'
import { paymentMethodTexts } from './pay.ts'
import { paidSubjectUrl } from './places.ts'
import { returnRequests } from './returns.ts'

/** A text with more about the order's state, such as the number of refunded pieces, or a refund below the price. */
function tipOf(city: City, order: Order, mid: number) {
  const { returned, price } = order
  const asked = returnRequests(city).find((one) => one.order === order.id && one.state === 'asked')
  // Each entry is a text or something falsy, which the filter drops. A partial refund shows its
  // pieces; a full one shows its money only if that is below the price: 80 back from 100 gives "已退
  // ¥80.00". For a reader who isn't the holder, the last entry counts the codes that aren't
  // theirs: 2, if they kept 1 of 3.
  return [
    order.waits && stateText(order),
    returned && order.state !== 'refunded' && `已退 ${returned.pieces} 张`,
    returned && order.state === 'refunded' && returned.money < price && `已退 ¥${returned.money.toFixed(2)}`,
    asked && order.state !== 'refunding' && `退款中 ${asked.pieces} 张`,
    asked && order.state === 'refunding' && asked.money < price && `申请退 ¥${asked.money.toFixed(2)}`,
    order.stay?.back && '押金已退回',
    getOrderHolder(order) !== mid &&
      `已转赠 ${getCodes(city, order).length - getMemberCodes(city, order, mid).length} 张`,
  ]
    .filter(Boolean)
    .join('，')
}

/** The parcel and the delivery address. */
function sendingOf(city: City, order: Order) {
  // getParcel is called whatever the state, but its carrier and number are shown only in these
  // states. Before shipping and during a refund they stay empty.
  const sent = order.handover === 'parcel' && ['toReceive', 'toReview', 'done'].includes(order.state)
  const { carrier, number } = getParcel(city, order)
  return {
    expresssn: sent ? number : null,
    expressname: sent ? carrier : '',
    expName: order.address?.name,
    expTel: order.address?.mobile,
    expAddress: order.address && formatFullAddress(order.address),
  }
}

/** The codes that belong to the member `mid`. */
function codesShown(city: City, order: Order, mid: number, serverUrl: string) {
  const own = getMemberCodes(city, order, mid)
  // Only free codes are counted, and the picture is for the first of them. The others are still
  // listed, all with status 2: of three codes with one used and one in a refund request, codeNum
  // is "1".
  const free = own.filter(({ state }) => state === 'free')
  const bookedAs = createBookingStateLookup(city)
  return {
    codeNum: String(free.length),
    estimatetime: formatDate(getExpiry(city, order)),
    verkeystatus: 1,
    checkcodes: own.map((code) => ({
      checkcode: code.text,
      status: code.state === 'free' ? 1 : 2,
      appointstatus: bookedAs(code),
    })),
    qrcode: free.length ? codePictureUrl(serverUrl, redemptionPageUrl(order, free[0])) : '',
  }
}

const stayOf = ({ stay, lines: [line], subject }: Order) =>
  stay && {
    roomtype: stay.kind,
    goodsimg: line.picture,
    goodsname: subject,
    time: formatStay(stay),
    deposit: stay.deposit.toFixed(2),
  }

/** What the buyer has filled in at the checkout. */
function answersOf({ topUp = [], visitDay, visitors = [], answers = [] }: Order, meetingTime?: string) {
  const told = [
    ...(meetingTime ? [{ title: '活动时间', data: meetingTime }] : []),
    ...topUp.map(({ title, value }) => ({ title, data: value })),
    ...(visitDay ? [{ title: '使用日期', data: visitDay }] : []),
    ...visitors.map(({ name, idNumber }) => ({ title: '购票人', data: [name, idNumber] })),
  ]
  // The rows built above have no id and become "text". The buyer's own answers come last and are
  // passed on unchanged.
  return [...told.map((one) => ({ id: 'text', ...one })), ...answers]
}

/** The parts of the price, and the payment. */
function billOf({ paid, bill, lines: [line], returned, price, points }: Order) {
  // The app hides an amount that is the number 0, but would show the text "0.00".
  const part = (amount?: number) => (amount ? amount.toFixed(2) : 0)
  // An order without a bill gets its goods price from its line: 2 pieces at 15.5 give "31.00". In
  // a blended payment, paid.own is one share and the rest of the price is the other: 30 of 100
  // leaves "70.00".
  return {
    paytype: paid && paymentMethodTexts[paid.way],
    ...(paid?.way === 'blend' && { blendcredit: paid.own.toFixed(2), blendwx: (price - paid.own).toFixed(2) }),
    paytime: paid && formatDateTime(paid.time),
    refundtime: returned && formatDateTime(returned.time),
    goodsprice: (bill?.goods ?? line.price * line.num).toFixed(2),
    expressprice: (bill?.freight ?? 0).toFixed(2),
    cardprice: part(bill?.card),
    com_dis_price: part(bill?.leaderOff),
    vipdiscount: part(bill?.memberOff),
    redpackcount: part(bill?.packetOff),
    creditmoney: part(bill?.pointsOff),
    fullreducemoney: part(bill?.fullOff),
    usecredit: points,
    actualprice: price.toFixed(2),
  }
}

export default {
  pay: {
    orderDetail(context) {
      const { city, serverUrl } = context
      const order = requireReadableOrder(context, context.fields.orderid)
      const { mid } = requireMember(context)
      const [line] = order.lines
      const store = order.store ? city.store(order.store) : undefined
      // The time is taken out so that it isn't spread into the answer; answersOf shows it as a row
      // instead.
      const { time, ...meeting } = getMeetingInfo(city, order)
      // sytime is in seconds, while the deadline is in milliseconds. usestatus is numbered
      // differently from deliveryMode at the checkout: here 2 is a parcel, 1 is the store and 0 is
      // neither.
      return {
        id: order.id,
        a: table,
        orderno: order.number,
        createtime: formatDateTime(order.placed),
        status: getStateNumber(order, mid),
        tiptext: tipOf(city, order, mid),
        sytime: order.state === 'unpaid' ? Math.floor(getPaymentDeadline(order) / 1000) : 0,
        usestatus: order.handover === 'parcel' ? 2 : order.handover === 'store' ? 1 : 0,
        surerefund: isRefundable(city, order) ? '1' : '0',
        sid: String(order.store ?? 0),
        storename: store?.name,
        address: store?.address,
        distance: '',
        location: store && { lat: store.lat, lng: store.lng },
        mobile: store?.mobile,
        goodLogo: line.picture,
        goodName: order.subject,
        optionName: line.option,
        num: line.num,
        unitPrice: line.price.toFixed(2),
        goodsid: line.goods ?? order.about ?? order.store,
        goodsurl: line.goods ? '' : paidSubjectUrl(order),
        pluginno: order.plugin === 'activity' ? 'activity' : getKindNumber(order),
        ...sendingOf(city, order),
        ...codesShown(city, order, mid, serverUrl),
        ...stayOf(order),
        ...getBookingInfo(city, order),
        ...meeting,
        moinfo: answersOf(order, time),
        buyremark: order.remark,
        ...billOf(order),
      }
    },
  },
} satisfies Actions
