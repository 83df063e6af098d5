/*
 * Handles the provider's side of home services: registering an entry, paying for it, and
 * publishing, editing or withdrawing services. An entry moves from unpaid through checking to
 * active or refused, and the move into review starts from the fee order's onPaid callback. A new
 * service needs an active entry or an attested store as its owner. Checks come before writes to a
 * service: ownerFor decides who may publish, and ownService whether an existing service may be
 * touched.
 */
import { getAttestation } from '../account/attestation.ts'
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { placeFeeOrder } from '../city/orders.ts'
import { parseJson } from '../city/parseFields.ts'
import { newId } from '../city/records.ts'
import { getDistricts } from '../city/regions.ts'
import { submitForReview } from '../city/review.ts'
import { requireDuty } from '../city/staff.ts'
import { getReviews } from '../orders/reviews.ts'
import { categoryTree, findCategories } from './categories.ts'
import { demands } from './demands.ts'
import { findProviderEntry, type ProviderEntry, providerEntries } from './providerEntries.ts'
import { countServiceOrders } from './serviceOrders.ts'
import { getServicesByOwner, type Service, services, submitServiceForReview } from './services.ts'

/**
 * A member without an entry has no state to look up here; personalCenter reports 0 for that case.
 */
const entryStates = { active: 1, unpaid: 2, checking: 5, refused: 6 }
const plans = [
  { id: '1', name: '先试一个月（免费）', price: 0 },
  { id: '2', name: '一年（98元）', price: 98 },
]

/** Entries without a portrait are refused. */
function startReview(city: City, entry: ProviderEntry) {
  // Marking the entry as settled here is what makes later edits free, because editArtificerApi
  // tests this mark before it asks for a plan.
  Object.assign(entry, { settled: true, reason: '' })
  // The verdict is a function, so the portrait is judged when the review calls it and not at the
  // moment of submission.
  submitForReview(city, entry, () =>
    entry.thumb ? { state: 'active' } : { state: 'refused', reason: '请上传一张看得清脸的头像。' },
  )
}

const isAttested = (city: City, mid: number) => getAttestation(city, mid).attestation === 2

/** A record as the form sends it. */
type Sent<T> = Partial<T> & { catearray?: string[] }

/**
 * Returns the store or provider entry that will own the service. Throws if the member may not publish services for it.
 */
function ownerFor(context: ActionContext) {
  // For type '1' the store comes from objid and the member needs the manage duty there. In the
  // other case objid is ignored and the entry is found through the signed-in member. The returned
  // object has one key, store or entry, ready to be spread into a new service.
  const { type, objid } = context.fields
  if (type === '1') {
    const { store } = requireDuty(context, objid, 'manage')
    if (!store.attested) throw new Refusal('认证后才能发布服务项目')
    return { store: store.id }
  }
  const { mid } = requireMember(context)
  const entry = findProviderEntry(context.city, mid)
  if (!isAttested(context.city, mid)) throw new Refusal('认证后才能发布服务项目')
  // A missing entry gives undefined, which differs from 'active', so this line also refuses
  // members who never registered.
  if (entry?.state !== 'active') throw new Refusal('入驻通过后才能发布服务')
  return { entry: entry.id }
}

/**
 * The owner is read from the service itself, so the type and objid of a request play no part.
 * requireMember runs before the search result is tested, so a visitor has to be signed in even for
 * an id that does not exist.
 */
function ownService(context: ActionContext, id: string): Service {
  const service = services(context.city).find((one) => String(one.id) === id)
  const entry = findProviderEntry(context.city, requireMember(context).mid)
  if (!service) throw new Refusal('项目已下架或被删除')
  if (service.store) requireDuty(context, service.store, 'manage')
  else if (service.entry !== entry?.id) throw new Refusal('这不是您的服务')
  return service
}

