import { canSellVirtualGoods } from '@/app/money'
import { isYes, type LooseList, nonEmptyRecord, toArray } from '@/app/values'
import type { Address } from '@/parts/commonActions'
import type { CustomForm } from '@/parts/forms/customForm'
import type { RedPacket } from '../redPacket'

export type Amount = number | string
type Flag = boolean | number | string

/** What the server says of an order before it is placed. Any field may be missing. */
export interface OrderPreview {
  goodsimg: string
  goodsname: string
  optionname: string
  goodsprice: Amount
  expressprice: Amount
  /** 0: used at the store, 1: sent, 2: as the buyer likes. */
  usestatus: Amount
  address: Address | [] | ''
  /** 1: a membership card can be bought along. */
  is_openvip: Amount
  /** By level of the card: what it takes off each piece. */
  carddiscount: Record<string, { vipprice?: Amount }> | []
  /** The buyer holds a card, and it takes off so much of the whole order. */
  halfcardflag: Flag
  vipdiscount: Amount
  /** Points: how many can be used, how many there are, and what they take off. */
  credit: Amount
  allcredit: Amount
  creditdiscount: Amount
  /** Whoever begins a group pays less. */
  is_com_dis: Flag
  com_dis_price: Amount
  redpacklist: { list?: LooseList<RedPacket> } | []
  fullreducelist: { title?: string; list?: LooseList<Tier> } | []
  /** The server's module that the order will belong to. */
  plugin: string
  mobile: string
  realname: string
  /** Set for a ticket that somebody else issues. */
  pftid: Amount
  pftuid: Amount
  /** 1: it is for one day, between these two. */
  UUdelaytype: Amount
  UUorder_start: string
  UUorder_end: string
  /** Whose names it takes: "0" nobody's, "1" one person's, else one for each ticket. */
  UUtourist_info: Amount
  /** 1: topped up as soon as it is paid, with these fields. */
  threestatus: Amount
  template: LooseList<TopUpField>
  diyform: CustomForm | '' | null
  diyformid: Amount
}

export interface Tier {
  full_money: Amount
  cut_money: Amount
}

export interface TopUpField {
  type: 'input' | 'select'
  txt?: string
  tips?: string
  value?: string
  selectData?: LooseList<{ label: string; value: Amount }>
}

export const topUpChoices = ({ selectData }: TopUpField) =>
  toArray(selectData).map(({ label, value }) => ({ id: String(value), title: label }))

/** A membership card that can be bought along. */
export interface CardOffer {
  id: Amount
  name: string
  price: Amount
  days: Amount
  levelid: Amount
}

/** Set: true, a number other than 0, or any text but "0". */
export const isSet = (flag: unknown) => Boolean(flag) && flag !== '0'

export const addressOf = ({ address }: Partial<OrderPreview>) =>
  address && !Array.isArray(address) && address.id ? address : undefined
export const usableRedPackets = ({ redpacklist }: Partial<OrderPreview>) => toArray(nonEmptyRecord(redpacklist)?.list)
export const thresholdDiscount = ({ fullreducelist }: Partial<OrderPreview>) => {
  const { title = '', list } = nonEmptyRecord(fullreducelist) ?? {}
  return { title, tiers: toArray(list) }
}

/** What a card takes off each piece. */
export const cardDiscount = ({ carddiscount }: Partial<OrderPreview>, card?: CardOffer) =>
  card && nonEmptyRecord(carddiscount)?.[card.levelid]?.vipprice

/** Cards are offered to whoever holds none. */
export const canBuyCard = (preview: Partial<OrderPreview>, payclose: unknown) =>
  isYes(preview.is_openvip) &&
  nonEmptyRecord(preview.carddiscount) !== undefined &&
  !isSet(preview.halfcardflag) &&
  canSellVirtualGoods(payclose)

export const isTopUp = ({ threestatus }: Partial<OrderPreview>) => isYes(threestatus)
/** Issued by a supplier, who looks at the order first. */
export const isTicket = (preview: Partial<OrderPreview>) => isSet(preview.pftid) && !isTopUp(preview)
export const needsVisitDate = ({ pftid, UUdelaytype }: Partial<OrderPreview>) => isSet(pftid) && isYes(UUdelaytype)

/** Whether the order will be sent; otherwise it is used at the store. */
export const isShipped = ({ usestatus }: Partial<OrderPreview>, mode: number) =>
  isYes(usestatus) || (Number(usestatus) === 2 && mode === 1)
