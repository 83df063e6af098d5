/*
 * Lists the hiring pages with their paths, titles and components for the page stack. A path is the
 * page's public address, which links and tests spell out in full, so unusual spellings such as
 * `serchWork` have to stay.
 */
import type { PageEntry } from '@/platform/pageStack'

/**
 * `satisfies` at the end checks the entries against `PageEntry` without widening their types.
 */
export default [
  // Pages for job seekers
  {
    path: 'pages/subPages2/hirePlatform/recruitmentList/recruitmentList',
    title: '招聘列表',
    // A function rather than a component, so the page's code is loaded only when the function is
    // called.
    component: () => import('./looking/JobList.vue'),
  },
  {
    path: 'pages/subPages2/hirePlatform/recruitmentDetails/recruitmentDetails',
    title: '招聘详情',
    component: () => import('./looking/JobPage.vue'),
  },
  {
    path: 'pages/subPages2/hirePlatform/workClassList/workClassList',
    title: '招聘分类',
    component: () => import('./looking/JobsByCategory.vue'),
  },
  {
    path: 'pages/subPages2/hirePlatform/serchWork/serchWork',
    title: '职位搜索',
    component: () => import('./looking/JobSearch.vue'),
  },
  {
    path: 'pages/subPages2/hirePlatform/companiesList/companiesList',
    title: '企业列表',
    component: () => import('./looking/HiringCompanyList.vue'),
  },
  {
    path: 'pages/subPages2/hirePlatform/companyDetails/companyDetails',
    title: '企业详情',
    component: () => import('./looking/CompanyPage.vue'),
  },
  {
    path: 'pages/subPages2/hirePlatform/deliverList/deliverList',
    title: '求职列表',
    component: () => import('./looking/AppliedJobs.vue'),
  },
  // Resumes
  {
    path: 'pages/subPages2/hirePlatform/addResume/addResume',
    title: '简历编辑',
    component: () => import('./resume/ResumeForm.vue'),
  },
  {
    path: 'pages/subPages2/hirePlatform/resume/resume',
    title: '简历详情',
    component: () => import('./resume/ResumePage.vue'),
  },
  // Pages for employers
  {
    path: 'pages/subPages2/hirePlatform/recruitmentEnter/recruitmentEnter',
    title: '我的招聘',
    // Shows a single store's jobs if the address has `sid`, otherwise those of all the merchant's
    // stores.
    component: () => import('./hiring/EmployerJobs.vue'),
  },
  {
    path: 'pages/subPages2/hirePlatform/postRecruitment/postRecruitment',
    title: '发布招聘',
    forMembers: true,
    // The only entry with `forMembers`: guests are asked to sign in before the form.
    component: () => import('./hiring/JobForm.vue'),
  },
  {
    path: 'pages/subPages2/hirePlatform/curriculumVitae/curriculumVitae',
    title: '简历',
    component: () => import('./hiring/Applicants.vue'),
  },
  {
    path: 'pages/subPages2/hirePlatform/hiringResume/hiringResume',
    title: '招聘简历列表',
    component: () => import('./hiring/ResumeList.vue'),
  },
] satisfies PageEntry[]
