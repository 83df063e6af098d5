import { computed, reactive } from 'vue'
import { type Ask, useLoad } from '@/app/load'
import { outcomeOf, retryForever } from '@/app/requests'
import { memberStays } from '@/app/session'
import { type Id, itemsOf, type Loose, same } from '@/app/values'
import { showToast } from '@/platform/prompts'
import { urlEncode } from '@/platform/query'
import { read } from '@/platform/storage'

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
    goodslist?: Loose<CartLine>
  }
}

/**
 * The member's cart. The server keeps it; all pages draw their numbers from this one copy and change it by the functions
 * below, so that they always agree.
 */
export const cart = reactive({ stores: [] as StoreCart[], done: false })

const keyOf = (goodid: Id, specid: Id = 0) => `${goodid} ${specid}`
export const linesOf = (store?: StoreCart) => itemsOf(store?.cartinfo?.goodslist)
const kept = computed(
  () => new Map(cart.stores.flatMap(linesOf).map((line) => [keyOf(line.goodid, line.specid), Number(line.num) || 0])),
)
/** The numbers that lines are to have once the server has heard of all taps. */
const wishes = reactive(new Map<string, { num: number }>())

/** How many the cart has of something; missing until the server has told. */
export function numberOf(goodid: Id, specid?: Id) {
  const key = keyOf(goodid, specid)
  return wishes.get(key)?.num ?? (cart.done ? (kept.value.get(key) ?? 0) : undefined)
}

export const cartOf = (sid?: Id) => cart.stores.find((one) => same(one.sid, sid))

let question = 0
let owner: string | undefined

/** Asks for the cart, on a broken line until there is an answer; a page does so by its own `ask`. Says whether it has come. */
export async function loadCart(ask?: Ask) {
  const asked = ++question
  const token = read('tavrel_user_token')
  // Whoever has signed in since must not see what somebody else wanted.
  if (token !== owner) {
    Object.assign(cart, { stores: [], done: false })
    wishes.clear()
  }
  owner = token
  type Answer = { list?: Loose<StoreCart> }
  const action = '&p=citydelivery&do=cartinfo'
  const reply = await (ask ? ask<Answer>(action) : retryForever<Answer>(action, {}, () => asked === question))
  if (!reply || asked !== question) return false
  cart.stores = itemsOf(reply.data.list)
  cart.done = true
  if (!waiting) wishes.clear()
  return true
}

/** The cart for a page: asked for now, and whenever the user comes back. */
export const useCart = () => useLoad(async (ask) => ((await loadCart(ask)) ? cart : undefined), { askOnReturn: true })

let waiting = 0
let last: Promise<unknown> = Promise.resolve()

/** Ends when the server has heard of every change. */
export const cartSettled = () => last

/** Changes reach the server in the order of the taps; after the last one it tells what has become of the cart. */
function inTurn(send: () => Promise<unknown>): Promise<boolean> {
  waiting++
  const stays = memberStays()
  const sent = last.then(() => stays() && send()).then(Boolean)
  last = sent.finally(() => --waiting || loadCart())
  return sent
}

/** Changes the cart. Behind a lost answer its numbers say whether that has counted. */
async function post(action: string, fields?: Record<string, Id>) {
  const { done, lost } = await outcomeOf(action, fields)
  lost?.tell(true)
  return done
}

/** A number that changes at once; what was tapped upon one that the server has refused is dropped. */
function change(goodid: Id, specid: Id, num: (now: number) => number, send: () => Promise<unknown>, told = 0) {
  const key = keyOf(goodid, specid)
  if (!wishes.has(key)) wishes.set(key, { num: numberOf(goodid, specid) ?? told })
  const wish = wishes.get(key)!
  wish.num = Math.max(0, num(wish.num))
  return inTurn(async () => {
    if (wishes.get(key) !== wish) return false
    const reply = await send()
    if (!reply) wishes.delete(key)
    return reply
  })
}

/**
 * One piece more, or one less, than the cart has; until that is known, than the page was `told`. Says whether the server
 * agreed.
 */
export function step(goodid: Id, specid: Id = 0, more = true, told = 0) {
  const query = urlEncode({ goodid, specid, addtype: Number(more) })
  return change(
    goodid,
    specid,
    (now) => now + (more ? 1 : -1),
    () => post(`&p=citydelivery&do=addShopCart&${query}`),
    told,
  )
}

/** The first piece of something: its button has gone by then, so it is told. */
export const addFirst = async (goodid: Id, specid?: Id) => (await step(goodid, specid)) && showToast('已加入购物车')

export const setNumber = (goodid: Id, specid: Id, num: number) =>
  change(
    goodid,
    specid,
    () => num,
    () => post('&p=citydelivery&do=changeShopCart', { goodid, specid, num }),
  )

/** Gives up what was chosen at a store, or everywhere. */
export const clearCart = (sid?: Id) =>
  inTurn(async () => {
    const reply = await post(`&p=citydelivery&do=deteShopCart${sid === undefined ? '' : `&${urlEncode({ sid })}`}`)
    if (reply) cart.stores = cart.stores.filter((one) => sid !== undefined && !same(one.sid, sid))
    return reply
  })
