import { type NavType, navigationTo } from '@/app/links'
import type { Value } from '@/app/values'
import { chatPages, openChat, storePageUrl } from '@/parts/commonActions'
import type { Query } from '@/platform/query'

const folder = 'pages/subPages2/homemaking'

export const paths = {
  centre: `${folder}/homeUser/homeUser`,
  orders: `${folder}/myorderForm/myorderForm`,
  services: `${folder}/myServiceList/myServiceList`,
  serviceEditor: `${folder}/pubService/pubService`,
  demands: `${folder}/myDemand/myDemand`,
  demandEditor: `${folder}/postDemand/postDemand`,
  signUp: `${folder}/serviceIn/serviceIn`,
}

export const openHomemakingPage = (name: keyof typeof paths, query?: Query) => navigationTo({ url: paths[name], query })
export const openService = (id?: Value) =>
  id && navigationTo({ url: `${folder}/homemakingDetails/homemakingDetails`, query: { id } })
export const openServicePoster = (id: Value) =>
  navigationTo({ url: 'pages/mainPages/poster/poster', query: { id, type: 16 } })
export const openHomeServices = (navType?: NavType) =>
  navigationTo({ url: 'pages/mainPages/index/diypage?type=18', navType })

/** Opens the page of a store, or of a provider without a store, who has a `mid`. */
export function openProvider(id?: Value, mid?: Value) {
  if (mid) navigationTo({ url: `${folder}/homepersonalCenter/homepersonalCenter`, query: { mid, id } })
  else if (id) navigationTo({ url: storePageUrl(id) })
}

/** Home services always use the plain chat, regardless of the chat settings. */
export const openPlainChat = (id: Value, other_party_type?: 1 | 2) =>
  openChat(id, { other_party_type, page: chatPages.plain })

/** Pages where members and stores verify their identity. */
export const attestationPages = {
  member: 'pages/subPages/attestationCenter/index?rzType=1&type=1',
  store: 'pages/subPages/attestationCenter/index?rzType=2',
}
