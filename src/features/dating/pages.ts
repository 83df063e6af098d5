/*
 * Lists the routes of the dating section, each with a title and a component that is imported on
 * demand. `satisfies` checks the entries against `PageEntry` without widening the type of the
 * exported array. Other code refers to these pages by their full path as plain text, so a changed
 * path must be changed there too.
 */
import type { PageEntry } from '@/platform/pageStack'

export default [
  { path: 'pages/subPages2/blindDate/index', title: '首页', component: () => import('./people/SampleHomePage.vue') },
  {
    path: 'pages/subPages2/blindDate/personal',
    title: '个人中心',
    // `centrePage` in `centre.ts` repeats this path; `goBackOrToCentre` redirects here when no
    // page lies below.
    component: () => import('./people/DatingCentre.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/record',
    title: '记录',
    component: () => import('./people/FavouritesAndViews.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/recommend',
    title: '推荐',
    // Shows the cards that members swipe, unlike `member/recommend` further down, which opens a
    // form from the matchmaker folder.
    component: () => import('./people/RecommendedMembers.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/extension',
    title: '推广中心',
    component: () => import('./matchmakers/MatchmakerCentre.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/withdraw',
    title: '提现',
    component: () => import('./matchmakers/MatchmakerWithdrawal.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/matchmakerService',
    title: '红娘服务',
    component: () => import('./matchmakers/MyMatchmaker.vue'),
  },
  { path: 'pages/subPages2/blindDate/member/all', title: '全部会员', component: () => import('./people/Members.vue') },
  { path: 'pages/subPages2/blindDate/member/open', title: '开通会员', component: () => import('./people/Plans.vue') },
  {
    path: 'pages/subPages2/blindDate/member/detail',
    title: '会员详情',
    // `openMember` in `member.ts` leads here and passes the profile's id as the query parameter
    // `id`.
    component: () => import('./people/MemberPage.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/member/recommend',
    title: '推荐会员',
    component: () => import('./matchmakers/RecommendationForm.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/dynamics/index',
    title: '动态',
    component: () => import('./posts/DatingFeed.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/dynamics/detail',
    title: '动态详情',
    component: () => import('./posts/DatingPostPage.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/dynamics/myself',
    title: '我的动态',
    component: () => import('./posts/MyDatingPosts.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/dynamics/edit',
    title: '编辑动态',
    forMembers: true,
    // The only entry in this list with `forMembers`; the two pages under `form/` don't set it.
    component: () => import('./posts/DatingPostForm.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/form/matchmakerApply',
    title: '红娘申请',
    component: () => import('./matchmakers/MatchmakerApplication.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/form/userInfo',
    title: '个人信息',
    component: () => import('./profile/ProfileForm.vue'),
  },
] satisfies PageEntry[]
