/*
 * Keeps the takeout carts of a city's members and presents them store by store with their costs.
 * The stored lines hold just ids and counts. `getCartLines` joins a member's lines with the goods
 * now on sale, and the bill and the response are made from these joined lines. Both actions that
 * set a quantity go through `change`, which finishes its checks before it touches the list.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { type Goods, listPrice } from '../city/goods.ts'
import { hasMembershipCard, type Member } from '../city/members.ts'
import { getStockToday } from '../city/orders.ts'
import { newId, perCity } from '../city/records.ts'
import { isOpen, type Store } from '../city/stores.ts'
import { calculateTakeoutBill } from './bill.ts'
import { getDeliveryTerms } from './shops.ts'

/** `option` 0: the dish has no options. */
interface CartItem {
  id: number
  mid: number
  goods: number
  option: number
  /**
   * A positive integer, because `change` removes a line instead of storing 0.
   */
  num: number
}
/**
 * One list for all members of the city, so each reader has to compare `mid`.
 */
export const cartItems = perCity((): CartItem[] => [])

/** Returns one option for each specification. The cart stores only the first one, the others have their default. */
const getSelectedOptionIds = ({ specs }: Goods, option: number) =>
  specs.map((spec, at) => (at ? spec.options[0].id : option))

/** Returns the option's title, such as "大碗" (large bowl). */
export const getSizeTitle = ({ specs }: Goods, option: number) =>
  specs[0]?.options.find(({ id }) => id === option)?.title ?? ''

/** Returns whether the dish still has this option. */
const comesIn = ({ specs: [sizes] }: Goods, option: number) =>
  sizes ? sizes.options.some(({ id }) => id === option) : !option

/** Leaves out dishes that are no longer on sale. */
export const getCartLines = (city: City, { mid }: Member) =>
  cartItems(city).flatMap((line) => {
    const goods = city.goodsOnSale.find(({ id }) => id === line.goods)
    // `goods` changes from an id to the whole dish here. A line that is left out stays stored, and
    // shows up again if the dish and its option return.
    return line.mid === mid && goods && comesIn(goods, line.option)
      ? { ...line, goods, options: getSelectedOptionIds(goods, line.option) }
      : []
  })
export type CartLine = ReturnType<typeof getCartLines>[number]

/**
 * Stores appear in the order of their first line, each once.
 */
export const getCartStores = (city: City, lines: CartLine[]) =>
  [...new Set(lines.map(({ goods }) => goods.store))].map((id) => city.store(id))

/**
 * Without a member, no line matches and the count is 0.
 */
export const countInCart = (city: City, member: Member | undefined, goods: Goods, option = 0) =>
  cartItems(city).find((one) => one.mid === member?.mid && one.goods === goods.id && one.option === option)?.num ?? 0

/**
 * Sets the quantity of one dish in one option. `become` gets the current quantity and returns the
 * wanted one, so the callers can express both a step and a fixed number.
 */
function change(context: ActionContext, become: (now: number) => number) {
  const { city, fields } = context
  const buyer = requireMember(context)
  const goods = city.goods(fields.goodid)
  const option = Number(fields.specid) || 0
  const now = countInCart(city, buyer, goods, option)
  const num = become(now)
  // Also refuses text that isn't a number, since NaN is no integer.
  if (!Number.isInteger(num) || num < 0) throw new Refusal('请选择购买数量')
  // Checked just for an increase, so that a buyer can still reduce or remove a dish that has sold
  // out or left the sale.
  if (num > now) {
    city.requireOnSale(goods.id)
    if (goods.membersOnly && !hasMembershipCard(buyer, city.now())) throw new Refusal('该商品会员特供，请先成为会员')
    if (!comesIn(goods, option)) throw new Refusal('请选择规格')
    const left = getStockToday(city, goods, getSelectedOptionIds(goods, option))
    // The stock is compared with the whole new quantity, not the increase: going from 2 to 3 needs
    // 3 left.
    if (left < num) throw new Refusal(left ? `今天只剩 ${left} 份了` : '今天卖完了')
  }
  const lines = cartItems(city)
  const line = lines.find((one) => one.mid === buyer.mid && one.goods === goods.id && one.option === option)
  // A quantity of 0 removes the line, and does nothing if there is none.
  if (line && num) line.num = num
  else if (line) lines.splice(lines.indexOf(line), 1)
  else if (num) lines.push({ id: newId(lines), mid: buyer.mid, goods: goods.id, option, num })
  // The price of a single portion in this option, whatever the quantity.
  return { changemoney: listPrice(goods, { options: getSelectedOptionIds(goods, option) }).toFixed(2) }
}

export function removeFromCart(city: City, gone: (line: CartItem) => boolean) {
  const lines = cartItems(city)
  // Replaces the contents in place, because `cartItems` hands out the shared array and a new one
  // wouldn't be stored.
  lines.splice(0, lines.length, ...lines.filter((line) => !gone(line)))
}

const yuan = (amount: number) => amount.toFixed(2)

/** One store in the cart. The costs are for its default delivery mode, as on the checkout page. */
function shown(city: City, buyer: Member, store: Store, lines: CartLine[]) {
  // No red packet is passed, so the total is the one before a packet is chosen.
  const { bill } = calculateTakeoutBill(city, buyer, store, lines, getDeliveryTerms(store).ways[0])
  return {
    sid: store.id,
    storename: store.name,
    is_business: Number(isOpen(store, city.now())),
    bzftext: '包装配送费',
    cartinfo: {
      totalmoney: bill.total,
      totalnum: lines.reduce((sum, { num }) => sum + num, 0),
      deliveryprice: bill.freight + (bill.packing ?? 0),
      goodslist: lines.map(({ id, goods, option, options, num }) => ({
        id,
        goodid: goods.id,
        specid: option,
        num,
        name: goods.name,
        specname: getSizeTitle(goods, option),
        price: yuan(listPrice(goods, { options })),
        oldprice: yuan(goods.oldPrice),
        thumb: goods.picture,
      })),
    },
  }
}

export default {
  citydelivery: {
    cartinfo({ city, member }) {
      // A guest gets an empty list, so the callback below never runs without a member.
      const lines = member ? getCartLines(city, member) : []
      return {
        list: getCartStores(city, lines).map((store) =>
          shown(
            city,
            member!,
            store,
            lines.filter(({ goods }) => goods.store === store.id),
          ),
        ),
      }
    },

    // Any `addtype` other than '1' takes one away. The floor of 0 turns a step below an empty line
    // into no change, where `change` would refuse -1.
    addShopCart: (context) => change(context, (now) => Math.max(0, now + (context.fields.addtype === '1' ? 1 : -1))),
    changeShopCart: (context) => change(context, () => Number(context.fields.num)),

    deteShopCart(context) {
      const { mid } = requireMember(context)
      // Without a store id, the member's whole cart is emptied, including lines that
      // `getCartLines` hides.
      const { sid } = context.fields
      removeFromCart(
        context.city,
        (line) => line.mid === mid && (!sid || String(context.city.goods(line.goods).store) === sid),
      )
    },
  },
} satisfies Actions
