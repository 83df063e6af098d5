/*
 * Gathers the feature areas into one ordered list and builds the city from it. The City
 * constructor merges their members, stores and goods sorted by id, so for those the order here
 * doesn't matter. Notices with the same age and past events due at the same time do keep this
 * order.
 */
import account from './account/index.ts'
import activities from './activities/index.ts'
import chat from './chat/index.ts'
import type { Area } from './city/area.ts'
import { City } from './city/city.ts'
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

/** The number after each area is the first id of its records. */
export const areas: Area[] = [
  account, // 10001
  activities, // 11001
  company, // 12001
  dating, // 13001
  dealer, // 14001
  directory, // 15001
  goods, // 16001
  home, // 17001
  homemaking, // 18001
  hotel, // 19001
  houses, // 20001
  info, // 21001
  jobs, // 22001
  merchant, // 23001
  orders, // 24001
  places, // 25001
  platform, // 26001
  posts, // 27001
  stores, // 28001
  takeout, // 29001
  wallet, // 30001
  chat, // 31001
]

/**
 * Each call builds a separate city with its own clock and event queue. It throws if two areas give
 * members, stores or goods the same id.
 */
export const createCity = () => new City(areas)
