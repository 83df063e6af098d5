/*
 * Answers the city picker, either with search results or with the full list grouped by initial.
 * Both start from atlas, which joins the fixed names with region ids and with the coordinates of
 * the agents. The two answers key `citylist` differently: by full pinyin for a search, by capital
 * letter otherwise.
 */
import type { ActionContext, Actions } from '../city/actions.ts'
import { getCities } from '../city/regions.ts'

/** Cities that the app offers, with pinyin and name. Only a few of them have an operator. */
const cities = `
  anqing 安庆市, anshun 安顺市, baoding 保定市, beihai 北海市, bengbu 蚌埠市, changzhou 常州市, chengdu 成都市, dalian 大连市,
  dandong 丹东市, eerduosi 鄂尔多斯市, foshan 佛山市, fuzhou 福州市, ganzhou 赣州市, guilin 桂林市, hangzhou 杭州市,
  huangshan 黄山市, huzhou 湖州市, jiaxing 嘉兴市, jingdezhen 景德镇市, jinhua 金华市, kaifeng 开封市, kunming 昆明市,
  lanzhou 兰州市, lishui 丽水市, luoyang 洛阳市, mianyang 绵阳市, nanjing 南京市, ningbo 宁波市, panzhihua 攀枝花市,
  putian 莆田市, qinglan 青澜市, quanzhou 泉州市, quzhou 衢州市, rizhao 日照市, shaoxing 绍兴市, songyu 松屿市, suzhou 苏州市,
  taizhou 台州市, tianshui 天水市, wenzhou 温州市, wuxi 雾溪市, xiamen 厦门市, xuzhou 徐州市, yangzhou 扬州市, yichang 宜昌市,
  yundu 云渡市, zhoushan 舟山市, zhuhai 珠海市`
  .split(',')
  .map((line) => line.trim().split(' '))

/** Ids of the operators (`aid`) whose city list also asks for a place in the selected city. */
const asksForPlace = ['2']

function atlas({ city }: ActionContext) {
  const areas = new Map(getCities().map(({ id, name }) => [name, id]))
  return cities.map(([pinyin, name]) => {
    // Regions are matched by the exact name, including "市". A city without a match keeps an empty
    // id, and one without an agent has empty coordinates.
    const id = areas.get(name) ?? ''
    const { lat = '', lng = '' } = city.agents.find(({ areaid }) => areaid === id) ?? {}
    return { id, name, pinyin, lat, lng }
  })
}

export default {
  platform: {
    cityList(context) {
      const all = atlas(context)
      const { keyword, aid } = context.fields
      if (keyword !== undefined) {
        const word = keyword.trim().toLowerCase()
        // Names match anywhere, pinyin only from its start: "zhou" finds zhoushan but not suzhou.
        // An empty keyword matches all cities.
        const found = all.filter(({ name, pinyin }) => name.includes(word) || pinyin.startsWith(word))
        return { citylist: Object.fromEntries(found.map((one) => [one.pinyin, one])) }
      }
      const { agents } = context.city
      const under = (initial: string) => all.filter(({ pinyin }) => pinyin.startsWith(initial))
      // The letters follow the order of `cities`, so that list has to stay sorted by pinyin.
      const initials = [...new Set(all.map(({ pinyin }) => pinyin[0]))]
      return {
        citylist: Object.fromEntries(initials.map((initial) => [initial.toUpperCase(), under(initial)])),
        hotcity: all.filter(({ id }) => agents.some(({ areaid }) => areaid === id)),
        location: asksForPlace.includes(aid) ? 1 : 0,
      }
    },
  },
} satisfies Actions
