/*
 * Sells, extends and takes back membership cards, and shows the discounts and gift packs that come
 * with them. A card is no more than an end time on the member, set by extendCard() and by the
 * handler for reversed orders. Paid orders, activation codes and physical cards all lead to
 * extendCard(). Gift packs have no counter: the uses left are worked out from the shared list of
 * card uses, so showing a QR code uses nothing up.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { day, formatDate, getSeason } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { hasMembershipCard, type Member } from '../city/members.ts'
import { roundToCents } from '../city/money.ts'
import { onOrderPaid, onOrderReversed, placeOrder } from '../city/orders.ts'
import { formatDistance, parsePlace } from '../city/places.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { getById, paginate, perCity } from '../city/records.ts'
import { getExtraDiscountWeekday, getMemberPriceRate, type Store } from '../city/stores.ts'
import { cardUses, getCardSavings } from './cardUses.ts'

/** The membership cards on sale. They all give the same discounts. */
export const cardOffers = [
  { id: 30101, name: '一卡通月卡', price: 9.9, days: 30, levelid: 1, detail: '三十天内，有标志的店都按会员折扣买单。' },
  { id: 30102, name: '一卡通季卡', price: 25, days: 90, levelid: 2, detail: '九十天，每周多一杯会员手冲。', is_hot: 1 },
  { id: 30103, name: '一卡通年卡', price: 88, days: 365, levelid: 3, detail: '一整年，续费的天数加在后面，不会浪费。' },
]

/**
 * Days go on top of an active card: 30 days bought with 5 left give 35. If the card is missing or
 * has run out, they count from now, so the time without a card costs nothing.
 */
function extendCard(city: City, member: Member, days: number) {
  const from = hasMembershipCard(member, city.now()) ? member.card!.ends : city.now()
  member.card = { ends: from + days * day }
}

/** Any order may contain a membership card, because members can add a card when they buy goods. */
onOrderPaid('any', ({ card, buyer }, city) => {
  // An order without a card matches no offer and changes nothing.
  const offer = cardOffers.find(({ id }) => id === card)
  if (offer) extendCard(city, city.member(buyer), offer.days)
})
/**
 * A refund takes back the days that the card added. A card that began with this order is removed, so the member counts
 * as new again.
 */
onOrderReversed('any', ({ card, buyer, paid }, city) => {
  const offer = cardOffers.find(({ id }) => id === card)
  const member = city.member(buyer)
  // An order that was never paid added no days, so there are none to take back.
  if (!offer || !paid || !member.card) return
  // For a first card of 30 days, this gives the time of payment again, which is not later than
  // paid.time, so the card goes. If the member still had 5 days when paying, it gives the old end,
  // 5 days after the payment, and the card stays.
  const ends = member.card.ends - offer.days * day
  member.card = ends > paid.time ? { ends } : undefined
})

/** Discount in per cent for members who never had a card. */
const newcomersOff = ({ card }: Member) => (card ? 0 : 10)

/** Activation codes and the days that they add. Each code works once. */
export const cardCodes = perCity(
  () =>
    new Map([
      ['QL2026', 30],
      ['HUBIN88', 90],
      ['YKT11404', 30],
    ]),
)

/** Physical cards by number. `salt` is part of the link on the card. */
const realCards = perCity(() => new Map([['80010086', { salt: 'k7m2', days: 365 }]]))

/**
 * The number alone is not enough, as the salt from the link must match too. An unknown number, a
 * wrong salt and a card that is already bound, whose number has been deleted, get the same
 * refusal.
 */
function realCardOf({ city, fields: { cardsn, salt } }: ActionContext) {
  const card = realCards(city).get(cardsn)
  if (!card || card.salt !== salt) throw new Refusal('实卡不存在或已绑定')
  return card
}

/** Gift packs of the membership card. `uses` is the limit for 30 days. */
const packs = [
  { id: 30201, store: 11, name: '每月一杯手冲', price: 28, uses: 2, describe: '<p>到店出示，任选一款豆子。</p>' },
  { id: 30202, store: 2, name: '借书卡押金全免', price: 50, uses: 1, describe: '<p>办卡时出示，当场生效。</p>' },
  { id: 30203, store: 3, name: '续水加一碟茶点', price: 18, uses: 4, describe: '<p>下午两点到五点可用。</p>' },
]
/**
 * The window moves with the clock, so a use is available again 30 days after it was made. With a
 * limit of 4 and entries that are 3, 10 and 31 days old, 2 uses are left.
 */
const usesLeft = (city: City, { mid }: Pick<Member, 'mid'>, { id, uses }: (typeof packs)[number]) =>
  uses -
  cardUses(city).filter((one) => one.member === mid && one.pack === id && one.time > city.now() - 30 * day).length

