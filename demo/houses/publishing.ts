import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { cancel, charge, orderStates } from '../city/orders.ts'
import { newId, pageOf } from '../city/records.ts'
import { atWork, worksAt } from '../merchant/staff.ts'
import { regionFields } from './communities.ts'
import { communityOf, type Kind, type Listing, listingOf, listings } from './register.ts'
import { houseRow } from './rows.ts'

/** What it costs to offer a home, in yuan: a person, and an agency. */
const fees = { 1: [188, 188], 2: [20, 10], 3: [5, 0] }
const feeOf = ({ kind, store }: Pick<Listing, 'kind' | 'store'>) => fees[kind][store ? 1 : 0]

/** The number that its publisher's list gives each state. */
const states = { off: '1', on: '2', checking: '4', refused: '5', unpaid: '6' }

/** Whether a listing is the member's own, or one of the agency they work for. */
export const isOwn = (city: City, { store, member }: Listing, mid?: number) =>
  mid !== undefined && (store ? worksAt(city, city.store(store), mid, 'manage') : member === mid)

function ownListing(ask: Ask) {
  const home = listingOf(ask.city, ask.fields.id)
  if (!isOwn(ask.city, home, signedIn(ask).mid)) throw new Refusal('这不是您发布的房源')
  return home
}

/** Somebody looks at it a minute later: numbers belong where they can be dialled. */
function handIn(city: City, home: Listing) {
  home.state = 'checking'
  city.later(minute, () => {
    if (home.state === 'checking') home.state = /\d{7}/.test(home.form.title) ? 'refused' : 'on'
  })
}

/** The order for the fee of a listing. */
const askFee = ({ city, member }: Ask, home: Listing) =>
  charge(city, member!, {
    plugin: 'house',
    about: home.id,
    purpose: '发布房源',
    detail: home.form.title,
    picture: home.form.cover_image,
    price: feeOf(home),
    available() {
      if (listingOf(city, home.id).state !== 'unpaid') throw new Refusal('这套房源不用再付费了')
    },
    brings: () => handIn(city, home),
  })

/** What comes with every request, or says who publishes: none of the home's own fields. */
const aside = 'i p do id wxapp_id aid token source releasetype rltypes storeid'.split(' ')

const release = (kind: Kind) => (ask: Ask) => {
  const { city, fields } = ask
  const { mid } = signedIn(ask)
  const form = Object.fromEntries(Object.entries(fields).filter(([name]) => !aside.includes(name)))
  if (!form.title || !form.address) throw new Refusal('请填写标题和地址')
  const community = form.apartment_id && communityOf(city, form.apartment_id)
  if (form.house_model) {
    form.house_model = new TextDecoder().decode(Uint8Array.from(atob(form.house_model), (sign) => sign.charCodeAt(0)))
  }
  if (fields.id) {
    const home = ownListing(ask)
    // Whoever doesn't say where it is hasn't moved it.
    const { lat, lng, ...said } = form
    Object.assign(home.form, lat ? form : said)
    if (home.state === 'refused') handIn(city, home)
    return { id: home.id }
  }
  const store = fields.storeid ? atWork(ask, fields.storeid, 'manage').store.id : 0
  const blank = { advisers: [], membersOnly: false, rented: false, state: 'unpaid' } as const
  const home: Listing = {
    ...blank,
    advisers: [],
    id: newId(listings(city)),
    kind,
    member: mid,
    store,
    since: city.now(),
    form,
  }
  // Whoever doesn't say where it is lives where the community is.
  if (community && !form.lat) Object.assign(form, { lat: String(community.lat), lng: String(community.lng) })
  if (community && !form.current_city) Object.assign(form, regionFields(community))
  listings(city).unshift(home)
  if (!feeOf(home)) handIn(city, home)
  return { id: home.id }
}

/** What the member has published, or the agency that they look after. */
export function ownList(ask: Ask, ofKind: Listing[]) {
  const { city, fields } = ask
  const { mid } = signedIn(ask)
  const store = Number(fields.storeid) ? atWork(ask, fields.storeid, 'look').store.id : 0
  const own = ofKind.filter((one) => one.store === store && (store || one.member === mid))
  const { rows, pages } = pageOf(own, fields.page)
  return {
    list: rows.map((home) => ({
      ...houseRow(city, home),
      status: states[home.state],
      orderid: home.state === 'unpaid' ? askFee(ask, home) : 0,
    })),
    total: pages,
  }
}

const feeOrders = (ask: Ask) => {
  const { mid } = signedIn(ask)
  return ask.city.orders.filter((one) => one.plugin === 'house' && one.buyer === mid)
}

export default {
  house: {
    getPrice: ({ fields }) => ({ price: fees[(Number(fields.type) as Kind) || 3][fields.releasetype === '2' ? 1 : 0] }),
    releaseNewHouse: release(1),
    releaseOldHouse: release(2),
    releaseRenting: release(3),
    createOrder: (ask) => ({ orderid: askFee(ask, ownListing(ask)) }),

    setStatus(ask) {
      const home = ownListing(ask)
      if (home.state !== 'on' && home.state !== 'off') throw new Refusal('房源还没有通过审核')
      home.state = ask.fields.status === '1' ? 'on' : 'off'
    },

    del(ask) {
      const { city } = ask
      listings(city).splice(listings(city).indexOf(ownListing(ask)), 1)
    },

    orderList(ask) {
      const { rows, pages } = pageOf(feeOrders(ask).reverse(), ask.fields.page)
      return {
        list: rows.map(({ id, number, state, about, subject, lines, price }) => ({
          id,
          orderno: number,
          status: state === 'done' ? 1 : orderStates[state],
          fightstatus: listings(ask.city).find((one) => one.id === about)?.kind ?? '',
          fkid: about,
          house: { cover_image: lines[0].picture, title: subject },
          price: price.toFixed(2),
        })),
        total: pages,
      }
    },

    cancelOrder: (ask) => cancel(ask.city, ask.city.order(ask.fields.id), signedIn(ask)),
  },
} satisfies Actions
