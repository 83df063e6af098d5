/*
 * Answers the messaging actions: the list of conversations, one conversation page by page, and
 * sending. All of them work on the city's single message list, which is kept oldest first, and
 * nothing stores a conversation as such. It is derived on each request by comparing the two
 * parties of every message. Reading a page changes the read flags that the unread counts in the
 * list depend on.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import { paginate } from '../city/records.ts'
import { requireDuty } from '../city/staff.ts'
import { getBusinessCard } from '../directory/cards.ts'
import { findOwnResume } from '../jobs/resumes.ts'
import {
  createParty,
  getNameAndAvatar,
  isSameParty,
  type Message,
  messages,
  type Party,
  sendMessage,
} from './messages.ts'

/** Returns the sender of a message: the member, or a store that the member manages. */
function speaker(context: ActionContext, type?: string, id?: string): Party {
  // Any type but '2', including a missing one, speaks as the signed-in member.
  if (type !== '2') return { member: requireMember(context).mid }
  return { store: requireDuty(context, id, 'manage').store.id }
}

/**
 * Matches both directions, so questions and answers land in the same conversation.
 */
const between = (one: Party, other: Party) => (message: Message) =>
  (isSameParty(message.from, one) && isSameParty(message.to, other)) ||
  (isSameParty(message.from, other) && isSameParty(message.to, one))

/** Newest first. */
export function getConversations(context: ActionContext, own: Party) {
  const { city } = context
  const last = new Map<string, Message>()
  for (const message of messages(city)) {
    if (!isSameParty(message.from, own) && !isSameParty(message.to, own)) continue
    // The party itself is the key, as text such as {"store":1}, because a Map would treat two
    // equal objects as different keys.
    const key = JSON.stringify(isSameParty(message.from, own) ? message.to : message.from)
    // Setting an existing key keeps its old place in a Map, so it is deleted first to move to the
    // end. With partners 1003, 1004, store 1 and 1003 again, the reversed result is 1003, store 1,
    // 1004.
    last.delete(key)
    last.set(key, message)
  }
  return [...last].reverse().map(([key, { id, kind, content, time }]) => {
    const other: Party = JSON.parse(key)
    const unread = messages(city).filter(
      (one) => !one.read && isSameParty(one.from, other) && isSameParty(one.to, own),
    ).length
    return {
      id,
      other_party_id: Object.values(other)[0],
      other_party_type: 'store' in other ? 2 : 1,
      ...getNameAndAvatar(city, other),
      total: String(unread),
      type: String(kind),
      content,
      date_time: formatDateTime(time).slice(5),
    }
  })
}

export default {
  im: {
    getSetInfo(context) {
      const resume = findOwnResume(context)
      return { type: 1, is_card: 1, is_recruit: 1, is_resume: resume ? 1 : 0, resume_id: resume?.id ?? '' }
    },

    infoList(context) {
      const { rows, pages } = paginate(
        getConversations(context, { member: requireMember(context).mid }),
        context.fields.page,
      )
      return { list: rows, total: pages }
    },

    get(context) {
      const { city, fields } = context
      const own = speaker(context, fields.type, fields.id)
      const other = createParty(fields.other_party_type, fields.other_party_id)
      const { nickname } = getNameAndAvatar(city, other)
      // Reversed before paging, so page 1 holds the latest 15 messages; the rows are turned back
      // below to read oldest first.
      const { rows, pages } = paginate(messages(city).filter(between(own, other)).reverse(), fields.page, 15)
      // Only messages on the requested page that are addressed to the reader become read. Older
      // pages still count as unread until they are opened.
      for (const message of rows) if (isSameParty(message.to, own)) message.read = true
      const list = rows.reverse().map(({ id, kind, content, from, time }) => ({
        id,
        type: kind,
        // 1 marks messages from the other side.
        is_my: isSameParty(from, own) ? 0 : 1,
        avatar: getNameAndAvatar(city, from).avatar,
        content,
        date_time: formatDateTime(time).slice(5),
      }))
      return { list, total: pages, receive_name: nickname }
    },

    send(context) {
      const { city, fields } = context
      const own = speaker(context, fields.send_type, fields.send_id)
      const other = createParty(fields.receive_type, fields.receive_id)
      // The result isn't needed: the lookup refuses an unknown receiver before a message is
      // stored.
      getNameAndAvatar(city, other)
      if (!fields.content) throw new Refusal('请输入内容')
      // For type 3 the content is the id of a business card.
      if (fields.type === '3' && getBusinessCard(city, fields.content).state !== 'open')
        throw new Refusal('名片审核通过后才能发送')
      sendMessage(city, own, other, Number(fields.type), fields.content)
    },
  },
} satisfies Actions
