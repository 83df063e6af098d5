import type { Id, LooseList } from '@/app/values'

/** A store that is hiring. */
export interface Company {
  id: Id
  logo?: string
  storename?: string
  is_authentication?: Id
  nature?: string
  scale?: string
  industry?: string
  area?: string
  distances_text?: string
  /** Number of open jobs. */
  release_recruit?: Id
  introduction?: string
  address?: string
  lat?: Id
  lng?: Id
  album?: LooseList<string>
}

export const companySummary = ({ nature, scale, industry }: Pick<Company, 'nature' | 'scale' | 'industry'>) =>
  [nature, scale, industry].filter(Boolean).join(' · ')