/** A store's gift packs, as a clerk sees them after scanning a member's code. */
export const getGiftPacks = (city: City, member: Member, store: number) =>
  packs
    .filter((pack) => pack.store === store)
    .map((pack) => ({
      id: pack.id,
      name: pack.name,
      limit: `每月${pack.uses}次`,
      surplus: usesLeft(city, member, pack),
    }))

/**
 * Indexed by weekday number, with Sunday as 0 as in getUTCDay, so 3 gives 三 for Wednesday.
 */
const weekdays = '日一二三四五六'

function discounts({ city, fields }: ActionContext) {
  const { cate_id = '', time, page, page_index } = fields
  // The page sends seconds, while the city's clock runs in milliseconds. A missing time gives NaN,
  // which falls back to now, as 0 does.
  const on = Number(time) * 1000 || city.now()
  const here = parsePlace(fields)
  // The category is compared as a prefix: 2 finds stores in 2 and in 21. Without cate_id, all
  // stores with a card discount match.
  const found = city.stores.filter((store) => store.cardDiscount && String(store.cate).startsWith(cate_id))
  const { rows, pages } = paginate(found, page, Number(page_index) || 10)
  // These are the stores' own rates at the chosen time. Whether the member has a card or any
  // discounted bills left today is decided later, on the bill itself.
  const list = rows.map((store) => ({
    id: store.id,
    sid: store.id,
    logo: store.logo,
    name: store.name,
    distance: formatDistance(here, store),
    limit: `周${weekdays[getExtraDiscountWeekday(store)]}特权日再减半折`,
    lowtip: 1,
    discount: getMemberPriceRate(store, on),
    activediscount: getMemberPriceRate(store, on),
    shop_url: `pages/mainPages/store/index?sid=${store.id}`,
    is_link: 1,
    payonline: '1',
  }))
  // `total` is the number of pages, not of stores.
  return { list, total: pages }
}

/** What the member shows at the store to use an offer. The QR code opens the bill page for the clerk. */
function offerUse(context: ActionContext, store: Store, describe: string, discount: number | '' = '') {
  const member = requireMember(context)
  // Having had a card is not enough: it must still be running now.
  if (!hasMembershipCard(member, context.city.now())) throw new Refusal('请先开通会员通')
  // With the store in the link, useInfo can skip the step in which the clerk chooses one. The
  // member's id tells it whose card is used.
  const path = `pages/subPages2/newBuyOrder/buyOrder?type=2&sid=${store.id}&mid=${member.mid}`
  return {
    is_link: 1,
    shop_logo: store.logo,
    storename: store.name,
    limit: '请在结账前出示',
    discount,
    qrcode: qrCodeUrl(path),
    address: store.address,
    lat: String(store.lat),
    lng: String(store.lng),
    describe,
  }
}

