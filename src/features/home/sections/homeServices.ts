import { isYes } from '@/app/values'
import type { Section } from '../designedPage'

const tags = ['商户服务商', '个人服务商', '客户需求', '服务项目']

/**
 * Returns the tag for an item, or an empty text if the operator has turned it off. `kind` is the item's `service_type`,
 * from 1 to 4.
 */
export function homeServiceTag({ params, hidepersontag }: Section, kind: number) {
  const untagged = String(params.jbstatus) === '2' || (kind === 2 && isYes(hidepersontag))
  return untagged ? '' : tags[kind - 1]
}
