/*
 * Answers the browsing side of home services: lists of providers, demands and services, the detail
 * page of a service, the homepage of a provider, and the talk under reviews. Each list is found in
 * full and then cut into pages by listed. The detail page and the homepage share one review block,
 * which joins each review with its likes and replies. Those live in a map per city that fills on
 * first access and is changed by clickPraise and leaveMessage.
 */
import { getAttestation } from '../account/attestation.ts'
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import { escapeHtml } from '../city/escapeHtml.ts'
import { areaListQuery, defaultTabs, numberOptions, storeSortOptions, toFilterOptionsWithAll } from '../city/filters.ts'
import { getDefaultAddress, hasMembershipCard } from '../city/members.ts'
import { getById, paginate, perCity } from '../city/records.ts'
import { worksAt } from '../city/staff.ts'
import { getReviews, type Review, reviews } from '../orders/reviews.ts'
import { serializeAddress } from '../places/addresses.ts'
import { getCategoryNames, serviceCategories } from './categories.ts'
import { searchDemands, searchProviders, searchServices, toServiceListItem } from './listing.ts'
import { findProviderEntry, providerEntries } from './providerEntries.ts'
import { countSold, getAvailableServices, getServiceOwner, getServicesByOwner } from './services.ts'

/** Likes and replies by review id. */
const talk = perCity(() => new Map<number, { likes: Set<number>; replies: { mid: number; content: string }[] }>())
/**
 * Stores the record on first access, so callers can change likes and replies in place without
 * writing them back. The starting likes follow from the id: slice(id % 3) leaves two members for
 * id 3, one for id 4 and none for id 5.
 */
function talkOf({ city }: Pick<ActionContext, 'city'>, id: number) {
  const about = talk(city).get(id) ?? { likes: new Set([1004, 1006].slice(id % 3)), replies: [] }
  talk(city).set(id, about)
  return about
}

const repliesTo = ({ city }: ActionContext, id: number) =>
  talkOf({ city }, id).replies.map(({ mid, content }) => ({ nickname: city.member(mid).nickname, content }))

function evaluation(context: ActionContext, { id, mid, time, stars, text, pictures, reply }: Review) {
  const { avatar, nickname } = context.city.member(mid)
  const { likes } = talkOf(context, id)
  // At most three replies go out with a review. The total is sent beside them, and showAllMessage
  // returns the full list.
  const replies = repliesTo(context, id)
  return {
    id,
    avatar,
    nickname,
    createtime: formatDateTime(time),
    star: stars,
    text,
    pic: pictures,
    praiseflag: context.member && likes.has(context.member.mid) ? 1 : 0,
    praisetotal: likes.size,
    replytextone: reply ?? '',
    replylist: replies.slice(0, 3),
    replytotal: replies.length,
  }
}

/** Returns the reviews of a service, or of a provider without a store. Both are found by `id`. */
const reviewsAbout = ({ city }: ActionContext, id?: string) => {
  // Provider entries are tried first, so an id that matches one selects the reviews of that
  // member's work. Otherwise the id is taken as a service id, and a missing or non-numeric one
  // turns into -1 instead of NaN or undefined.
  const entry = providerEntries(city).find((one) => String(one.id) === id)
  return getReviews(city, entry ? { worker: entry.mid } : { service: Number(id) || -1 })
}
/**
 * Sends the first three reviews. Despite its name, commenttotal is the number of pages, and it is
 * at least 1 even when there are no reviews.
 */
function evaluations(context: ActionContext) {
  const { rows, pages } = paginate(reviewsAbout(context, context.fields.id), '1', 3)
  return { comment: rows.map((one) => evaluation(context, one)), commenttotal: Math.max(pages, 1) }
}

/**
 * Escaping has to come first, or the br tags added for line breaks would be escaped too. Empty
 * text is returned as it is, without an empty paragraph around it.
 */
const asHtml = (text: string) => text && `<p>${escapeHtml(text).replaceAll('\n', '<br>')}</p>`

/**
 * 0: the contact data is visible, 1: it is hidden. Only holders of the membership card see the contact data of a
 * provider without a store.
 */
const hidden = ({ city, member }: ActionContext) => (member && hasMembershipCard(member, city.now()) ? 0 : 1)

/**
 * Both total and page_number carry the number of pages, not the number of rows.
 */
const listed = <T>(rows: T[], page?: string) => {
  const { rows: list, pages } = paginate(rows, page)
  return { list, total: pages, page_number: pages }
}

/** Returns the store or provider entry if the member manages its services. Returns undefined for a public list. */
function ownList(context: ActionContext) {
  const { city, fields, member } = context
  const { type, storeid, mid } = fields
  // A mid asks for the services of a particular member, which is a public list even if a type is
  // sent with it.
  if (!type || mid) return undefined
  // A member without an entry gets the id 0 and not undefined, which would make getServicelist
  // fall through to the public list.
  if (type === '2') return { entry: findProviderEntry(city, member?.mid)?.id ?? 0 }
  const store = city.store(storeid)
  // Someone without the manage duty is not refused here but is shown the public list.
  return member && worksAt(city, store, member.mid, 'manage') ? { store: store.id } : undefined
}
/**
 * A status that is not a key here, such as the default '0', leaves the list unfiltered by state.
 */
