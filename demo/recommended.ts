import type { Ask } from './city.ts'
import { goodsKinds } from './world/goods.ts'

/** What many people like, of the kind that is asked for if any. */
export const getRecommendGoods = ({ city, fields }: Ask) =>
  city.stock
    .filter((one) => (!fields.type || fields.type === String(goodsKinds[one.kind])) && String(one.id) !== fields.id)
    .filter((one) => one.price > 0 && one.oldPrice > one.price && one.ends > city.now() && one.starts <= city.now())
    .sort((one, other) => other.likes - one.likes)
    .slice(0, 6)
    .map((one) => ({
      id: one.id,
      url: `pages/subPages/goods/index?id=${one.id}&type=${goodsKinds[one.kind]}`,
      logo: one.picture,
      goods_name: one.name,
      storename: city.store(one.store).name,
      price: one.price.toFixed(2),
      oldprice: one.oldPrice.toFixed(2),
      pv: one.likes,
      buy_num: one.sold,
      stk: one.stock,
    }))
