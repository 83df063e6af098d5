/*
 * Goes back if a page lies below, otherwise redirects to the dating centre.
 */
import { navigationTo } from '@/app/links'

export const centrePage = 'pages/subPages2/blindDate/personal'

export function goBackOrToCentre(page: { below: () => unknown; back: () => void }) {
  if (page.below()) page.back()
  else navigationTo({ url: centrePage, navType: 'rediRect' })
}
