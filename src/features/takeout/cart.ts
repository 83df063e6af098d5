import { computed, reactive } from 'vue'
import { type Ask, useLoad } from '@/app/load'
import { retryForever, sendRequest } from '@/app/requests'
import { createMemberCheck } from '@/app/session'
import { type Id, isOneOf, type LooseList, toArray } from '@/app/values'
import { showToast } from '@/platform/prompts'
import { urlEncode } from '@/platform/query'
import { readStorage } from '@/platform/storage'

export interface CartLine {
  id: Id
  goodid: Id
  /** The chosen option; 0 for a dish without any. */
  specid?: Id
  num?: number | string
  name?: string
  specname?: string
  price?: number | string
  oldprice?: number | string
  thumb?: string
}

/** What somebody wants of one store. */
export interface StoreCart {
  sid: Id
  storename?: string
  /** 0: the store is resting. */
  is_business?: number | string
  /** What the server calls the fee. */
  bzftext?: string
  cartinfo?: {
    totalmoney?: number | string
    totalnum?: number | string
    deliveryprice?: number | string
    goodslist?: LooseList<CartLine>
  }
}

/**
 * The member's cart. The server keeps it; all pages draw their numbers from this one copy and change it by the functions
 * below, so that they always agree.
 */
export const cart = reactive({ stores: [] as StoreCart[], done: false })

const keyOf = (goodid: Id, specid: Id = 0) => `${goodid} ${specid}`
export const cartLines = (store?: StoreCart) => toArray(store?.cartinfo?.goodslist)
const savedQuantities = computed(
  () => new Map(cart.stores.flatMap(cartLines).map((line) => [keyOf(line.goodid, line.specid), Number(line.num) || 0])),
)
/** The numbers that lines are to have once the server has heard of all taps. */
const pendingQuantities = reactive(new Map<string, { num: number }>())

/** How many the cart has of something; missing until the server has told. */
export function quantityInCart(goodid: Id, specid?: Id) {
  const key = keyOf(goodid, specid)
  return pendingQuantities.get(key)?.num ?? (cart.done ? (savedQuantities.value.get(key) ?? 0) : undefined)
}

export const findStoreCart = (sid?: Id) => cart.stores.find((one) => isOneOf(one.sid, sid))

let latestRequest = 0
let owner: string | undefined

/** Asks for the cart, on a broken line until there is an answer; a page does so by its own `ask`. Says whether it has come. */
export async function loadCart(ask?: Ask) {
  const request = ++latestRequest
  const token = readStorage('tavrel_user_token')
  // Whoever has signed in since must not see what somebody else wanted.
  if (token !== owner) {
    Object.assign(cart, { stores: [], done: false })
    pendingQuantities.clear()
  }
  owner = token
  type Answer = { list?: LooseList<StoreCart> }
  const action = '&p=citydelivery&do=cartinfo'
  const reply = await (ask ? ask<Answer>(action) : retryForever<Answer>(action, {}, () => request === latestRequest))
  if (!reply || request !== latestRequest) return false
  cart.stores = toArray(reply.data.list)
  cart.done = true
  if (!waiting) pendingQuantities.clear()
  return true
}

/** The cart for a page: asked for now, and whenever the user comes back. */
export const useCart = () =>
  useLoad(async (ask) => ((await loadCart(ask)) ? cart : undefined), { reloadOnReturn: true })

let waiting = 0
let last: Promise<unknown> = Promise.resolve()

/** Ends when the server has heard of every change. */
export const whenCartSaved = () => last

/** Changes reach the server in the order of the taps; after the last one it tells what has become of the cart. */
function enqueueChange(send: () => Promise<unknown>): Promise<boolean> {
  waiting++
  const stays = createMemberCheck()
  const sent = last.then(() => stays() && send()).then(Boolean)
  last = sent.finally(() => --waiting || loadCart())
  return sent
}

/** Changes the cart. Behind a lost answer its numbers say whether that has counted. */
async function post(action: string, fields?: Record<string, Id>) {
  const { done, lost } = await sendRequest(action, fields)
  lost?.showMessage(true)
  return done
}

/** A number that changes at once; what was tapped upon one that the server has refused is dropped. */
function changeQuantity(goodid: Id, specid: Id, num: (now: number) => number, send: () => Promise<unknown>, told = 0) {
  const key = keyOf(goodid, specid)
  if (!pendingQuantities.has(key)) pendingQuantities.set(key, { num: quantityInCart(goodid, specid) ?? told })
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
 * One piece more, or one less, than the cart has; until that is known, than the page was `told`. Says whether the server
 * agreed.
 */
export function stepQuantity(goodid: Id, specid: Id = 0, more = true, told = 0) {
  const query = urlEncode({ goodid, specid, addtype: Number(more) })
  return changeQuantity(
    goodid,
    specid,
    (now) => now + (more ? 1 : -1),
    () => post(`&p=citydelivery&do=addShopCart&${query}`),
    told,
  )
}

/** The first piece of something: its button has gone by then, so it is told. */
export const addToCart = async (goodid: Id, specid?: Id) =>
  (await stepQuantity(goodid, specid)) && showToast('已加入购物车')

export const setQuantity = (goodid: Id, specid: Id, num: number) =>
  changeQuantity(
    goodid,
    specid,
    () => num,
    () => post('&p=citydelivery&do=changeShopCart', { goodid, specid, num }),
  )

/** Gives up what was chosen at a store, or everywhere. */
export const clearCart = (sid?: Id) =>
  enqueueChange(async () => {
    const reply = await post(`&p=citydelivery&do=deteShopCart${sid === undefined ? '' : `&${urlEncode({ sid })}`}`)
    if (reply) cart.stores = cart.stores.filter((one) => sid !== undefined && !isOneOf(one.sid, sid))
    return reply
  })
