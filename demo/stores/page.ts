import { changeFavourite, favouritesOf } from '../account/favourites.ts'
import { type Actions, signedIn } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import { goodsKinds } from '../city/goods.ts'
import { kilometres, placeOf } from '../city/places.ts'
import { pageOf } from '../city/records.ts'
import { isOpen } from '../city/stores.ts'
import { goodsCard } from '../goods/goodsCards.ts'
import { serviceListing } from '../homemaking/listing.ts'
import { onOffer } from '../homemaking/services.ts'
import { openJobs } from '../jobs/jobs.ts'
import { reviewsOf, shownReview } from '../orders/reviews.ts'
import { profileOf } from './profiles.ts'
import { sentNews } from './shown.ts'

/** Kinds that a store's page can list. */
const listed = ['rush', 'groupon', 'tvfightgroup', 'coupon', 'bargain', 'activity']

const listOf = <T>(rows: T[], page?: string) => {
  const found = pageOf(rows, page)
  return { list: found.rows, total: found.pages }
}

export default {
  store: {
    detail({ city, fields, member, address }) {
      const { store, ...profile } = profileOf(city, city.store(fields.sid).id)
      const { id, name, mobile, lat, lng, likes, tags } = store
      const order = [
        ['商品', 'goods', true],
        ['详情', 'detail', store.about],
        ['动态', 'state', sentNews(profile).length],
        ['评价', 'comment', true],
        ['相册', 'photo', profile.album.length],
        ['招聘', 'recruit', openJobs(city).some((one) => one.store === id)],
        ['资质', 'certification', Object.keys(profile.papers).length],
        ['小程序', 'qrCode', true],
      ].map(([title, type, there]) => ({ title, type, status: there ? 1 : 0 }))
      const common = {
        id,
        storename: name,
        hotelstatus: store.hotel ? '1' : '0',
        is_collection: favouritesOf(city, member, 'store').includes(id) ? 1 : 0,
        pv: likes,
        order,
      }
      if (profile.bare) return { ...common, order: [], attestation: { attestation: 0, bondflag: 0 }, payonline: 0 }
      return {
        ...common,
        logo: store.logo,
        is_business: isOpen(store, city.now()) ? 1 : 0,
        attestation: { attestation: store.attested ? 2 : 0, bondflag: store.deposit ? 1 : 0 },
        score: String(store.score),
        storehours: store.hours.replaceAll(' ', '，'),
        address: store.address,
        location: { lat: String(lat), lng: String(lng) },
        distance: kilometres(placeOf(fields), store),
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
        panorama: profile.panorama && new URL(profile.panorama, address).href,
        imgstyle: { width: 750, height: 560 },
        imgtext: 1,
        album: profile.album,
        introduction: store.about,
        wxapp_qrcode: `/pictures/code.svg?text=${encodeURIComponent(`pages/mainPages/store/index?sid=${id}`)}`,
        moreinfo: profile.papers,
      }
    },

    collection(ask) {
      const store = ask.city.store(ask.fields.sid)
      store.likes += changeFavourite(ask.city, signedIn(ask), 'store', store.id) ? 1 : -1
    },

    getStoreDetailGoods(ask) {
      const { city, fields } = ask
      const { id } = city.store(fields.sid)
      const onSale = city.stock.filter(
        (goods) => goods.store === id && goods.ends > city.now() && listed.includes(goods.kind),
      )
      const atHome = onOffer(city).filter((service) => service.store === id)
      return listOf(
        [
          ...onSale.map((goods) => ({ ...goodsCard(ask, goods), type: String(goodsKinds[goods.kind]) })),
          ...atHome.map((service) => ({ ...serviceListing(city, service), type: '10' })),
        ],
        fields.page,
      )
    },

    getStoreDynamic({ city, fields }) {
      const profile = profileOf(city, fields.sid)
      const { logo, name: storename } = profile.store
      const rows = sentNews(profile).map(({ time, content, pictures }) => ({
        content,
        datetime: minuteText(time),
        imgs: pictures,
      }))
      return listOf(
        rows.map((row) => ({ ...row, logo, storename })),
        fields.page,
      )
    },

    getStoreComment({ city, fields }) {
      const rows = reviewsOf(city, { store: city.store(fields.sid).id }).map((one) => shownReview(city, one))
      return listOf(rows, fields.page)
    },
  },
} satisfies Actions
