import type { Actions } from '../city/actions.ts'

export default {
  goods: {
    /** The merchant's text and pictures for promoting the goods. */
    getGoodsExtensionInfo({ city, fields }) {
      const { name, about, price, pictures } = city.goods(fields.id)
      const extension_text = `【${name}】\n${about}\n到手只要 ${price} 元！\n\n我已经买过一次，东西和图片里一样。名额不多，想要的朋友点开链接就能下单，有问题随时问我。`
      return { extension_text, extension_img: pictures }
    },
  },
} satisfies Actions
