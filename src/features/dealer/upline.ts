import type { Id } from '@/app/values'

/** Whom a dealer has come through. */
export interface Upline {
  id: Id
  nickname?: string
  avatar?: string
}
