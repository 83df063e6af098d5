import { isOne } from '@/app/values'
import { read } from '@/platform/storage'

/** Whose attestation a page is about: of kind 1 the member's own, of any other that of the store they work on. */
export const subjectId = (rzType?: string) => (isOne(rzType) ? read('userinfo')?.mid : read('checkStoreid'))

/** People are shown in red, stores in blue. */
export const termsColor = (rzType?: string) => (isOne(rzType) ? 'rgba(255,68,68,1)' : 'rgba(51,136,255,1)')
