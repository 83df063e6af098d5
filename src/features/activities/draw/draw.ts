import type { LooseList, Value } from '@/app/values'

export interface Prize {
  id: Value
  /** Position of the prize in the game, from 1. */
  serial_number: Value
  /** 0: no prize. */
  draw_goods_id?: Value
  title?: string
  image?: string
}

export interface DrawInfo {
  /** 1: grid with three columns, 2: grid with four columns, 3: wheel. */
  type?: Value
  /** How users pay once the free draws are gone. 0: with points, 1: with a draw code, otherwise with either. */
  usetype?: Value
  visit?: Value
  pv?: Value
  prize?: Value
  user_integral?: Value
  surplus_total_join_times?: Value
  surplus_day_join_times?: Value
  surplus_day_parin_times?: Value
  integral_consume?: Value
  /** Rules of the draw, as HTML. */
  introduce?: string
  background_music?: string
  /** Address of the sound that plays while the game runs. */
  use_music?: string
  share_image?: LooseList<string>
  background_image?: string
  not_prize_image?: string
  prize_image?: string
  start_image?: string
  button_draw?: string
  button_more?: string
  button_prize?: string
  bg_color?: string
  button_color?: string
  button_shadow?: string
  wheel_bg?: LooseList<string>
}

export const isWin = ({ draw_goods_id }: Prize) => Number(draw_goods_id ?? 0) !== 0
export const noPrizeText = '谢谢参与'
export const prizeName = (prize: Prize) => (isWin(prize) ? prize.title : '') || noPrizeText

/** A component that shows the prizes. `moveTo` resolves when the game has stopped at the prize. */
export interface Game {
  moveTo(place: number): Promise<void>
}

/** Platform rule: wheels and grids send different fields. `code` is the draw code, if the user pays with one. */
export function buildDrawRequest({ type, usetype }: DrawInfo, id: string, code?: number) {
  if (Number(type) !== 3)
    return {
      action: `&p=draw&do=draw&id=${encodeURIComponent(id)}`,
      fields: { code: code ?? '', usetype: code === undefined ? '' : usetype },
    }
  return code !== undefined
    ? { action: '&p=draw&do=draw', fields: { id, code, usetype } }
    : { action: `&p=draw&do=draw&id=${encodeURIComponent(id)}`, fields: {} }
}
