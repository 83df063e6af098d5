/*
 * Puts together earlier bills, orders and payouts as events that give the city a history. Amounts
 * and buyers are calculated from the position, not drawn at random, so they are the same on each
 * run.
 */
import { roundToCents } from '../city/money.ts'
import { type PastEvent, pastOrder } from '../city/past.ts'
import { pastBill } from '../wallet/bills.ts'
import { requestPayout } from '../wallet/withdrawals.ts'

const guests = [1003, 1004, 1006, 1011, 1013]

/** Returns bills that regular customers have paid at the store, about one per day. */
export const pastCounterBills = (store: number, length: number, firstId?: number) =>
  Array.from({ length }, (_, at) => {
    // For at = 3 this is 18 + 111 % 90 + 0.6 = 39.6.
    const amount = roundToCents(18 + ((at * 37) % 90) + (at % 4) * 0.2)
    // Steps of 3 through five guests reach each of them before repeating. Without a firstId, the
    // id stays undefined.
    return pastBill(0.06 + at * 0.83, firstId && firstId + at, guests[(at * 3) % guests.length], store, amount)
  })

const drawn = (ago: number, settlementmoney: string): PastEvent => [
  ago,
  (city) =>
    void requestPayout(city, city.store(2), city.member(city.store(2).owner), { settlementmoney, cashtype: '2' }),
]

/** Redeemed orders from the stores where the first member works. */
const used = [
  pastOrder({ id: 23201, ago: 13, buyer: 1006, goods: 102, num: 2, way: 'wechat', state: 'done' }),
  pastOrder({ id: 23202, ago: 10, buyer: 1013, goods: 502, way: 'wechat', state: 'done' }),
  pastOrder({ id: 23203, ago: 5, buyer: 1004, goods: 102, way: 'wechat', state: 'toReview' }),
]

export const past: PastEvent[] = [...pastCounterBills(2, 36, 23_100), ...used, drawn(15, '600'), drawn(6, '480.5')]
