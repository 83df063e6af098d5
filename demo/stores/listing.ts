/*
 * Turns a store into a row for the app's store lists, and gives the address of its page, which is
 * a different one for hotels. A row combines the store, its profile and its current goods, so it
 * can change as the city's clock moves on.
 */
import type { City } from '../city/city.ts'
import type { GoodsKind } from '../city/goods.ts'
import { formatDistance, type Place } from '../city/places.ts'
import { getMemberPriceRate, type Store } from '../city/stores.ts'
import { getStoreProfile } from './profiles.ts'

/** Kinds of goods, by the names that the app's store lists use for them. */
const offers: Record<string, GoodsKind> = {
  active: 'rush',
  coupon: 'coupon',
  fightgroup: 'tvfightgroup',
  groupon: 'groupon',
  packages: 'packages',
  bargain: 'bargain',
}

export const storePageUrl = ({ id, hotel }: Store) =>
  hotel ? `pagesA/hotelhomepage/Hoteldetails/Hoteldetails?hotelid=${id}` : `pages/mainPages/store/index?sid=${id}`

/** `place` is the customer's position. */
export function toStoreListItem(city: City, store: Store, place?: Place) {
  const { bare, panorama, video } = getStoreProfile(city, store.id)
  // A row for a bare store has just these three fields, so code that reads rows can't count on the
  // others.
  if (bare) return { id: store.id, shop_url: storePageUrl(store), storename: store.name }
  // Serves both the offers and `salesVolume`. The volume also counts kinds that `offers` doesn't
  // name, and drops goods once they have ended.
  const onSale = city.goodsOnSale.filter((goods) => goods.store === store.id && goods.ends > city.now())
  const goods = Object.entries(offers).map(([word, kind]) => {
    // Takes the first match: of two `rush` goods, one appears under `active`.
    const offer = onSale.find((one) => one.kind === kind)
    return [word, offer ? { name: offer.name } : '']
  })
  const card = store.cardDiscount
    ? { name: `${city.words.halfcardtext}${getMemberPriceRate(store, city.now())}折` }
    : ''
  return {
    id: store.id,
    shop_url: storePageUrl(store),
    logo: store.logo,
    storename: store.name,
    attestation: { attestation: store.attested ? 2 : 0, bondflag: store.deposit ? 1 : 0 },
    panorama: panorama ? 1 : 0,
    videourl: video ? 1 : 0,
    deliverystatus: store.takeout ? 1 : 0,
    score: store.score,
    distance: formatDistance(place, store),
    storehours: store.hours.replaceAll(' ', '，'),
    address: store.address,
    tags: store.tags,
    salesVolume: onSale.reduce((sum, { sold }) => sum + sold, 0),
    goods: { ...Object.fromEntries(goods), halfcard: card },
  }
}
