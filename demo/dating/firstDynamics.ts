/*
 * Builds the opening posts and comments of the dating feed for a given city. Both tables are fixed
 * literals, and each factory maps over its table, so a city gets new post and comment objects with
 * times counted back from `city.founded`. Ids come from array positions, and `said` names posts
 * and comments by those computed numbers. Inserting or reordering a row therefore moves comments
 * to other posts.
 */
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { DatingPost, DynamicComment } from './data.ts'

const lake = { lat: 30.2672, lng: 120.1462, address: '浙江省青澜市湖滨区' }
const harbour = { lat: 30.2901, lng: 120.1823, address: '浙江省青澜市老港区' }

interface Row {
  person: number
  /**
   * Age of the post in days at the founding of the city. Fractions are allowed: 0.4 puts the post
   * 0.4 × `day` before `founded`.
   */
  ago: number
  content: string
  /**
   * Picture names without folder and extension: 'goods/tulip' becomes '/pictures/goods/tulip.png'.
   */
  photos?: string[]
  film?: true
  place?: DatingPost['place']
  views: number
  /**
   * Ids of the people who like the post, from the same range as `person`.
   */
  likes: number[]
}

const rows: Row[] = [
  {
    person: 13102,
    ago: 0.1,
    content: '等了四十分钟，路灯亮起来的那一秒，刚好有人骑车经过。',
    photos: ['scenes/harbour', 'scenes/street', 'scenes/market', 'scenes/lake'],
    film: true,
    place: harbour,
    views: 132,
    likes: [13101, 13105, 13113],
  },
  {
    person: 13105,
    ago: 0.4,
    content: '今天的花市，郁金香只要平时一半的价钱。多买了一束，送给第一个进店的人。',
    photos: ['goods/tulip', 'goods/bouquet'],
    place: lake,
    views: 98,
    likes: [13102],
  },
  {
    person: 13111,
    ago: 0.8,
    content: '学生问我为什么还不结婚，我说老师的舞伴堵车了。',
    photos: ['scenes/lake'],
    views: 210,
    likes: [13102, 13119, 13114],
  },
  {
    person: 13107,
    ago: 1.5,
    content: '大棚里的番茄红了。一个人吃不完，想吃的自己来摘。',
    photos: ['goods/tomato'],
    views: 76,
    likes: [],
  },
  {
    person: 13101,
    ago: 2,
    content: '湖边走了一圈，画了三张速写，最好的那张被风吹走了。',
    photos: ['scenes/lake', 'scenes/tea'],
    place: lake,
    views: 64,
    likes: [13102, 13119],
  },
  {
    person: 13119,
    ago: 2.6,
    content: '周五晚上七点，老地方，唱三首新歌。',
    film: true,
    place: lake,
    views: 155,
    likes: [13101],
  },
  {
    person: 13106,
    ago: 3.2,
    content: '试了六次，终于不塌了。',
    photos: ['goods/shortcake', 'goods/pie'],
    views: 88,
    likes: [13110],
  },
  {
    person: 13117,
    ago: 4,
    content: '从三千米往下看，青澜湖像一片茶叶。',
    photos: ['scenes/tea'],
    views: 301,
    likes: [13102, 13108],
  },
  {
    person: 13108,
    ago: 5,
    content: '起风前的海是紫色的。客人都走了，狗还在看。',
    photos: ['scenes/harbour'],
    views: 120,
    likes: [],
  },
  {
    person: 13123,
    ago: 6,
    content: '一天的茶炒完，手也黑了。',
    photos: ['scenes/tea', 'goods/teapot'],
    views: 93,
    likes: [13109],
  },
  {
    person: 13114,
    ago: 7,
    content: '救下来一只猫，它不太领情。',
    photos: ['goods/cat'],
    views: 240,
    likes: [13103, 13115],
  },
  {
    person: 13104,
    ago: 8,
    content: '修好一辆三十年的老车，车主说是当年接新娘用的。',
    photos: ['goods/bicycle'],
    views: 167,
    likes: [13109],
  },
]

/**
 * The row at index 2 gets id 13303, to which a comment in `said` refers. `likes` is copied because
 * the rows outlive the call: a like added in one city would otherwise show up in the next one
 * built from them.
 */
export const createFirstDynamics = ({ founded }: City) =>
  rows.map(
    ({ ago, photos = [], film, likes, ...row }, at): DatingPost => ({
      ...row,
      id: 13301 + at,
      state: 'shown',
      likes: [...likes],
      photos: photos.map((name) => `/pictures/${name}.png`),
      video: film ? '/pictures/film.webm' : '',
      time: founded - ago * day,
    }),
  )

/** The first comments. `answers` is the id of the comment to which a comment replies. */
const said: [dynamic: number, person: number, content: string, answers?: number][] = [
  [13301, 13113, '这条路我下夜班天天走，原来这么好看。'],
  [13301, 13102, '下次你几点下班？我在那儿等灯。', 13401],
  [13301, 13113, '早上七点，灯都灭了。', 13401],
  [13301, 13102, '那就拍日出。', 13401],
  [13301, 13105, '你们聊，我先走。', 13401],
  [13301, 13104, '骑车那个人是我。'],
  [13303, 13119, '我不堵车，我走路来。'],
  [13305, 13102, '风往老港吹的，我去找找。'],
]

/**
 * Comments are 1/200 day apart in table order: index 0 lies 0.08 day before the founding and index
 * 7 lies 0.045 day before it. Post 13301 is 0.1 day old, so its comments come after it. From index
 * 17 on, the times would fall after the founding.
 */
export const createFirstComments = ({ founded }: City) =>
  said.map(
    ([dynamic, person, content, answers], at): DynamicComment => ({
      id: 13401 + at,
      dynamic,
      person,
      content,
      answers,
      time: founded - (0.08 - at / 200) * day,
      likes: [],
    }),
  )
