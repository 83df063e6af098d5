/*
 * Runs a lottery in rounds: members collect codes, and each finished round gives up to three of
 * them a prize. Codes come from paid orders and from visitors who open a shared link, and
 * `giveCode` puts them into the round that is running. No timer draws the winners: `drawnCodes`
 * does it when a page asks, and writes the `tier` into the shared codes. A prize is collected as
 * an order at price 0 whose `prize` names the code, and `claimed` looks for that order.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { day, formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { onOrderPaid, onOrderReversed } from '../city/orders.ts'
import { getById, newId, paginate, perCity } from '../city/records.ts'
import { toGoodsCard } from '../goods/goodsCards.ts'
import { registerAgreedPrice } from '../orders/buy.ts'

/** A round of the lottery. It is drawn at the time `ends`, or once there are `enough` codes. */
interface Issue {
  id: number
  number: number
  ends?: number
  /**
   * Such a round has no `ends` at first. It gets one when `drawnCodes` finds enough codes.
   */
  enough?: number
}
interface Code {
  id: number
  issue: number
  mid: number
  text: string
  plugin: string
  /** How the code was earned: with an `order`, or by a `visitor` who opened a shared link. */
  order?: number
  /**
   * Remembered so that one visitor doesn't earn the same sharer a second code.
   */
  visitor?: number
  /** 1: first prize, 2: second prize, 3: third prize. */
  tier?: number
  claimed?: boolean
}

const lottery = 1
export const lotteryTitle = '湖边有礼 · 月月抽'
/**
 * Buying one of these earns codes, and they are also the prizes. The order matters: tier 1 wins
 * the first, 14002, and tier 3 the last, 14001.
 */
const goods = [14002, 201, 14001]
/** Paying a bill at this store earns a code. */
const teahouse = 3
const tiers = ['one', 'two', 'thr'] as const

/**
 * Keep the rounds in order of time and with rising ids: `running` takes the first one that isn't
 * over, and `getRecordList` compares ids to hide later rounds.
 */
const issues = perCity(({ founded }): Issue[] => [
  { id: 11501, number: 1, ends: founded - 30 * day },
  { id: 11502, number: 2, ends: founded - 2 * day },
  { id: 11503, number: 3, ends: founded + 2.4 * day },
  { id: 11504, number: 4, enough: 12 },
])
export const lotteryCodes = perCity((): Code[] => {
  const row = (id: number, issue: number, mid: number, plugin: string, tier?: number) => ({
    id,
    issue,
    mid,
    plugin,
    tier,
    text: `QL${id * 37}`,
  })
  return [
    row(11601, 11502, 1004, 'rush', 1),
    row(11602, 11502, 1001, 'payonline', 2),
    row(11603, 11502, 1011, 'drawshare', 3),
    row(11604, 11502, 1001, 'rush'),
    row(11605, 11503, 1001, 'citydelivery'),
    row(11606, 11503, 1006, 'rush'),
    row(11607, 11501, 1013, 'groupon', 1),
  ]
})
const isDrawn = (city: City, { ends }: Issue) => ends !== undefined && ends <= city.now()
const running = (city: City) => issues(city).find((one) => !isDrawn(city, one))

/** Returns all codes. First it draws the winners of finished rounds: one for each prize, and nobody wins twice. */
function drawnCodes(city: City) {
  const all = lotteryCodes(city)
  for (const issue of issues(city)) {
    const codes = all.filter((one) => one.issue === issue.id)
    // A round with `enough` closes here and not when the last code is added, so it can collect
    // more codes than it needs until a page calls this. `??=` keeps the first closing time on
    // later calls. As that time is now, the round counts as drawn on the next line.
    if (issue.enough && codes.length >= issue.enough) issue.ends ??= city.now()
    // A single `tier` marks the round as done, so repeated calls never change its winners.
    if (!isDrawn(city, issue) || codes.some(({ tier }) => tier)) continue
    // Mixes the codes in a repeatable way. Codes 11605 and 11606 get the keys 0 and 4, so if the
    // third round ended with just these two, member 1001 would win the first prize and member 1006
    // the second.
    const mixed = codes.toSorted((one, other) => ((one.id * 37) % 11) - ((other.id * 37) % 11))
    // Keeps the first code of each member in the mixed order. With fewer than three members, the
    // lower prizes stay without a winner.
    const lucky = mixed.filter(({ mid }, at) => mixed.findIndex((one) => one.mid === mid) === at)
    for (const [at, code] of lucky.slice(0, tiers.length).entries()) code.tier = at + 1
  }
  return all
}

