import type { PageEntry } from '@/platform/pages'

const folder = 'pages/subPages2/hirePlatform'

export default [
  // Looking for work.
  {
    path: `${folder}/recruitmentList/recruitmentList`,
    title: '招聘列表',
    component: () => import('./looking/JobList.vue'),
  },
  {
    path: `${folder}/recruitmentDetails/recruitmentDetails`,
    title: '招聘详情',
    component: () => import('./looking/JobPage.vue'),
  },
  {
    path: `${folder}/workClassList/workClassList`,
    title: '招聘分类',
    component: () => import('./looking/JobClasses.vue'),
  },
  { path: `${folder}/serchWork/serchWork`, title: '职位搜索', component: () => import('./looking/JobSearch.vue') },
  {
    path: `${folder}/companiesList/companiesList`,
    title: '企业列表',
    component: () => import('./looking/Companies.vue'),
  },
  {
    path: `${folder}/companyDetails/companyDetails`,
    title: '企业详情',
    component: () => import('./looking/CompanyPage.vue'),
  },
  {
    path: `${folder}/deliverList/deliverList`,
    title: '求职列表',
    component: () => import('./looking/AppliedJobs.vue'),
  },
  // The resume.
  { path: `${folder}/addResume/addResume`, title: '简历编辑', component: () => import('./resume/ResumeForm.vue') },
  { path: `${folder}/resume/resume`, title: '简历详情', component: () => import('./resume/ResumePage.vue') },
  // Hiring.
  {
    path: `${folder}/recruitmentEnter/recruitmentEnter`,
    title: '我的招聘',
    component: () => import('./hiring/OwnJobs.vue'),
  },
  {
    path: `${folder}/postRecruitment/postRecruitment`,
    title: '发布招聘',
    component: () => import('./hiring/JobForm.vue'),
  },
  {
    path: `${folder}/curriculumVitae/curriculumVitae`,
    title: '简历',
    component: () => import('./hiring/Applicants.vue'),
  },
  {
    path: `${folder}/hiringResume/hiringResume`,
    title: '招聘简历列表',
    component: () => import('./hiring/Talents.vue'),
  },
] satisfies PageEntry[]
