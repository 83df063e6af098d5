/*
 * Fills the demo city with trade in two goods and keeps orders coming afterwards. `past` pairs a
 * time ago with an action on the city: store referrals are set at 399, ahead of the oldest
 * purchase at 350, and the entry at 0 starts `buyAgain`, which then schedules its own next turn.
 */
import { hour, minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { GoodsRow } from '../city/goods.ts'
import { usesApp } from '../city/members.ts'
import { pay, placeOrder } from '../city/orders.ts'
import { type PastEvent, pastOrder } from '../city/past.ts'
import { scheduleAttempt } from '../city/simulatedMembers.ts'
import { getStoreProfile } from '../stores/profiles.ts'
import { requestPayout } from '../wallet/withdrawals.ts'
import { dealers } from './dealers.ts'

/** These goods have been on sale since before the first order below. */
const since = { opens: -400 * 24, closes: 200 * 24 }
/**
 * The ids must stay consecutive, because orders work them out as 14001 plus 0 or 1.
 */
export const goods: GoodsRow[] = [
  {
    ...since,
    id: 14001,
    kind: 'groupon',
    store: 21,
    name: '橘皮手工皂三块',
    art: 'soap_tangerine_leaf-fluttering-in-wind',
    price: 39,
    oldPrice: 56,
    stock: 400,
    sold: 812,
    sent: true,
    tags: '冷制 无香精',
    about: '早市收来的橘皮，晒干磨碎，放够四十五天。洗完手是冬天的味道。',
  },
  {
    ...since,
    id: 14002,
    kind: 'groupon',
    store: 8,
    name: '竹溪秋梨膏一瓶',
    art: 'honey-pot_pear_leaf-fluttering-in-wind',
    price: 58,
    oldPrice: 72,
    stock: 300,
    sold: 431,
    sent: true,
    tags: '柴火慢熬',
    about: '十斤梨熬一斤膏。温水一勺，嗓子就软了。',
  },
]

/**
 * With ten buyers and two goods, position and goods share the same parity, so 1004 at position 0
 * gets 14001 on each of its turns.
 */
const buyers = [1004, 1011, 1007, 1013, 1009, 1010, 1008, 1003, 1006, 1012]

/** One order is still on its way, and one was refunded. */
const purchases: PastEvent[] = Array.from({ length: 36 }, (_, at) =>
  pastOrder({
    id: 14101 + at,
    ago: 350 - at * 9.97,
    buyer: buyers[at % buyers.length],
    goods: 14001 + (at % 2),
    num: 1 + (at % 3),
    way: 'wechat',
    state: at === 30 ? 'refunded' : at === 34 ? 'toReceive' : 'done',
  }),
)

/** Simulates an order by one of the customers every seven hours. */
function buyAgain(city: City, turn = 0) {
  // The next turn is scheduled before the early return below, or the chain would end at the first
  // skipped buyer.
  scheduleAttempt(city, () => buyAgain(city, turn + 1), 7 * hour)
  const buyer = city.member(buyers[turn % buyers.length])
  // Don't place orders for the member who uses the app.
  if (usesApp(buyer)) return
  const items = [{ goods: city.requireOnSale(14001 + (turn % 2)) }]
  const order = placeOrder(city, buyer, { items, address: buyer.addresses[0] })
  pay(city, order, buyer, 'wechat')
  city.schedule(5 * minute, () => {
    // An order that has left `toSend` within the five minutes keeps its state.
    if (order.state === 'toSend') order.state = 'toReview'
  })
}

/** Stores and the dealers who referred them. */
const merchants = { 16: 1001, 20: 1001, 23: 1001, 12: 1006 }

/**
 * The entries aren't sorted by time: the payout at 45 follows purchases that run down to about
 * 1.05. It takes the dealer by position, so the order of `dealers` matters.
 */
export const past: PastEvent[] = [
  [
    399,
    (city) => {
      for (const [store, mid] of Object.entries(merchants)) getStoreProfile(city, store).form.sale_id = mid
    },
  ],
  ...purchases,
  [
    45,
    (city) =>
      void requestPayout(city, dealers(city)[0], city.member(1001), { settlementmoney: '20', cashtype: '2' }, true),
  ],
  [0, (city) => scheduleAttempt(city, () => buyAgain(city), 3 * minute)],
]
