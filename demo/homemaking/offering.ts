/*
 * Registers members as home-service providers and lets providers and stores maintain the services
 * they publish. An attested member fills in one entry and picks a plan; the order for that plan
 * carries a callback that starts a check, and a timer settles the check a minute later. Services
 * belong either to an entry that is active or to an attested store where the member has the manage
 * duty. The page actions prepare the forms that the matching Api actions store, and each change to
 * a service passes through ownService or ownerFor first.
 */
import { trustIn } from '../account/attestation.ts'
import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { charge } from '../city/orders.ts'
import { newId } from '../city/records.ts'
import { regionTree } from '../city/regions.ts'
import { atWork } from '../merchant/staff.ts'
import { unpacked } from '../merchant/typed.ts'
import { reviewsOf } from '../orders/reviews.ts'
import { classesAt, classTree } from './classes.ts'
import { demands } from './demands.ts'
import { type Entry, entries, entryOf } from './entries.ts'
import { countOrders } from './ordering.ts'
import { putOnOffer, type Service, services, servicesBy } from './services.ts'

/**
 * Status 0 is not listed because personalCenter uses it for a member who has no entry yet.
 */
const entryStates = { active: 1, unpaid: 2, checking: 5, refused: 6 }
/**
 * The ids are strings because they are compared strictly with the submitted mealid.
 */
const plans = [
  { id: '1', name: '先试一个月（免费）', price: 0 },
  { id: '2', name: '一年（98元）', price: 98 },
]
/**
 * Regions whose area list lacks the id 331300 contribute an empty list, so flatMap drops them. The
 * result holds plain id and name pairs, without the rest of the tree.
 */
const areas = () =>
  regionTree()
    .flatMap(({ area }) => area.find(({ id }) => id === '331300')?.dist ?? [])
    .map(({ id, name }) => ({ id, name }))

/** Somebody looks at an entry after a minute, and wants to see a face. */
function check(city: City, entry: Entry) {
  // The entry becomes settled here, at the start of its first check. editArtificerApi relies on
  // this mark to let later edits through without another charge.
  Object.assign(entry, { settled: true, state: 'checking', reason: '' })
  city.later(minute, () => {
    // The entry may have moved on during the minute, and then the timer must not overwrite its
    // state. The portrait is read at this point and not when the check began, so one added in
    // between still counts.
    if (entry.state !== 'checking') return
    const right = Boolean(entry.thumb)
    Object.assign(entry, { state: right ? 'active' : 'refused', reason: right ? '' : '请上传一张看得清脸的头像。' })
  })
}

const isAttested = (city: City, mid: number) => trustIn(city, mid).attestation === 2

/** Forms send one record. */
const sentIn = <T>(text?: string) => unpacked(text) as unknown as Partial<T> & { catearray?: string[] }

/** Who may change the services of a store, or those of a neighbour's entry. */
function ownerFor(ask: Ask) {
  // Type '1' names a store through objid; any other type means the signed-in member's own entry,
  // whatever objid says. The result has either a store or an entry key, and editServiceApi spreads
  // it into a new service as its owner.
  const { type, objid } = ask.fields
  if (type === '1') {
    const { store } = atWork(ask, objid, 'manage')
    if (!store.attested) throw new Refusal('认证后才能发布服务项目')
    return { store: store.id }
  }
  const { mid } = signedIn(ask)
  const entry = entryOf(ask.city, mid)
  if (!isAttested(ask.city, mid)) throw new Refusal('认证后才能发布服务项目')
  // The optional chaining makes a member without an entry fail this test too, along with entries
  // that are unpaid, checking or refused.
  if (entry?.state !== 'active') throw new Refusal('入驻通过后才能发布服务')
  return { entry: entry.id }
}

/**
 * Decides by the owner recorded on the service, not by the type in the request. A store's service
 * needs the manage duty there; otherwise the service must belong to the member's own entry. Ids
 * are compared as text because the requested one is a string.
 */
function ownService(ask: Ask, id: string): Service {
  const service = services(ask.city).find((one) => String(one.id) === id)
  const entry = entryOf(ask.city, signedIn(ask).mid)
  if (!service) throw new Refusal('项目已下架或被删除')
  if (service.store) atWork(ask, service.store, 'manage')
  else if (service.entry !== entry?.id) throw new Refusal('这不是您的服务')
  return service
}

