interface GoodsPageExtras {
  /** The buyer must accept the purchase notice. */
  mustRead?: true
  video?: string
  music?: string
  /** The page invites viewers to become dealers. */
  recruits?: true
  /** Group buys only: sets `pddfoot`, which changes the texts of the buttons. */
  otherBar?: true
  /** The store's own bargain rules. */
  rules?: { playtitle: string; playdesc: string; playdetail: string }
}

export const goodsPageExtras: Record<number, GoodsPageExtras> = {
  102: { video: '/pictures/film.webm' },
  106: { mustRead: true },
  107: { recruits: true },
  14001: { recruits: true },
  108: { music: '/music/lake.wav' },
  304: { mustRead: true },
  305: { otherBar: true },
  306: { music: '/music/lake.wav' },
  507: { mustRead: true },
  702: { mustRead: true },
  705: {
    rules: {
      playtitle: '月下砍价',
      playdesc: '叫上七位邻居，一坛米酒砍到底',
      playdetail: '每位邻居砍一刀，砍多砍少看手气。\n砍完两天内来吧台付款取酒。\n喝醉了不算砍。',
    },
  },
}

export const tagExplanations: Record<string, string> = {
  免预约: '营业时间内直接到店，高峰可能要等位。',
  不甜包退: '收到后一天内说一声就退，不用寄回。',
  免押金: '登记手机号即可取车。',
  不满意重做: '三天内免费再来一次。',
  可续水: '茶叶不换，热水管够。',
  全程看得见: '洗护间是玻璃墙，您可以坐在外面喝茶。',
}

/** Chat groups by the main category of the store. */
const groups: Record<number, [art: string, name: string, introduce: string, word: string]> = {
  1: ['busts-in-silhouette', '青澜吃货群', '五百位邻居，每天说一家店', '吃货'],
  4: ['kite', '周末去哪儿', '谁有空，谁带路，这里说一声', '周末'],
}
export function findChatGroup(cate: number, phone: string) {
  const [art, name, introduce, community_id] = groups[Math.floor(cate / 100)] ?? []
  return name ? { imgUrl: `/pictures/logos/${art}.png`, name, introduce, community_id, phone } : ''
}
