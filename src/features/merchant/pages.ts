/*
 * Lists the merchant pages as data: each entry joins a path and a title to a function that imports
 * the page's component. Because the import sits inside a function, a component's code is requested
 * only when something calls that function, not when this list is read. The paths are also written
 * out as plain strings elsewhere, for instance in `storeTools` and in the tests, so a changed path
 * must be changed there too.
 */
import type { PageEntry } from '@/platform/pageStack'

/**
 * `satisfies` checks the entries against `PageEntry` but keeps the narrower inferred type of the
 * list.
 */
export default [
  { path: 'pages/subPages/createCommodity/index', title: '添加商品', component: () => import('./goods/GoodsForm.vue') },
  {
    path: 'pages/subPages/writeRecord/index',
    title: '核销记录',
    // This page takes its store from a filter and opens without a selected store, as the test for
    // redeemed codes shows.
    component: () => import('./verify/MyVerifications.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantHome/merchantHome',
    title: '店铺中心',
    component: () => import('./MerchantHome.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantChangeShop/merchantChangeShop',
    title: '切换店铺',
    component: () => import('./StoreSwitcher.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantVerification/merchantVerification',
    title: '验证',
    forMembers: true,
    component: () => import('./verify/Verification.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantRecord/merchantRecord',
    title: '验证记录',
    component: () => import('./verify/VerificationRecords.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantPayDetails/merchantPayDetails',
    title: '交易明细',
    component: () => import('./money/Statement.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantComment/merchantComment',
    title: '评价列表',
    component: () => import('./customers/Comments.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantReply/merchantReply',
    title: '商家回复',
    component: () => import('./customers/CommentReply.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantUerCenter/merchantUerCenter',
    title: '个人中心',
    // The path is spelled `merchantUerCenter`, and the tests open the page by exactly this
    // spelling.
    component: () => import('./StoreAccount.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantMsg/merchantMsg',
    title: '消息',
    component: () => import('./messages/Messages.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantNotice/merchantNotice',
    title: '系统通知',
    component: () => import('./messages/Notices.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantChat/merchantChat',
    title: '我的客户',
    component: () => import('./customers/Customers.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantOrderList/merchantOrderList',
    title: '订单管理',
    component: () => import('./orders/StoreOrders.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantClerkList/merchantClerkList',
    title: '店员列表',
    component: () => import('./staff/ClerkList.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantClerkEdit/merchantClerkEdit',
    title: '编辑店员',
    component: () => import('./staff/ClerkEdit.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantSuccess/merchantSuccess',
    title: '操作成功',
    // An invitation link opens this page with the invitation in `codes`.
    component: () => import('./staff/ClerkConfirm.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantCash/merchantCash',
    title: '商户提现',
    component: () => import('./money/StoreWithdrawal.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantOrder/merchantOrder',
    title: '商品列表',
    // Despite the similar paths, `merchantOrder` lists goods, while `merchantOrderList` above
    // lists orders.
    component: () => import('./goods/ManagedGoods.vue'),
  },
  {
    path: 'pages/subPages/merchant/bindingClerk/bindingClerk',
    title: '绑定店员',
    forMembers: true,
    // The link carries the store in `sid`, since an applicant may have no store selected.
    // Submitting the form creates a clerk who is still disabled.
    component: () => import('./staff/ClerkApply.vue'),
  },
  {
    path: 'pages/subPages/merchant/dynamicList/dynamicList',
    title: '我的动态',
    component: () => import('./news/StoreNews.vue'),
  },
  {
    path: 'pages/subPages/merchant/sendDynamic/sendDynamic',
    title: '发布动态',
    forMembers: true,
    component: () => import('./news/StoreNewsForm.vue'),
  },
  {
    path: 'pages/subPages/merchant/merchantTips/merchantTips',
    title: '系统公告',
    component: () => import('./messages/Announcements.vue'),
  },
  {
    path: 'pages/subPages/merchant/storePcLogin/storePcLogin',
    title: '商户登录',
    component: () => import('./verify/ComputerLogin.vue'),
  },
  { path: 'pages/subPages/merchant/qrcodel/qrcodel', title: '二维码', component: () => import('./StoreQrCodes.vue') },
  { path: 'pages/subPages2/management/management', title: '商铺列表', component: () => import('./dishes/Dishes.vue') },
  {
    path: 'pages/subPages2/management/foodclassify/foodclassify',
    title: '分类列表',
    component: () => import('./dishes/DishCategories.vue'),
  },
  {
    path: 'pages/subPages2/management/addGoods/addGoods',
    title: '添加商品',
    // Shares its title with the `createCommodity` entry but opens a different form, so a title
    // doesn't identify a page.
    component: () => import('./dishes/DishForm.vue'),
  },
] satisfies PageEntry[]
