import { type NavType, navigationTo, openHome } from '@/app/links'
import { appState } from '@/app/state'
import type { usePage } from '@/app/usePage'
import { isOneOf, isYes, type Value } from '@/app/values'
import { copyText, dial } from '@/platform/device'
import { savePicture } from '@/platform/media'
import { createPageResult } from '@/platform/pageResult'
import type { Location, Point } from '@/platform/place'
import { showConfirm, showToast, type Toast } from '@/platform/prompts'
import { withQuery } from '@/platform/query'
import { readStorage } from '@/platform/storage'

export const storePageUrl = (sid?: Value) => withQuery('pages/mainPages/store/index', { sid })
export const menuPageUrl = (storeid?: Value) =>
  withQuery('pages/subPages2/businessCenter/foodList/foodList', { id: storeid, storeid })

interface Payment {
  /** "1" for the fees of a post and for phone top-ups. It decides which page opens after the payment. */
  types?: '1'
  /** After the payment, the user returns to the page that opened the cashier. */
  page?: 'postDetails'
  /** The data of a takeout order that the server creates only when it is paid. The order id is 0 in this case. */
  deliverystring?: string
  /** "navigate" keeps the current page open below the cashier, for example a list of orders. */
  navType?: NavType
}

/**
 * Opens the cashier in place of the form that created the order. Otherwise the user could go back to the form and
 * create a second order. `plugin` is the server module that the order belongs to.
 */
export function openCashier(orderid: Value, plugin?: string, { navType = 'rediRect', ...more }: Payment = {}) {
  navigationTo({ url: 'pages/mainPages/payment/payment', query: { orderid, plugin, ...more }, navType })
}

interface Purchase {
  goods_id: Value
  /** The server's number for the kind of goods: "1" rush, "2" groupon, "3" group buy, "7" bargain, "11" activity. */
  plugin: Value
  goods_num?: Value
  /** The id of the selected specification. For a bargain, the id of the member's own bargain. */
  specid?: Value
  /** For a group buy: "1" buys in a group, "2" alone. */
  buystatus?: Value
  group_id?: Value
  /**
   * With one of these three ids, the purchase claims a prize: from a draw (`drawid`), from friends' help (`callid`) or
   * from a lottery (`luckydrawid`).
   */
  drawid?: Value
  callid?: Value
  luckydrawid?: Value
}

export function openCheckout(purchase: Purchase) {
  navigationTo({
    url: 'pages/subPages/submitOrder/submitOrder',
    query: { ...purchase, goods_num: purchase.goods_num ?? 1 },
  })
}

interface BillQuery {
  sid?: Value
  mid?: Value
  type?: Value
  pack_id?: Value
}

/** Opens the page where the user pays a store's bill, or uses a gift pack in the store. */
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
  other_party_type?: Value
  /** The user's own store, if they write as the store. */
  id?: Value
  /** 1: the user writes as a member, even with an `id`. 2: the user writes as the store. */
  type?: Value
  // Platform rule: some pages always open the same chat page and ignore the messaging settings.
  page?: string
}

export function openChat(other_party_id: Value, { other_party_type = 1, id = '', type = id ? 2 : 1, page }: Chat = {}) {
  const chosen = isYes(readStorage('getSetInfo')?.type) ? chatPages.rich : chatPages.plain
  navigationTo({ url: page ?? chosen, query: { other_party_id, other_party_type, type, id } })
}

export async function confirmAndDial(title: string, number: string) {
  if (await showConfirm(number, title)) dial(number)
}

export const copyWithToast = (text: string, done: Toast | string = '复制成功') =>
  copyText(text).then(
    () => showToast(done),
    () => showToast('复制失败'),
  )

export const savePictureWithToast = (address: string) =>
  savePicture(address).then(
    () => showToast('保存成功'),
    () => showToast('保存失败'),
  )

export interface ChosenPlace extends Point {
  address: string
}

export const placeResult = createPageResult<ChosenPlace>()

/** Lets the user choose a place on the map. Returns undefined if they go back without choosing. */
export function choosePlace(start?: Location) {
  const { lat, lng } = start?.lat ? start : {}
  return placeResult.openAndWait(withQuery('pages/subPages2/map/index', { lat, lng }))
}

export interface Address {
  id: Value
  name: string
  tel: string
  province: string
  city: string
  county: string
  detailed_address: string
  /** 1: the default address. */
  status?: Value
}

declare module '@/platform/storage' {
  interface Records {
    /** The delivery address that was last chosen for a purchase from a post. */
    addsti: Address
  }
}

export const addressResult = createPageResult<Address>()

/**
 * Lets the user choose an address for an order. Returns undefined if they go back without choosing. `type=1` tells the
 * address book that it was opened for an order.
 */
export const chooseAddress = () => addressResult.openAndWait('pages/subPages/receivingAddress/receivingAddress?type=1')

/**
 * Returns the address of an order after a reload. `read` is the address that the user has seen. `before` and `now` are
 * the default address before and after the reload.
 *
 * The seen address is never replaced with a different one. If it was the default address and the default has changed,
 * the result is null, and the user chooses again.
 */
export function addressAfterReload(read: Address | null | undefined, before?: Address, now?: Address) {
  if (read === undefined || isOneOf(read?.id, now?.id)) return now
  return isOneOf(read?.id, before?.id) ? null : read
}

/**
 * Opens the list that contains the submitted record. If the list is the page below the form, this goes back to it.
 * Otherwise the list replaces the form.
 */
export function openOwnList(page: ReturnType<typeof usePage>, url: string) {
  if (!page.onTop) return
  if (page.below()?.url === url) page.back()
  else navigationTo({ url, navType: 'rediRect' })
}

/**
 * If a clerk has scanned a customer's code, this goes back to the scanner for the next code. Otherwise it opens the
 * home page.
 */
export function returnToScanner(page: ReturnType<typeof usePage>) {
  if (page.below()?.path === 'pages/subPages/merchant/merchantVerification/merchantVerification') page.back()
  else if (page.onTop) openHome('reLaunch')
}
