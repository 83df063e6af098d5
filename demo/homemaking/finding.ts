/*
 * Answers customers who browse home services: lists of providers, demands and services, the page
 * of one service or neighbour, and reviews with their likes and replies. `getServicelist` first
 * asks `ownList` whether callers want their own services, whatever their state, and otherwise
 * shows what is on offer. Likes and replies are not stored in the review but in a map for each
 * city, keyed by review id, which `talkOf` fills on first use. `evaluation` reads that map for
 * both detail pages, and `clickPraise` and `leaveMessage` change it.
 */
import { trustIn } from '../account/attestation.ts'
import { type Actions, type Ask, Refusal, Success, signedIn } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import { allAnd, area, near, options, usual } from '../city/filters.ts'
import { holdsCard, usualAddress } from '../city/members.ts'
import { plain } from '../city/plain.ts'
import { byId, pageOf, records } from '../city/records.ts'
import { worksAt } from '../merchant/staff.ts'
import { type Review, reviews, reviewsOf } from '../orders/reviews.ts'
import { shownAddress } from '../places/addresses.ts'
import { namesOf, serviceClasses } from './classes.ts'
import { entries, entryOf } from './entries.ts'
import { foundDemands, foundProviders, foundServices, serviceListing } from './listing.ts'
import { onOffer, ownerOf, servicesBy, soldOf } from './services.ts'

/** What people say to a review of a service, and who likes it. */
const talk = records(() => new Map<number, { likes: Set<number>; replies: { mid: number; content: string }[] }>())
function talkOf({ city }: Pick<Ask, 'city'>, id: number) {
  // A review starts with likes that depend on its id: a remainder of 0 gives both members, 1 gives
  // only 1006, and 2 gives none. The record is stored even when somebody just reads, so that later
  // changes to the returned object last.
  const about = talk(city).get(id) ?? { likes: new Set([1004, 1006].slice(id % 3)), replies: [] }
  talk(city).set(id, about)
  return about
}

const repliesTo = ({ city }: Ask, id: number) =>
  talkOf({ city }, id).replies.map(({ mid, content }) => ({ nickname: city.member(mid).nickname, content }))

function evaluation(ask: Ask, { id, mid, time, stars, text, pictures, reply }: Review) {
  const { avatar, nickname } = ask.city.member(mid)
  const { likes } = talkOf(ask, id)
  const replies = repliesTo(ask, id)
  return {
    id,
    avatar,
    nickname,
    createtime: minuteText(time),
    star: stars,
    text,
    pic: pictures,
    praiseflag: ask.member && likes.has(ask.member.mid) ? 1 : 0,
    praisetotal: likes.size,
    replytextone: reply ?? '',
    replylist: replies.slice(0, 3),
    replytotal: replies.length,
  }
}

/** What customers say of a service, or of a neighbour with all that they offer. */
const reviewsAbout = ({ city }: Ask, id?: string) => {
  // One id field serves both pages, so an entry with this id wins and gives the reviews of its
  // member; otherwise the id is taken for a service. A missing or non-numeric id becomes -1
  // instead of NaN.
  const entry = entries(city).find((one) => String(one.id) === id)
  return reviewsOf(city, entry ? { worker: entry.mid } : { service: Number(id) || -1 })
}
function evaluations(ask: Ask) {
  // The size of 3 has to match `showMoreComment`, which continues from this first page.
  // `commenttotal` counts pages, not reviews, and is 1 even without reviews.
  const { rows, pages } = pageOf(reviewsAbout(ask, ask.fields.id), '1', 3)
  return { comment: rows.map((one) => evaluation(ask, one)), commenttotal: Math.max(pages, 1) }
}

/**
 * `plain` runs before the tags are added, so that it doesn't touch them. Empty text stays empty
 * and gets no paragraph.
 */
const asHtml = (text: string) => text && `<p>${plain(text).replaceAll('\n', '<br>')}</p>`

/** Neighbours are reached by holders of the membership card. */
const hidden = ({ city, member }: Ask) => (member && holdsCard(member, city.now()) ? 0 : 1)

const listed = <T>(rows: T[], page?: string) => {
  const { rows: list, pages } = pageOf(rows, page)
  return { list, total: pages, page_number: pages }
}

/** Whose list somebody asks for: their own, with all that is in it, or one that everybody sees. */
function ownList(ask: Ask) {
  const { city, fields, member } = ask
  const { type, storeid, mid } = fields
  if (!type || mid) return undefined
  // Members without an entry get 0 rather than undefined, so they stay in the branch for own
  // services and don't fall through to the public list.
  if (type === '2') return { entry: entryOf(city, member?.mid)?.id ?? 0 }
  const store = city.store(storeid)
  // Somebody who may not manage the store gets undefined, and with it the list that everybody
  // sees, not a refusal.
  return member && worksAt(city, store, member.mid, 'manage') ? { store: store.id } : undefined
}
/**
 * Status 0, the default, has no tab here, so the lookup gives undefined and `getServicelist` keeps
 * services in every state.
 */
