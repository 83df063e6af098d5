import { reactive, watch } from 'vue'
import { appState } from '@/app/state'
import { type Id, same } from '@/app/values'
import { read, write } from '@/platform/storage'

/** A message that the server hasn't taken, as far as is known here. */
export interface Unsent {
  id: string
  /** Who has written it, and in which conversation. */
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
}
declare module '@/platform/storage' {
  interface Records {
    unsent: Unsent[]
  }
}

/** They outlive their page, and the app as long as their writer is signed in. Nobody else finds them. */
export const unsent = reactive((read('unsent') ?? []).map((one) => ({ ...one, busy: false })))
export const isOwn = ({ mid }: Unsent) => same(mid, appState.member?.mid)

watch([unsent, () => appState.member?.mid], () => {
  const own = unsent.filter(isOwn)
  write('unsent', own.length ? own : undefined)
})

export function drop(one: Unsent) {
  const at = unsent.indexOf(one)
  if (at >= 0) unsent.splice(at, 1)
}
