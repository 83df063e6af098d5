import { navigationTo } from '@/app/links'
import type { Id, Loose } from '@/app/values'
import type { Choice } from '@/parts/choices'
import { toCashier } from '@/parts/handoffs'

/** A class of home services, with those that it falls into. */
export interface ServiceClass extends Choice {
  list?: Loose<ServiceClass>
}
export const below = ({ list }: ServiceClass) => list

export const idsOf = (choices: Choice[]) => choices.map(({ id }) => id)

/** What has been sent may cost something; else the list or the centre follows. Either takes the form's place. */
export function payOr(orderid: Id | undefined, url: string) {
  if (Number(orderid)) toCashier(orderid!, 'housekeep')
  else navigationTo({ url, navType: 'rediRect' })
}
