import { navigationTo } from '@/app/links'
import type { LooseList, Value } from '@/app/values'
import type { Choice } from '@/parts/choices'
import { openCashier } from '@/parts/commonActions'

export interface ServiceCategory extends Choice {
  list?: LooseList<ServiceCategory>
}
export const below = ({ list }: ServiceCategory) => list

export const idsOf = (choices: Choice[]) => choices.map(({ id }) => id)

/** Opens the cashier if the server requires a payment, otherwise `url`. Both replace the form in the page stack. */
export function payOrOpen(orderid: Value | undefined, url: string) {
  if (Number(orderid)) openCashier(orderid!, 'housekeep')
  else navigationTo({ url, navType: 'rediRect' })
}
