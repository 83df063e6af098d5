import type { RedPacket } from '@/parts/redPackets/redPacket'
import type { Giveable } from '../gifts/gift'

/** A red packet in its owner's list. */
export interface PacketItem extends RedPacket, Giveable {
  /** 0: the packet has no list of places where it can be used. */
  usegoods_type?: number | string
  /** Page to open if the packet can be used everywhere. */
  link?: string
}

/** Packets in each tab (`alltr`: given away), pages in the current tab (`total`), and packets that expire soon. */
export type PacketCounts = Partial<
  Record<'not_used' | 'used' | 'expired' | 'alltr' | 'total' | 'expireSoon', number | string>
>
