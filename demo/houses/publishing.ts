/*
 * Handles publishing a listing, paying its fee and managing it afterwards. `release` stores a new
 * listing as unpaid; it goes to review at once if its fee is zero, otherwise when its fee order is
 * paid. Review then sets it to on or refused. Actions that change an existing listing go through
 * `ownListing`, which checks that the member may do so.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { cancel, orderStates, placeFeeOrder } from '../city/orders.ts'
import { decodeBase64 } from '../city/parseFields.ts'
import { newId, paginate } from '../city/records.ts'
import { submitForReview } from '../city/review.ts'
import { requireDuty, worksAt } from '../city/staff.ts'
import { regionFields } from './communities.ts'
import { getCommunity, getListing, type Listing, type ListingKind, listings } from './data.ts'
import { toHouseListItem } from './listItems.ts'

/** Publishing fees in yuan by listing type, first for a person, then for an agency. */
const fees = { 1: [188, 188], 2: [20, 10], 3: [5, 0] }
/**
 * A store of 0 stands for a person. A rental costs a person 5 yuan and an agency nothing.
 */
const feeOf = ({ kind, store }: Pick<Listing, 'kind' | 'store'>) => fees[kind][store ? 1 : 0]

/** The status that the publisher's list shows. */
const states = { off: '1', on: '2', checking: '4', refused: '5', unpaid: '6' }

/** Returns whether the listing belongs to the member or to an agency that the member may manage. */
export const isOwnListing = (city: City, { store, member }: Listing, mid?: number) =>
  mid !== undefined && (store ? worksAt(city, city.store(store), mid, 'manage') : member === mid)

function ownListing(context: ActionContext) {
  const home = getListing(context.city, context.fields.id)
  if (!isOwnListing(context.city, home, requireMember(context).mid)) throw new Refusal('这不是您发布的房源')
  return home
}

/** Listings with a phone number in the title are refused. */
const startReview = (city: City, home: Listing) =>
  submitForReview(city, home, () => ({ state: /\d{7}/.test(home.form.title) ? 'refused' : 'on' }))

/**
 * The callbacks tie the order to the listing: payment is what sends it to review.
 */
const createListingFeeOrder = ({ city, member }: ActionContext, home: Listing) =>
  placeFeeOrder(city, member!, {
    plugin: 'house',
    about: home.id,
    purpose: '发布房源',
    detail: home.form.title,
    picture: home.form.cover_image,
    price: feeOf(home),
    // Looks the listing up again, so that its present state counts and not the one it had when the
    // order was placed.
    available() {
      if (getListing(city, home.id).state !== 'unpaid') throw new Refusal('这套房源不用再付费了')
    },
    onPaid: () => startReview(city, home),
  })

/** Request fields that aren't part of the form. */
const ignoredFields = 'i p do id wxapp_id aid token source releasetype rltypes storeid'.split(' ')

/**
 * Returns the action for one listing type. With an id in the request it edits that listing,
 * without one it creates a new listing.
 */
const release = (kind: ListingKind) => (context: ActionContext) => {
  const { city, fields } = context
  const { mid } = requireMember(context)
  const form = Object.fromEntries(Object.entries(fields).filter(([name]) => !ignoredFields.includes(name)))
  if (!form.title || !form.address) throw new Refusal('请填写标题和地址')
  const community = form.apartment_id && getCommunity(city, form.apartment_id)
  if (form.house_model) form.house_model = decodeBase64(form.house_model)
  if (fields.id) {
    // Throws before anything is changed if the listing belongs to someone else.
    const home = ownListing(context)
    // Without a position in the request, the home keeps its old one.
    const { lat, lng, ...said } = form
    // Merges the request into the form, so fields that it leaves out keep their values.
    Object.assign(home.form, lat ? form : said)
    if (home.state === 'refused') startReview(city, home)
    return { id: home.id }
  }
  // Publishing for an agency needs the right to manage it. Without `storeid`, the listing is the
  // member's own.
  const store = fields.storeid ? requireDuty(context, fields.storeid, 'manage').store.id : 0
  const home: Listing = {
    id: newId(listings(city)),
    kind,
    member: mid,
    store,
    state: 'unpaid',
    since: city.now(),
    advisers: [],
    membersOnly: false,
    rented: false,
    form,
  }
  // Without a position or a region, the home gets those of its community.
  if (community && !form.lat) Object.assign(form, { lat: String(community.lat), lng: String(community.lng) })
  // `form` is the same object that `home` already holds, so these late additions reach the
  // listing.
  if (community && !form.current_city) Object.assign(form, regionFields(community))
  // New listings go to the front, so they come first in lists that keep this order.
  listings(city).unshift(home)
  // Of the current fees, only an agency's rental is free and skips the payment.
  if (!feeOf(home)) startReview(city, home)
  return { id: home.id }
}

