import type { Actions } from '../city/actions.ts'
import { currentAgent } from '../city/agents.ts'
import { goodsKinds } from '../city/goods.ts'
import { setUp } from '../city/setUp.ts'
import { goodsCard } from '../goods/goodsCards.ts'
import { frontPage } from './designedPages.ts'
import { keyed } from './sections.ts'

const settings = (title: string, more: object = {}) => ({ title, background: '#f7f7f7', music: '', ...more })

export default {
  platform: {
    newHomePage(ask) {
      const copyurl = [
        { text: '关于我们', url: 'pages/mainPages/agreement/agreement?agremType=user' },
        { text: '联系客服', url: 'pages/subPages/customer/customer' },
      ]
      const agent = currentAgent(ask.city.agents, ask.fields)
      const page = settings(`${agent.areaname.replace('市', '')}生活`, {
        copytext: ['青澜生活 · 一座城，一个应用'],
        copyurl,
        redpackflag: 1,
      })
      return { adv: ask.city.advert ?? '', page, menu: '', item: frontPage(ask).map((_, at) => `home-${at}`) }
    },

    getItemParams: (ask) => frontPage(ask)[Number(ask.fields.item_key?.split('-')[1])],

    HomePage(ask) {
      const { title, music, sections } = setUp(ask.city, 'pages', ask.fields.type) ?? setUp(ask.city, 'pages', '1')!
      return { adv: '', page: settings(title, { music }), menu: '', item: keyed(sections(ask)) }
    },

    getRecommendGoods(ask) {
      const { city, fields } = ask
      const kind = city.stock.find((one) => String(one.id) === fields.id)?.kind
      const others = city.stock.filter(
        (one) => String(one.id) !== fields.id && one.stock > 0 && one.kind !== 'citydelivery',
      )
      const like = (one: (typeof others)[number]) =>
        one.kind === kind || String(goodsKinds[one.kind]) === fields.type ? 1 : 0
      return others
        .sort((a, b) => like(b) - like(a) || b.likes - a.likes)
        .slice(0, 6)
        .map((one) => goodsCard(ask, one))
    },
  },
} satisfies Actions
