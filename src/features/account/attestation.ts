import type { FetchData } from '@/app/load'
import { currentStore } from '@/app/member'
import type { MemberInfo } from '@/app/records'
import { appState } from '@/app/state'
import { isYes } from '@/app/values'

/**
 * Returns the member's id for `rzType` 1, otherwise the id of the current store. If a link has just opened the app, it
 * requests the member first.
 */
export const loadSubjectId = async (rzType: string | undefined, fetchData: FetchData) =>
  isYes(rzType)
    ? appState.member?.mid || (await fetchData<MemberInfo>('&p=member&do=memberInfo'))?.data.mid
    : currentStore()

/** Red for people, blue for stores. */
export const termsButtonColour = (rzType?: string) => (isYes(rzType) ? 'var(--accent)' : 'var(--blue)')
