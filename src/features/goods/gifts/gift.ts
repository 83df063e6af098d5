type Value = number | string

/** What lists of vouchers and of red packets tell of gifts. */
export interface Giveable {
  id: Value
  /** "6": on its way to somebody, nobody can use it. */
  status?: Value
  /** 1: it can be given away. */
  transferstatus?: Value
  /** 1: it was a gift. From whom, and since when. */
  transferflag?: Value
  oldnickname?: string
  oldmobile?: string
  gettime?: string

  /** Of what was given away: 1 by number, else by card. To whom, and when it changed hands. */
  transfermode?: Value
  getname?: string
  mobile?: string
  transfertime?: string
}

/** What is given away, as the server numbers it. */
export const giftTypes = { voucher: 1, packet: 2 } as const
export type GiftType = keyof typeof giftTypes
