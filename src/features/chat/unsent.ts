import { reactive, watch } from 'vue'
import { appState } from '@/app/state'
import { type Id, itemsOf, same } from '@/app/values'
import { read, write } from '@/platform/storage'

/** A message that the server hasn't taken, as far as is known here. */
export interface Unsent {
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
    unsent: Unsent[]
    /** What is being typed, by its conversation. */
    drafts: Record<string, string>
  }
}

/** They outlive their page, and the app as long as their writer is signed in. Nobody else finds them. */
export const unsent = reactive<Unsent[]>([])
/** All that this tab of a browser has had: what else is kept belongs to another one. */
const known = new Set<string>()
function find() {
  const left = itemsOf(read('unsent')).filter(({ id }) => !unsent.some((one) => one.id === id))
  for (const { id } of left) known.add(id)
  unsent.unshift(...left.map((one) => ({ ...one, mid: one.mid ?? appState.member?.mid, busy: false })))
}
// Those of the last run are there once it is known whose they are.
if (appState.member) find()
else watch(() => appState.member, find, { once: true, flush: 'sync' })
export const isOwn = ({ mid }: Unsent) => !mid || same(mid, appState.member?.mid)

watch([unsent, () => appState.member?.mid], ([, mid]) => {
  const own = unsent.filter(isOwn)
  for (const one of own) {
    one.mid ??= mid
    known.add(one.id)
  }
  const all = [...itemsOf(read('unsent')).filter((one) => !known.has(one.id) && isOwn(one)), ...own]
  write('unsent', all.length ? all : undefined)
})

export function drop(one: Unsent) {
  const at = unsent.indexOf(one)
  if (at >= 0) unsent.splice(at, 1)
}
