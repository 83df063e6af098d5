import { navigationTo } from '@/app/links'
import type { Id, LooseList } from '@/app/values'
import type { Choice } from '@/parts/choices'
import { openCashier } from '@/parts/commonActions'

/** A class of home services, with those that it falls into. */
export interface ServiceCategory extends Choice {
  list?: LooseList<ServiceCategory>
}
export const below = ({ list }: ServiceCategory) => list

export const idsOf = (choices: Choice[]) => choices.map(({ id }) => id)

/** What has been sent may cost something; else the list or the centre follows. Either takes the form's place. */
export function payOrOpen(orderid: Id | undefined, url: string) {
  if (Number(orderid)) openCashier(orderid!, 'housekeep')
  else navigationTo({ url, navType: 'rediRect' })
}
