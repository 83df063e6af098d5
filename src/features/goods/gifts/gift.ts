import type { Value } from '@/app/values'

/** Fields about gifts in the lists of vouchers and red packets. */
export interface Giveable {
  id: Value
  /** 6: sent but not claimed yet, so nobody can use it. */
  status?: Value
  /** 1: can be given away. */
  transferstatus?: Value
  /** 1: received as a gift. The next three fields name the sender and the time. */
  transferflag?: Value
  oldnickname?: string
  oldmobile?: string
  gettime?: string

  /**
   * Only for sent gifts. 1: sent by phone number, other values: by share card. The next three fields name the receiver
   * and the time.
   */
  transfermode?: Value
  getname?: string
  mobile?: string
  transfertime?: string
}

/** Numbers that the server uses for the kinds of gifts. */
export const giftTypes = { voucher: 1, packet: 2 } as const
export type GiftType = keyof typeof giftTypes
