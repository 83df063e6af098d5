/** Goods as the server sends them for a card. Any field may be missing, numbers may come as text. */
export interface GoodsItem {
  id: string | number
  url: string
  /** HTML notice that the user must accept before the goods open. */
  exdetail?: string
  logo: string
  goods_name: string
  storename?: string
  distance?: string
  price?: string | number
  oldprice?: string | number
  buy_num?: string | number
  buy_percentage?: string | number
  stk?: string | number
  /** Rush sales only. 1: not started, 2: running, 3: over. */
  status?: string | number
  is_follow?: string | number | null
  is_show?: string | number
  plugin?: string
  is_charge?: string | number
  discount_price?: string | number
  vipstatus?: string | number
  pv?: string | number
  peoplenum?: string | number
  goods_state?: string | number
  user_num?: string | number
  user_list?: string[]
  /** Position in a ranking, shown as "TOP 01". */
  rank?: number
}

interface CardButton {
  text: string
  tone: 'go' | 'off' | 'remind' | 'round'
}

/** Contents of a card. A part that the style leaves out isn't drawn. */
export interface CardStyle {
  /**
   * `list`: picture beside the text. `grid`: two cards in a row. `wide`: one card in a row. `row`: cards in a strip
   * that scrolls sideways.
   */
  layout: 'list' | 'grid' | 'wide' | 'row'
  marker?: string | ((goods: GoodsItem) => string)
  /** Marks sold-out goods on the picture. */
  soldOut?: true
  /** Marks ended rush sales on the picture. */
  ended?: true
  /** Position of store and distance relative to the name. "beside" shows the distance only. */
  place?: 'below' | 'above' | 'beside'
  label?: string
  /** Cuts the name after one line instead of two. */
  oneLine?: true
  facts?: (goods: GoodsItem) => string[]
  price: (goods: GoodsItem) => { sign?: string; amount: string | number; unit?: string }
  /** Whether to show the member discount, if there is one. */
  saving?: (goods: GoodsItem) => boolean
  old?: (goods: GoodsItem) => string
  likes?: true
  bar?: true
  foot?: (goods: GoodsItem) => string[]
  button?: (goods: GoodsItem) => CardButton | undefined
}

export const isSoldOut = (goods: GoodsItem) => String(goods.stk) === '0'
const isCharged = (goods: GoodsItem) => String(goods.is_charge) === '1'
const sold = (goods: GoodsItem) => `已售${goods.buy_num ?? 0}`

const yuan =
  (sign = '¥') =>
  (goods: GoodsItem) => ({ sign, amount: goods.price ?? '' })
const couponPrice = (sign?: string, unit?: string) => (goods: GoodsItem) =>
  isCharged(goods) ? { sign, amount: goods.price ?? '', unit } : { amount: '免费' }
const marketPrice = (goods: GoodsItem) => `市场价：¥${goods.oldprice ?? ''}`
const yuanBefore = (goods: GoodsItem) => (goods.oldprice ? `¥${goods.oldprice}` : '')
/** Goods for points: the server sends the whole price as text. */
const priceText = (goods: GoodsItem) => ({ amount: goods.price ?? '' })
const marketValue = (goods: GoodsItem) => `市场价:${goods.oldprice ?? ''}元`
const buy =
  (text: string) =>
  (goods: GoodsItem): CardButton =>
    isSoldOut(goods) ? { text: '已售罄', tone: 'off' } : { text, tone: 'go' }

function rushButton(goods: GoodsItem): CardButton | undefined {
  const followed = Number(goods.is_follow) !== 0 && Number(goods.is_show) !== 0
  if (String(goods.status) === '1') return { text: followed ? '已关注' : '提醒我', tone: 'remind' }
  if (String(goods.status) === '2') return buy('马上抢')(goods)
  if (String(goods.status) === '3') return { text: '已结束', tone: 'off' }
}

const memberText = (goods: GoodsItem) => ['无限制', '会员减免'][Number(goods.vipstatus ?? 0)] ?? '会员特供'
const couponFoot = (goods: GoodsItem) => [memberText(goods), sold(goods)]

