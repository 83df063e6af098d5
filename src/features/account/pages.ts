/*
 * Lists the account pages with their addresses, titles and components. Except for the sign-in
 * page, each component comes from a dynamic import, so its code is fetched only when `component`
 * is called. Entries with `forMembers` are marked as pages for members. `satisfies` checks the
 * entries against `PageEntry`, while the exported list keeps its own inferred type.
 */
import type { PageEntry } from '@/platform/pageStack'
import Login from './signIn/Login.vue'

/**
 * Links and tests open pages by these exact paths, so unusual spellings such as `registerSuses`
 * have to stay as they are.
 */
export default [
  // This page is part of the main bundle, because a launch can begin with it.
  { path: 'pages/mainPages/login/login', title: '登陆', component: async () => ({ default: Login }) },
  { path: 'pages/mainPages/login/minLogin', title: '登陆', component: () => import('./signIn/Authorise.vue') },
  { path: 'pages/mainPages/userCenter/userCenter', title: '个人中心', component: () => import('./UserCentre.vue') },
  { path: 'pages/mainPages/userset/userset', title: '设置', component: () => import('./Settings.vue') },
  {
    path: 'pages/mainPages/registerSuses/registerSuses',
    title: '注册成功',
    component: () => import('./signIn/RegistrationSuccess.vue'),
  },
  {
    path: 'pages/subPages/forgetPassword/forgetPassword',
    title: '忘记密码',
    component: () => import('./signIn/ResetPassword.vue'),
  },
  { path: 'pages/subPages/search/search', title: '搜索', component: () => import('./Search.vue') },
  { path: 'pages/subPages/register/register', title: '注册', component: () => import('./signIn/Register.vue') },
  {
    path: 'pages/subPages/attestationCenter/index',
    title: '认证中心',
    forMembers: true,
    component: () => import('./AttestationCentre.vue'),
  },
  {
    path: 'pages/subPages/attestationCenter/personAttestation/personAttestation',
    title: '个人认证',
    forMembers: true,
    component: () => import('./AttestationForm.vue'),
  },
  {
    path: 'pages/subPages/attestationCenter/enterpriseAttestation/enterpriseAttestation',
    title: '企业认证',
    forMembers: true,
    // This is the same component as for 个人认证, so a change to the form affects both people and
    // stores.
    component: () => import('./AttestationForm.vue'),
  },
  {
    path: 'pages/subPages/attestationCenter/bond/bond',
    title: '诚信保证金',
    forMembers: true,
    component: () => import('./Deposit.vue'),
  },
  {
    path: 'pages/subPages/mineCollection/mineCollection',
    title: '我的收藏',
    component: () => import('./favourites/Favourites.vue'),
  },
  {
    path: 'pages/subPages2/subscription/subscription',
    title: '订阅信息',
    component: () => import('./Subscriptions.vue'),
  },
  { path: 'pages/subPages2/userInfo/userInfo', title: '基本信息', component: () => import('./PersonalData.vue') },
  {
    path: 'pages/subPages2/cleanCustom/bindingPhone',
    title: '手机绑定',
    component: () => import('./signIn/BindPhone.vue'),
  },
] satisfies PageEntry[]
