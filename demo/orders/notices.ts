import type { NoticeRow } from '../areas.ts'

/** Something for each way to pay. What vouchers pay for goes straight to the cashier. */
const firstOrders = [
  ['pages/subPages/goods/index?goods_id=101&amp;goodsType=1', '虾爆鳝面加卤蛋：余额够付'],
  ['pages/subPages/goods/index?goods_id=102&amp;goodsType=1', '望湖双人下午茶：余额不够，其余用微信付'],
  [
    'pages/mainPages/payment/payment?orderid=0&amp;deliverystring=goods-401',
    '会员每月一杯手冲：兑换券抵扣，其余用云闪付',
  ],
]

export const notices = (): NoticeRow[] => [
  {
    id: 3,
    ago: 13,
    title: '新邻居，先来一碗面：试试怎么付款',
    content: `<p>送您 20 元余额、25 元兑换券和一个月的一卡通。</p><ul>${firstOrders
      .map(([page, text]) => `<li><a href="${page}">${text}</a></li>`)
      .join('')}</ul><p>先选微信支付再取消，回来换一种方式，就会得到新的交易号。</p>`,
  },
]
