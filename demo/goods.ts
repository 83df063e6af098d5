/*
 * Builds the promotion text and four picture names for goods, using the subject that the posters
 * show.
 */
import type { Module } from './city.ts'
import { subjectOf } from './posters.ts'

/** The goods kinds of the promotion materials, as posters number them. */
const posterTypes: Record<string, string> = { 1: '3', 2: '4', 3: '6', 7: '7' }

export default {
  getGoodsExtensionInfo({ city, fields }) {
    // A type that isn't in the table is looked up as '7'.
    const goods = subjectOf(city, posterTypes[fields.type] ?? '7', fields.id)
    return {
      extension_text: `【${goods?.title}】\n${goods?.note}\n到手只要 ${goods?.price} 元！\n\n我已经买过一次，东西和图片里一样。名额不多，想要的朋友点开链接就能下单，有问题随时问我。`,
      extension_img: [1, 2, 3, 4].map((at) => goods?.img.replace('.', `-${at}.`)),
    }
  },
} satisfies Module