/**
 * When no round is running, the code is dropped without an error.
 */
function giveCode(city: City, mid: number, plugin: string, by: Pick<Code, 'order' | 'visitor'>) {
  const issue = running(city)
  const all = lotteryCodes(city)
  const id = newId(all)
  if (issue) all.push({ id, issue: issue.id, mid, text: `QL${id * 37}`, plugin, ...by })
}

onOrderPaid('any', ({ id, buyer, store, plugin, lines, prize }, city) => {
  // Collecting a prize is an order too, and must not earn new codes.
  if (prize) return
  for (const line of lines.filter((one) => goods.includes(one.goods ?? 0))) {
    // One code for each piece: a line with 3 pieces gives three.
    for (let piece = 0; piece < line.num; piece++) giveCode(city, buyer, plugin, { order: id })
  }
  if (plugin === 'halfcard' && store === teahouse) giveCode(city, buyer, 'payonline', { order: id })
})
onOrderReversed('any', ({ id }, city) => {
  const all = lotteryCodes(city)
  // Codes that have won stay, even if their order is reversed. `filter` returns a new array, so
  // removing entries from `all` doesn't upset the loop.
  for (const code of all.filter(({ order, tier }) => order === id && !tier)) all.splice(all.indexOf(code), 1)
})

/**
 * Codes without a tier would get the first prize here, so callers check `tier` first.
 */
const prizeOf = (city: City, { tier = 1 }: Code) => city.goods(goods[tier - 1])
const items = (context: ActionContext) => [
  ...goods.map((id) => {
    const {
      plugin,
      storename,
      logo: thumb,
      goods_name: name,
      price,
      url,
    } = toGoodsCard(context, context.city.goods(id))
    const { logo: storelogo } = context.city.store(context.city.goods(id).store)
    return { plugin, storelogo, storename, distance: '', thumb, name, price: price.toFixed(2), url }
  }),
  {
    plugin: 'store',
    thumb: context.city.store(teahouse).logo,
    name: context.city.store(teahouse).name,
    gid: teahouse,
    payurl: '1',
    deliveurl: '',
  },
]

// Lets the winner, and nobody else, order the prize for nothing. The tier must have been set by an
// earlier `drawnCodes`, as this reads the codes without drawing.
registerAgreedPrice('luckydrawid', (city, { mid }, id) => {
  const code = lotteryCodes(city).find((one) => String(one.id) === id && one.mid === mid && one.tier)
  return code && { goods: prizeOf(city, code).id, price: 0 }
})

/**
 * A cancelled order doesn't count, so the winner can collect the prize again.
 */
const claimed = (city: City, code: Code) =>
  code.claimed || city.orders.some(({ prize, state }) => prize === `luckydrawid ${code.id}` && state !== 'cancelled')

