import { type NavType, navigationTo } from '@/app/links'
import type { Id } from '@/app/values'
import { chatPages, storePage, toChat } from '@/parts/handoffs'
import type { Query } from '@/platform/query'

const folder = 'pages/subPages2/homemaking'

/** The pages that several others lead to. */
export const paths = {
  centre: `${folder}/homeUser/homeUser`,
  orders: `${folder}/myorderForm/myorderForm`,
  services: `${folder}/myServiceList/myServiceList`,
  serviceEditor: `${folder}/pubService/pubService`,
  demands: `${folder}/myDemand/myDemand`,
  demandEditor: `${folder}/postDemand/postDemand`,
  signUp: `${folder}/serviceIn/serviceIn`,
}

export const toPage = (name: keyof typeof paths, query?: Query) => navigationTo({ url: paths[name], query })
export const toService = (id?: Id) =>
  id && navigationTo({ url: `${folder}/homemakingDetails/homemakingDetails`, query: { id } })
export const toServicePoster = (id: Id) =>
  navigationTo({ url: 'pages/mainPages/poster/poster', query: { id, type: 16 } })
export const toHomeServices = (navType?: NavType) =>
  navigationTo({ url: 'pages/mainPages/index/diypage?type=18', navType })

/** Whoever offers something: a store on its own page, a neighbour, who is a member, on theirs. */
export function toProvider(id?: Id, mid?: Id) {
  if (mid) navigationTo({ url: `${folder}/homepersonalCenter/homepersonalCenter`, query: { mid, id } })
  else if (id) navigationTo({ url: storePage(id) })
}

/** Home services keep to the plain chat, whatever the messaging settings say. */
export const toPlainChat = (id: Id, other_party_type?: 1 | 2) => toChat(id, { other_party_type, page: chatPages.plain })

/** Where people who aren't attested are sent: members, and stores. */
export const attestation = {
  member: 'pages/subPages/attestationCenter/index?rzType=1&type=1',
  store: 'pages/subPages/attestationCenter/index?rzType=2',
}