const tabs: Record<string, string[]> = { 1: ['on'], 2: ['checking', 'refused'], 3: ['off'] }

export default {
  housekeep: {
    /** Filters for demands if `type` is 1, otherwise for providers. */
    housekeepSelectInfo: ({ fields }) => ({
      top: defaultTabs,
      area: areaListQuery,
      class: toFilterOptionsWithAll(serviceCategories),
      orders: fields.type === '1' ? numberOptions('最新发布 离我最近', 1) : storeSortOptions,
    }),

    getNewStorelist: (context) => listed(searchProviders(context), context.fields.page),
    getDemandlist: (context) => listed(searchDemands(context), context.fields.page),

    getServicelist(context) {
      const { city, fields } = context
      const { search = '', status = '0', storeid, mid, page } = fields
      const own = ownList(context)
      if (own) {
        const found = getServicesByOwner(city, own).filter(
          ({ state, title }) => (tabs[status]?.includes(state) ?? true) && title.includes(search),
        )
        // filter has returned a new array, so reversing it in place does not disturb the stored
        // order of the services.
        return listed(
          found.reverse().map((one) => toServiceListItem(city, one, true)),
          page,
        )
      }
      // The general search runs when no owner is named. If both a store and a member are given,
      // the member decides.
      if (!storeid && !mid) return listed(searchServices(context), page)
      const entry = findProviderEntry(city, mid)
      const found = getAvailableServices(city).filter((one) =>
        mid ? one.entry === entry?.id : String(one.store) === storeid,
      )
      return listed(
        found.map((one) => toServiceListItem(city, one)),
        page,
      )
    },

    serviceDetail(context) {
      const { city, member, fields } = context
      const service = getById(getAvailableServices(city), fields.id, '项目已下架或被删除')
      const { store, entry } = getServiceOwner(city, service)
      // A store's attestation is a yes-or-no value, while a member's is a level. Turning the
      // store's into 2 or 0 lets one test below serve both kinds of owner.
      const { attestation, bondflag } = store
        ? { attestation: store.attested ? 2 : 0, bondflag: store.deposit }
        : getAttestation(city, entry.mid)
      const { name, address, lat, lng, mobile } = store ?? entry
      // Stays undefined for a visitor who is not signed in, and the address fields of the answer
      // are then empty strings.
      const usual = member && getDefaultAddress(member)
      return {
        service: {
          type: store ? '1' : '2',
          objid: entry?.id ?? store?.id,
          title: service.title,
          price: service.price,
          salenum: countSold(city, service),
          detail: asHtml(service.detail),
          adv: service.adv,
          videourl: service.videourl,
        },
        storeinfo: {
          sid: store?.id ?? entry?.mid,
          name,
          address,
          lat,
          lng,
          mobile,
          logo: store?.logo ?? entry?.thumb,
          catearray: store?.tags ?? getCategoryNames(entry!.cates),
          attestation: { bondflag: bondflag ? 1 : 0, attestation: attestation === 2 ? 1 : 0 },
        },
        ...evaluations(context),
        hidereply: member ? 0 : 1,
        hidecontact: entry ? hidden(context) : 0,
        address: usual ? serializeAddress(usual).detailed_address : '',
        expressid: usual?.id ?? '',
      }
    },

    personalHomepage(context) {
      const { city, fields } = context
      // Entries that are unpaid, checking or refused get the same refusal as an unknown id.
      const entry = providerEntries(city).find((one) => String(one.id) === fields.id && one.state === 'active')
      if (!entry) throw new Refusal('没有找到这位服务者')
      const { thumbs, thumb, name, gender, cates, address, lat, lng, mobile, casethumbs } = entry
      const person = {
        thumbs,
        thumb,
        name,
        gender,
        catearray: getCategoryNames(cates),
        address,
        lat,
        lng,
        mobile,
        casethumbs,
      }
      // The id in the request is an entry id here and a service id in serviceDetail. evaluations
      // can read it in both cases because reviewsAbout tells the two apart.
      return { ...person, hidecontact: hidden(context), ...evaluations(context) }
    },

    // The page size must stay 3, as in evaluations, whose page count was worked out with that
    // size.
    showMoreComment: (context) =>
      paginate(reviewsAbout(context, context.fields.id), context.fields.page, 3).rows.map((one) =>
        evaluation(context, one),
      ),
    showAllMessage: (context) => repliesTo(context, Number(context.fields.cid)),

    clickPraise(context) {
      const { mid } = requireMember(context)
      // The review is looked up first because talkOf would create a record for any id it is given.
      const { likes } = talkOf(context, getById(reviews(context.city), context.fields.cid, '评价不存在或已删除').id)
      // delete returns true if the member was in the set, so this one call both tests for a like
      // and takes it back. A second click therefore undoes the first.
      if (likes.delete(mid)) return new Success('已取消点赞')
      likes.add(mid)
      return new Success('点赞成功')
    },

    leaveMessage(context) {
      const { mid } = requireMember(context)
      const { id } = getById(reviews(context.city), context.fields.cid, '评价不存在或已删除')
      // Trimming first makes a reply of nothing but spaces count as empty.
      const content = context.fields.content?.trim()
      if (!content) throw new Refusal('请输入回复内容')
      talkOf(context, id).replies.push({ mid, content })
      return new Success('回复成功')
    },
  },
} satisfies Actions
