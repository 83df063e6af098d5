import { timeNow } from '@/platform/now'
import { untilCalledOff } from '@/platform/popups'
import { showMessage, showModal } from '@/platform/prompts'
import { read, write } from '@/platform/storage'
import { askWho, type Outcome } from './service'
import { isSignedIn, memberStays } from './session'
import { appState } from './state'

/** Enough to know a text again, and too little to tell what it says. */
const digestOf = (text: string) =>
  [...text].reduce((digest, sign) => Math.imul(digest ^ sign.codePointAt(0)!, 16_777_619), 2_166_136_261).toString(36)

/** After three days nobody sends something again because its answer got lost. */
const isRecent = (sentAt = 0) => timeNow() - sentAt < 3 * 86_400_000

/** Writes down when something was sent that isn't answered yet, or, without a time, that it is. */
function note(order: string, sentAt = 0) {
  const orders = Object.entries({ ...read('unsure'), [order]: sentAt })
  write('unsure', Object.fromEntries(orders.filter(([, sentAt]) => isRecent(sentAt))))
}

/**
 * Sends what must not count twice; `what` tells it from anything else. A lost answer says that it may have counted, and that
 * `seenIn` shows whether it has, if anything does. The same is sent again only once the user has agreed, also when the app was
 * closed before the answer came, or it is known that it `hasFailed`.
 */
export async function notTwice<T>(
  what: string,
  seenIn: string,
  send: (answered: () => void) => Promise<Outcome<T>>,
  hasFailed = false,
): Promise<Outcome<T>> {
  // What somebody has sent before can only be told once it is known who they are.
  if (isSignedIn() && !appState.member && !(await untilCalledOff(askWho()))) return {}
  const order = digestOf(`${appState.member?.mid} ${what}`)
  const before = hasFailed ? undefined : read('unsure')?.[order]
  const text = `上次没有收到结果，可能已经成功${seenIn && `，可到${seenIn}核对`}。仍要再次提交吗？`
  if (isRecent(before) && !(await showModal({ title: '友情提示', text, cancel: '取消', confirm: '再次提交' })))
    return {}
  const stays = memberStays()
  note(order, timeNow())
  // A refusal of the second says nothing about the first.
  const outcome = await send(() => note(order, before))
  // An answer that comes when somebody else has signed in is dropped.
  const isDropped = isSignedIn() && !stays()
  if (!outcome.lost && !isDropped) note(order, outcome.done ? undefined : before)
  if (outcome.lost) {
    const where = seenIn && `，请先到${seenIn}核对，以免重复`
    outcome.lost.tell = () => showMessage(`没有收到结果，可能已经成功${where}`)
    outcome.lost.counted = () => note(order)
  }
  return outcome
}
