import { timeNow } from '@/platform/now'
import { showMessage, showModal } from '@/platform/prompts'
import { read, write } from '@/platform/storage'
import type { Answered, Outcome } from './requests'
import { memberStays } from './session'
import { appState } from './state'

/**
 * Sends what must not count twice, such as a gift; `what` tells it from anything else. Its answer may get lost, or the app be
 * closed before it comes: then the user learns that it may have counted, and that `seenIn` shows whether it has, if anything does.
 * For three days the same goes out again only once they have agreed, or it is known that it `hasFailed`.
 */
export async function sendOnce<T>(
  what: string,
  seenIn: string,
  send: (answered: Answered) => Promise<Outcome<T>>,
  hasFailed = false,
): Promise<Outcome<T>> {
  const order = digestOf(`${appState.member?.mid} ${what}`)
  const before = hasFailed ? undefined : read('unsure')?.[order]
  const text = `上次没有收到结果，可能已经成功${seenIn && `，可到${seenIn}核对`}。仍要再次提交吗？`
  if (isRecent(before) && !(await showModal({ title: '友情提示', text, cancel: '取消', confirm: '再次提交' })))
    return {}
  const stays = memberStays()
  note(order, timeNow())
  // If a repetition is refused, the first may still have arrived.
  const answered: Answered = (isDone) => stays() && note(order, isDone ? undefined : before)
  const outcome = await send(answered)
  if (!outcome.lost) answered(Boolean(outcome.done))
  if (outcome.lost) {
    const where = seenIn && `，请先到${seenIn}核对，以免重复`
    outcome.lost.tell = () => showMessage(`没有收到结果，可能已经成功${where}`)
    outcome.lost.counted = () => note(order)
  }
  return outcome
}

/** Writes down when something was sent that isn't answered yet, or, without a time, that it is. */
function note(order: string, sentAt = 0) {
  const orders = Object.entries({ ...read('unsure'), [order]: sentAt })
  write('unsure', Object.fromEntries(orders.filter(([, sentAt]) => isRecent(sentAt))))
}

const isRecent = (sentAt = 0) => timeNow() - sentAt < 3 * 86_400_000

/** A short hash, which tells nothing of what was sent. */
const digestOf = (text: string) =>
  [...text].reduce((digest, sign) => Math.imul(digest ^ sign.codePointAt(0)!, 16_777_619), 2_166_136_261).toString(36)