export default {
  housekeep: {
    personalCenter(context) {
      const { city } = context
      const { mid, avatar, nickname, mobile } = requireMember(context)
      const entry = findProviderEntry(city, mid)
      const { attestation, bondmoney } = getAttestation(city, mid)
      // Orders and demands belong to the member as a buyer and are counted with or without an
      // entry. Reviews and services are counted when there is an entry, and are 0 otherwise.
      return {
        avatar,
        nickname,
        mobile,
        status: entry ? entryStates[entry.state] : 0,
        arid: entry?.id ?? '',
        reason: entry?.reason ?? '',
        ordernum: countServiceOrders(city, mid),
        demandnum: demands(city).filter((one) => one.mid === mid).length,
        commentnum: entry ? getReviews(city, { worker: mid }).length : 0,
        servicenum: entry ? getServicesByOwner(city, { entry: entry.id }).length : 0,
        attSwitch: 1,
        moneySwitch: 1,
        attestation: { attestation: attestation === 2 ? 1 : 0, bondmoney: bondmoney || '' },
      }
    },

    editArtificerPage(context) {
      const { city } = context
      const { mid, nickname: name, mobile } = requireMember(context)
      if (!isAttested(city, mid)) throw new Refusal('认证后才能入驻成为服务者')
      const entry = findProviderEntry(city, mid)
      // The form does not receive state and reason, and it gets the categories as records under
      // catearray instead of the bare ids in cates.
      const { state: _, reason: __, cates = [], ...own } = entry ?? {}
      const artificer = {
        ...(entry ? own : { name, mobile, region: [], thumbs: [], casethumbs: [] }),
        catearray: findCategories(cates),
      }
      // A settled entry has no plan to choose, so the meals key is left out altogether: spreading
      // false adds nothing.
      return { areas: getDistricts('331300'), cate: categoryTree, ...(!entry?.settled && { meals: plans }), artificer }
    },

    /** Each member has one entry. The registration fee is paid once: later changes are free. */
    editArtificerApi(context) {
      const { city, fields } = context
      const member = requireMember(context)
      // id and settled are taken out of the submitted record so that the assign below does not
      // copy them onto the entry.
      const { id: _, settled: __, catearray = [], ...sent } = parseJson<Sent<ProviderEntry>>(fields.artificerinfo)
      const { name, mobile, address, region = [] } = sent
      if (!name || !mobile || !address || !region.length || !catearray.length) throw new Refusal('请把资料填写完整')
      let entry = findProviderEntry(city, member.mid)
      if (!entry) {
        // The new entry joins the list before the plan is checked. If no valid plan was sent, the
        // request is refused but the details remain, and the next attempt reuses them.
        entry = { id: newId(providerEntries(city)), mid: member.mid, state: 'unpaid', reason: '' } as ProviderEntry
        providerEntries(city).push(entry)
      }
      const own = entry
      // The converted lists come last so that they replace the region list as sent. The categories
      // arrive as catearray and are stored under cates.
      Object.assign(own, sent, { region: region.map(Number), cates: catearray.map(Number) })
      // Nothing is charged from here on, and order id 0 says so. A refused entry goes back into
      // review when it is edited; for another state the edit itself starts none.
      if (own.settled) {
        if (own.state === 'refused') startReview(city, own)
        return { orderid: 0 }
      }
      const plan = plans.find(({ id }) => id === fields.mealid)
      if (!plan) throw new Refusal('请选择入驻套餐')
      // Even the plan with price 0 becomes an order, so both plans reach the review through the
      // same callback.
      const orderid = placeFeeOrder(city, member, {
        plugin: 'housekeep',
        about: own.id,
        purpose: '服务入驻',
        detail: plan.name,
        price: plan.price,
        onPaid: () => startReview(city, own),
      })
      return { orderid }
    },

    editServicePage(context) {
      // The result is not used. The call is there to refuse the form to a member who could not
      // publish anyway.
      ownerFor(context)
      const { id } = context.fields
      const { cates = [], ...own } = id ? ownService(context, id) : ({} as Partial<Service>)
      const blank = { title: '', pricetype: 0, price: '', unit: '', thumb: '', adv: [], videourl: '', detail: '' }
      // The order of the spreads matters: blank comes first and fills just what the stored service
      // lacks, and catearray comes last.
      return { service: { ...blank, ...own, catearray: findCategories(cates) }, cate: categoryTree }
    },

    editServiceApi(context) {
      const { city, fields } = context
      const owner = ownerFor(context)
      const {
        title,
        pricetype,
        price,
        unit = '',
        thumb = '',
        adv = [],
        videourl = '',
        detail = '',
        catearray = [],
      } = parseJson<Sent<Service>>(fields.serviceinfo)
      if (!title || !catearray.length) throw new Refusal('请把资料填写完整')
      // Number turns text such as 'abc' into NaN, which is not greater than 0, so the negated test
      // refuses it along with zero and negative amounts.
      if (Number(pricetype) && !(Number(price) > 0)) throw new Refusal('请输入正确的金额')
      // For pricetype '0' the amount is set to 0 whatever was typed, so a price left over in the
      // form is not stored.
      const asked = Number(pricetype) ? Number(price) : 0
      const priced = { pricetype: Number(pricetype), price: asked, unit }
      const written = { title, ...priced, thumb, adv, videourl, detail, cates: catearray.map(Number) }
      // ownerFor has checked the owner named in the request, which need not be the owner of this
      // service, so the service gets its own check.
      const before = fields.id ? ownService(context, fields.id) : undefined
      // Editing changes the stored object itself, and the owner from the request is used just for
      // a new service. An edited service therefore never changes hands here.
      const service: Service = Object.assign(
        before ?? { id: newId(services(city)), ...owner, state: 'checking' as const, reason: '' },
        written,
      )
      if (!before) services(city).push(service)
      submitServiceForReview(city, service)
    },

    serviceUpdate(context) {
      const service = ownService(context, context.fields.id)
      const { doStatus } = context.fields
      // Values other than '2' and '3' mean switching on, which has an effect if the service is off
      // and is ignored otherwise.
      if (doStatus === '3') service.state = 'gone'
      else if (doStatus === '2') service.state = 'off'
      else if (service.state === 'off') service.state = 'on'
    },
  },
} satisfies Actions
