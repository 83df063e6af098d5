/*
 * Lists the information pages, such as notices, headlines, help and posters, each with a path, a
 * title and a component that is imported only when needed. The paths are the addresses that links
 * use, so renaming one breaks them.
 */
import type { PageEntry } from '@/platform/pageStack'

/**
 * `WebPage.vue` appears twice, for ordinary web pages and for panoramas, so a change to it affects
 * both.
 */
export default [
  { path: 'pages/mainPages/agreement/agreement', title: '用户协议', component: () => import('./Agreement.vue') },
  { path: 'pages/mainPages/noticeDetail/noticeDetail', title: '公告详情', component: () => import('./Notice.vue') },
  { path: 'pages/mainPages/poster/poster', title: '生成海报', component: () => import('./Poster.vue') },
  { path: 'pages/mainPages/headline/index', title: '好店头条', component: () => import('./Headlines.vue') },
  {
    path: 'pages/mainPages/headline/message',
    title: '头条留言',
    forMembers: true,
    // Writing a comment is marked `forMembers`, whereas reading the headlines is not.
    component: () => import('./ArticleCommentForm.vue'),
  },
  { path: 'pages/mainPages/headline/headlineDetail', title: '头条详情', component: () => import('./Article.vue') },
  { path: 'pages/subPages/customer/customer', title: '客服', component: () => import('./CustomerService.vue') },
  { path: 'pages/subPages/webview/webview', title: '', component: () => import('./WebPage.vue') },
  { path: 'pages/subPages/shareMaterials/index', title: '推广素材', component: () => import('./ShareMaterials.vue') },
  { path: 'pages/subPages/helpCenter/helpCenter', title: '帮助中心', component: () => import('./HelpCentre.vue') },
  {
    path: 'pages/subPages/helpCenter/helpDetails/helpDetails',
    title: '帮助详情',
    component: () => import('./HelpAnswer.vue'),
  },
  {
    path: 'pages/subPages/helpCenter/problemList/problemList',
    title: '问题列表',
    component: () => import('./HelpQuestions.vue'),
  },
  { path: 'pages/subPages2/panorama/panorama', title: 'VR全景', component: () => import('./WebPage.vue') },
] satisfies PageEntry[]
