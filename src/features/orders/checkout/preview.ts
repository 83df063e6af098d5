import { canSellVirtualGoods } from '@/app/money'
import { isFlagSet, isYes, type LooseList, nonEmptyRecord, toArray, type Value } from '@/app/values'
import type { Address } from '@/parts/commonActions'
import type { CustomForm } from '@/parts/forms/customForm'
import type { RedPacket } from '@/parts/redPackets/redPacket'

type Flag = boolean | Value

/** The server's preview of an order. Any field may be missing. */
export interface OrderPreview {
  goodsimg: string
  goodsname: string
  optionname: string
  goodsprice: Value
  expressprice: Value
  /** 0: used at the store, 1: shipped, 2: the buyer chooses. */
  usestatus: Value
  address: Address | [] | ''
  /** 1: the buyer can buy a membership card together with the goods. */
  is_openvip: Value
  /** The discount on each piece, by the level of the membership card. */
  carddiscount: Record<string, { vipprice?: Value }> | []
  /** `halfcardflag`: the buyer has a membership card, `vipdiscount`: its discount on the whole order. */
  halfcardflag: Flag
  vipdiscount: Value
  /**
   * `credit`: points that this order can use, `creditdiscount`: the discount for them, `allcredit`: all points of the
   * buyer.
   */
  credit: Value
  allcredit: Value
  creditdiscount: Value
  /** If `is_com_dis` is set, a buyer who starts a group pays `com_dis_price` less. */
  is_com_dis: Flag
  com_dis_price: Value
  redpacklist: { list?: LooseList<RedPacket> } | []
  fullreducelist: { title?: string; list?: LooseList<Tier> } | []
  /** The server's module that the order will belong to. */
  plugin: string
  mobile: string
  realname: string
  /** Only set for tickets from an external supplier. */
  pftid: Value
  pftuid: Value
  /** 1: the buyer chooses a day from `UUorder_start` to `UUorder_end`. */
  UUdelaytype: Value
  UUorder_start: string
  UUorder_end: string
  /** The names that the supplier needs. "0": none, "1": one name, other: one for each ticket. */
  UUtourist_info: Value
  /** 1: a top-up, which takes place right after the payment. `template` has its fields. */
  threestatus: Value
  template: LooseList<TopUpField>
  diyform: CustomForm | '' | null
  diyformid: Value
}

export interface Tier {
  full_money: Value
  cut_money: Value
}

export interface TopUpField {
  type: 'input' | 'select'
  txt?: string
  tips?: string
  value?: string
  selectData?: LooseList<{ label: string; value: Value }>
}

export const topUpChoices = ({ selectData }: TopUpField) =>
  toArray(selectData).map(({ label, value }) => ({ id: String(value), title: label }))

/** A membership card that the buyer can buy together with the goods. */
export interface CardOffer {
  id: Value
  name: string
  price: Value
  days: Value
  levelid: Value
}

export const addressOf = ({ address }: Partial<OrderPreview>) =>
  address && !Array.isArray(address) && address.id ? address : undefined
export const usableRedPackets = ({ redpacklist }: Partial<OrderPreview>) => toArray(nonEmptyRecord(redpacklist)?.list)
export const thresholdDiscount = ({ fullreducelist }: Partial<OrderPreview>) => {
  const { title = '', list } = nonEmptyRecord(fullreducelist) ?? {}
  return { title, tiers: toArray(list) }
}

/** The card's discount on each piece. */
export const cardDiscount = ({ carddiscount }: Partial<OrderPreview>, card?: CardOffer) =>
  card && nonEmptyRecord(carddiscount)?.[card.levelid]?.vipprice

export const canBuyCard = (preview: Partial<OrderPreview>, payclose: unknown) =>
  isYes(preview.is_openvip) &&
  nonEmptyRecord(preview.carddiscount) !== undefined &&
  !isFlagSet(preview.halfcardflag) &&
  canSellVirtualGoods(payclose)

export const isTopUp = ({ threestatus }: Partial<OrderPreview>) => isYes(threestatus)
/** A ticket from an external supplier, who has to approve the order first. */
export const isSupplierTicket = (preview: Partial<OrderPreview>) => isFlagSet(preview.pftid) && !isTopUp(preview)
export const needsVisitDate = ({ pftid, UUdelaytype }: Partial<OrderPreview>) => isFlagSet(pftid) && isYes(UUdelaytype)

export const isShipped = ({ usestatus }: Partial<OrderPreview>, mode: number) =>
  isYes(usestatus) || (Number(usestatus) === 2 && mode === 1)