const tabs: Record<string, string[]> = { 1: ['on'], 2: ['checking', 'refused'], 3: ['off'] }

export default {
  housekeep: {
    /** With type 1 of what customers ask for, else of who offers. */
    housekeepSelectInfo: ({ fields }) => ({
      top: usual,
      area,
      class: allAnd(serviceClasses),
      orders: fields.type === '1' ? options('最新发布 离我最近', 1) : near,
    }),

    getNewStorelist: (ask) => listed(foundProviders(ask), ask.fields.page),
    getDemandlist: (ask) => listed(foundDemands(ask), ask.fields.page),

    getServicelist(ask) {
      const { city, fields } = ask
      const { search = '', status = '0', storeid, mid, page } = fields
      const own = ownList(ask)
      if (own) {
        const found = servicesBy(city, own).filter(
          ({ state, title }) => (tabs[status]?.includes(state) ?? true) && title.includes(search),
        )
        return listed(
          found.reverse().map((one) => serviceListing(city, one, true)),
          page,
        )
      }
      if (!storeid && !mid) return listed(foundServices(ask), page)
      const entry = entryOf(city, mid)
      const found = onOffer(city).filter((one) => (mid ? one.entry === entry?.id : String(one.store) === storeid))
      return listed(
        found.map((one) => serviceListing(city, one)),
        page,
      )
    },

    serviceDetail(ask) {
      const { city, member, fields } = ask
      const service = byId(onOffer(city), fields.id, '项目已下架或被删除')
      const { store, entry } = ownerOf(city, service)
      // Both kinds of owner are brought to one scale, on which 2 means attested, so that
      // `storeinfo` can turn it into 1 or 0 without asking which kind it is.
      const { attestation, bondflag } = store
        ? { attestation: store.attested ? 2 : 0, bondflag: store.deposit }
        : trustIn(city, entry.mid)
      const { name, address, lat, lng, mobile } = store ?? entry
      // Hides the imported filter `usual` within this method; here it is the member's address, or
      // undefined for a guest.
      const usual = member && usualAddress(member)
      return {
        service: {
          type: store ? '1' : '2',
          objid: entry?.id ?? store?.id,
          title: service.title,
          price: service.price,
          salenum: soldOf(city, service),
          detail: asHtml(service.detail),
          adv: service.adv,
          videourl: service.videourl,
        },
        storeinfo: {
          sid: store?.id ?? entry?.mid,
          ...{ name, address, lat, lng, mobile },
          logo: store?.logo ?? entry?.thumb,
          catearray: store?.tags ?? namesOf(entry!.cates),
          attestation: { bondflag: bondflag ? 1 : 0, attestation: attestation === 2 ? 1 : 0 },
        },
        ...evaluations(ask),
        hidereply: member ? 0 : 1,
        hidecontact: entry ? hidden(ask) : 0,
        address: usual ? shownAddress(usual).detailed_address : '',
        expressid: usual?.id ?? '',
      }
    },

    personalHomepage(ask) {
      const { city, fields } = ask
      const entry = entries(city).find((one) => String(one.id) === fields.id && one.state === 'active')
      if (!entry) throw new Refusal('没有找到这位服务者')
      const { thumbs, thumb, name, gender, cates, address, lat, lng, mobile, casethumbs } = entry
      const person = { thumbs, thumb, name, gender, catearray: namesOf(cates), address, lat, lng, mobile, casethumbs }
      return { ...person, hidecontact: hidden(ask), ...evaluations(ask) }
    },

    showMoreComment: (ask) =>
      pageOf(reviewsAbout(ask, ask.fields.id), ask.fields.page, 3).rows.map((one) => evaluation(ask, one)),
    showAllMessage: (ask) => repliesTo(ask, Number(ask.fields.cid)),

    clickPraise(ask) {
      const { mid } = signedIn(ask)
      const { likes } = talkOf(ask, byId(reviews(ask.city), ask.fields.cid, '评价不存在或已删除').id)
      // `delete` tells whether the like was there, so one call both removes it and decides that
      // this click was not a new like.
      if (likes.delete(mid)) return new Success('已取消点赞')
      likes.add(mid)
      return new Success('点赞成功')
    },

    leaveMessage(ask) {
      const { mid } = signedIn(ask)
      const { id } = byId(reviews(ask.city), ask.fields.cid, '评价不存在或已删除')
      const content = ask.fields.content?.trim()
      if (!content) throw new Refusal('请输入回复内容')
      // Replies are appended, oldest first. `evaluation` shows the first three, so a fourth raises
      // `replytotal` but is read through `showAllMessage`.
      talkOf(ask, id).replies.push({ mid, content })
      return new Success('回复成功')
    },
  },
} satisfies Actions
