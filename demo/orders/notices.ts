/*
 * Builds the notice that teaches new members to order, with a list of links that each lead to a
 * different checkout case.
 */
import type { NoticeRow } from '../city/area.ts'

/**
 * Shared by the goods links. The last link opens the order form directly, so it has its own path.
 */
const page = 'pages/subPages/goods/index'
/** A link for each kind of checkout, and for each payment method. */
const firstOrders = [
  [`${page}?goods_id=101&goodsType=1`, '虾爆鳝面加卤蛋：到店吃，余额够付'],
  [`${page}?goods_id=102&goodsType=1`, '望湖双人下午茶：积分和红包都能用，余额不够的用微信付'],
  [`${page}?goods_id=301&goodsType=3`, '高山橘子五斤：送到家，地址可以路上再加'],
  [`${page}?goods_id=203&goodsType=2`, '亲手拉一只碗：寄来，或者自己去拿'],
  [`${page}?goods_id=306&goodsType=3`, '盲选书三本：写下三个词'],
  [`${page}?goods_id=24002&goodsType=2`, '月牙岛渡船票：选好哪天去'],
  [`${page}?goods_id=24001&goodsType=2`, '手机话费 50 元：马上到账'],
  [
    'pages/subPages/submitOrder/submitOrder?goods_id=401&goods_num=1&plugin=4',
    '会员每月一杯手冲：兑换券抵扣，其余用云闪付',
  ],
]

/**
 * Each call builds a new array. Links stand in an `href`, so `101&goodsType=1` is written as
 * `101&amp;goodsType=1`.
 */
export const notices = (): NoticeRow[] => [
  {
    id: 3,
    ago: 13,
    title: '新邻居，先来一碗面：试试怎么下单',
    content: `<p>送您 20 元余额、25 元兑换券和一个月的一卡通。</p><ul>${firstOrders
      .map(([link, text]) => `<li><a href="${link.replaceAll('&', '&amp;')}">${text}</a></li>`)
      .join('')}</ul><p>先选微信支付再取消，回来换一种方式，就会得到新的交易号。</p>`,
  },
]
