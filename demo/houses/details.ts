/*
 * Answers the requests behind the pages of a listing, a community and an adviser, along with
 * sharing, favourites and label lists. Stored form values are strings, so the handlers convert
 * dates, ids and comma lists into what the pages show. Opening a listing or an adviser calls
 * `startVisit`, and `endConsult` later sets the end of that visit, from which the owner's history
 * takes its duration. `flats` groups a project's flat types for both `houseInfo` and
 * `getHouseModel`.
 */
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { formatDate } from '../city/calendar.ts'
import { countFavourites, getFavouriteIds, toggleFavourite } from '../city/favourites.ts'
import { hasMembershipCard } from '../city/members.ts'
import { splitList } from '../city/parseFields.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { getCityId, getRegionName } from '../city/regions.ts'
import { getAdviser, getCommunity, getFlatTypes, getListing, type Listing, type ListingKind, listings } from './data.ts'
import { buildingTypes, decorations, labelLists } from './labels.ts'
import {
  galleryFields,
  getListingLabels,
  getListingPictures,
  getListingStatus,
  toAdviserListItem,
  toHouseListItem,
} from './listItems.ts'
import { isOwnListing } from './publishing.ts'
import { startVisit, visits } from './visits.ts'

/**
 * The forms keep dates in seconds and `formatDate` gets milliseconds. A missing or empty date
 * stays blank instead of becoming 1970.
 */
const dateOf = (seconds?: string) => (seconds ? formatDate(Number(seconds) * 1000) : '')
/**
 * Compares as strings, because the forms hold ids as text and the lists hold numbers. An unknown
 * id gives an empty title.
 */
const titleOf = (list: { id: number; title: string }[], id: string) =>
  list.find((one) => String(one.id) === id)?.title ?? ''

/** Groups the flat types of a project by their number of rooms. */
function flats(home: Listing) {
  // Flat types with 1, 2, 2 and 3 rooms give the keys 1, 2 and 3, with two entries under 2. A type
  // without a room count goes under 0. JavaScript lists such integer keys in ascending order,
  // whatever the order of the flats.
  const groups: Record<string, object[]> = {}
  for (const model of getFlatTypes(home)) {
    const rooms = model.room || 0
    groups[rooms] ??= []
    groups[rooms].push(model)
  }
  return groups
}

function houseInfo(context: ActionContext) {
  const { city, fields, member, serverUrl } = context
  const home = getListing(city, fields.house_id)
  // Opening the listing for editing requires a login. For plain viewing `member` may be undefined,
  // and then no `mid` is passed.
  const own = isOwnListing(city, home, (fields.editflag ? requireMember(context) : member)?.mid)
  // The message is the one `getListing` uses for an unknown id, so a visitor can't tell a hidden
  // listing from a missing one. The publisher can still open it.
  if (home.state !== 'on' && !own) throw new Refusal('房源不存在或已下架')
  if (fields.editflag && !own) throw new Refusal('这不是您发布的房源')
  // The publisher is exempt from the card only while editing. Viewing their own listing in the
  // normal way takes a membership card too.
  if (home.membersOnly && !(own && fields.editflag) && !(member && hasMembershipCard(member, city.now()))) {
    throw new Refusal('房源详细信息仅会员可查看,请开通会员', { tocard: 1 })
  }
  // Comes after the checks so that a refused request records no visit. Opening the form for
  // editing isn't a visit either.
  if (!fields.editflag) startVisit(context, home.id)
  const { form, kind, store, id } = home
  const community = form.apartment_id ? getCommunity(city, form.apartment_id) : undefined
  const models = flats(home)
  // The raw form is spread first, so the converted values below it win. `renting_ids` is set to
  // undefined to cancel the raw value, and for a project `house_model` changes from JSON text to
  // the groups, or to an empty string if there are none. While editing, `panorama` keeps its
  // stored path, so that saving the form doesn't replace it with an absolute address.
  return {
    house: {
      ...form,
      id,
      status: getListingStatus(home, city.now()),
      releasetype: store ? '2' : '1',
      label_list: getListingLabels(home),
      renting_ids: undefined,
      images: getListingPictures(home),
      ...Object.fromEntries(galleryFields.map((name) => [name, splitList(form[name])])),
      panorama: form.panorama && !fields.editflag ? new URL(form.panorama, serverUrl).href : form.panorama,
      start_time: dateOf(form.start_time),
      delivery_time: dateOf(form.delivery_time),
      decoration: titleOf(decorations, form.decoration_id),
      house_type_text: titleOf(buildingTypes, form.house_type),
      ...(kind === 1 && { house_model: Object.keys(models).length ? models : '' }),
    },
    adviser: home.advisers.map((one) => toAdviserListItem(getAdviser(city, one))),
    apartment: community
      ? {
          id: community.id,
          name: community.name,
          cover_image: community.pictures[0] ?? '',
          volume_rate: community.facts.volume_rate ?? '',
          property_fee: community.facts.property_fee ?? '',
          green_rate: community.facts.green_rate ?? null,
        }
      : false,
    is_collection: getFavouriteIds(city, member, 'house').includes(id) ? 1 : 0,
  }
}

