/*
 * Answers the pages of the prize draws: showing a game, drawing, listing a member's prizes and
 * claiming them. Drawing goes through `drawPrize`, which appends to the shared `draws`, and the
 * other actions read the results back with `getPrize`. Goods are handed over by an order whose
 * `prize` is `drawid` and the id of the draw, so the prize list searches the orders to see what
 * was collected. Opening a shared game also rewards the sender, as a side effect of `home`.
 */
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import { credit } from '../city/money.ts'
import { getAvailablePoints, isValidOrder } from '../city/orders.ts'
import { getById, paginate, perCity } from '../city/records.ts'
import { getMenu } from '../platform/menus.ts'
import { cardCodes } from '../wallet/cards.ts'
import { countDrawsLeft, drawGames, drawPrize, draws, getCardCode, getPrize } from './data.ts'

/** Friends who opened a shared draw. The sender gets points for the first visit of each friend. */
const helps = perCity(() => [
  { game: 1, sender: 1001, friend: 1004, points: 5 },
  { game: 1, sender: 1001, friend: 1011, points: 5 },
])
function help({ city, fields, member }: ActionContext, game: number) {
  const sender = city.members.find(({ mid }) => String(mid) === fields.head_id)
  if (!sender || !member || sender === member) return
  const row = { game, sender: sender.mid, friend: member.mid, points: 5 }
  // A friend counts once for each sender and game, so reloading a shared page earns nothing more.
  // The same friend can still help another sender, or the same sender in another game.
  if (helps(city).some((one) => one.game === game && one.sender === row.sender && one.friend === row.friend)) return
  helps(city).push(row)
  credit(sender, row.points, '好友助力', city.now(), 'points')
}
/**
 * Without helpers, or for a visitor who isn't signed in, the result is an empty array instead of
 * an object. The total relies on each row being worth 5 points.
 */
function helpersOf({ city, member }: ActionContext, game: number) {
  const rows = helps(city).filter((one) => one.game === game && one.sender === member?.mid)
  const list = rows.map(({ friend, points }) => {
    const { avatar, nickname } = city.member(friend)
    return { avatar, nickname, total_integral: points }
  })
  return rows.length ? { total_friends: rows.length, total_integral: rows.length * 5, list } : []
}

const ways = ['可以用积分再抽', '凭抽奖码再抽，比如 20260101', '用积分或抽奖码再抽，比如 20260606']
/**
 * A request without an id gets game 1.
 */
const gameOf = ({ city, fields }: ActionContext) => getById(drawGames(city), fields.id || 1, '抽奖活动不存在')

export default {
  draw: {
    home(context) {
      const { city, member } = context
      const game = gameOf(context)
      help(context, game.id)
      const all = draws(city).filter((one) => one.game === game.id)
      // Without a member no draw matches, so visitors see the full daily allowance.
      const left = countDrawsLeft(city, game, member?.mid)
      const store = city.store(1)
      return {
        info: {
          type: String(game.type),
          usetype: String(game.usetype),
          visit: 318 + all.length,
          pv: 2046,
          prize: 127 + all.filter((one) => getPrize(city, one).title).length,
          user_integral: member ? getAvailablePoints(city, member) : 0,
          surplus_total_join_times: left.free,
          surplus_day_join_times: left.free,
          surplus_day_parin_times: left.all,
          integral_consume: game.cost,
          introduce: `<p>每天有免费机会，用完以后${ways[game.usetype]}。</p><p>奖品请在 30 天内领取。</p>`,
          background_music: game.type === 3 ? '/music/lake.wav' : '',
          use_music: game.type === 3 ? '/music/luck.wav' : '',
          share_image: ['/pictures/scenes/lake.png'],
        },
        prize: game.gifts.map(({ title, image, ...gift }, at) => ({
          id: game.id * 100 + at,
          serial_number: at + 1,
          draw_goods_id: Object.keys(gift).length ? game.id * 1000 + at : 0,
          title,
          image,
        })),
        record: all
          .filter((one) => getPrize(city, one).title)
          .map((one) => ({ id: one.id, nickname: city.member(one.mid).nickname, title: getPrize(city, one).title })),
        shop: [{ id: store.id, logo: store.logo, storename: store.name, goods_logo: '', goods_name: '虾爆鳝面' }],
        help: helpersOf(context, game.id),
        menu: getMenu(city, 'draw'),
      }
    },

    draw(context) {
      const member = requireMember(context)
      return { serial_number: drawPrize(context.city, gameOf(context), member, context.fields.code) }
    },

    prizeList(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      // Draws that won nothing have an empty title and are left out. Filtering makes a new array,
      // so sorting doesn't disturb the order of the stored draws.
      const own = draws(city)
        .filter((one) => one.mid === mid && getPrize(city, one).title)
        .sort((one, other) => other.time - one.time)
      const { rows, pages } = paginate(own, fields.page)
      return {
        list: rows.map((one) => {
          const { title, image, goods, card } = getPrize(city, one)
          // An order that `isValidOrder` rejects doesn't count, so its prize shows as not
          // collected again.
          const order = city.orders.find(
            ({ prize, ...rest }) => prize === `drawid ${one.id}` && isValidOrder({ ...rest, prize }),
          )
          // For a card, `is_get` is 3 while its code is still in `cardCodes` and 4 once it is
          // gone. Other prizes get 2 when ordered or claimed, otherwise 1. Points are credited
          // during the draw and stored as claimed, so they start at 2. Draw 11403, unclaimed
          // noodles, starts at 1 with goods 101.
          return {
            id: one.id,
            title,
            image,
            create_time: formatDateTime(one.time),
            is_get: card ? (cardCodes(city).has(getCardCode(one)) ? 3 : 4) : order || one.claimed ? 2 : 1,
            type: order ? 5 : 1,
            goods_id: goods ?? '',
            goods_plugin: goods ? '1' : '',
            order_id: order?.id ?? '',
            token_code: card ? getCardCode(one) : '',
          }
        }),
        total: pages,
      }
    },

    getPrize(context) {
      const { mid } = requireMember(context)
      const won = getById(draws(context.city), context.fields.id, '没有找到这份奖品')
      // Someone else's prize gets the same refusal as one that has been claimed.
      if (won.mid !== mid || won.claimed) throw new Refusal('奖品已经领取过了')
      won.claimed = true
      return new Success('领取成功')
    },

    shareSetInfo: () => ({ color: '#cc3522', image: '/pictures/scenes/market.png', url: '' }),
  },
} satisfies Actions