export default {
  luckydraw: {
    drawPageInfo(context) {
      const { city, fields, member } = context
      // This has to run before `running` and `isDrawn`, because it may set the end of a round that
      // has enough codes.
      const all = drawnCodes(city)
      const issue = fields.recordid
        ? getById(issues(city), fields.recordid, '没有找到这一期')
        : (running(city) ?? issues(city).at(-1)!)
      const codes = all.filter((one) => one.issue === issue.id)
      const over = isDrawn(city, issue)
      // Without a `recordid`, include unclaimed prizes from earlier rounds.
      const won = (fields.recordid ? codes : all).find(
        (one) => one.tier && one.mid === member?.mid && !claimed(city, one),
      )
      // Builds one pair of fields for each tier, such as `onecodenum` and `onecodes` for the first
      // prize. They are merged into the answer below.
      const winners = tiers.map((name, at) => {
        const list = over ? codes.filter(({ tier }) => tier === at + 1) : []
        const rows = list.map(({ mid, text }) => {
          const { avatar, nickname } = city.member(mid)
          return { avatar, nickname, codenum: text, own: mid === member?.mid ? 1 : 0 }
        })
        return { [`${name}codenum`]: rows.length, [`${name}codes`]: rows }
      })
      // `supstatus` tells what `supnum` counts: with 1 the codes still needed, with 0 the whole
      // seconds until the end. `mycodestatus` is the tier plus 1, so a first prize gives 2, and 0
      // means no unclaimed prize.
      return {
        adv: [{ thumb: '/pictures/scenes/lake.png', link: 'pages/subPages2/drawGame/drawGame?id=2' }],
        supstatus: issue.enough ? 1 : 0,
        supnum: issue.enough
          ? Math.max(0, issue.enough - codes.length)
          : Math.max(0, Math.floor((issue.ends! - city.now()) / 1000)),
        luckylist: all
          .filter(({ tier }) => tier)
          .map((one) => ({ ...city.member(one.mid), token: '', goodsname: prizeOf(city, one).name }))
          .map(({ avatar, nickname, goodsname }) => ({ avatar, nickname, goodsname })),
        prize: goods.map((id) => ({ image: city.goods(id).picture, title: city.goods(id).name, number: 1 })),
        tips: '每买一件活动商品，就多一个抽奖码。',
        headlist: [...new Set(codes.map(({ mid }) => mid))].map((mid) => ({ avatar: city.member(mid).avatar })),
        joinnum: codes.length,
        ...Object.assign({}, ...winners),
        mycode: codes.filter(({ mid }) => mid === member?.mid).map(({ text }) => ({ codenum: text })),
        buygoodslist: items(context),
        detail: '<p>到点开奖，抽奖码由系统随机抽取。</p><p>中奖后请在 15 天内领取。</p>',
        status: over ? 2 : 0,
        mycodeid: won ? won.id : 0,
        mycodestatus: won ? won.tier! + 1 : 0,
        mygoodslogo: won ? prizeOf(city, won).picture : '',
        mygoodstitle: won ? prizeOf(city, won).name : '',
        recordid: issue.id,
      }
    },

    /** The member who shared the link gets one code for each visitor. */
    getShareCode({ city, fields, member }) {
      const sharer = city.members.find(({ mid }) => String(mid) === fields.sharemid)
      if (!sharer || !member || sharer === member) return
      // This looks at all rounds, so a visitor who earned the sharer a code in one round earns
      // none in the next.
      const known = lotteryCodes(city).some((one) => one.mid === sharer.mid && one.visitor === member.mid)
      if (!known) giveCode(city, sharer.mid, 'drawshare', { visitor: member.mid })
    },

    getDrawGoods(context) {
      const { mid } = requireMember(context)
      const code = getById(drawnCodes(context.city), context.fields.id, '没有找到这个抽奖码')
      if (code.mid !== mid || !code.tier) throw new Refusal('这个抽奖码没有中奖')
      if (claimed(context.city, code)) throw new Refusal('奖品已经领取过了')
      return { goodsid: prizeOf(context.city, code).id, plugin: 1 }
    },

    goodsListInfo: (context) => ({
      adv: [{ thumb: '/pictures/scenes/market.png', link: '' }],
      buygoodslist: items(context),
    }),

    getCodeList(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      // 0: not drawn yet, 1: nothing won, 2 to 4: first to third prize.
      const stateOf = (code: Code) =>
        isDrawn(city, getById(issues(city), code.issue, '')) ? (code.tier ? code.tier + 1 : 1) : 0
      // The tabs are, from 0: all codes, waiting, won, and not won.
      const inTab = (state: number) => [true, state === 0, state > 1, state === 1][Number(fields.status)]
      const own = drawnCodes(city).filter((one) => one.mid === mid && inTab(stateOf(one)))
      const { rows, pages } = paginate(own, fields.page)
      return {
        list: rows.map((one) => ({
          id: one.id,
          recordid: one.issue,
          drawid: lottery,
          drawname: lotteryTitle,
          codenum: one.text,
          status: stateOf(one),
          plugin: one.plugin,
          goodlogo: one.tier ? prizeOf(city, one).picture : '',
          goodname: one.tier ? prizeOf(city, one).name : '',
          is_get: claimed(city, one) ? 1 : 0,
        })),
        pagetotal: pages,
      }
    },

    // Lists the rounds up to the running one, newest first. When none is running, each id is
    // compared with itself, so all rounds appear.
    getRecordList: ({ city, fields }) =>
      paginate(
        issues(city)
          .filter(({ id }) => id <= (running(city)?.id ?? id))
          .reverse(),
        fields.page,
      ).rows.map((issue) => ({
        id: issue.id,
        drawid: lottery,
        logo: city.goods(goods[0]).picture,
        issueno: issue.number,
        title: lotteryTitle,
        drawtime: isDrawn(city, issue) ? formatDateTime(issue.ends!) : 0,
        status: isDrawn(city, issue) ? 2 : 0,
      })),
  },
} satisfies Actions
