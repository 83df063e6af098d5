import type { PageEntry } from '@/platform/pageStack'

export default [
  { path: 'pages/subPages2/blindDate/index', title: '首页', component: () => import('./people/Sample.vue') },
  { path: 'pages/subPages2/blindDate/personal', title: '个人中心', component: () => import('./people/Centre.vue') },
  { path: 'pages/subPages2/blindDate/record', title: '记录', component: () => import('./people/Records.vue') },
  { path: 'pages/subPages2/blindDate/recommend', title: '推荐', component: () => import('./people/Deck.vue') },
  {
    path: 'pages/subPages2/blindDate/extension',
    title: '推广中心',
    component: () => import('./matchmakers/Centre.vue'),
  },
  { path: 'pages/subPages2/blindDate/withdraw', title: '提现', component: () => import('./matchmakers/Withdraw.vue') },
  {
    path: 'pages/subPages2/blindDate/matchmakerService',
    title: '红娘服务',
    component: () => import('./matchmakers/Service.vue'),
  },
  { path: 'pages/subPages2/blindDate/member/all', title: '全部会员', component: () => import('./people/Members.vue') },
  { path: 'pages/subPages2/blindDate/member/open', title: '开通会员', component: () => import('./people/Plans.vue') },
  {
    path: 'pages/subPages2/blindDate/member/detail',
    title: '会员详情',
    component: () => import('./people/MemberPage.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/member/recommend',
    title: '推荐会员',
    component: () => import('./matchmakers/Recommend.vue'),
  },
  { path: 'pages/subPages2/blindDate/dynamics/index', title: '动态', component: () => import('./dynamics/Feed.vue') },
  {
    path: 'pages/subPages2/blindDate/dynamics/detail',
    title: '动态详情',
    component: () => import('./dynamics/Detail.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/dynamics/myself',
    title: '我的动态',
    component: () => import('./dynamics/Mine.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/dynamics/edit',
    title: '编辑动态',
    forMembers: true,
    component: () => import('./dynamics/Edit.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/form/matchmakerApply',
    title: '红娘申请',
    component: () => import('./matchmakers/Apply.vue'),
  },
  {
    path: 'pages/subPages2/blindDate/form/userInfo',
    title: '个人信息',
    component: () => import('./profile/ProfileForm.vue'),
  },
] satisfies PageEntry[]
