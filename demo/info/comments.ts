/*
 * Keeps readers' comments on articles, with their likes and the author's reply. A new comment goes
 * to the front of the city's array, and a question may get its reply later through a timer.
 */
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { usesApp } from '../city/members.ts'
import { newId, perCity } from '../city/records.ts'
import { getArticle } from './articles.ts'

export interface Comment {
  id: number
  article: number
  member: number
  text: string
  reply?: string
  /**
   * Ids of the members who like it. A set allows one like per member, and its size is the number
   * shown.
   */
  likedBy: Set<number>
}

/**
 * The likes become consecutive member ids from 1002, so 3 likes give 1002, 1003 and 1004.
 */
const said: [article: number, member: number, text: string, likes: number, reply?: string][] = [
  [1, 1014, '终于可以带孙子学骑车了。', 6, '早上七点人最少，风也最小。'],
  [1, 1006, '希望卖花的三轮车也能进来。', 3],
  [1, 1013, '周三晚上打完球骑一圈，周日白天再骑一圈，完美。', 1],
  [2, 1011, '上学的时候他给我多加过一个蛋。', 9, '他现在还给学生加，不说而已。'],
  [2, 1003, '收音机里放的是越剧，我作证。', 4],
  [3, 1007, '那只鹅认识我，它只追穿拖鞋的。', 11, '谢谢提醒，我那天正好穿的拖鞋。'],
  [7, 1014, '现在每天早上都听。修得真好。', 8],
]

export const comments = perCity(() =>
  said.map(
    ([article, member, text, likes, reply], at): Comment => ({
      id: 14001 + at,
      article,
      member,
      text,
      reply,
      likedBy: new Set(Array.from({ length: likes }, (_, one) => 1002 + one)),
    }),
  ),
)

/** Adds a comment. If it asks a question, the author answers after a minute, unless the author uses the app. */
export function addComment(city: City, article: number, member: number, text: string) {
  const comment: Comment = { id: newId(comments(city)), article, member, text, likedBy: new Set() }
  comments(city).unshift(comment)
  const { author } = getArticle(city, article)
  // Accepts both the ASCII and the full-width question mark. Authors get no automatic reply to
  // their own questions.
  if (author !== member && /[?？]/.test(text)) {
    city.schedule(minute, () => {
      // Checked when the timer fires, so an author who has started using the app within that
      // minute isn't answered for.
      if (usesApp(city.member(author))) return
      comment.reply = '问得好，我去打听一下，下一篇写出来。'
    })
  }
}
