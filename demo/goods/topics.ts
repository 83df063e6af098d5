/*
 * Answers the request for a themed page of rush sales with the topic's picture, colour, rules and
 * goods cards.
 */
import { type Actions, Refusal } from '../city/actions.ts'
import { parsePlace } from '../city/places.ts'
import { toGoodsCard } from './goodsCards.ts'

/** Themed sets of rush sales. */
const topics: Record<string, { picture: string; link: string; colour: string; rule: string; goods: number[] }> = {
  3: {
    picture: '/pictures/scenes/market.png',
    link: 'pages/subPages2/coursegoods/localindex/localindex?type=3',
    colour: '#fdeeeb',
    rule: '<p>从早上的一碗面，到晚上的一盏灯。</p><ul><li>每件商品按各自的时间开抢，抢完为止</li><li>付款后到店出示券码，没用完随时可退</li></ul>',
    goods: [101, 104, 102, 103, 108, 110],
  },
}

export default {
  rush: {
    specialInfo(context) {
      const { city, fields } = context
      const topic = topics[fields.id]
      // An unknown id is refused here, before the topic's fields are read.
      if (!topic) throw new Refusal('专题不存在')
      // The goods are looked up one by one by id, so the cards follow the order written in the
      // topic and are neither filtered nor paged as in lists.ts.
      return {
        thumb: topic.picture,
        rule: topic.rule,
        bgcolor: topic.colour,
        imglink: topic.link,
        list: topic.goods.map((id) => toGoodsCard(context, city.goods(id), parsePlace(fields))),
      }
    },
  },
} satisfies Actions
