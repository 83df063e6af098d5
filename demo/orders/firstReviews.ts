/*
 * A table of starter reviews: each row ties a member (`mid`) to goods of a store, with stars, a
 * text and, in some rows, the store's reply. The rows don't run strictly by age (8 is followed by
 * 12, then 3), so code that needs them by time has to sort them.
 */
import type { Review } from './reviews.ts'

/**
 * The column types come from `Review`, so a type change there is checked against these rows. An
 * age in place of a date keeps fixed dates out of the table.
 */
interface ReviewRow extends Pick<Review, 'mid' | 'store' | 'goods' | 'stars' | 'text' | 'reply'> {
  /** Days since the review. */
  ago: number
  /**
   * A name without path or extension, such as `steaming-bowl_onion`.
   */
  picture?: string
}

// biome-ignore format: one or two lines for each review
export const firstReviews: ReviewRow[] = [
  { mid: 1001, store: 9, goods: 202, ago: 34, stars: 5,
    text: '推开窗就是灯塔，狗比我先上床。早上老板送了两只刚蒸的海胆。', reply: '下次来给它留靠窗的垫子。' },
  { mid: 1004, store: 16, goods: 108, ago: 27, stars: 5, text: '最后那声汽笛响的时候，旁边的大叔哭了，我也是。' },
  { mid: 1008, store: 18, goods: 205, ago: 19, stars: 4,
    text: '场地新，灯不晃眼。周五晚上停车难，骑车来更好。', reply: '周五可以停对面菜场，报球馆名字免两小时。' },
  { mid: 1006, store: 1, goods: 101, ago: 15, stars: 5, text: '鳝片是真的脆。七点半之前去不用排队。' },
  { mid: 1011, store: 1, goods: 101, ago: 8, stars: 4,
    text: '面很好，就是周伯不肯说浇头放了什么。', reply: '放了四十年。' },
  { mid: 1004, store: 1, goods: 1201, ago: 12, stars: 5, picture: 'steaming-bowl_leafy-green',
    text: '送到的时候汤还烫嘴，面和汤分开装的，一点没坨。', reply: '趁热吃，香菜在小袋里。' },
  { mid: 1011, store: 20, goods: 1211, ago: 3, stars: 5, picture: 'grapes_melon_kiwi-fruit',
    text: '切得整齐，冰袋还没化。', reply: '天热都会多放一袋。' },
  { mid: 1006, store: 29001, goods: 29104, ago: 2, stars: 5, picture: 'steaming-bowl_onion',
    text: '凌晨两点，整条街就它亮着。', reply: '我们亮到六点。' },
  { mid: 1006, store: 3, goods: 102, ago: 6, stars: 5,
    text: '坐到天黑也没人赶，续了三次水，走的时候还给装了两块没吃完的点心。' },
  { mid: 1009, store: 2, goods: 306, ago: 4, stars: 5,
    text: '写了“雨天、外婆、远方”，收到一本讲渡船的小说，扉页夹着张手写的便条。' },
  { mid: 1013, store: 2, goods: 306, ago: 1, stars: 2, text: '三本里有一本是我去年在这里买过的，封面还折了角。' },
]
