import { navigationTo } from '@/app/links'
import { type Address, addressResult } from '@/parts/commonActions'
import { goBack, openPages, pageBelow, topPage } from '@/platform/pageStack'
import { readStorage, writeStorage } from '@/platform/storage'

const takeoutOrder = 'pages/subPages2/businessCenter/foodOrder/foodOrder'
const checkout = 'pages/subPages/submitOrder/submitOrder'

/** The page of each kind of order, which `orderInfos` keeps beside its query; goods name no kind. */
const orderPages: Record<string, string> = {
  foodorder: takeoutOrder,
  housekeep: 'pages/subPages2/homemaking/homemakingDetails/homemakingDetails',
  postDeta: 'pages/subPages/postDetails/postDetails',
}

/** From the address book on top: the order that waits below gets the address, with all that was typed there. */
export function returnAddressToOrder(address: Address) {
  if (pageBelow(topPage()!)) {
    addressResult.resolve(address)
    return goBack()
  }
  // The app was started anew meanwhile: the order opens again, and begins with the member's usual address, now this one.
  const { type = '', ...query } = readStorage('orderInfos') ?? {}
  if (type === 'postlist') {
    writeStorage('addsti', address)
    return navigationTo({ url: 'pages/mainPages/pocketIInformant/pocketIInformant', navType: 'rediRect' })
  }
  if (type === 'housekeep') Object.assign(query, { address: address.detailed_address, expressid: address.id })
  navigationTo({ url: orderPages[type] ?? checkout, query, navType: 'rediRect' })
}

/** To the order that couldn't be placed without an address; one that isn't open any more was for takeout. */
export function returnToRefusedOrder() {
  const order = openPages.findLastIndex(({ path }) => path === takeoutOrder || path === checkout)
  if (order >= 0) return goBack(openPages.length - 1 - order)
  const { id, param } = readStorage('spid') ?? {}
  navigationTo({ url: takeoutOrder, query: { id, param }, navType: 'rediRect' })
}
