import { type Component, defineAsyncComponent } from 'vue'
import GoodsStyle from '@/features/goods/GoodsStyle.vue'
import DemandCard from '@/features/homemaking/demands/DemandCard.vue'
import ProviderCard from '@/features/homemaking/ProviderCard.vue'
import ServiceCard from '@/features/homemaking/ServiceCard.vue'

interface ListKind {
  part: Component
  /** The property by which the part is given a row, or all of them. */
  prop: string
  together?: true
  /** A field of the list's reply that the part is given, too. */
  also?: string
  given?: object
}

const goods = (goodsStyleType: string): ListKind => ({
  part: GoodsStyle,
  prop: 'goodslistData',
  together: true,
  given: { goodsStyleType, style: { padding: 'var(--s3) var(--s3) 0' } },
})
const house = (type: string): ListKind => ({
  part: defineAsyncComponent(() => import('@/features/houses/rows/HouseRow.vue')),
  prop: 'house',
  given: { type },
})
const StoreRow = defineAsyncComponent(() => import('@/features/stores/StoreRow.vue'))

/** What draws the rows of each kind of list. An area that has a card of its own adds a line; without one nothing is drawn. */
export const listKinds: Record<string, ListKind | undefined> = {
  store: { part: StoreRow, prop: 'store' },
  storeInFull: { part: StoreRow, prop: 'store', given: { detailed: true } },
  rush: goods('rush'),
  groupon: goods('groupon'),
  coupon: goods('coupon'),
  fight: goods('fight'),
  tvfightgroup: goods('fight'),
  bargain: goods('bargain'),
  halfcard: {
    part: defineAsyncComponent(() => import('@/features/goods/DiscountCards.vue')),
    prop: 'cards',
    together: true,
  },
  package: {
    part: defineAsyncComponent(() => import('@/features/goods/GiftPacks.vue')),
    prop: 'packs',
    together: true,
  },
  consumption: {
    part: defineAsyncComponent(() => import('@/features/goods/PointsGoods.vue')),
    prop: 'goods',
    together: true,
  },
  activity: {
    part: defineAsyncComponent(() => import('@/features/activities/ActivityCards.vue')),
    prop: 'activities',
    together: true,
  },
  pocket: { part: defineAsyncComponent(() => import('@/features/posts/card/PostCard.vue')), prop: 'post' },
  house: house('1'),
  house2: house('2'),
  house3: house('3'),
  dating: {
    part: defineAsyncComponent(() => import('@/features/dating/MemberGrid.vue')),
    prop: 'members',
    together: true,
    also: 'university',
  },
  housekeep: { part: ProviderCard, prop: 'provider' },
  housekeep2: { part: DemandCard, prop: 'demand' },
  housekeep3: { part: ServiceCard, prop: 'service' },
  recruit: { part: defineAsyncComponent(() => import('@/features/jobs/JobCard.vue')), prop: 'job' },
}
