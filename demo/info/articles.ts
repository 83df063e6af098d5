/*
 * Holds the city's articles and their categories. The starting rows are turned into full articles:
 * each line of text becomes a paragraph, with the scene's picture after the first. Publishing
 * times are counted back from the city's founding in steps of 2.3 days, so the second article is
 * 2.5 days old at that point and the array starts out newest first.
 */
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getById, type Id, perCity } from '../city/records.ts'
import { firstArticles } from './firstArticles.ts'

export interface Article {
  id: number
  title: string
  summary: string
  picture: string
  /** Id of a category in `articleCategories`. */
  cate: number
  author: number
  /** HTML. */
  content: string
  /** Id of the goods that the article is about. */
  goods?: number
  reads: number
  time: number
}

/**
 * A subcategory's id is its parent's id times ten plus a digit, and filtering relies on it: 42
 * belongs to 4.
 */
export const articleCategories = [
  {
    id: 1,
    name: '城事',
    list: [
      { id: 11, name: '出行' },
      { id: 12, name: '公告' },
    ],
  },
  {
    id: 2,
    name: '吃喝',
    list: [
      { id: 21, name: '老店' },
      { id: 22, name: '时令' },
    ],
  },
  {
    id: 3,
    name: '人物',
    list: [
      { id: 31, name: '手艺' },
      { id: 32, name: '邻居' },
    ],
  },
  {
    id: 4,
    name: '去处',
    list: [
      { id: 41, name: '湖边' },
      { id: 42, name: '老港' },
      { id: 43, name: '竹溪' },
    ],
  },
  {
    id: 5,
    name: '安家',
    list: [
      { id: 51, name: '楼盘' },
      { id: 52, name: '租房' },
    ],
  },
]

/** Newest first. */
export const articles = perCity(({ founded }) =>
  firstArticles.map(
    ({ text, scene, ...row }, at): Article => ({
      ...row,
      picture: `/pictures/scenes/${scene}.png`,
      content: text
        .split('\n')
        .map(
          (line, number) => `<p>${line}</p>${number ? '' : `<p><img src="/pictures/scenes/${scene}.png" alt=""></p>`}`,
        )
        .join(''),
      time: founded - (at * 2.3 + 0.2) * day,
    }),
  ),
)

export const getArticle = (city: City, id: Id) => getById(articles(city), id, '文章不存在或已删除')
