/*
 * Registers the pages for orders, payments, reviews and refunds, tying a path and a title to a
 * component. The components are loaded through `import()` when a page is first needed, so their
 * code stays out of the initial bundle. The paths are a contract with the rest of the feature: the
 * functions in `orderUrls` build links from the same texts, so a path has to change in both
 * places.
 */
import type { PageEntry } from '@/platform/pageStack'

/**
 * `satisfies` checks the entries against `PageEntry` but keeps the more exact type of the list,
 * which an annotation would widen.
 */
export default [
  {
    path: 'pages/mainPages/payment/payment',
    title: '订单支付',
    component: () => import('./paying/Cashier.vue'),
  },
  { path: 'pages/mainPages/payment/pay', title: '订单支付', component: () => import('./paying/Alipay.vue') },
  { path: 'pages/mainPages/express/express', title: '查看物流', component: () => import('./ParcelTracking.vue') },
  { path: 'pages/mainPages/orderWrite/orderWrite', title: '自助核销', component: () => import('./SelfRedemption.vue') },
  {
    path: 'pages/subPages/afterSale/index',
    title: '退款/售后',
    component: () => import('./afterSale/AfterSaleList.vue'),
  },
  {
    path: 'pages/subPages/afterSale/afterDatli/afterDatli',
    title: '退款详情',
    component: () => import('./afterSale/AfterSaleDetail.vue'),
  },
  {
    path: 'pages/subPages/paySuccess/paySuccess',
    title: '支付成功',
    component: () => import('./paying/PaySuccess.vue'),
  },
  { path: 'pages/subPages/commentList/commentList', title: '商品评论', component: () => import('./ReviewList.vue') },
  {
    path: 'pages/subPages/submitOrder/submitOrder',
    title: '提交订单',
    component: () => import('./checkout/Checkout.vue'),
  },
  { path: 'pages/subPages/orderList/orderList', title: '订单列表', component: () => import('./OrderList.vue') },
  {
    path: 'pages/subPages/orderList/orderDetails/orderDetails',
    title: '订单详情',
    // `orderDetailUrl` builds links to this path, with the query `orderid` and `plugin`.
    component: () => import('./OrderDetail.vue'),
  },
  {
    path: 'pages/subPages/orderList/orderTakeout/orderTakeout',
    title: '同城订单详情',
    component: () => import('./TakeoutOrderDetail.vue'),
  },
  {
    path: 'pages/subPages/orderList/afterSale/afterSale',
    title: '售后',
    // `afterSaleFormUrl` leads here, both for a first request and for one that replaces a refused
    // request.
    component: () => import('./afterSale/AfterSaleForm.vue'),
  },
  {
    path: 'pages/subPages2/orderLink/orderLink',
    title: '订单信息',
    component: () => import('./paying/WechatPayReceipt.vue'),
  },
  { path: 'pages/subPages2/testorder/testorder', title: '', component: async () => ({ default: () => null }) },
  { path: 'pagesA/comment/comment', title: '发表评论', forMembers: true, component: () => import('./ReviewForm.vue') },
] satisfies PageEntry[]
