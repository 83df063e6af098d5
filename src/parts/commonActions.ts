import { type NavType, navigationTo, openHome } from '@/app/links'
import { appState } from '@/app/state'
import type { usePage } from '@/app/usePage'
import { type Id, isOneOf, isYes } from '@/app/values'
import { copyText, dial } from '@/platform/device'
import { savePicture } from '@/platform/media'
import { createPageResult } from '@/platform/pageResult'
import type { Location, Point } from '@/platform/place'
import { showConfirm, showToast, type Toast } from '@/platform/prompts'
import { withQuery } from '@/platform/query'
import { readStorage } from '@/platform/storage'

/** The page of a store, and the menu of one that delivers. */
export const storePageUrl = (sid?: Id) => withQuery('pages/mainPages/store/index', { sid })
export const menuPageUrl = (storeid?: Id) =>
  withQuery('pages/subPages2/businessCenter/foodList/foodList', { id: storeid, storeid })

interface Payment {
  /** "1": an extra or a top-up, after which the cashier leads on in its own way. */
  types?: '1'
  /** The user comes back to the caller once the order is paid. */
  page?: 'postDetails'
  /** A takeout order that the server makes when it is paid; its order id is 0. */
  deliverystring?: string
  /** "navigate": the page stays below the cashier, as a list of orders does. */
  navType?: NavType
}

/**
 * Opens the cashier, which takes the place of the form that has made the order: so nobody comes back to the form and
 * makes another one. `plugin` is the server's module that the order belongs to.
 */
export function openCashier(orderid: Id, plugin?: string, { navType = 'rediRect', ...more }: Payment = {}) {
  navigationTo({ url: 'pages/mainPages/payment/payment', query: { orderid, plugin, ...more }, navType })
}

interface Purchase {
  goods_id: Id
  /** The kind of goods, as the server numbers it: "1" rush, "2" groupon, "3" group buy, "7" bargain, "11" activity. */
  plugin: Id
  goods_num?: Id
  /** The chosen specification; for a bargain the member's own one. */
  specid?: Id
  /** Of a group buy: "1" in a group, "2" alone. */
  buystatus?: Id
  /** The group that the buyer joins. */
  group_id?: Id
  /** One of these three makes the purchase the claim of a prize: from a draw, from friends' help or from a lottery. */
  drawid?: Id
  callid?: Id
  luckydrawid?: Id
}

/** Hands what the user wants to buy, or has won, over to the checkout. */
export function openCheckout(purchase: Purchase) {
  navigationTo({
    url: 'pages/subPages/submitOrder/submitOrder',
    query: { ...purchase, goods_num: purchase.goods_num ?? 1 },
  })
}

interface BillQuery {
  sid?: Id
  mid?: Id
  type?: Id
  pack_id?: Id
}

/** Opens the page on which the user pays a store's bill with the membership card, or uses a gift pack there. */
export function openBillPayment(query: BillQuery) {
  const page = isYes(appState.appInfo.newpayonline) ? 'newBuyOrder' : 'buyOrder'
  navigationTo({ url: `pages/subPages2/newBuyOrder/${page}`, query: { ...query } })
}

export const chatPages = {
  plain: 'pages/subPages/homepage/chat/chat',
  rich: 'pagesA/instantMessenger/instantMessenger',
}

interface Chat {
  /** 1: a member, 2: a store. */
  other_party_type?: Id
  /** The user's own store, in whose name they write. */
  id?: Id
  /** 1: the user writes as themselves, even with an `id`; 2: in the name of the store. */
  type?: Id
  // Platform rule: some pages always open the same chat, whatever the messaging settings say.
  page?: string
}

/** Opens the chat with a member, or with a store. */
export function openChat(other_party_id: Id, { other_party_type = 1, id = '', type = id ? 2 : 1, page }: Chat = {}) {
  const chosen = isYes(readStorage('getSetInfo')?.type) ? chatPages.rich : chatPages.plain
  navigationTo({ url: page ?? chosen, query: { other_party_id, other_party_type, type, id } })
}

/** Shows a number under a title such as "联系商家", and dials it when the user agrees. */
export async function confirmAndDial(title: string, number: string) {
  if (await showConfirm(number, title)) dial(number)
}

/** Copies a text, and says so once it is done. */
export const copyWithToast = (text: string, done: Toast | string = '复制成功') =>
  copyText(text).then(
    () => showToast(done),
    () => showToast('复制失败'),
  )

/** Saves a picture, and says so once it is done. */
export const savePictureWithToast = (address: string) =>
  savePicture(address).then(
    () => showToast('保存成功'),
    () => showToast('保存失败'),
  )

export interface ChosenPlace extends Point {
  address: string
}

export const placeResult = createPageResult<ChosenPlace>()

/** Lets the user choose a place on the map; undefined when they go back without one. */
export function choosePlace(start?: Location) {
  const { lat, lng } = start?.lat ? start : {}
  return placeResult.openAndWait(withQuery('pages/subPages2/map/index', { lat, lng }))
}

/** An entry of the member's address book. */
export interface Address {
  id: Id
  name: string
  tel: string
  province: string
  city: string
  county: string
  detailed_address: string
  /** 1: the address that orders begin with. */
  status?: Id
}

declare module '@/platform/storage' {
  interface Records {
    /** The address that was chosen last for buying from a post. */
    addsti: Address
  }
}

export const addressResult = createPageResult<Address>()

/**
 * Lets the user choose an address for an order; undefined when they go back without one. By `type=1` the address book
 * knows that it is open for an order.
 */
export const chooseAddress = () => addressResult.openAndWait('pages/subPages/receivingAddress/receivingAddress?type=1')

/**
 * The address of an order after the server has named the usual one again. An address that the user has read is never
 * replaced by another one: if it was the usual one, which has changed since, the result is null, and they choose again.
 */
export function addressAfterReload(read: Address | null | undefined, before?: Address, now?: Address) {
  if (read === undefined || isOneOf(read?.id, now?.id)) return now
  return isOneOf(read?.id, before?.id) ? null : read
}

/**
 * Leads from a form to the list that shows what it has sent: back to the list if it lies below, or else to a new one in
 * place of the form.
 */
export function openOwnList(page: ReturnType<typeof usePage>, url: string) {
  if (!page.onTop) return
  if (page.below()?.url === url) page.back()
  else navigationTo({ url, navType: 'rediRect' })
}

/** Whoever has scanned a customer's code at the store goes back to scan the next one, all others go home. */
export function returnToScanner(page: ReturnType<typeof usePage>) {
  if (page.below()?.path === 'pages/subPages/merchant/merchantVerification/merchantVerification') page.back()
  else if (page.onTop) openHome('reLaunch')
}
