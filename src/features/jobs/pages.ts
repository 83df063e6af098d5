import type { PageEntry } from '@/platform/pages'

export default [
  { path: 'pages/subPages2/hirePlatform/companyDetails/companyDetails', title: '企业详情' },
  { path: 'pages/subPages2/hirePlatform/resume/resume', title: '简历详情' },
  { path: 'pages/subPages2/hirePlatform/recruitmentList/recruitmentList', title: '招聘列表' },
  { path: 'pages/subPages2/hirePlatform/recruitmentEnter/recruitmentEnter', title: '我的招聘' },
  { path: 'pages/subPages2/hirePlatform/curriculumVitae/curriculumVitae', title: '简历' },
  { path: 'pages/subPages2/hirePlatform/hiringResume/hiringResume', title: '招聘简历列表' },
  { path: 'pages/subPages2/hirePlatform/recruitmentDetails/recruitmentDetails', title: '招聘详情' },
  { path: 'pages/subPages2/hirePlatform/companiesList/companiesList', title: '企业列表' },
  { path: 'pages/subPages2/hirePlatform/addResume/addResume', title: '简历编辑' },
  { path: 'pages/subPages2/hirePlatform/postRecruitment/postRecruitment', title: '发布招聘' },
  { path: 'pages/subPages2/hirePlatform/deliverList/deliverList', title: '求职列表' },
  { path: 'pages/subPages2/hirePlatform/serchWork/serchWork', title: '职位搜索' },
  { path: 'pages/subPages2/hirePlatform/workClassList/workClassList', title: '招聘分类' },
] satisfies PageEntry[]
