import account from './account/index.ts'
import activities from './activities/index.ts'
import type { Actions } from './city/actions.ts'
import company from './company/index.ts'
import dating from './dating/index.ts'
import dealer from './dealer/index.ts'
import directory from './directory/index.ts'
import goods from './goods/index.ts'
import home from './home/index.ts'
import homemaking from './homemaking/index.ts'
import hotel from './hotel/index.ts'
import houses from './houses/index.ts'
import info from './info/index.ts'
import jobs from './jobs/index.ts'
import merchant from './merchant/index.ts'
import orders from './orders/index.ts'
import places from './places/index.ts'
import platform from './platform/index.ts'
import posts from './posts/index.ts'
import stores from './stores/index.ts'
import takeout from './takeout/index.ts'
import wallet from './wallet/index.ts'

/** What an area of the app adds to the city; its folder's index.ts says it. */
export interface Area {
  /** Its answers. Two answers to one action are refused. */
  actions: Actions[]
}

export const areas: Area[] = [
  account,
  activities,
  company,
  dating,
  dealer,
  directory,
  goods,
  home,
  homemaking,
  hotel,
  houses,
  info,
  jobs,
  merchant,
  orders,
  places,
  platform,
  posts,
  stores,
  takeout,
  wallet,
]
