import type { Ask } from '@/app/load'
import { currentStore } from '@/app/member'
import type { MemberInfo } from '@/app/records'
import { appState } from '@/app/state'
import { isYes } from '@/app/values'

/**
 * Whose attestation a page is about: of kind 1 the member's own, of any other that of the store they work on. A page that
 * a link opened first of all has to ask who the member is.
 */
export const loadSubjectId = async (rzType: string | undefined, ask: Ask) =>
  isYes(rzType) ? appState.member?.mid || (await ask<MemberInfo>('&p=member&do=memberInfo'))?.data.mid : currentStore()

/** People are shown in red, stores in blue. */
export const termsButtonColour = (rzType?: string) => (isYes(rzType) ? 'var(--accent)' : 'var(--blue)')
