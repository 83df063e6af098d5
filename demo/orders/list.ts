import { bookingOf, codeBookings } from '../activities/bookings.ts'
import { meetingOf } from '../activities/meeting.ts'
import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import { dayText, minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { goodsKinds } from '../city/goods.ts'
import type { Member } from '../city/members.ts'
import { cents } from '../city/money.ts'
import { cancel, hasGoods, holderOf, type Order, orderStates, patience } from '../city/orders.ts'
import { type Id, pageOf } from '../city/records.ts'
import { stayText } from '../hotel/stay.ts'
import { wholeAddress } from '../places/addresses.ts'
import { codePicture, codesFor, codesOf, usableUntil, usePage } from './codes.ts'
import { arrive, parcelOf, sendSoon } from './parcels.ts'
import { wayTexts } from './pay.ts'
import { returnable, returns } from './returns.ts'

const isTheirs = ({ buyer, holder }: Order, mid: number) => [buyer, holder].includes(mid)

/** An order that whoever asks has made, or was given. */
export function knownOrder(ask: Ask, id: Id): Order {
  const order = ask.city.order(id)
  if (!isTheirs(order, signedIn(ask).mid)) throw new Refusal('没有找到这个订单')
  return order
}

/** The same, for whoever wants to do something with it: what was given away is only to be looked at. */
export function ownOrder(ask: Ask, id: Id): Order {
  const order = knownOrder(ask, id)
  if (holderOf(order) !== ask.member?.mid) throw new Refusal('这张卡券已经转赠')
  return order
}

/** Where an order stands for its buyer, or for whoever was given what was left of it. */
const stateFor = (order: Order, mid: number) => orderStates[holderOf(order) === mid ? order.state : 'done']

const table = 'order'
const takeout = ({ plugin }: Order) => plugin === 'citydelivery'
/** Among orders the number that dishes have stands for rides, and a store's bill has one, too. */
const kinds = { ...goodsKinds, citydelivery: 0, halfcard: 9 }
const kindOf = ({ plugin }: Order) => kinds[plugin as keyof typeof kinds] ?? 0

/** Something to give back has cost something. */
const refundable = (city: City, order: Order) =>
  (order.price > 0 || order.points > 0) && returnable(city, order).possible

/** The tab for what waits to be used has what waits to be sent as well. */
const inTab = (state: number, tab: string) =>
  tab === '10' || String(state) === tab || (tab === '1' && state === orderStates.toSend)

/** What an order is about, in one line: several things stand there with what they cost together. */
export function asOneLine({ lines }: Order) {
  const [line] = lines
  if (lines.length === 1) return line
  return { ...line, option: '', price: cents(lines.reduce((sum, one) => sum + one.price * one.num, 0)) }
}

function row(city: City, order: Order, mid: number) {
  const line = asOneLine(order)
  const store = order.store ? city.store(order.store) : undefined
  const group = order.plugin === 'tvfightgroup' && !order.alone
  return {
    id: order.id,
    plugin: order.plugin,
    status: stateFor(order, mid),
    typeid: kindOf(order),
    activityid: line.goods ?? order.about ?? order.store,
    recordid: order.id,
    sid: order.store,
    a: table,
    shop_img: store?.logo,
    storename: store?.name ?? '青澜生活',
    goodsimg: line.picture,
    goodsname: order.subject,
    optionname: line.option,
    goodsprice: line.price.toFixed(2),
    num: order.lines.reduce((sum, { num }) => sum + num, 0),
    price: order.price.toFixed(2),
    paidprid: 0,
    tid: order.trade,
    // With takeout 0 says yes, once it is on its way.
    surerefund: refundable(city, order) !== (takeout(order) && order.state !== 'toSend') ? '1' : '0',
    fightstatus: group ? '1' : '0',
    groupstatus: group ? (order.waits ? '1' : '2') : '0',
  }
}

const ordersOf = (city: City, { mid }: Member, tab: string) =>
  city.orders
    // Home services have a list of their own.
    .filter(
      (order) => isTheirs(order, mid) && (hasGoods(order) || order.about || order.bill) && order.plugin !== 'housekeep',
    )
    .filter((order) => inTab(stateFor(order, mid), tab))
    .sort((one, other) => other.placed - one.placed)

/** What waits for a member: to be paid, used, reviewed, received. */
export function orderCounts(city: City, member: Member) {
  const [ordernum1, ordernum2, ordernum3, ordernum4] = ['0', '1', '2', '4'].map(
    (tab) => ordersOf(city, member, tab).length,
  )
  return { ordernum1, ordernum2, ordernum3, ordernum4 }
}

export default {
  member: {
    orderList(ask) {
      const { city, fields } = ask
      const member = signedIn(ask)
      const own = ordersOf(city, member, fields.status)
      const { rows, pages } = pageOf(own, fields.page, 20)
      return { myorder: rows.map((order) => row(city, order, member.mid)), pagetotal: pages, changeflag: 0 }
    },

    remindSend(ask) {
      const order = ownOrder(ask, ask.fields.orderid)
      if (order.state !== 'toSend') throw new Refusal('商家已经发货了')
      sendSoon(ask.city, order, 20_000)
    },
  },

  pay: {
    cancelOrder: (ask) => cancel(ask.city, ownOrder(ask, ask.fields.id), signedIn(ask)),

    sureReceive(ask) {
      const order = ownOrder(ask, ask.fields.id)
      if (order.state !== 'toReceive') throw new Refusal('订单还没有发货')
      arrive(ask.city, order)
    },

    orderDetail(ask) {
      const { city, address } = ask
      const order = knownOrder(ask, ask.fields.orderid)
      const { mid } = signedIn(ask)
      const { paid, bill, store: sid = 0, lines, visitors = [] } = order
      const [line] = lines
      const asked = returns(city).find((one) => one.order === order.id && one.state === 'asked')
      // What there is none of isn't told.
      const part = (amount?: number) => (amount ? amount.toFixed(2) : 0)
      const store = sid ? city.store(sid) : undefined
      const codes = codesFor(city, order, mid)
      const free = codes.filter(({ state }) => state === 'free')
      const parcel = order.handover === 'parcel' && ['toReceive', 'toReview', 'done'].includes(order.state)
      const { carrier, number } = parcelOf(city, order)
      const { time, ...meeting } = meetingOf(city, order)
      const bookingAt = codeBookings(city, order)
      const told = [
        ...(time ? [{ title: '活动时间', data: time }] : []),
        ...(order.topUp ?? []).map(({ title, value }) => ({ title, data: value })),
        ...(order.visitDay ? [{ title: '使用日期', data: order.visitDay }] : []),
        ...visitors.map(({ name, idNumber }) => ({ title: '购票人', data: [name, idNumber] })),
      ]
      return {
        status: stateFor(order, mid),
        tiptext: [
          order.returned && order.state !== 'refunded' && `已退 ${order.returned.pieces} 张`,
          asked && order.state !== 'refunding' && `退款中 ${asked.pieces} 张`,
          order.stay?.back && '押金已退回',
          holderOf(order) !== mid && `已转赠 ${codesOf(city, order).length - codes.length} 张`,
        ]
          .filter(Boolean)
          .join('，'),
        sytime: order.state === 'unpaid' ? Math.floor((order.placed + patience) / 1000) : 0,
        usestatus: order.handover === 'parcel' ? 2 : order.handover === 'store' ? 1 : 0,
        sid: String(sid),
        id: order.id,
        a: table,
        expresssn: parcel ? number : null,
        expressname: parcel ? carrier : '',
        expName: order.address?.name,
        expTel: order.address?.mobile,
        expAddress: order.address && wholeAddress(order.address),
        codeNum: String(free.length),
        estimatetime: dayText(usableUntil(city, order)),
        verkeystatus: 1,
        checkcodes: codes.map((code) => ({
          checkcode: code.text,
          status: code.state === 'free' ? 1 : 2,
          appointstatus: bookingAt(free.indexOf(code)),
        })),
        qrcode: free.length ? codePicture(address, usePage(order)) : '',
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
        goodsid: line.goods ?? order.about,
        pluginno: order.plugin === 'activity' ? 'activity' : kindOf(order),
        ...(order.stay && {
          roomtype: order.stay.kind,
          goodsimg: line.picture,
          goodsname: order.subject,
          time: stayText(order.stay),
          deposit: order.stay.deposit.toFixed(2),
        }),
        ...bookingOf(city, order),
        ...meeting,
        orderno: order.number,
        createtime: minuteText(order.placed),
        moinfo: [...told.map((one) => ({ id: 'text', ...one })), ...(order.answers ?? [])],
        paytype: paid && wayTexts[paid.way],
        ...(paid?.way === 'blend' && {
          blendcredit: paid.own.toFixed(2),
          blendwx: (order.price - paid.own).toFixed(2),
        }),
        paytime: paid && minuteText(paid.time),
        refundtime: order.returned && minuteText(order.returned.time),
        buyremark: order.remark,
        goodsprice: (bill?.goods ?? line.price * line.num).toFixed(2),
        expressprice: (bill?.freight ?? 0).toFixed(2),
        cardprice: part(bill?.card),
        com_dis_price: part(bill?.leaderOff),
        vipdiscount: part(bill?.memberOff),
        redpackcount: part(bill?.packetOff),
        creditmoney: part(bill?.pointsOff),
        fullreducemoney: part(bill?.fullOff),
        usecredit: order.points,
        actualprice: order.price.toFixed(2),
        surerefund: refundable(city, order) ? '1' : '0',
      }
    },

    getLogisticsInfo(ask) {
      const order = ownOrder(ask, ask.fields.id)
      const [line] = order.lines
      const { carrier, number, trace } = parcelOf(ask.city, order)
      return {
        goods_logo: line.picture,
        goods_name: line.name,
        spec: line.option,
        num: line.num,
        express_name: carrier,
        express_no: number,
        is_have: Number(trace.length > 0),
        list: trace,
      }
    },
  },
} satisfies Actions
