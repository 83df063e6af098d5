/*
 * Runs the directory of business cards: listing and searching, liking and collecting, creating,
 * editing and paying. A new card starts as `unpaid`, and the payment for its plan sets its end
 * date and sends it to review, which makes it `open` or `refused`. Lists show a card only while it
 * is open and its `ends` lies ahead. Handlers change the card objects in `businessCards` directly,
 * and the payment callbacks hold on to the same objects.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { day, formatDate } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getFavouriteIds, removeFromFavourites, toggleFavourite } from '../city/favourites.ts'
import { onAccountDeleted } from '../city/members.ts'
import { placeFeeOrder } from '../city/orders.ts'
import { getFormFingerprint } from '../city/parseFields.ts'
import { isInRegion, type Place, parsePlace } from '../city/places.ts'
import { getById, type Id, newId, paginate, perCity, remove } from '../city/records.ts'
import { getCityId, getProvinceId } from '../city/regions.ts'
import { submitForReview } from '../city/review.ts'
import { getVisiblePosts } from '../posts/posts.ts'
import { cardTerms } from './agreements.ts'
import { cardCategories, firstCards } from './firstCards.ts'
import { findDuplicate, type Submission } from './submissions.ts'

interface Card extends Submission {
  name: string
  logo: string
  position: string
  company: string
  branch: string
  /**
   * Id of a subcategory, or of a category when none was chosen. `tradesOf` tells the two apart.
   */
  trade: number
  desc: string
  address: string
  areaid: string
  place?: Place
  mobile: string
  wechat: string
  /**
   * Letters of the contact details shown: m for mobile, w for WeChat, a for address. All but the
   * address is 'mw'.
   */
  shows: string
  /** `ends`: end of the publication. `top`: end of the time at the top of lists. */
  ends: number
  top: number
  looks: number
  shares: number
  collected: number
  /** `likes` also counts people who aren't in `likedBy`. */
  likes: number
  /**
   * Holds each member's `mid` once, since `cardFabulous` adds or removes it in turn.
   */
  likedBy: number[]
}

/**
 * Start values of a new card. With `ends` at 0 it stays out of lists until it is paid for.
 */
const fresh = { ends: 0, top: 0, looks: 0, shares: 0, collected: 0, likes: 0 }

/**
 * The numbers follow from the position: the card at 2 gets 320 - 34 = 286 looks and ends 40 + 62 =
 * 102 days after the city's founding. Shares reach 0 at position 12, so a longer list needs
 * another formula.
 */
export const businessCards = perCity((city) =>
  firstCards.map(({ company = '', branch = '', state = 'open', ...row }, at): Card => {
    const { nickname, avatar, mobile, about, addresses } = city.member(row.mid)
    // Needs a member with at least one address, because taking apart an empty list throws.
    const [{ place: address, areaid }] = addresses
    const who = { name: nickname, logo: avatar, desc: about, mobile, wechat: `qinglan_${row.mid}` }
    const seen = { looks: 320 - 17 * at, shares: 12 - at, collected: 41 - 3 * at, likes: 25 + at, likedBy: [] }
    const ends = state === 'unpaid' ? 0 : city.founded + (40 + 31 * at) * day
    return {
      ...row,
      company,
      branch,
      state,
      ...who,
      address,
      areaid: String(areaid),
      ...seen,
      ends,
      top: at === 2 ? ends : 0,
    }
  }),
)

onAccountDeleted((city, mid) => {
  // Favourites go first, because the ids to clear are read from the cards that the next step
  // removes.
  for (const card of businessCards(city)) if (card.mid === mid) removeFromFavourites(city, 'card', card.id)
  remove(businessCards(city), (card) => card.mid === mid)
})

/** 1: the card form has the texts for schools. */
export const cardSettings = perCity(() => ({ schoolText: 0 }))

