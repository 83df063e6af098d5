import type { GoodsRow } from '../city/goods.ts'

/** Goods with extra fields at the checkout. */
export const checkoutGoods: GoodsRow[] = [
  {
    id: 24001,
    kind: 'groupon',
    store: 5,
    name: '手机话费 50 元，马上到账',
    art: 'mobile-phone_coin',
    price: 49.5,
    oldPrice: 50,
    stock: 300,
    sold: 1210,
    tags: '自动充值 不用排队',
    about: '顾师傅修手机，也顺手给街坊充话费。付款后一分钟内到账。',
    more: ['充值后不能退款，请看清号码'],
  },
  {
    id: 24002,
    kind: 'groupon',
    store: 6,
    name: '月牙岛渡船往返票',
    art: 'ferry_admission-tickets',
    price: 30,
    oldPrice: 36,
    stock: 400,
    sold: 2380,
    memberOff: 2,
    tags: '实名购票 当日有效',
    about: '十二分钟到岛上。坐左边看老港，坐右边看灯塔。',
    more: ['首班 7:30，末班 18:00', '请带购票时登记的证件'],
  },
]
