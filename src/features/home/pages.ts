/*
 * Registers the pages of this feature by path and imports each component only when its `component`
 * function is called. `satisfies` checks the entries against `PageEntry` without replacing their
 * inferred type.
 */
import type { PageEntry } from '@/platform/pageStack'

export default [
  { path: 'pages/mainPages/index/index', title: '首页', component: () => import('./Home.vue') },
  { path: 'pages/mainPages/index/diypage', component: () => import('./DesignedPage.vue') },
  { path: 'pages/mainPages/notOpen/notOpen', title: '城市代理', component: () => import('./CityNotOpen.vue') },
  { path: 'pages/subPages/callpge/index', title: '调用首页', component: () => import('./DefaultDesignedPage.vue') },
  {
    path: 'pages/subPages2/merchantca/merchantca',
    title: '',
    forMembers: true,
    component: () => import('./FormPage.vue'),
  },
] satisfies PageEntry[]