export default {
  halfcard: {
    memberCardHome(context) {
      const { city } = context
      const member = requireMember(context)
      const holds = hasMembershipCard(member, city.now())
      const uses = cardUses(city).filter((one) => one.member === member.mid)
      // Uses of gift packs have no bill and add 0. This sum covers what was paid at stores, while
      // getCardSavings() also looks at the member's other orders.
      const spent = uses.reduce((sum, { bill }) => sum + (bill?.total ?? 0), 0)
      const right = (name: string, icon: string, link: string) => ({
        name,
        thumb: `/pictures/icons/${icon}.png`,
        color: '',
        link,
      })
      return {
        info: holds
          ? {
              id: member.mid,
              avatar: member.avatar,
              username: member.nickname,
              name: '一卡通会员',
              endtime: formatDate(member.card!.ends),
              cardsn: `QL${member.mid}${getSeason(member.card!.ends).length}`,
              qrcode: qrCodeUrl(`pages/subPages2/newBuyOrder/buyOrder?type=1&mid=${member.mid}`),
              total_price: roundToCents(spent).toFixed(2),
              price: getCardSavings(city, member).toFixed(2),
            }
          : {},
        switch_set: {
          option_switch: 1,
          levelstatus: '1',
          statistics: '1',
          halfcard: '1',
          package: '1',
          noticestatus: '1',
        },
        option_set: [
          { name: '特权折扣', type: 'zk', sort: 1, status: '1' },
          { name: '大礼包', type: 'lb', sort: 1, status: '1' },
          { name: '会员抢购', type: 'qg', sort: 1, status: '1' },
          { name: '会员拼团', type: 'pt', sort: 1, status: '1' },
        ],
        list: [
          right('到店折扣', 'merchant/juan', 'pages/mainPages/memberCard/interests'),
          right('会员价', 'merchant/member', 'pages/mainPages/memberCard/interests'),
          right('消费记录', 'merchant/qd', 'pages/subPages/consumptionRecords/consumptionRecords'),
        ],
        payback: '1',
        credit: member.balance.toFixed(2),
        nodescribe: holds ? '' : '<p>没有一卡通也能买单，只是少了折扣和每月的礼包。</p>',
        unshowtab: '0',
        moreset: 0,
      }
    },

    homeList: discounts,

    // Works without a login. A visitor sees the full limit as the uses left, and a member sees
    // what remains.
    packageList(context) {
      const { city, fields, member } = context
      const { rows, pages } = paginate(packs, fields.page, Number(fields.page_index) || 10)
      const list = rows.map((pack) => ({
        id: pack.id,
        name: pack.name,
        price: pack.price,
        exttype: '0',
        datestatus: '3',
        usetimes: pack.uses,
        surplus: String(member ? usesLeft(city, member, pack) : pack.uses),
        shop_logo: city.store(pack.store).logo,
        storename: city.store(pack.store).name,
        nolevel: '',
        is_link: 1,
        payonline: '0',
      }))
      return { list, total: pages }
    },

    // Shows the store's rate for now without looking at the daily quota. A member who has used the
    // quota up still gets the code, but the bill is then worked out at 10.
    useDiscountCard(context) {
      const store = context.city.store(context.fields.id)
      return offerUse(context, store, '<p>折扣由店员核对后生效。</p>', getMemberPriceRate(store, context.city.now()))
    },

    useGiftPackage(context) {
      const { city, fields } = context
      const pack = getById(packs, fields.id, '礼包不存在')
      const member = requireMember(context)
      // Nothing is recorded here. The use counts once the clerk confirms it through usePrivileged,
      // which checks the limit again.
      if (usesLeft(city, member, pack) <= 0) throw new Refusal('这个月的次数用完了')
      const path = `pages/subPages2/newBuyOrder/buyOrder?type=3&sid=${pack.store}&pack_id=${pack.id}&mid=${member.mid}`
      // The spread must stay first: offerUse() brings a QR code of type 2, and the one of type 3
      // has to replace it so that the clerk's page receives the gift packs.
      return {
        ...offerUse(context, city.store(pack.store), pack.describe),
        qrcode: qrCodeUrl(path),
      }
    },

    // `newreate` comes from the same function as the reduction in halfcardOrder(), so the offer
    // shown and the price charged agree.
    cardList: ({ city, member }) => ({
      list: cardOffers.map((offer) => ({ ...offer, price: offer.price.toFixed(2) })),
      newreate: member ? newcomersOff(member) : 0,
      flag074: 1,
      realname: member?.nickname ?? '',
      mobile: member?.mobile ?? '',
      payclose: city.customerService.payclose,
      activation_code: 0,
    }),

    halfcardOrder(context) {
      const member = requireMember(context)
      const offer = getById(cardOffers, context.fields.typeid, '请选择会员卡')
      // A newcomer pays 9.9 × 0.9 = 8.91 for the monthly card. A member whose card has run out
      // still has one on record and pays the full 9.90.
      const price = roundToCents(offer.price * (1 - newcomersOff(member) / 100))
      // The order only carries the id of the offer. The days are added by the handler for paid
      // orders, so an unpaid order gives no card.
      return {
        status: 1,
        orderid: placeOrder(context.city, member, { plugin: 'opencard', subject: offer.name, price, card: offer.id })
          .id,
      }
    },

    activationHalfcard(context) {
      const member = requireMember(context)
      const days = cardCodes(context.city).get(context.fields.cardpa)
      if (!days) throw new Refusal('激活码不存在或已使用')
      // Deleting the code is what makes it work once. It is done after the login and the code have
      // been checked, so a refused attempt doesn't use it up.
      cardCodes(context.city).delete(context.fields.cardpa)
      extendCard(context.city, member, days)
    },

    getMembershipInterests: () =>
      '<h3>到店折扣</h3><p>有标志的店，买单时按会员折扣结算，每天三次。</p><h3>会员价</h3><p>抢购、拼团和拼车都有会员价。</p><h3>每月礼包</h3><p>每月一号更新次数。</p>',

    // A preview that binds nothing: the end date is counted from now, and the card can still be
    // looked up afterwards.
    getRealCardInfo(context) {
      const { city, fields } = context
      const card = realCardOf(context)
      return {
        cardsn: fields.cardsn,
        limittime: formatDate(city.now() + card.days * day),
        level: '一卡通年卡',
        remark: '请在有效期内绑定',
      }
    },
    realCardBinding(context) {
      const { cardsn, name, mobile } = context.fields
      const card = realCardOf(context)
      if (!name || !mobile) throw new Refusal('请填写持卡人姓名和电话')
      realCards(context.city).delete(cardsn)
      extendCard(context.city, requireMember(context), card.days)
    },
  },
} satisfies Actions

/**
 * The days shown follow from the position in the list, not from what the holder bought: the first
 * three holders get 30, 90 and 365, then it starts again. The 3 must match the number of card
 * offers.
 */
export const getNewCardHolders = (city: City) =>
  city.members
    .filter((member) => hasMembershipCard(member, city.now()))
    .map(({ avatar, nickname }, at) => ({ avatar, nickname, day: cardOffers[at % 3].days }))
