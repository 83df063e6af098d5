import { roundToCents } from '@/app/money'
import { isOneOf, isYes, type LooseList, toArray, type Value } from '@/app/values'
import type { Address } from '@/parts/commonActions'
import type { RedPacket } from '@/parts/redPackets/redPacket'
import { readTabStorage, writeTabStorage } from '@/platform/storage'

export const isCharged = (amount?: Value) => Boolean(amount) && amount !== '0.00'

/** The part of an order that one store delivers. */
export interface StoreOrder {
  sid: Value
  storename?: string
  distance?: string
  goodlist?: LooseList<{ thumb?: string; name?: string; specname?: string; price?: Value; num?: Value }>
  redpacklist?: { list?: LooseList<RedPacket> }
  deliverymoney?: Value
  alldeliverymoney?: Value
  packingmoney?: Value
  /** The server's label for `packingmoney`. */
  bzftext?: string
  fulldkmoney?: Value
  allmoney?: Value
  deliverydistance?: Value
  lowdeliverymoney?: Value
  makeorderno?: string
  tvorderno?: string
}

/** The server's price calculation for an order. */
export interface TakeoutPreview {
  list?: LooseList<StoreOrder>
  statistics?: {
    goodallmoney?: Value
    packingmoney?: Value
    deliveryprice?: Value
    vipdiscount?: Value
    fulldiscount?: Value
    creditdiscount?: Value
    toatlprice?: Value
    use_store?: Value
    use_make?: Value
    use_own?: Value
  }
  address?: Address | []
  thinfo?: { thname?: string; thmobile?: string }
}

/** `id` is the server's code. The first available mode is the default. */
const deliveryModes = [
  { id: 1, flag: 'use_store', title: '商家配送', korean: '상가 배송' },
  { id: 2, flag: 'use_make', title: '平台配送', korean: '平台配送' },
  { id: 0, flag: 'use_own', title: '到店自取', korean: '방문 수령' },
] as const
export const availableModes = ({ statistics }: TakeoutPreview) =>
  deliveryModes.filter(({ flag }) => isYes(statistics?.[flag]))

/** A selected red packet (`id`), and the store that it is used for (`index`). */
interface PacketChoice {
  id: Value
  index: Value
}
declare module '@/platform/storage' {
  interface Records {
    redPagList: PacketChoice[]
  }
}
/** The choices are kept when the app reloads, but not after it is closed. */
export const readPacketChoices = () => toArray(readTabStorage('redPagList'))
export const storePacketChoices = (choices: PacketChoice[]) => writeTabStorage('redPagList', choices)

/**
 * Returns the red packets that a store's part of the order can use, and the one chosen for it. Red packets chosen for
 * other stores are left out.
 */
export function packetsForStore(packets: LooseList<RedPacket>, store: Value, choices: PacketChoice[]) {
  const storeOf = ({ id }: RedPacket) => choices.find((choice) => isOneOf(choice.id, id))?.index
  const offered = toArray(packets).filter((one) => [undefined, String(store)].includes(storeOf(one)?.toString()))
  return { offered, chosen: offered.find((one) => storeOf(one) !== undefined) }
}

/** Platform rule: whole amounts have two decimals ("12.00"), but others have no trailing zero ("12.5"). */
const amountText = (yuan: number) => (Number.isInteger(yuan) ? `${yuan}.00` : String(yuan))

/**
 * Returns the total after red packets and points. It always starts from the preview's total, so no discount is
 * subtracted twice.
 */
export function calculateTakeoutTotal({ statistics }: TakeoutPreview, packets: RedPacket[], withPoints: boolean) {
  const packetsOff = roundToCents(packets.reduce((sum, { cut_money }) => sum + (Number(cut_money) || 0), 0))
  const asked = Number(statistics?.toatlprice) || 0
  const rest = roundToCents(Math.max(0, asked - packetsOff))
  const points = withPoints ? Number(statistics?.creditdiscount) || 0 : 0
  const total =
    packetsOff || points
      ? amountText(roundToCents(Math.max(0, rest - points)))
      : String(statistics?.toatlprice || '0.00')
  return { packetsOff: amountText(packetsOff), total }
}
