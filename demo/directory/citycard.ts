/*
 * Answers the business card requests: a filtered list, the member's own cards, one card by id, and
 * saving a card as a favourite. No card is stored. Each request builds the cards again from the
 * fixed rows and the member records, and the handlers then search or filter that new array. The
 * favourites are the one thing changed here, and homeList reads them back for its is_collect
 * filter.
 */
import { changeFavourite, favouritesOf } from '../account/favourites.ts'
import { type Actions, signedIn } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { isWithin } from '../city/places.ts'
import { byId, pageOf } from '../city/records.ts'
import { tradeClasses } from './setup.ts'

/** What the members do for a living: one business card each. */
const trades: [mid: number, position: string, company: string, one: string, two: string][] = [
  [1001, '平面设计师', '半亩书店', '设计', '品牌'],
  [1002, '掌勺', '周伯面馆', '餐饮', '面馆'],
  [1003, '店主', '小满茶事', '餐饮', '茶饮'],
  [1004, '摄影师', '', '设计', '摄影'],
  [1005, '修理师傅', '', '服务', '维修'],
  [1006, '花艺师', '', '服务', '鲜花'],
  [1007, '老板', '渔舟海鲜排档', '餐饮', '海鲜'],
  [1008, '烘焙师', '唐果家的烤箱', '餐饮', '烘焙'],
]

/**
 * The id is the row's position plus one, so moving or removing a row would point saved favourites
 * at other cards. The fourth row (at = 3) gets id 4, pv 269, total_collect 32 and laud 28. Each
 * member listed needs at least one address, because addresses[0] is read without a check.
 */
const cards = (city: City) =>
  trades.map(([member, position, company, oneCateName, twoCateName], at) => {
    const { mid, nickname, avatar, mobile, about, addresses } = city.member(member)
    return {
      id: at + 1,
      mid,
      logo: avatar,
      name: nickname,
      position,
      company,
      address: addresses[0].place,
      areaid: String(addresses[0].areaid),
      desc: about,
      oneCateName,
      twoCateName,
      mobile,
      show_mobile: 1,
      pv: 320 - 17 * at,
      total_collect: 41 - 3 * at,
      laud: 25 + at,
    }
  })

export default {
  citycard: {
    // A category id that isn't found leaves `one` or `two` undefined, which switches that filter
    // off instead of emptying the list.
    homeList({ city, member, fields }) {
      const { page, city_id = '', cate_one, cate_two, sort, search = '', is_collect } = fields
      const kept = favouritesOf(city, member, 'card')
      const one = tradeClasses.find(({ id }) => id === Number(cate_one))
      const two = one?.list?.find(({ id }) => id === Number(cate_two))
      const found = cards(city).filter(
        (card) =>
          isWithin(card.areaid, city_id) &&
          (is_collect !== '1' || kept.includes(card.id)) &&
          (!one || card.oneCateName === one.name) &&
          (!two || card.twoCateName === two.name) &&
          `${card.name}${card.position}`.includes(search),
      )
      // Reversing in place is harmless, since filter has just made this array.
      if (sort === '2') found.reverse()
      const is_have = trades.some(([mid]) => mid === member?.mid) ? 1 : 0
      const { rows, pages } = pageOf(found, page, 5)
      return { list: rows, total: pages, is_have }
    },

    myCard(ask) {
      const mine = cards(ask.city).filter(({ mid }) => mid === signedIn(ask).mid)
      return { list: mine, total: 1 }
    },
    cardInfo: ({ city, fields }) => byId(cards(city), fields.id, '名片不存在或已删除'),

    // Takes the id from the card found, which is a number: homeList compares ids strictly, so the
    // text from the request wouldn't match there.
    cardCollect(ask) {
      const card = byId(cards(ask.city), ask.fields.id, '名片不存在或已删除')
      changeFavourite(ask.city, signedIn(ask), 'card', card.id)
    },
  },
} satisfies Actions
