import type { Actions } from '../city/actions.ts'
import type { City } from '../city/city.ts'

/** What the members do for a living: one business card each. */
const trades: [position: string, company: string, one: string, two: string][] = [
  ['平面设计师', '半亩书店', '设计', '品牌'],
  ['掌勺', '周伯面馆', '餐饮', '面馆'],
  ['店主', '小满茶事', '餐饮', '茶饮'],
  ['摄影师', '', '设计', '摄影'],
  ['修理师傅', '', '服务', '维修'],
  ['花艺师', '', '服务', '鲜花'],
  ['老板', '渔舟海鲜排档', '餐饮', '海鲜'],
  ['烘焙师', '唐果家的烤箱', '餐饮', '烘焙'],
]

const cards = (city: City) =>
  trades.map(([position, company, oneCateName, twoCateName], at) => {
    const { mid, nickname, avatar, mobile, about, addresses } = city.members[at]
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
    homeList({ city, member, fields: { page = '1', city_id = '', sort } }) {
      const district = city_id.endsWith('00') ? '' : city_id
      const found = cards(city).filter((card) => !district || card.areaid === district)
      if (sort === '2') found.reverse()
      const size = 5
      const from = (Number(page) - 1) * size
      const is_have = found.some((card) => card.mid === member?.mid) ? 1 : 0
      return { list: found.slice(from, from + size), total: Math.ceil(found.length / size), is_have }
    },
  },
} satisfies Actions
