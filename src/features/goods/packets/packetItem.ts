import type { RedPacket } from '@/features/orders/redPacket'
import type { Giveable } from '../gifts/gift'

/** A red packet in its owner's list. */
export interface PacketItem extends RedPacket, Giveable {
  /** 0: there is no list of places where it can be used. */
  usegoods_type?: number | string
  /** Where one that can be used everywhere leads to. */
  link?: string
}

/** How many there are in each tab, how many pages in the present one, and how many expire soon. */
export type PacketCounts = Partial<
  Record<'not_used' | 'used' | 'expired' | 'alltr' | 'total' | 'expireSoon', number | string>
>
