import { reactive, watch } from 'vue'
import { appState } from '@/app/state'
import { isOneOf, toArray, type Value } from '@/app/values'
import { readStorage, writeStorage } from '@/platform/storage'

/** A message that the server's conversation doesn't contain yet. */
export interface UnsentMessage {
  id: string
  /** `mid` is the author's id, missing until the app knows the member. `to` is the conversation. */
  mid?: Value
  to: string
  type: number
  content: string | number
  /** Only for text messages: the text as typed. */
  typed?: string
  /** Id of the newest message in the conversation at the first attempt. */
  after?: number
  /** Being sent, or waiting for earlier messages. */
  busy: boolean
  /** The server has stored the message, but the conversation doesn't show it yet. */
  done?: true
}
declare module '@/platform/storage' {
  interface Records {
    unsent: UnsentMessage[]
    /** Text in the input, for each conversation. */
    drafts: Record<string, string>
  }
}

/**
 * Unsent messages remain when their page closes. They also remain when the app closes, as long as their author is
 * signed in. Other members never see them.
 */
export const unsentMessages = reactive<UnsentMessage[]>([])
/** Ids of all unsent messages that this browser tab has had. Other messages in the storage belong to other tabs. */
const known = new Set<string>()
function restoreUnsent() {
  const left = toArray(readStorage('unsent')).filter(({ id }) => !unsentMessages.some((one) => one.id === id))
  for (const { id } of left) known.add(id)
  unsentMessages.unshift(...left.map((one) => ({ ...one, mid: one.mid ?? appState.member?.mid, busy: false })))
}
// Restore the messages of the last run once the member is known.
if (appState.member) restoreUnsent()
else watch(() => appState.member, restoreUnsent, { once: true, flush: 'sync' })
export const isMine = ({ mid }: UnsentMessage) => !mid || isOneOf(mid, appState.member?.mid)

watch([unsentMessages, () => appState.member?.mid], ([, mid]) => {
  const own = unsentMessages.filter(isMine)
  for (const one of own) {
    one.mid ??= mid
    known.add(one.id)
  }
  const all = [...toArray(readStorage('unsent')).filter((one) => !known.has(one.id) && isMine(one)), ...own]
  writeStorage('unsent', all.length ? all : undefined)
})

export function removeUnsent(one: UnsentMessage) {
  const at = unsentMessages.indexOf(one)
  if (at >= 0) unsentMessages.splice(at, 1)
}
