/*
 * Answers the app's requests for the home page, for operator pages and for recommended goods.
 * newHomePage sends page settings and a list of keys, and getItemParams later returns the content
 * for one key. Both call createFrontPage, so a key is a position in its array. HomePage instead
 * sends all sections of a page in one answer.
 */
import type { Actions } from '../city/actions.ts'
import { currentAgent } from '../city/agents.ts'
import { goodsKinds } from '../city/goods.ts'
import { findOperatorSetup } from '../city/operatorSetup.ts'
import { toGoodsCard } from '../goods/goodsCards.ts'
import { createFrontPage } from './designedPages.ts'
import { toKeyedRecord } from './sections.ts'

const settings = (title: string, more: object = {}) => ({ title, background: '#f7f7f7', music: '', ...more })

export default {
  platform: {
    newHomePage(context) {
      const copyurl = [
        { text: '关于我们', url: 'pages/mainPages/agreement/agreement?agremType=user' },
        { text: '联系客服', url: 'pages/subPages/customer/customer' },
      ]
      const agent = currentAgent(context.city.agents, context.fields)
      const page = settings(`${agent.areaname.replace('市', '')}生活`, {
        copytext: ['青澜生活 · 一座城，一个应用'],
        copyurl,
        redpackflag: 1,
      })
      return {
        adv: context.city.advert ?? '',
        page,
        menu: '',
        item: createFrontPage(context).map((_, at) => `home-${at}`),
      }
    },

    // The key home-3 gives index 3, the fourth section. A missing key gives NaN as the index and
    // so undefined.
    getItemParams: (context) => createFrontPage(context)[Number(context.fields.item_key?.split('-')[1])],

    HomePage(context) {
      // A type without a page falls back to page 1, which must exist, as the destructuring would
      // fail on undefined.
      const { title, music, sections } =
        findOperatorSetup(context.city, 'pages', context.fields.type) ?? findOperatorSetup(context.city, 'pages', '1')!
      return { adv: '', page: settings(title, { music }), menu: '', item: toKeyedRecord(sections(context)) }
    },

    getRecommendGoods(context) {
      const { city, fields } = context
      const kind = city.goodsOnSale.find((one) => String(one.id) === fields.id)?.kind
      const others = city.goodsOnSale.filter(
        (one) => String(one.id) !== fields.id && one.stock > 0 && one.kind !== 'citydelivery',
      )
      // Matching goods score 1 and come first; likes decide within each group.
      const like = (one: (typeof others)[number]) =>
        one.kind === kind || String(goodsKinds[one.kind]) === fields.type ? 1 : 0
      return others
        .sort((a, b) => like(b) - like(a) || b.likes - a.likes)
        .slice(0, 6)
        .map((one) => toGoodsCard(context, one))
    },
  },
} satisfies Actions