export default {
  housekeep: {
    personalCenter(ask) {
      const { city } = ask
      const { mid, avatar, nickname, mobile } = signedIn(ask)
      const entry = entryOf(city, mid)
      const { attestation, bondmoney } = trustIn(city, mid)
      // A member can buy and post demands without being a provider, so those two counts do not
      // depend on the entry. The provider values fall back to 0 or an empty string.
      return {
        avatar,
        nickname,
        mobile,
        status: entry ? entryStates[entry.state] : 0,
        arid: entry?.id ?? '',
        reason: entry?.reason ?? '',
        ordernum: countOrders(city, mid),
        demandnum: demands(city).filter((one) => one.mid === mid).length,
        commentnum: entry ? reviewsOf(city, { worker: mid }).length : 0,
        servicenum: entry ? servicesBy(city, { entry: entry.id }).length : 0,
        attSwitch: 1,
        moneySwitch: 1,
        attestation: { attestation: attestation === 2 ? 1 : 0, bondmoney: bondmoney || '' },
      }
    },

    editArtificerPage(ask) {
      const { city } = ask
      const { mid, nickname: name, mobile } = signedIn(ask)
      if (!isAttested(city, mid)) throw new Refusal('认证后才能入驻成为服务者')
      const entry = entryOf(city, mid)
      // Takes state and reason out of what the form receives, and cates too, since the form gets
      // the classes as catearray. The empty object lets the destructuring work for a member
      // without an entry.
      const { state: _, reason: __, cates = [], ...own } = entry ?? {}
      const artificer = {
        ...(entry ? own : { name, mobile, region: [], thumbs: [], casethumbs: [] }),
        catearray: classesAt(cates),
      }
      // Spreading false adds no key, so meals is missing from the answer once the entry is
      // settled.
      return { areas: areas(), cate: classTree, ...(!entry?.settled && { meals: plans }), artificer }
    },

    /** One entry a member, paid for once, however often it is changed. */
    editArtificerApi(ask) {
      const { city, fields } = ask
      const member = signedIn(ask)
      // Splitting off id and settled keeps the submitted values for them out of the assign below.
      const { id: _, settled: __, catearray = [], ...sent } = sentIn<Entry>(fields.artificerinfo)
      const { name, mobile, address, region = [] } = sent
      if (!name || !mobile || !address || !region.length || !catearray.length) throw new Refusal('请把资料填写完整')
      let entry = entryOf(city, member.mid)
      if (!entry) {
        // The entry is stored as unpaid before a plan is chosen. If the member stops there, the
        // next attempt finds this entry and continues with it instead of adding a second one.
        entry = { id: newId(entries(city)), mid: member.mid, state: 'unpaid', reason: '' } as Entry
        entries(city).push(entry)
      }
      const own = entry
      Object.assign(own, sent, { region: region.map(Number), cates: catearray.map(Number) })
      // A settled entry leaves here with order id 0, so nothing is charged. Of these edits, just
      // those to a refused entry start a new check.
      if (own.settled) {
        if (own.state === 'refused') check(city, own)
        return { orderid: 0 }
      }
      const plan = plans.find(({ id }) => id === fields.mealid)
      if (!plan) throw new Refusal('请选择入驻套餐')
      // The free plan takes the same path as the paid one, as an order with price 0. The check is
      // handed over as a callback, so saving the form does not start it by itself.
      const orderid = charge(city, member, {
        plugin: 'housekeep',
        about: own.id,
        purpose: '服务入驻',
        detail: plan.name,
        price: plan.price,
        brings: () => check(city, own),
      })
      return { orderid }
    },

    editServicePage(ask) {
      // Called for its refusals alone, so that a member who could not save a service does not get
      // the form either.
      ownerFor(ask)
      const { id } = ask.fields
      const { cates = [], ...own } = id ? ownService(ask, id) : ({} as Partial<Service>)
      const blank = { title: '', pricetype: 0, price: '', unit: '', thumb: '', adv: [], videourl: '', detail: '' }
      // Later spreads win: stored values replace the blanks, and a new service shows the blanks
      // unchanged.
      return { service: { ...blank, ...own, catearray: classesAt(cates) }, cate: classTree }
    },

    editServiceApi(ask) {
      const { city, fields } = ask
      const owner = ownerFor(ask)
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
      } = sentIn<Service>(fields.serviceinfo)
      if (!title || !catearray.length) throw new Refusal('请把资料填写完整')
      // The negated comparison also catches NaN. A price of 'abc' is refused here, while a test
      // for price <= 0 would let it pass.
      if (Number(pricetype) && !(Number(price) > 0)) throw new Refusal('请输入正确的金额')
      // A price sent along with pricetype '0' is dropped: '50' is stored as 0.
      const asked = Number(pricetype) ? Number(price) : 0
      const priced = { pricetype: Number(pricetype), price: asked, unit }
      const written = { title, ...priced, thumb, adv, videourl, detail, cates: catearray.map(Number) }
      // The id is independent of type and objid, so passing ownerFor says nothing about this
      // service and its owner is checked separately.
      const before = fields.id ? ownService(ask, fields.id) : undefined
      // An existing service is changed in place and keeps its id and owner. A new one gets them
      // here and joins the list afterwards.
      const service: Service = Object.assign(
        before ?? { id: newId(services(city)), ...owner, state: 'checking' as const, reason: '' },
        written,
      )
      if (!before) services(city).push(service)
      putOnOffer(city, service)
    },

    serviceUpdate(ask) {
      const service = ownService(ask, ask.fields.id)
      const { doStatus } = ask.fields
      // Any doStatus other than '2' or '3' asks to switch the service on. That works from off; in
      // another state the request changes nothing.
      if (doStatus === '3') service.state = 'gone'
      else if (doStatus === '2') service.state = 'off'
      else if (service.state === 'off') service.state = 'on'
    },
  },
} satisfies Actions
