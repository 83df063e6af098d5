/*
 * Holds the filter tabs with their choices and the menu entries of the job pages, as plain data
 * under numeric keys. The second item of a tab names the property with its choices, except that
 * `nwe_area` belongs to `area`. Renaming one side alone would separate a tab from its choices.
 */
import type { Filters, Menus } from '../city/area.ts'
import { areaListQuery, createFilterTabs, jobTypes, numberOptions, salaryRanges } from '../city/filters.ts'
import { companyOptions } from './companies.ts'

/**
 * Turns company options into filter choices by renaming `id` to `val`, so { id: '2', title: 'x' }
 * becomes { title: 'x', val: '2' }.
 */
const chosen = (choices: { id: string; title: string }[]) => choices.map(({ id: val, title }) => ({ title, val }))
/**
 * A query instead of a list of choices. Both filter sets share it.
 */
const industry = 'p=recruit&do=industryList'

export const filters: Filters = {
  7: {
    top: createFilterTabs(
      ['区域', 'nwe_area'],
      ['职位', 'industry'],
      ['排序', 'orders'],
      ['工作性质', 'job_type'],
      ['招聘类型', 'recruitment_type'],
      ['月薪', 'salary'],
    ),
    area: areaListQuery,
    industry,
    orders: numberOptions('最新发布 薪资最高 浏览最多', 1),
    job_type: jobTypes,
    recruitment_type: numberOptions('个人招聘 企业招聘', 1),
    salary: salaryRanges,
  },
  8: {
    top: createFilterTabs(
      ['区域', 'nwe_area'],
      ['行业', 'industry'],
      ['排序', 'orders'],
      ['企业性质', 'nature'],
      ['企业规模', 'scale'],
    ),
    area: areaListQuery,
    industry,
    orders: numberOptions('离我最近 职位最多 最新入驻', 1),
    nature: chosen(companyOptions.nature),
    scale: chosen(companyOptions.scale),
  },
}

export const menus: Menus = {
  15: [
    ['职位', 'pages/subPages2/hirePlatform/recruitmentList/recruitmentList', 'job'],
    ['分类', 'pages/subPages2/hirePlatform/workClassList/workClassList', 'class'],
    ['企业', 'pages/subPages2/hirePlatform/companiesList/companiesList', 'house'],
    ['人才', 'pages/subPages2/hirePlatform/hiringResume/hiringResume', 'people'],
    ['简历', 'pages/subPages2/hirePlatform/addResume/addResume', 'resume'],
    ['我的招聘', 'pages/subPages2/hirePlatform/recruitmentEnter/recruitmentEnter', 'mine'],
  ],
}
