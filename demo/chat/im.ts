import { type Actions, type Ask, Refusal, signedIn } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import { pageOf } from '../city/records.ts'
import { cardOf } from '../directory/cards.ts'
import { ownResume } from '../jobs/resumes.ts'
import { atWork } from '../merchant/staff.ts'
import { faceOf, isSame, type Message, messages, type Party, partyOf, write } from './messages.ts'

/** In whose name the member speaks: their own, or that of a store which they run. */
function speaker(ask: Ask, type?: string, id?: string): Party {
  if (type !== '2') return { member: signedIn(ask).mid }
  return { store: atWork(ask, id, 'manage').store.id }
}

const between = (one: Party, other: Party) => (message: Message) =>
  (isSame(message.from, one) && isSame(message.to, other)) || (isSame(message.from, other) && isSame(message.to, one))

/** A party's conversations, the one with the newest message first. */
export function conversationsOf(ask: Ask, own: Party) {
  const { city } = ask
  const last = new Map<string, Message>()
  for (const message of messages(city)) {
    if (!isSame(message.from, own) && !isSame(message.to, own)) continue
    const key = JSON.stringify(isSame(message.from, own) ? message.to : message.from)
    last.delete(key)
    last.set(key, message)
  }
  return [...last].reverse().map(([key, { id, kind, content, time }]) => {
    const other: Party = JSON.parse(key)
    const unread = messages(city).filter((one) => !one.read && isSame(one.from, other) && isSame(one.to, own)).length
    return {
      id,
      other_party_id: Object.values(other)[0],
      other_party_type: 'store' in other ? 2 : 1,
      ...faceOf(city, other),
      total: String(unread),
      type: String(kind),
      content,
      date_time: minuteText(time).slice(5),
    }
  })
}

export default {
  im: {
    getSetInfo(ask) {
      const resume = ownResume(ask)
      return { type: 1, is_card: 1, is_recruit: 1, is_resume: resume ? 1 : 0, resume_id: resume?.id ?? '' }
    },

    infoList(ask) {
      const { rows, pages } = pageOf(conversationsOf(ask, { member: signedIn(ask).mid }), ask.fields.page)
      return { list: rows, total: pages }
    },

    get(ask) {
      const { city, fields } = ask
      const own = speaker(ask, fields.type, fields.id)
      const other = partyOf(fields.other_party_type, fields.other_party_id)
      const { nickname } = faceOf(city, other)
      const { rows, pages } = pageOf(messages(city).filter(between(own, other)).reverse(), fields.page, 15)
      for (const message of rows) if (isSame(message.to, own)) message.read = true
      const list = rows.reverse().map(({ id, kind, content, from, time }) => ({
        id,
        type: kind,
        // The app draws these at the left.
        is_my: isSame(from, own) ? 0 : 1,
        avatar: faceOf(city, from).avatar,
        content,
        date_time: minuteText(time).slice(5),
      }))
      return { list, total: pages, receive_name: nickname }
    },

    send(ask) {
      const { city, fields } = ask
      const own = speaker(ask, fields.send_type, fields.send_id)
      const other = partyOf(fields.receive_type, fields.receive_id)
      faceOf(city, other)
      if (!fields.content) throw new Refusal('请输入内容')
      if (fields.type === '3' && cardOf(city, fields.content).state !== 'open')
        throw new Refusal('名片审核通过后才能发送')
      write(city, own, other, Number(fields.type), fields.content)
    },
  },
} satisfies Actions
