import { type Id, itemsOf, type Loose } from '@/app/values'
import type { StoreInfo } from '@/features/stores/StoreRow.vue'
import { storePage } from '@/parts/handoffs'

export interface ListedStore extends StoreInfo {
  id?: Id
}

/** Stores that belong to somebody, or to a post: these lists name them by their id alone. */
export const storesOf = (list: Loose<ListedStore>) =>
  itemsOf(list).map((store) => ({ ...store, shop_url: storePage(store.id) }))
