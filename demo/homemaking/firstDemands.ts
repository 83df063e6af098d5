/*
 * Holds the demands that a city starts with, in a short form that `demands.ts` expands. Position
 * matters there: the third row gets id 18203, a visit at 11:00 and a publishing time two hours
 * before the city was founded, so moving a row changes all three.
 */
import type { Demand } from './demands.ts'

/**
 * The optional fields override what `demands.ts` fills in, because the row is spread last. An
 * empty `mobile` therefore stays empty instead of becoming the member's number.
 */
interface DemandRow
  extends Pick<Demand, 'mid' | 'cate' | 'detail'>,
    Partial<Pick<Demand, 'mobile' | 'state' | 'reason'>> {
  /** Days until the visit. */
  inDays: number
  street: string
  number: number
  pictures?: string
}

// biome-ignore format: two or three lines for each demand
export const firstDemands: DemandRow[] = [
  { mid: 1004, cate: 13, inDays: 2, street: '灯塔路', number: 31,
    detail: '后院暗房的天窗，两年没擦了，要带长杆。', pictures: 'house_sponge_bucket house_ice_sponge' },
  { mid: 1011, cate: 31, inDays: 4, street: '学府路', number: 40,
    detail: '三楼搬到五楼，同一个小区。书有二十箱，沙发一张。',
    pictures: 'books_package couch-and-lamp package_books couch-and-lamp_package' },
  { mid: 1013, cate: 53, inDays: 1, street: '星海街', number: 102,
    detail: '出差五天，两只猫，每天喂一次，陪玩十分钟。', pictures: 'cat-face_fish' },
  { mid: 1006, cate: 41, inDays: 1, street: '荷风路', number: 35, detail: '花店的水池堵了，早上五点以后都有人。' },
  { mid: 1008, cate: 22, inDays: 3, street: '星海街', number: 90, mobile: '',
    detail: '烤箱上面的油烟机，油有一指厚。', pictures: 'croissant_fire' },
  { mid: 1001, cate: 61, inDays: 3, street: '荷风路', number: 18,
    detail: '搬进来半年，还有六个箱子没拆。想请人一起理。', pictures: 'package_books' },
  { mid: 1001, cate: 42, inDays: -6, street: '荷风路', number: 18, state: 'closed',
    detail: '餐桌晃，垫了四层纸还是晃。' },
  { mid: 1001, cate: 11, inDays: 1, street: '荷风路', number: 18, state: 'refused',
    detail: '便宜的来！！！加微信！！！', reason: '说明里请写清楚要做什么，不要留其他联系方式。' },
]
