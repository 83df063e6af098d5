import { reactive, watch } from 'vue'
import { appState } from '@/app/state'
import { type Id, isOneOf, toArray } from '@/app/values'
import { readStorage, writeStorage } from '@/platform/storage'

/** A message that the server hasn't taken, as far as is known here. */
export interface UnsentMessage {
  id: string
  /** Who has written it, once the server has said who that is, and in which conversation. */
  mid?: Id
  to: string
  type: number
  content: string | number
  /** A text as it was typed. */
  typed?: string
  /** The newest message there when it first went out. */
  after?: number
  /** On its way, or waiting for others. */
  busy: boolean
  /** The server has taken it; the conversation doesn't show it yet. */
  done?: true
}
declare module '@/platform/storage' {
  interface Records {
    unsent: UnsentMessage[]
    /** What is being typed, by its conversation. */
    drafts: Record<string, string>
  }
}

/** They outlive their page, and the app as long as their writer is signed in. Nobody else finds them. */
export const unsentMessages = reactive<UnsentMessage[]>([])
/** All that this tab of a browser has had: what else is kept belongs to another one. */
const known = new Set<string>()
function restoreUnsent() {
  const left = toArray(readStorage('unsent')).filter(({ id }) => !unsentMessages.some((one) => one.id === id))
  for (const { id } of left) known.add(id)
  unsentMessages.unshift(...left.map((one) => ({ ...one, mid: one.mid ?? appState.member?.mid, busy: false })))
}
// Those of the last run are there once it is known whose they are.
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
