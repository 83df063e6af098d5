import { serverNow } from '@/platform/now'
import { showAlert, showModal } from '@/platform/prompts'
import { readStorage, writeStorage } from '@/platform/storage'
import type { OnResponse, Outcome } from './requests'
import { createMemberCheck } from './session'
import { appState } from './state'

/**
 * Sends a request that must not run twice, such as a gift. `what` identifies the request. If no response arrives, the
 * request may still have succeeded. So for three days, the same request is sent again only if the user confirms, and a
 * message says where to check (`visibleIn`). With `hasFailed`, the earlier request is known to have failed, and no
 * question appears.
 */
export async function sendWithDuplicateCheck<T>(
  what: string,
  visibleIn: string,
  send: (answered: OnResponse) => Promise<Outcome<T>>,
  hasFailed = false,
): Promise<Outcome<T>> {
  const order = digestOf(`${appState.member?.mid} ${what}`)
  const before = hasFailed ? undefined : readStorage('unsure')?.[order]
  const text = `上次没有收到结果，可能已经成功${visibleIn && `，可到${visibleIn}核对`}。仍要再次提交吗？`
  if (isRecent(before) && !(await showModal({ title: '友情提示', text, cancel: '取消', confirm: '再次提交' })))
    return {}
  const isSameMember = createMemberCheck()
  note(order, serverNow())
  // If the server refuses the repeated request, the first one may still have succeeded. So its entry stays.
  const answered: OnResponse = (isDone) => isSameMember() && note(order, isDone ? undefined : before)
  const outcome = await send(answered)
  if (!outcome.lost) answered(Boolean(outcome.done))
  if (outcome.lost) {
    const where = visibleIn && `，请先到${visibleIn}核对，以免重复`
    outcome.lost.showMessage = () => showAlert(`没有收到结果，可能已经成功${where}`)
    outcome.lost.markReceived = () => note(order)
  }
  return outcome
}

/** Stores when a request was sent. Without a time, removes the request's entry. */
function note(order: string, sentAt = 0) {
  const orders = Object.entries({ ...readStorage('unsure'), [order]: sentAt })
  writeStorage('unsure', Object.fromEntries(orders.filter(([, sentAt]) => isRecent(sentAt))))
}

const isRecent = (sentAt = 0) => serverNow() - sentAt < 3 * 86_400_000

/** A short hash, so that storage doesn't reveal what was sent. */
const digestOf = (text: string) =>
  [...text].reduce((digest, sign) => Math.imul(digest ^ sign.codePointAt(0)!, 16_777_619), 2_166_136_261).toString(36)
