/** So much off an order that costs at least so much. */
export interface RedPacket {
  id: number | string
  cut_money: number | string
  full_money: number | string
  label?: string
  title?: string
  /** Where it can be used. */
  use_where?: string
  /** How long it holds. */
  time?: string
}
