import { navigationTo } from '@/app/links'
import { type Address, addressResult } from '@/parts/commonActions'
import { goBack, openPages, pageBelow, topPage } from '@/platform/pageStack'
import { readStorage, writeStorage } from '@/platform/storage'

const takeoutOrder = 'pages/subPages2/businessCenter/foodOrder/foodOrder'
const checkout = 'pages/subPages/submitOrder/submitOrder'

/** Pages by the order type that is stored in `orderInfos`. Orders of goods have no type. */
const orderPages: Record<string, string> = {
  foodorder: takeoutOrder,
  housekeep: 'pages/subPages2/homemaking/homemakingDetails/homemakingDetails',
  postDeta: 'pages/subPages/postDetails/postDetails',
}

/** Closes the address book, and passes the address to the order page below, which still has the user's input. */
export function returnAddressToOrder(address: Address) {
  if (pageBelow(topPage()!)) {
    addressResult.resolve(address)
    return goBack()
  }
  // The app was restarted, so there is no order page below. Open it again. It starts with the default address, and the
  // selected address is now the default.
  const { type = '', ...query } = readStorage('orderInfos') ?? {}
  if (type === 'postlist') {
    writeStorage('addsti', address)
    return navigationTo({ url: 'pages/mainPages/pocketIInformant/pocketIInformant', navType: 'rediRect' })
  }
  if (type === 'housekeep') Object.assign(query, { address: address.detailed_address, expressid: address.id })
  navigationTo({ url: orderPages[type] ?? checkout, query, navType: 'rediRect' })
}

/** Returns to the order that was refused because it had no address. If its page is closed, it was a takeout order. */
export function returnToRefusedOrder() {
  const order = openPages.findLastIndex(({ path }) => path === takeoutOrder || path === checkout)
  if (order >= 0) return goBack(openPages.length - 1 - order)
  const { id, param } = readStorage('spid') ?? {}
  navigationTo({ url: takeoutOrder, query: { id, param }, navType: 'rediRect' })
}
