import type { LooseList, Value } from '@/app/values'

/** A home service that a customer is looking for. Only the owner's list contains `status`. */
export interface Demand {
  id: Value
  /** Member id of the owner. "0": the demand has no owner. */
  mid?: Value
  nickname?: string
  avatar?: string
  typename?: string
  name?: string
  status?: Value
  topflag?: Value
  /** Formatted date and time. */
  visitingtime?: string
  address?: string
  lat?: Value
  lng?: Value
  /** 1: the chat button and the map pin are hidden. */
  hideprivate?: Value
  mobile?: Value
  detail?: string
  thumbs?: LooseList<string>
  /** The order that must be paid before the demand is published. */
  payorderid?: Value
  reason?: string
}

/** Paid promotions: `refmoney` is the price of a refresh, `toparray` lists the prices for pinning the demand. */
export interface DemandPromotions {
  set?: { payrefstatus?: Value }
  refmoney?: Value
  toparray?: LooseList<{ day: Value; topprice: Value }>
}

export type DemandOperation = 'close' | 'publish' | 'delete' | 'manage' | 'pay'

/**
 * Text, colour and the owner's operations for each `status`. `demandState` shows an unknown status as 待支付 (unpaid),
 * without operations.
 */
export const demandStates: Record<string, { text: string; colour: string; operations: DemandOperation[] }> = {
  // Platform rule: only a published demand can be deleted.
  1: { text: '发布中', colour: 'var(--ok)', operations: ['close', 'delete', 'manage'] },
  0: { text: '已关闭', colour: 'var(--faint)', operations: ['publish', 'manage'] },
  5: { text: '待审核', colour: 'var(--accent)', operations: ['manage'] },
  6: { text: '被驳回', colour: 'var(--accent)', operations: ['manage'] },
  3: { text: '待支付', colour: 'var(--blue)', operations: ['pay'] },
}
export const demandState = (status: Value) => demandStates[status] ?? { ...demandStates[3], operations: [] }