export const getBusinessCard = (city: City, id: Id) => getById(businessCards(city), id, '名片不存在或已删除')
function ownCard(context: ActionContext, id: Id) {
  const card = getBusinessCard(context.city, id)
  if (card.mid !== requireMember(context).mid) throw new Refusal('这不是您的名片')
  return card
}

const offer = (id: number, name: string, days: number, price: number) => ({
  id,
  name,
  day: days,
  price,
  is_free: price ? 0 : 1,
})
const plans = [offer(1, '体验', 30, 0), offer(2, '半年', 180, 18), offer(3, '一年', 365, 30)]
/**
 * Leaves out the free trial, so it can be had only when a card is created.
 */
const renewals = plans.slice(1)
const tops = [offer(11, '小置顶', 3, 3), offer(12, '大置顶', 7, 6)]

/**
 * Both parts are needed: the state stays `open` when the time runs out, and only the date hides
 * the card.
 */
const isShown = (city: City, { state, ends }: Card) => state === 'open' && ends > city.now()

/**
 * `createCityCardApi` finds a card's unpaid order by `plugin` and `about`, so these two must stay
 * as they are.
 */
const sale = ({ id, name, logo }: Card, offer: (typeof plans)[number]) => ({
  plugin: 'citycard',
  about: id,
  detail: `${name}（${offer.name}）`,
  price: offer.price,
  picture: logo,
})
/**
 * A description of at least two characters passes. It is read when the callback runs, so edits
 * made before then count.
 */
const startReview = (city: City, card: Card) =>
  submitForReview(city, card, () => ({ state: card.desc.length > 1 ? 'open' : 'refused' }))

/** Creates the order for a card's plan. After the payment, a new card is reviewed. */
const renew = ({ city, member }: ActionContext, card: Card, plan: (typeof plans)[number]) =>
  placeFeeOrder(city, member!, {
    ...sale(card, plan),
    purpose: '名片入驻',
    onPaid() {
      // Adds to whichever is later, the old end or now. With 10 days left, the half-year plan
      // gives 190 days; an expired or new card gets 180 from now.
      card.ends = Math.max(card.ends, city.now()) + plan.day * day
      // Tested so that renewing an open card doesn't send it through review again.
      if (card.state === 'unpaid') startReview(city, card)
    },
  })

/**
 * Without an order id the app is told that there is nothing to pay.
 */
const due = (orderid?: number) => (orderid ? { paystatus: 1, orderid } : { paystatus: 0 })

const tradesOf = ({ trade }: Card) => {
  // A subcategory id is its category's id with one more digit: 32 divided by 10 and rounded down
  // is category 3. The second test catches a trade that is itself a category. Names that aren't
  // found become empty texts.
  const one = cardCategories.find(({ id }) => id === Math.floor(trade / 10) || id === trade)
  return [one?.name ?? '', one?.list?.find(({ id }) => id === trade)?.name ?? '']
}
const allows = ({ shows }: Card, what: string) => (shows.includes(what) ? '1' : '0')

function listing(card: Card) {
  const { id, mid, name, logo, position, company, branch, desc, address, mobile, wechat } = card
  const [one_class_title, two_class_title] = tradesOf(card)
  return {
    id,
    mid,
    name,
    logo,
    position,
    company,
    branch,
    desc,
    address,
    mobile,
    wechat,
    one_class_title,
    two_class_title,
    show_mobile: allows(card, 'm'),
    show_wechat: allows(card, 'w'),
    show_addr: allows(card, 'a'),
    pv: card.looks,
    total_collect: card.collected,
    laud: card.likes,
    share: card.shares,
  }
}

/**
 * Codes ending in 00 stand for a whole city, so '331300' gives no county, while '331302' is its
 * own county.
 */
const areaIds = (areaid: string) => ({
  provinceid: getProvinceId(areaid),
  cityid: getCityId(areaid),
  countyid: areaid.endsWith('00') ? '' : areaid,
})

/**
 * Returns only what the form may set. Id, owner, state, dates and counts are absent, so
 * `Object.assign` in `createCityCardApi` can't overwrite them on an existing card.
 */
