export interface PointsGoods {
  id: number | string
  thumb?: string
  title?: string
  use_credit1?: number | string
  /** Price in yuan, in addition to the points. */
  use_credit2?: number | string
  old_price?: number | string
}
