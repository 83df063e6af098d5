/*
 * Builds three notices for a given time: the first depends on whether a festival is coming up, the
 * other two are fixed.
 */
import type { NoticeRow } from '../city/area.ts'
import { findUpcomingFestival, formatDate } from '../city/calendar.ts'

export function createNotices(now: number): NoticeRow[] {
  const festival = findUpcomingFestival(now)
  // The two variants of the first notice share id 1, since only one of them is in the list.
  return [
    festival
      ? {
          id: 1,
          ago: 1,
          title: `${festival.name}假期服务时间调整`,
          content: `<p>${festival.name}（${formatDate(festival.date)}）前后三天，人工客服九点至十八点在线，外卖和同城配送照常。</p>`,
        }
      : {
          id: 1,
          ago: 1,
          title: '人工客服延长到晚上十点',
          content: '<p>应大家的要求，人工客服每天八点至二十二点在线。深夜请先留言，早上第一个回您。</p>',
        },
    {
      id: 2,
      ago: 7,
      title: '环湖路周日步行，请提前安排出行',
      content: '<p>每周日六点至二十点，环湖路只对行人和自行车开放。月牙湾酒店的客人请从学府路进出。</p>',
    },
    {
      id: 4,
      ago: 19,
      title: '谨防冒充客服的电话',
      content: '<p>我们不会打电话让您转账，也不会索要验证码。接到这样的电话，请挂断，再打 0571-8866-1000 核实。</p>',
    },
  ]
}
