import { usePage } from '@/app/page'
import type { MemberInfo } from '@/app/records'
import { appState } from '@/app/state'
import { isOne } from '@/app/values'
import { read } from '@/platform/storage'

/**
 * Whose attestation a page is about: of kind 1 the member's own, of any other that of the store they work on. A page that
 * a link opened first of all has to ask who the member is.
 */
export function useSubject(rzType?: string) {
  const { ask } = usePage()
  return async () => {
    if (!isOne(rzType)) return read('checkStoreid')
    return appState.member?.mid || (await ask<MemberInfo>('&p=member&do=memberInfo'))?.data.mid
  }
}

/** People are shown in red, stores in blue. */
export const termsColor = (rzType?: string) => (isOne(rzType) ? 'var(--accent)' : 'var(--blue)')
