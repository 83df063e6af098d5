import { computed, reactive } from 'vue'
import { type FetchData, useLoad } from '@/app/load'
import { retryForever, sendRequest } from '@/app/requests'
import { createMemberCheck } from '@/app/session'
import { isOneOf, type LooseList, toArray, type Value } from '@/app/values'
import { showToast } from '@/platform/prompts'
import { urlEncode } from '@/platform/query'
import { readStorage } from '@/platform/storage'

export interface CartLine {
  id: Value
  goodid: Value
  /** The chosen option. 0: the dish has no options. */
  specid?: Value
  num?: Value
  name?: string
  specname?: string
  price?: Value
  oldprice?: Value
  thumb?: string
}

export interface StoreCart {
  sid: Value
  storename?: string
  /** 0: the store is closed. */
  is_business?: Value
  /** The server's label for `deliveryprice`. */
  bzftext?: string
  cartinfo?: {
    totalmoney?: Value
    totalnum?: Value
    deliveryprice?: Value
    goodslist?: LooseList<CartLine>
  }
}

/** A copy of the member's cart on the server. All pages show this copy, and change it only with the functions below. */
export const cart = reactive({ stores: [] as StoreCart[], done: false })

const keyOf = (goodid: Value, specid: Value = 0) => `${goodid} ${specid}`
export const cartLines = (store?: StoreCart) => toArray(store?.cartinfo?.goodslist)
const savedQuantities = computed(
  () => new Map(cart.stores.flatMap(cartLines).map((line) => [keyOf(line.goodid, line.specid), Number(line.num) || 0])),
)
const pendingQuantities = reactive(new Map<string, { num: number }>())

/** Returns undefined until the cart has loaded. */
export function quantityInCart(goodid: Value, specid?: Value) {
  const key = keyOf(goodid, specid)
  return pendingQuantities.get(key)?.num ?? (cart.done ? (savedQuantities.value.get(key) ?? 0) : undefined)
}

export const findStoreCart = (sid?: Value) => cart.stores.find((one) => isOneOf(one.sid, sid))

let latestRequest = 0
let owner: string | undefined

/**
 * Loads the cart, and returns whether that worked. Without `fetchData`, the request is repeated until the server
 * responds.
 */
export async function loadCart(fetchData?: FetchData) {
  const request = ++latestRequest
  const token = readStorage('tavrel_user_token')
  // After another member has signed in, don't show the previous member's cart.
  if (token !== owner) {
    Object.assign(cart, { stores: [], done: false })
    pendingQuantities.clear()
  }
  owner = token
  type Answer = { list?: LooseList<StoreCart> }
  const action = '&p=citydelivery&do=cartinfo'
  const reply = await (fetchData
    ? fetchData<Answer>(action)
    : retryForever<Answer>(action, {}, () => request === latestRequest))
  if (!reply || request !== latestRequest) return false
  cart.stores = toArray(reply.data.list)
  cart.done = true
  if (!waiting) pendingQuantities.clear()
  return true
}

export const useCart = () =>
  useLoad(async (fetchData) => ((await loadCart(fetchData)) ? cart : undefined), { reloadOnReturn: true })

let waiting = 0
let last: Promise<unknown> = Promise.resolve()

export const whenCartSaved = () => last

/** Sends the changes one after another, in the order of the taps. After the last one, the cart is loaded again. */
function enqueueChange(send: () => Promise<unknown>): Promise<boolean> {
  waiting++
  const stays = createMemberCheck()
  const sent = last.then(() => stays() && send()).then(Boolean)
  last = sent.finally(() => --waiting || loadCart())
  return sent
}

/** If the response is lost, the reloaded cart shows whether the change was made. */
async function post(action: string, fields?: Record<string, Value>) {
  const { done, lost } = await sendRequest(action, fields)
  lost?.showMessage(true)
  return done
}

/**
 * Changes a quantity on screen before the server confirms it. If the server refuses a change, later changes of the same
 * quantity are dropped.
 */
function changeQuantity(
  goodid: Value,
  specid: Value,
  num: (now: number) => number,
  send: () => Promise<unknown>,
  shownQuantity = 0,
) {
  const key = keyOf(goodid, specid)
  if (!pendingQuantities.has(key)) pendingQuantities.set(key, { num: quantityInCart(goodid, specid) ?? shownQuantity })
  const wish = pendingQuantities.get(key)!
  wish.num = Math.max(0, num(wish.num))
  return enqueueChange(async () => {
    if (pendingQuantities.get(key) !== wish) return false
    const reply = await send()
    if (!reply) pendingQuantities.delete(key)
    return reply
  })
}

/**
 * Adds or removes one item, and returns whether the server accepted it. `shownQuantity` is the quantity on the page,
 * used until the cart has loaded.
 */
export function stepQuantity(goodid: Value, specid: Value = 0, more = true, shownQuantity = 0) {
  const query = urlEncode({ goodid, specid, addtype: Number(more) })
  return changeQuantity(
    goodid,
    specid,
    (now) => now + (more ? 1 : -1),
    () => post(`&p=citydelivery&do=addShopCart&${query}`),
    shownQuantity,
  )
}

/** Adds the first item of a dish. The tapped button disappears, so a toast confirms the change. */
export const addToCart = async (goodid: Value, specid?: Value) =>
  (await stepQuantity(goodid, specid)) && showToast('已加入购物车')

export const setQuantity = (goodid: Value, specid: Value, num: number) =>
  changeQuantity(
    goodid,
    specid,
    () => num,
    () => post('&p=citydelivery&do=changeShopCart', { goodid, specid, num }),
  )

/** Removes the items of one store or, without `sid`, all items. */
export const clearCart = (sid?: Value) =>
  enqueueChange(async () => {
    const reply = await post(`&p=citydelivery&do=deteShopCart${sid === undefined ? '' : `&${urlEncode({ sid })}`}`)
    if (reply) cart.stores = cart.stores.filter((one) => sid !== undefined && !isOneOf(one.sid, sid))
    return reply
  })
