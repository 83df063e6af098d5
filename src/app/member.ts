import { write } from '@/platform/storage'
import type { MemberInfo } from './records'
import { appState } from './state'

/** Keeps what the server says of the member, for every page and for the next launch. */
export function keepMember(member?: MemberInfo) {
  write('userinfo', member)
  appState.member = member
}

export const holdsCard = () => Number(appState.member?.halfcardflag) > 0
/** Whoever isn't signed in is told by the pages that follow. */
export const holdsNoCard = () => String(appState.member?.halfcardflag) === '0'
