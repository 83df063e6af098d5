/*
 * Turns goods into the compact card used in lists, including the link to the page that fits their
 * kind. The card depends on the viewer for favourites and on an optional position for the
 * distance.
 */
import type { ActionContext } from '../city/actions.ts'
import { getFavouriteIds } from '../city/favourites.ts'
import { type Goods, getMemberDiscount, getMinPrice, goodsKinds } from '../city/goods.ts'
import { formatDistance, type Place } from '../city/places.ts'

/**
 * Two kinds have pages of their own. The others share one page and pass their kind in `goodsType`,
 * where consumption goods use a word instead of the value from `goodsKinds`.
 */
export const goodsPageUrl = ({ id, kind }: Goods) => {
  if (kind === 'activity') return `pages/subPages2/coursegoods/coursegoods?id=${id}`
  if (kind === 'citydelivery') return `pages/subPages2/businessCenter/foodIntroduced/foodIntroduced?id=${id}`
  return `pages/subPages/goods/index?goods_id=${id}&goodsType=${kind === 'consumption' ? 'integral' : goodsKinds[kind]}`
}

/** `place` is the user's position, for the distance. */
export function toGoodsCard({ city, member }: Pick<ActionContext, 'city' | 'member'>, goods: Goods, place?: Place) {
  // Read once, so that `status` and `goods_state` can't disagree at the moment a sale ends.
  const now = city.now()
  const store = city.store(goods.store)
  // Goods that haven't started have `status` '1' but already `goods_state` 1. With 30 sold and 10
  // in stock, `buy_percentage` is 75. In `vipstatus`, members-only goods give 2 even if they also
  // have a discount. `user_list` isn't taken from orders: id 503 gives members 3 to 5.
  return {
    id: goods.id,
    url: goodsPageUrl(goods),
    logo: goods.picture,
    goods_name: goods.name,
    storename: store.name,
    distance: formatDistance(place, store),
    price: getMinPrice(goods),
    oldprice: goods.oldPrice || '',
    buy_num: goods.sold,
    buy_percentage: Math.round((goods.sold / (goods.sold + goods.stock)) * 100),
    stk: goods.stock,
    status: goods.starts > now ? '1' : goods.ends > now ? '2' : '3',
    goods_state: goods.ends > now ? 1 : 2,
    is_follow: Number(getFavouriteIds(city, member, 'sale').includes(goods.id)),
    is_show: 1,
    plugin: goods.kind,
    is_charge: goods.price > 0 ? '1' : '0',
    discount_price: getMemberDiscount(goods),
    vipstatus: goods.membersOnly ? 2 : getMemberDiscount(goods) ? 1 : 0,
    pv: goods.likes,
    peoplenum: goods.groupSize,
    user_num: goods.sold,
    user_list: city.members.slice(goods.id % 5, (goods.id % 5) + 3).map((member) => member.avatar),
  }
}
