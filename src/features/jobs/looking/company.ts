/*
 * Describes a hiring company, where everything but the id may be missing, and condenses it to one
 * line.
 */
import type { LooseList, Value } from '@/app/values'

/** A store that is hiring. */
export interface Company {
  id: Value
  logo?: string
  storename?: string
  is_authentication?: Value
  nature?: string
  scale?: string
  industry?: string
  area?: string
  distances_text?: string
  /** Number of open jobs. */
  release_recruit?: Value
  introduction?: string
  address?: string
  lat?: Value
  lng?: Value
  album?: LooseList<string>
}

/**
 * Skips missing and empty parts: nature 民营 and industry 餐饮 without a scale give 民营 · 餐饮.
 */
export const companySummary = ({ nature, scale, industry }: Pick<Company, 'nature' | 'scale' | 'industry'>) =>
  [nature, scale, industry].filter(Boolean).join(' · ')
