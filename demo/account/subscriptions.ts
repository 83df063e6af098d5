import { type Actions, signedIn } from '../city/actions.ts'
import { records } from '../city/records.ts'

const templates = [
  { id: 'order-progress', title: '订单进度提醒', temp_type: 1 },
  { id: 'sale-starts', title: '活动开始提醒', temp_type: 2 },
  { id: 'new-message', title: '新消息提醒', temp_type: 3 },
]
/** How many messages of each template a member still gets, and the last scene told for it. */
const subscriptions = records(() => new Map<string, { num: number; scene: number }>())

export default {
  platform: {
    getTempList(ask) {
      const { mid } = signedIn(ask)
      const list = templates.map((one) => ({
        num: 0,
        scene: 0,
        ...subscriptions(ask.city).get(`${mid}/${one.id}`),
        ...one,
      }))
      return { list }
    },
    saveFromId(ask) {
      const { form_id, scene } = JSON.parse(ask.fields.info)
      const key = `${signedIn(ask).mid}/${form_id}`
      const num = (subscriptions(ask.city).get(key)?.num ?? 0) + 1
      subscriptions(ask.city).set(key, { num, scene })
    },
  },
} satisfies Actions
