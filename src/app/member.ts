import { readHere, write, writeHere } from '@/platform/storage'
import type { MemberInfo } from './records'
import { appState } from './state'
import type { Id } from './values'

/** Keeps what the server says of the member, for every page and for the next launch. */
export function keepMember(member: MemberInfo) {
  write('userinfo', member)
  appState.member = member
}

/** The store that the merchant looks after. Each tab of a browser keeps to its own, whatever is chosen in another. */
export const currentStore = () => readHere('checkStoreid') || undefined

export function keepStore(storeid: Id) {
  write('checkStoreid', storeid)
  writeHere('checkStoreid', storeid)
}

export const holdsCard = () => Number(appState.member?.halfcardflag) > 0
/** False for guests, too: the pages that follow tell them to sign in. */
export const holdsNoCard = () => String(appState.member?.halfcardflag) === '0'