function parseForm(fields: ActionContext['fields']) {
  const { name, mobile, wechat, company, branch, position, desc, address } = fields
  const required = { name, mobile, wechat, company, branch, position, desc, address }
  // All eight texts must be filled in. The picture, the area and the choice of what to show have
  // fallbacks instead.
  if (!Object.values(required).every(Boolean)) throw new Refusal('请完善名片信息')
  return {
    ...required,
    logo: fields.logo || '/pictures/people/waving-hand.png',
    trade: Number(fields.two_class || fields.one_class),
    areaid: fields.countyid || fields.cityid || '331300',
    place: parsePlace(fields),
    shows: ['mobile', 'wechat', 'addr'].map((what) => (fields[`show_${what}`] === '1' ? what[0] : '')).join(''),
  }
}

export default {
  citycard: {
    homeList({ city, member, fields }) {
      const { page, city_id = '', cate_one, cate_two, sort, search = '', is_collect } = fields
      const kept = getFavouriteIds(city, member, 'card')
      const now = city.now()
      const one = cardCategories.find(({ id }) => id === Number(cate_one))
      // A subcategory counts only within the chosen category. An unknown id leaves that filter
      // off.
      const two = one?.list?.find(({ id }) => id === Number(cate_two))
      const found = businessCards(city).filter(
        (card) =>
          isShown(city, card) &&
          isInRegion(card.areaid, city_id) &&
          (is_collect !== '1' || kept.includes(card.id)) &&
          (!one || tradesOf(card)[0] === one.name) &&
          (!two || card.trade === two.id) &&
          `${card.name}${card.position}`.includes(search),
      )
      // New cards are added at the end, so reversing puts the newest first. `found` is a filtered
      // copy, and the stored list keeps its order.
      if (sort === '2') found.reverse()
      // Has to follow the reversal: sorting is stable, so cards at the top move ahead and the rest
      // keep the order chosen above.
      found.sort((card, other) => Number(other.top > now) - Number(card.top > now))
      const { rows, pages } = paginate(found, page, 5)
      const list = rows.map((card) => ({ ...listing(card), top_is: card.top > now ? 1 : 0 }))
      return { list, total: pages, is_have: businessCards(city).some(({ mid }) => mid === member?.mid) ? 1 : 0 }
    },

    myCard(context) {
      const { city } = context
      const mine = businessCards(city).filter(({ mid }) => mid === requireMember(context).mid)
      // Unpaid and checking cards both have `checkstatus` '0', and `paystatus` tells them apart.
      // An unpaid card also counts as ended, as its `ends` is 0.
      const list = mine.map((card) => ({
        ...listing(card),
        paystatus: card.state === 'unpaid' ? '0' : '1',
        checkstatus: { unpaid: '0', checking: '0', open: '1', refused: '2' }[card.state],
        meal_endtime: card.ends ? formatDate(card.ends) : '',
        is_endtime: card.ends <= city.now() ? 1 : 0,
      }))
      return { list, total: 1, surplus: Math.max(0, 5 - mine.length) }
    },

    cardInfo({ city, member, fields }) {
      const card = getBusinessCard(city, fields.id)
      // The owner can open the card in any state. Others get the same message as for a card that
      // doesn't exist.
      if (card.state !== 'open' && card.mid !== member?.mid) throw new Refusal('名片不存在或已删除')
      // Visits by the owner don't count, but those of guests do.
      if (card.mid !== member?.mid) card.looks++
      return {
        ...listing(card),
        is_laud: card.likedBy.includes(member?.mid ?? 0) ? 1 : 0,
        is_collect: getFavouriteIds(city, member, 'card').includes(card.id) ? 1 : 0,
        showpocket: getVisiblePosts(city).some((one) => one.member === card.mid) ? 1 : 0,
        showstore: city.stores.some(({ owner }) => owner === card.mid) ? 1 : 0,
      }
    },

    cardFabulous(context) {
      const card = getBusinessCard(context.city, context.fields.id)
      const { mid } = requireMember(context)
      const liked = card.likedBy.includes(mid)
      card.likedBy = liked ? card.likedBy.filter((one) => one !== mid) : [...card.likedBy, mid]
      // Moves by one and isn't recounted from `likedBy`, which would lose the likes a card started
      // with: 27 likes with an empty list become 28, and 27 again when taken back.
      card.likes += liked ? -1 : 1
    },
    cardCollect(context) {
      const card = getBusinessCard(context.city, context.fields.id)
      card.collected += toggleFavourite(context.city, requireMember(context), 'card', card.id) ? 1 : -1
    },
    cardShare: ({ city, fields }) => void getBusinessCard(city, fields.id).shares++,

    cardRelevantInfo: () => ({ meals: renewals, tops }),
    renewCityCard(context) {
      const { city, fields } = context
      const card = ownCard(context, fields.cardid)
      // Any type but '2' means a longer publication. The plan is looked up in `renewals`, so the
      // free trial can't be picked here.
      if (fields.type !== '2') return due(renew(context, card, getById(renewals, fields.objid, '请选择套餐')))
      const top = getById(tops, fields.objid, '请选择套餐')
      const orderid = placeFeeOrder(city, requireMember(context), {
        ...sale(card, top),
        purpose: '名片置顶',
        available() {
          if (!isShown(city, card)) throw new Refusal('名片展示以后才能置顶')
        },
        onPaid() {
          // Time at the top adds up like the publication: 3 days left and 7 bought make 10. It
          // doesn't extend `ends`, and the list drops a card past that date even if it is still at
          // the top.
          card.top = Math.max(card.top, city.now()) + top.day * day
        },
      })
      return due(orderid)
    },

    createCityCardPage(context) {
      const offers = {
        cates: cardCategories.map(({ id, name, list }) => ({ id, name, childrens: list })),
        meals: plans,
        agreement: cardTerms,
        schoolText: cardSettings(context.city).schoolText,
      }
      // Without an id the form is for a new card and needs only the choices.
      if (!context.fields.id) return offers
      const card = ownCard(context, context.fields.id)
      const [onecatename, twocatename] = tradesOf(card)
      const { lat = '', lng = '' } = card.place ?? {}
      const classes = { one_class: Math.floor(card.trade / 10), two_class: card.trade, onecatename, twocatename }
      return { ...offers, cardinfo: { ...listing(card), ...areaIds(card.areaid), ...classes, lat, lng } }
    },

    createCityCardApi(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      const card = parseForm(fields)
      if (fields.id) {
        // `ownCard` runs before anything is assigned, so a refusal leaves the card unchanged.
        const own = Object.assign(ownCard(context, fields.id), card)
        // Only a refused card goes back to review after an edit. Cards in other states keep
        // theirs.
        if (own.state === 'refused') startReview(city, own)
        // An unpaid card opens the cashier again.
        const order = city.orders.find(
          (one) => one.plugin === 'citycard' && one.about === own.id && one.state === 'unpaid',
        )
        return due(own.state === 'unpaid' ? order?.id : undefined)
      }
      const plan = getById(plans, fields.meal_id, '请选择入驻套餐')
      const form = getFormFingerprint(fields)
      const before = findDuplicate(businessCards(city), { mid }, form)
      // The same form sent twice doesn't make a second card. If the earlier one is past payment
      // there is nothing left to do; if it is unpaid, it is used again with a new order.
      if (before && before.state !== 'unpaid') return { paystatus: 0 }
      const made: Card = before ?? {
        ...fresh,
        ...card,
        id: newId(businessCards(city)),
        mid,
        state: 'unpaid',
        form,
        likedBy: [],
      }
      // The card joins the list before its order is placed, because the order refers to it by id.
      if (!before) businessCards(city).push(made)
      return due(renew(context, made, plan))
    },
  },
} satisfies Actions