/** Returns the listings of the member or, with `storeid`, of that agency. */
export function getOwnListings(context: ActionContext, ofKind: Listing[]) {
  const { city, fields } = context
  const { mid } = requireMember(context)
  // For an agency, the right to look is enough here. A `storeid` of "0" counts as none.
  const store = Number(fields.storeid) ? requireDuty(context, fields.storeid, 'look').store.id : 0
  // An agency's list includes the listings of all its publishers; a personal list leaves out those
  // that the member published for an agency.
  const own = ofKind.filter((one) => one.store === store && (store || one.member === mid))
  const { rows, pages } = paginate(own, fields.page)
  return {
    list: rows.map((home) => ({
      ...toHouseListItem(city, home),
      status: states[home.state],
      orderid: home.state === 'unpaid' ? createListingFeeOrder(context, home) : 0,
    })),
    total: pages,
  }
}

const feeOrders = (context: ActionContext) => {
  const { mid } = requireMember(context)
  return context.city.orders.filter((one) => one.plugin === 'house' && one.buyer === mid)
}

export default {
  house: {
    // A missing or invalid type counts as a rental. Type "2" with `releasetype` "2" gives 10 yuan,
    // the agency's fee for a sale.
    getPrice: ({ fields }) => ({
      price: fees[(Number(fields.type) as ListingKind) || 3][fields.releasetype === '2' ? 1 : 0],
    }),
    releaseNewHouse: release(1),
    releaseOldHouse: release(2),
    releaseRenting: release(3),
    createOrder: (context) => ({ orderid: createListingFeeOrder(context, ownListing(context)) }),

    // Only a listing that is on or off can be switched, so this can't bypass payment or review.
    // Any status other than "1" turns it off.
    setStatus(context) {
      const home = ownListing(context)
      if (home.state !== 'on' && home.state !== 'off') throw new Refusal('房源还没有通过审核')
      home.state = context.fields.status === '1' ? 'on' : 'off'
    },

    // `ownListing` runs before `splice`, so a refusal leaves the list untouched.
    del(context) {
      const { city } = context
      listings(city).splice(listings(city).indexOf(ownListing(context)), 1)
    },

    orderList(context) {
      // `feeOrders` returns a new array from `filter`, so reversing it doesn't disturb the city's
      // orders. An order outlives its listing: once that is deleted, `fightstatus` is empty.
      const { rows, pages } = paginate(feeOrders(context).reverse(), context.fields.page)
      return {
        list: rows.map(({ id, number, state, about, subject, lines, price }) => ({
          id,
          orderno: number,
          status: state === 'done' ? 1 : orderStates[state],
          fightstatus: listings(context.city).find((one) => one.id === about)?.kind ?? '',
          fkid: about,
          house: { cover_image: lines[0].picture, title: subject },
          price: price.toFixed(2),
        })),
        total: pages,
      }
    },

    cancelOrder: (context) => cancel(context.city, context.city.order(context.fields.id), requireMember(context)),
  },
} satisfies Actions
