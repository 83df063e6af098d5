import { type Id, type LooseList, toArray } from '@/app/values'
import type { StoreInfo } from '@/features/stores/StoreRow.vue'
import { storePageUrl } from '@/parts/commonActions'

export interface ListedStore extends StoreInfo {
  id?: Id
}

/** Stores that belong to somebody, or to a post: these lists name them by their id alone. */
export const withStoreUrls = (list: LooseList<ListedStore>) =>
  toArray(list).map((store) => ({ ...store, shop_url: storePageUrl(store.id) }))
