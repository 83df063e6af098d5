import type { Id, LooseList } from '@/app/values'

export interface Prize {
  id: Id
  /** Its place, from 1. */
  serial_number: Id
  /** 0: nothing is won. */
  draw_goods_id?: Id
  title?: string
  image?: string
}

/** A draw, as its operator has set it up. */
export interface DrawInfo {
  /** 1: three prizes a row, 2: four, 3: a wheel. */
  type?: Id
  /** 0: codes are never taken, 1: only they, once the free draws are gone, else codes or points. */
  usetype?: Id
  visit?: Id
  pv?: Id
  prize?: Id
  user_integral?: Id
  surplus_total_join_times?: Id
  surplus_day_join_times?: Id
  surplus_day_parin_times?: Id
  integral_consume?: Id
  /** HTML. */
  introduce?: string
  background_music?: string
  /** Plays while the game runs. */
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

/** A game that shows prizes: it moves to the one at this place, and rests there. */
export interface Game {
  moveTo(place: number): Promise<void>
}

/** The request of a draw, with the code that pays for it, if any. */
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
