import { readTabStorage, writeStorage, writeTabStorage } from '@/platform/storage'
import type { MemberInfo } from './records'
import { appState } from './state'
import type { Id } from './values'

/** Keeps what the server says of the member, for every page and for the next launch. */
export function storeMember(member: MemberInfo) {
  writeStorage('userinfo', member)
  appState.member = member
}

/** The store that the merchant looks after. Each tab of a browser keeps to its own, whatever is chosen in another. */
export const currentStore = () => readTabStorage('checkStoreid') || undefined

export function setCurrentStore(storeid: Id) {
  writeStorage('checkStoreid', storeid)
  writeTabStorage('checkStoreid', storeid)
}

export const hasMembershipCard = () => Number(appState.member?.halfcardflag) > 0
/** False for guests, too: the pages that follow tell them to sign in. */
export const lacksMembershipCard = () => String(appState.member?.halfcardflag) === '0'
