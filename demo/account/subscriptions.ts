/*
 * Counts how many messages of each template a member has agreed to receive. `saveFromId` adds one
 * at a time, and `getTempList` returns the counts.
 */
import { type Actions, requireMember } from '../city/actions.ts'
import { perCity } from '../city/records.ts'

const templates = [
  { id: 'order-progress', title: '订单进度提醒', temp_type: 1 },
  { id: 'sale-starts', title: '活动开始提醒', temp_type: 2 },
  { id: 'new-message', title: '新消息提醒', temp_type: 3 },
]
/** `num`: messages of a template that a member can still receive. `scene`: the last scene number that the app sent. */
const subscriptions = perCity(() => new Map<string, { num: number; scene: number }>())

export default {
  platform: {
    getTempList(context) {
      const { mid } = requireMember(context)
      // Zeros stand for templates without a saved entry, and a saved entry overrides them.
      const list = templates.map((one) => ({
        num: 0,
        scene: 0,
        ...subscriptions(context.city).get(`${mid}/${one.id}`),
        ...one,
      }))
      return { list }
    },
    saveFromId(context) {
      const { form_id, scene } = JSON.parse(context.fields.info)
      const key = `${requireMember(context).mid}/${form_id}`
      // The first save gives 0 + 1 = 1. The scene is replaced, not added up.
      const num = (subscriptions(context.city).get(key)?.num ?? 0) + 1
      subscriptions(context.city).set(key, { num, scene })
    },
  },
} satisfies Actions
