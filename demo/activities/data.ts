import { Refusal } from '../city/actions.ts'
import { day, formatDate } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { credit } from '../city/money.ts'
import { getAvailablePoints } from '../city/orders.ts'
import { newId, perCity } from '../city/records.ts'
import { registerAgreedPrice } from '../orders/buy.ts'
import { cardCodes } from '../wallet/cards.ts'

/** Goods, points, an activation code for a membership card, or nothing. */
export interface Prize {
  title: string
  image: string
  goods?: number
  points?: number
  card?: true
}

interface DrawGame {
  id: number
  /** 1: grid with three columns, 2: grid with four columns, 3: wheel. */
  type: 1 | 2 | 3
  /** How users pay once the free draws are gone. 0: with points, 1: with a draw code, 2: with either. */
  usetype: 0 | 1 | 2
  free: number
  cost: number
  gifts: Prize[]
}

const nothing: Prize = { title: '', image: '' }
const picture = (art: string) => `/pictures/goods/${art}.png`
const noodles: Prize = { title: '虾爆鳝面一碗', image: picture('steaming-bowl_shrimp'), goods: 101 }
const few: Prize = { title: '20 积分', image: picture('coin'), points: 20 }
const many: Prize = { title: '88 积分', image: picture('money-bag'), points: 88 }
const card: Prize = { title: '一卡通体验码', image: picture('credit-card'), card: true }

export const drawGames = perCity((): DrawGame[] => [
  {
    id: 1,
    type: 1,
    usetype: 0,
    free: 3,
    cost: 10,
    gifts: [few, nothing, noodles, few, many, nothing, card, few, nothing],
  },
  {
    id: 2,
    type: 2,
    usetype: 2,
    free: 1,
    cost: 20,
    gifts: [few, nothing, many, few, nothing, noodles, few, nothing, card, few, many, nothing],
  },
  { id: 3, type: 3, usetype: 1, free: 1, cost: 5, gifts: [many, nothing, few, noodles, nothing, few, card, nothing] },
])

export interface Draw {
  id: number
  game: number
  mid: number
  place: number
  time: number
  claimed: boolean
}
export const draws = perCity(({ founded }): Draw[] => [
  { id: 11401, game: 1, mid: 1004, place: 2, time: founded - day, claimed: true },
  { id: 11402, game: 1, mid: 1011, place: 4, time: founded - 0.5 * day, claimed: true },
  { id: 11403, game: 1, mid: 1001, place: 2, time: founded - 2 * day, claimed: false },
  { id: 11404, game: 2, mid: 1001, place: 8, time: founded - 3 * day, claimed: false },
])

/** Returns the activation code for a membership card that was won. */
export const getCardCode = ({ id }: Pick<Draw, 'id'>) => `YKT${id}`

export const getPrize = (city: City, { game, place }: Draw) =>
  drawGames(city).find(({ id }) => id === game)!.gifts[place]

/** Returns how many draws a member has left today: free draws, and all draws. */
export function countDrawsLeft(city: City, { id, free }: DrawGame, mid?: number) {
  const today = formatDate(city.now())
  const used = draws(city).filter((one) => one.game === id && one.mid === mid && formatDate(one.time) === today).length
  return { free: Math.max(0, free - used), all: Math.max(0, 10 - used) }
}

/** Draw codes. Each member can use each code once. */
const codes = ['20260101', '20260606']
const usedCodes = perCity(() => new Set<string>())

/** Draws a prize for free, with a draw code, or for points. Returns the position of the prize, from 1. */
export function drawPrize(city: City, game: DrawGame, member: Member, code = '') {
  const left = countDrawsLeft(city, game, member.mid)
  if (!left.all) throw new Refusal('今天的次数用完了，明天再来吧')
  if (code) {
    const use = `${member.mid} ${code}`
    if (!codes.includes(code)) throw new Refusal('抽奖码不正确')
    if (usedCodes(city).has(use)) throw new Refusal('这个抽奖码已经用过了')
    usedCodes(city).add(use)
  } else if (!left.free) {
    if (game.usetype === 1) throw new Refusal('请使用抽奖码抽奖')
    if (getAvailablePoints(city, member) < game.cost) throw new Refusal('积分不足')
    credit(member, -game.cost, '抽奖', city.now(), 'points')
  }
  const place = (draws(city).length * 5 + member.mid) % game.gifts.length
  const { points, card } = game.gifts[place]
  if (points) credit(member, points, '抽奖奖励', city.now(), 'points')
  const id = newId(draws(city))
  if (card) cardCodes(city).set(getCardCode({ id }), 30)
  draws(city).push({ id, game: game.id, mid: member.mid, place, time: city.now(), claimed: Boolean(points) })
  return place + 1
}

registerAgreedPrice('drawid', (city, { mid }, id) => {
  const won = draws(city).find((one) => String(one.id) === id && one.mid === mid)
  const goods = won && getPrize(city, won).goods
  return goods ? { goods, price: 0 } : undefined
})
