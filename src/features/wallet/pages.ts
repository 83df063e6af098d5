/*
 * Maps the paths of the wallet's pages to their titles and components: cards, withdrawals, bills,
 * balance, gifts, top-ups and points. Each `component` is a function with a dynamic import, so
 * importing this table doesn't load the pages themselves. Links and tests refer to pages by path,
 * so a renamed path must be changed there too.
 */
import type { PageEntry } from '@/platform/pageStack'

/**
 * `satisfies` checks the entries against `PageEntry` without widening the type of the array, so a
 * misspelled field fails the type check here.
 */
export default [
  {
    path: 'pages/mainPages/memberCard/memberCard',
    title: '会员中心',
    component: () => import('./card/MembershipCard.vue'),
  },
  {
    path: 'pages/mainPages/memberCard/interests',
    title: '会员权益',
    component: () => import('./card/CardBenefits.vue'),
  },
  {
    path: 'pages/mainPages/memberCard/getMembership/getMembership',
    title: '开通一卡通',
    component: () => import('./card/CardPurchase.vue'),
  },
  {
    path: 'pages/mainPages/cashApplication/cashApplication',
    title: '提现申请',
    // Lists past withdrawals, despite its title. The form for a new withdrawal from the balance is
    // at 'pages/subPages/balance/cash/cash'.
    component: () => import('./WithdrawalRecords.vue'),
  },
  {
    path: 'pages/mainPages/realCard/realCard',
    title: '实卡绑定',
    forMembers: true,
    component: () => import('./card/PhysicalCard.vue'),
  },
  {
    path: 'pages/subPages/buyOrder/index',
    title: '买单',
    forMembers: true,
    // One of three bill pages with similar paths. This one loads `DriverBill`, while the two under
    // 'newBuyOrder' load `KeyboardBill` and `Bill`, so check the import before changing one.
    component: () => import('./bills/DriverBill.vue'),
  },
  { path: 'pages/subPages/IntegralRecord/IntegralRecord', title: '积分记录', component: () => import('./Points.vue') },
  {
    path: 'pages/subPages/consumptionRecords/consumptionRecords',
    title: '消费记录',
    component: () => import('./card/CardUsageList.vue'),
  },
  {
    path: 'pages/subPages/consumptionRecords/details',
    title: '消费详情',
    component: () => import('./card/CardUsageDetail.vue'),
  },
  { path: 'pages/subPages/balance/balance', title: '余额充值', component: () => import('./Balance.vue') },
  { path: 'pages/subPages/balance/cash/cash', title: '提现', component: () => import('./BalanceWithdrawal.vue') },
  {
    path: 'pages/subPages/balance/balanceRecord/balanceRecord',
    title: '余额记录',
    component: () => import('./BalanceRecords.vue'),
  },
  {
    path: 'pages/subPages/balance/newPage/newPage',
    title: 'selfGood',
    component: () => import('./StubPage.vue'),
  },
  {
    path: 'pages/subPages/balance/presentMoney/presentMoney',
    title: '余额转赠',
    forMembers: true,
    // Start of the gift flow. The activity created here yields a link with a `transfer_id`, which
    // another member opens to claim a portion.
    component: () => import('./gifts/GiftForm.vue'),
  },
  {
    path: 'pages/subPages/balance/previous/previous',
    title: '往期记录',
    component: () => import('./gifts/GiftList.vue'),
  },
  {
    path: 'pages/subPages/balance/activityEntry/activityEntry',
    title: '转赠活动',
    component: () => import('./gifts/GiftShare.vue'),
  },
  {
    path: 'pages/subPages/balance/collectMoney/collectMoney',
    title: '转赠收款',
    // Target of the shared gift link. The `transfer_id` comes in the query and isn't part of the
    // path in this table.
    component: () => import('./gifts/GiftClaimForm.vue'),
  },
  {
    path: 'pages/subPages/balance/getTheDetails/getTheDetails',
    title: '领取记录',
    component: () => import('./gifts/GiftClaimList.vue'),
  },
  {
    path: 'pages/subPages2/voucherCenter/voucherCenter',
    title: '话费充值',
    forMembers: true,
    component: () => import('./topUp/TopUp.vue'),
  },
  {
    path: 'pages/subPages2/voucherCenter/phoneOrders',
    title: '话费订单',
    component: () => import('./topUp/TopUpOrders.vue'),
  },
  {
    path: 'pages/subPages2/newBuyOrder/newBuyOrder',
    title: '在线买单详情',
    component: () => import('./bills/KeyboardBill.vue'),
  },
  { path: 'pages/subPages2/newBuyOrder/buyOrder', title: '在线买单', component: () => import('./bills/Bill.vue') },
  {
    path: 'pages/subPages2/cleanCustom/cleanCustom',
    title: '积分转赠',
    // The path doesn't hint at points, but links must use it as it stands to reach the transfer
    // form.
    component: () => import('./PointsTransfer.vue'),
  },
] satisfies PageEntry[]
