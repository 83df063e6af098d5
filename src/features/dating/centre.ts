import { navigationTo } from '@/app/links'

export const centrePage = 'pages/subPages2/blindDate/personal'

/** Back to the page below, or to the member's own centre where there is none. */
export function goBackOrToCentre(page: { below: () => unknown; back: () => void }) {
  if (page.below()) page.back()
  else navigationTo({ url: centrePage, navType: 'rediRect' })
}
