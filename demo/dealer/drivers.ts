/*
 * Keeps each city's taxi drivers and lets passengers pay them. `pay_order` places a fee order
 * whose `about` is the driver's member id; once it is paid, the handler credits the price to that
 * member, and `getFareTotals` later adds up the same orders. Drivers are identified by `mid`
 * throughout, also in the `masid` of their QR codes.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { onAccountDeleted } from '../city/members.ts'
import { credit } from '../city/money.ts'
import { onOrderPaid, placeFeeOrder } from '../city/orders.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { getById, type Id, perCity, remove } from '../city/records.ts'
import { storeTabsSection } from '../home/content.ts'
import { parsePaidAmount } from '../wallet/bills.ts'
import { getPeriodStarts } from './commissions.ts'

interface Driver {
  mid: number
  name: string
  /** Number plate: province, letter, and the rest. */
  plate: [string, string, string]
  company: number
}

/**
 * Drivers refer to these entries by `id`, so an id in use has to keep its company.
 */
export const taxiCompanies = [
  { id: 1, name: '青澜出租' },
  { id: 2, name: '环湖出行' },
  { id: 3, name: '个体车主' },
]

const drivers = perCity((): Driver[] => [{ mid: 1012, name: '何师傅', plate: ['浙', 'Q', 'T5612'], company: 1 }])
// Payments look up both the driver and the member, so a driver must not outlive the account.
onAccountDeleted((city, mid) => remove(drivers(city), (one) => one.mid === mid))
export const findDriver = (city: City, mid: number) => drivers(city).find((one) => one.mid === mid)

/** The driver whom a passenger pays. Without `masid`, it is the first driver. */
const paidDriver = (city: City, masid: Id) => getById(drivers(city), masid || 1012, '没有找到这位司机', 'mid')

export function getFareTotals(city: City, { mid }: Driver) {
  const fares = city.orders.filter((one) => one.plugin === 'taxipay' && one.about === mid && one.paid)
  const { day, month, all } = getPeriodStarts(city.now())
  // Each period gives two name and value pairs, which `fromEntries` joins into one object. Two
  // fares of 20 and 15.5 paid today give `today_money` "35.50" and `today_num` 2, and count again
  // under `month` and `all`.
  const sums = Object.entries({ today: day, month, all }).flatMap(([name, start]) => {
    const paid = fares.filter((one) => one.paid!.time >= start)
    return [
      [`${name}_money`, paid.reduce((sum, { price }) => sum + price, 0).toFixed(2)],
      [`${name}_num`, paid.length],
    ]
  })
  return Object.fromEntries(sums)
}

onOrderPaid('taxipay', (order, city) => {
  const { about, price, buyer, subject, id } = order
  // The fare goes to the driver's member account. A driver who is also a dealer has a separate
  // account for commission, so fares don't count as commission earned.
  credit(city.member(about), price, `${city.member(buyer).nickname}：${subject}`, city.now(), 'balance', { order: id })
  order.result = { masid: about, noticeurl: '/music/luck.wav' }
})

export default {
  taxipay: {
    applyDriver(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      // Lookups by `mid` stop at the first match, so a second entry for the same member would
      // never be found.
      if (findDriver(city, mid)) throw new Refusal('您已经是司机了')
      const { drivername, plate1, plate2, plate_number, cid } = fields
      if (!drivername || !plate_number) throw new Refusal('请填写姓名和车牌号')
      drivers(city).push({
        mid,
        name: drivername,
        plate: [plate1, plate2, plate_number.toUpperCase()],
        company: Number(cid),
      })
    },

    driverQr(context) {
      const { mid } = getById(drivers(context.city), requireMember(context).mid, '您还不是司机', 'mid')
      const page = `pages/subPages/buyOrder/index?masid=${mid}`
      // `new URL('/', …)` drops the path of the server's address; the page then follows in the
      // fragment.
      return { wxappqr: qrCodeUrl(page), h5qr: qrCodeUrl(`${new URL('/', context.serverUrl)}#/${page}`) }
    },

    pay_bill({ city, fields }) {
      const { mid, name, plate } = paidDriver(city, fields.masid)
      const { nickname, avatar } = city.member(mid)
      return {
        master: { nickname, name, plate1: plate[0], plate2: plate[1], plate_number: plate[2], avatar },
        urls: [
          { name: '联系客服', url: 'pages/subPages/customer/customer' },
          { name: '更多优惠', url: 'pages/mainPages/index/index' },
        ],
      }
    },

    /** Ads on the page that follows the payment. */
    pay_adv: () => ({ adv: [{ thumb: '/pictures/scenes/harbour.png', link: 'pages/mainPages/index/diypage?type=6' }] }),
    tabInfo: () => ({ tabtitle: '下车逛逛', tabinfo: storeTabsSection() }),

    pay_order(context) {
      const { city, fields } = context
      const { mid, name } = paidDriver(city, fields.masid)
      return placeFeeOrder(city, requireMember(context), {
        plugin: 'taxipay',
        about: mid,
        purpose: '出租车车费',
        detail: name,
        price: parsePaidAmount(fields.money),
        // Looks the driver up anew at each call, so a driver removed after the order was placed is
        // no longer found.
        available: () => paidDriver(city, mid),
      })
    },
  },
} satisfies Actions