/**
 * Types 1 to 3 are the listing kinds and share one list of favourites. `collection` treats an
 * unknown type as a house.
 */
const favouriteKinds = { 1: 'house', 2: 'house', 3: 'house', 4: 'adviser', 5: 'community' } as const

export default {
  house: {
    houseInfo,

    endConsult(context) {
      const { city, fields, member } = context
      // If the member returns to the page, the visit continues. The last request determines its end.
      const look = visits(city).findLast((one) => one.member === member?.mid && String(one.house) === fields.house_id)
      // `findLast` picks the most recently added visit to this home. A request without a matching
      // visit changes nothing.
      if (look) look.ended = city.now()
    },

    share({ city, fields }) {
      const { title, address, cover_image } = getListing(city, fields.house_id).form
      return { title, desc: address, url: fields.url, logo: cover_image }
    },

    collection(context) {
      const kind = favouriteKinds[Number(context.fields.type) as keyof typeof favouriteKinds] ?? 'house'
      const kept = toggleFavourite(context.city, requireMember(context), kind, Number(context.fields.cid))
      return new Success(kept ? '收藏成功' : '取消收藏成功')
    },

    labelList: ({ fields: { type } }) => ({
      label: labelLists[type] ?? [],
      construction: buildingTypes,
      decoration: decorations,
    }),

    getHouseModel: ({ city, fields }) => flats(getListing(city, fields.house_id)),

    apartmentInfo({ city, fields, member, serverUrl }) {
      const community = getCommunity(city, fields.id)
      const { id, areaid, built, price, construction, panorama } = community
      // Counts the visible listings of one kind in this community. The form stores the community's
      // id as text, hence `String(id)`.
      const onOffer = (kind: ListingKind) =>
        listings(city).filter(
          (home) => home.kind === kind && home.state === 'on' && home.form.apartment_id === String(id),
        ).length
      // The facts come first, so a fact with the same name as a field below can't replace it. A
      // construction year of 0 is sent as an empty string.
      return {
        ...community.facts,
        name: community.name,
        areainfo: `${getRegionName(getCityId(areaid))} ${getRegionName(areaid)}`,
        cover_images: community.pictures,
        cover_video: community.video,
        panorama: panorama && new URL(panorama, serverUrl).href,
        collectionflag: getFavouriteIds(city, member, 'community').includes(id),
        collectionnum: countFavourites(city, 'community', id),
        averageprice: price,
        create_time: formatDate(city.founded),
        newnum: onOffer(1),
        oldnum: onOffer(2),
        rennum: onOffer(3),
        address: community.address,
        construction_time: built || '',
        construction: titleOf(buildingTypes, String(construction)),
        phone: community.phone,
        describe: community.about,
      }
    },

    adviserInfo(context) {
      const { city, fields, member } = context
      const adviser = getAdviser(city, fields.adviser_id)
      // Adviser visits go through the same function as visits to homes, so adviser and listing ids
      // must not overlap.
      startVisit(context, adviser.id)
      const { id, about, qq, wechat } = adviser
      const offered = (kind: ListingKind) =>
        listings(city)
          .filter((home) => home.kind === kind && home.state === 'on' && home.advisers.includes(id))
          .map((home) => toHouseListItem(city, home))
      // Without a contact there is no QR code: the empty text is returned as it is.
      const code = (text: string) => text && qrCodeUrl(text)
      return {
        adviser: {
          ...toAdviserListItem(adviser),
          describe: about,
          new_house: offered(1),
          old_house: offered(2),
          renting: offered(3),
          qq,
          qq_qrcode_image: code(qq),
          wechat,
          wechat_qrcode_image: code(wechat),
        },
        is_collection: getFavouriteIds(city, member, 'adviser').includes(id) ? 1 : 0,
      }
    },
  },
} satisfies Actions
