import { isYes } from '@/app/values'
import type { Section } from '../designedPage'

const tags = ['商户服务商', '个人服务商', '客户需求', '服务项目']

/** What a section of home services calls an item by its kind, from 1 on; nothing where the operator doesn't want it. */
export function homeServiceTag({ params, hidepersontag }: Section, kind: number) {
  const untagged = String(params.jbstatus) === '2' || (kind === 2 && isYes(hidepersontag))
  return untagged ? '' : tags[kind - 1]
}