export const cardStyles: Record<string, CardStyle> = {
  rush: {
    layout: 'list',
    marker: '抢购',
    soldOut: true,
    place: 'below',
    price: yuan(),
    old: (goods) => `¥${goods.oldprice ?? ''}`,
    bar: true,
    button: rushButton,
  },
  rush2: {
    layout: 'grid',
    soldOut: true,
    price: (goods) =>
      goods.plugin === 'coupon' && String(goods.is_charge) === '0'
        ? { amount: '免费' }
        : { amount: goods.price ?? '', unit: '元' },
    saving: () => true,
    old: yuanBefore,
    likes: true,
  },
  groupon: {
    layout: 'list',
    marker: '团购',
    soldOut: true,
    place: 'below',
    price: yuan(),
    saving: () => true,
    old: marketPrice,
    button: buy('去购买'),
  },
  bargain: {
    layout: 'list',
    marker: '砍价',
    soldOut: true,
    facts: (goods) => [`${goods.buy_num ?? 0}人砍价成功`],
    price: yuan('可砍至¥'),
    old: marketPrice,
    button: buy('去砍价'),
  },
  delivery: {
    layout: 'list',
    marker: '配送',
    soldOut: true,
    facts: (goods) => [`销量：${goods.buy_num ?? 0}`],
    price: yuan(),
    old: (goods) => `原价：¥${goods.oldprice ?? ''}`,
    button: () => ({ text: '立即购买', tone: 'go' }),
  },
  bargain2: {
    layout: 'grid',
    marker: '砍价',
    soldOut: true,
    facts: (goods) => [`${goods.buy_num ?? 0}人砍价成功`],
    price: yuan('可砍至¥'),
    old: (goods) => `¥${goods.oldprice ?? ''}`,
  },
  fight: {
    layout: 'list',
    marker: '拼团',
    soldOut: true,
    place: 'beside',
    facts: (goods) => [`已团${goods.buy_num ?? 0}件`, `${goods.peoplenum ?? 0}人团`],
    price: yuan(),
    old: marketPrice,
    button: buy('去拼团'),
  },
  fight2: {
    layout: 'grid',
    marker: '拼团',
    soldOut: true,
    facts: (goods) => [`已拼${goods.buy_num ?? 0}件`, `${goods.peoplenum ?? 0}人团`],
    price: yuan(),
    old: (goods) => `单购价¥${goods.oldprice ?? ''}`,
  },
  coupon: {
    layout: 'list',
    marker: (goods) => ['', '会员特价', '会员专享'][Number(goods.vipstatus)] ?? '',
    place: 'below',
    price: couponPrice('¥'),
    saving: isCharged,
    bar: true,
    button: (goods) => ({ text: isCharged(goods) ? '去购买' : '去领取', tone: 'go' }),
  },
  coupon2: { layout: 'grid', oneLine: true, price: couponPrice(undefined, '元'), foot: couponFoot },
  coupon3: {
    layout: 'wide',
    place: 'above',
    label: '优惠券',
    oneLine: true,
    price: couponPrice(undefined, '元'),
    foot: couponFoot,
    button: (goods) => ({ text: isCharged(goods) ? '购买' : '领取', tone: 'go' }),
  },
  coupon4: { layout: 'row', oneLine: true, price: couponPrice('¥'), foot: (goods) => [memberText(goods)] },

  plainRow: { layout: 'row', soldOut: true, price: yuan(), old: yuanBefore },
  publicRow: {
    layout: 'row',
    soldOut: true,
    ended: true,
    price: (goods) => (goods.plugin === 'coupon' && !isCharged(goods) ? { amount: '免费' } : yuan()(goods)),
    old: yuanBefore,
  },

  delivery2: {
    layout: 'grid',
    facts: (goods) => [`销量：${goods.buy_num ?? 0}`],
    price: yuan(),
    button: () => ({ text: '购', tone: 'round' }),
  },
  delivery3: {
    layout: 'list',
    facts: (goods) => [`销量：${goods.buy_num ?? 0}`],
    price: yuan(),
    button: () => ({ text: '立即购买', tone: 'go' }),
  },
  delivery4: {
    layout: 'row',
    facts: (goods) => [`销量：${goods.buy_num ?? 0}`],
    price: yuan(),
    button: () => ({ text: '购', tone: 'round' }),
  },

  points: { layout: 'list', price: priceText, old: marketValue, button: () => ({ text: '去兑换', tone: 'go' }) },
  points2: { layout: 'grid', price: priceText, old: marketValue, likes: true },
  points3: {
    layout: 'wide',
    marker: (goods) => `TOP ${String(goods.rank).padStart(2, '0')}`,
    label: '积分',
    price: priceText,
    old: marketValue,
    likes: true,
    button: () => ({ text: '兑换', tone: 'go' }),
  },
  points4: { layout: 'row', price: priceText, old: marketValue },
}
