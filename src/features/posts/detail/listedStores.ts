import { type Id, type LooseList, toArray } from '@/app/values'
import type { StoreInfo } from '@/features/stores/StoreRow.vue'
import { storePageUrl } from '@/parts/commonActions'

export interface ListedStore extends StoreInfo {
  id?: Id
}

/** The stores of a member or a post come without the address of their page. */
export const withStoreUrls = (list: LooseList<ListedStore>) =>
  toArray(list).map((store) => ({ ...store, shop_url: storePageUrl(store.id) }))
