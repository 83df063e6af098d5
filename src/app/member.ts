import { readTabStorage, writeStorage, writeTabStorage } from '@/platform/storage'
import type { MemberInfo } from './records'
import { appState } from './state'
import type { Value } from './values'

export function storeMember(member: MemberInfo) {
  writeStorage('userinfo', member)
  appState.member = member
}

/** Returns the store that the merchant is managing. Each browser tab has its own, so two tabs can manage two stores. */
export const currentStore = () => readTabStorage('checkStoreid') || undefined

export function setCurrentStore(storeid: Value) {
  writeStorage('checkStoreid', storeid)
  writeTabStorage('checkStoreid', storeid)
}

export const hasMembershipCard = () => Number(appState.member?.halfcardflag) > 0
/** Returns false for guests: they can continue, and the next page asks them to sign in. */
export const lacksMembershipCard = () => String(appState.member?.halfcardflag) === '0'
