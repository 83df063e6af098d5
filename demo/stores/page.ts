/*
 * Answers the requests of a store's page. `detail` sends the store's data and says which tabs have
 * something to show; separate actions then fill the tabs for goods, news and reviews, one page at
 * a time. `collection` adds the store to a member's favourites or takes it out, and adjusts the
 * store's count of likes, which `detail` sends as `pv`.
 */
import { type Actions, requireMember } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import { getFavouriteIds, toggleFavourite } from '../city/favourites.ts'
import { goodsKinds } from '../city/goods.ts'
import { formatDistance, parsePlace } from '../city/places.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { paginate } from '../city/records.ts'
import { isOpen } from '../city/stores.ts'
import { toGoodsCard } from '../goods/goodsCards.ts'
import { toServiceListItem } from '../homemaking/listing.ts'
import { getAvailableServices } from '../homemaking/services.ts'
import { getOpenJobs } from '../jobs/jobs.ts'
import { getReviews, serializeReview } from '../orders/reviews.ts'
import { sentNews } from './pageExtras.ts'
import { getStoreProfile } from './profiles.ts'

/** Kinds of goods that a store's page lists. */
const listed = ['rush', 'groupon', 'tvfightgroup', 'coupon', 'bargain', 'activity']

/**
 * `total` is the number of pages, not of rows.
 */
const listOf = <T>(rows: T[], page?: string) => {
  const found = paginate(rows, page)
  return { list: found.rows, total: found.pages }
}

export default {
  store: {
    detail({ city, fields, member, serverUrl }) {
      const { store, ...profile } = getStoreProfile(city, city.store(fields.sid).id)
      const { id, name, mobile, lat, lng, likes, tags } = store
      // The third value of each entry is used only as a condition: a count of 0 or a missing text
      // gives status 0. A store with an empty album therefore keeps the entry for its album, but
      // switched off.
      const order = [
        ['商品', 'goods', true],
        ['详情', 'detail', store.about],
        ['动态', 'state', sentNews(profile).length],
        ['评价', 'comment', true],
        ['相册', 'photo', profile.album.length],
        ['招聘', 'recruit', getOpenJobs(city).some((one) => one.store === id)],
        ['资质', 'certification', Object.keys(profile.papers).length],
        ['小程序', 'qrCode', true],
      ].map(([title, type, there]) => ({ title, type, status: there ? 1 : 0 }))
      // These fields go into both replies, for bare stores and for full ones.
      const common = {
        id,
        storename: name,
        hotelstatus: store.hotel ? '1' : '0',
        is_collection: getFavouriteIds(city, member, 'store').includes(id) ? 1 : 0,
        pv: likes,
        order,
      }
      // The spread has to come first, so that the empty `order` replaces the tabs from `common`.
      if (profile.bare) return { ...common, order: [], attestation: { attestation: 0, bondflag: 0 }, payonline: 0 }
      // A store with a panorama sends no pictures in `adv`. The panorama's path becomes a full
      // address on `serverUrl`, and stays unset if there is none. A tag without an explanation in
      // the profile gets a general text, so each tag has some content.
      return {
        ...common,
        logo: store.logo,
        is_business: isOpen(store, city.now()) ? 1 : 0,
        attestation: { attestation: store.attested ? 2 : 0, bondflag: store.deposit ? 1 : 0 },
        score: String(store.score),
        storehours: store.hours.replaceAll(' ', '，'),
        address: store.address,
        location: { lat: String(lat), lng: String(lng) },
        distance: formatDistance(parsePlace(fields), store),
        mobile,
        tags,
        tagslist: tags.map((title) => ({
          title,
          content: profile.explained[title] ?? '店家自己这么说。是不是这样，欢迎写在评价里。',
        })),
        deliverystatus: store.takeout ? '1' : '0',
        payonline: store.cardDiscount ? 1 : 0,
        mid: store.owner,
        community: profile.community ?? '',
        adv: profile.panorama ? [] : store.pictures,
        videourl: profile.video,
        panorama: profile.panorama && new URL(profile.panorama, serverUrl).href,
        imgstyle: { width: 750, height: 560 },
        imgtext: 1,
        album: profile.album,
        introduction: store.about,
        wxapp_qrcode: qrCodeUrl(`pages/mainPages/store/index?sid=${id}`),
        moreinfo: profile.papers,
      }
    },

    collection(context) {
      const store = context.city.store(context.fields.sid)
      // The count moves by one in step with the member's list of favourites. If the sign-in check
      // or the toggle throws, the assignment doesn't happen and the count stays the same.
      store.likes += toggleFavourite(context.city, requireMember(context), 'store', store.id) ? 1 : -1
    },

    getStoreDetailGoods(context) {
      const { city, fields } = context
      const { id } = city.store(fields.sid)
      // `listed` differs from the kinds in a store's list row: it includes `activity` but not
      // `packages`, so packages on sale don't appear here.
      const onSale = city.goodsOnSale.filter(
        (goods) => goods.store === id && goods.ends > city.now() && listed.includes(goods.kind),
      )
      const atHome = getAvailableServices(city).filter((service) => service.store === id)
      // Goods and services are joined before paging, so one page can hold the last goods and the
      // first services. `type` comes after the spread and thus wins over a `type` from the card.
      // Services have the fixed type "10".
      return listOf(
        [
          ...onSale.map((goods) => ({ ...toGoodsCard(context, goods), type: String(goodsKinds[goods.kind]) })),
          ...atHome.map((service) => ({ ...toServiceListItem(city, service), type: '10' })),
        ],
        fields.page,
      )
    },

    getStoreDynamic({ city, fields }) {
      const profile = getStoreProfile(city, fields.sid)
      const { logo, name: storename } = profile.store
      // Uses the same `sentNews` as `detail`, so the tab for news is on exactly when this list has
      // rows.
      const rows = sentNews(profile).map(({ time, content, pictures }) => ({
        content,
        datetime: formatDateTime(time),
        imgs: pictures,
      }))
      // The logo and name are the store's own and the same in each row, since the news entries are
      // read without them.
      return listOf(
        rows.map((row) => ({ ...row, logo, storename })),
        fields.page,
      )
    },

    getStoreComment({ city, fields }) {
      // Looks up the store first and filters by the id found there, not by the text from the
      // request.
      const rows = getReviews(city, { store: city.store(fields.sid).id }).map((one) => serializeReview(city, one))
      return listOf(rows, fields.page)
    },
  },
} satisfies Actions
