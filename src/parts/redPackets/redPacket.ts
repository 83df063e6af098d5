/** A discount of `cut_money` for orders of at least `full_money`, in yuan. */
export interface RedPacket {
  id: number | string
  cut_money: number | string
  full_money: number | string
  label?: string
  title?: string
  use_where?: string
  /** The period of validity, as text. */
  time?: string
}
