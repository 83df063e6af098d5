/*
 * Maps the type of a list to the component that draws its rows and to the prop that carries them.
 * That prop receives a single row or, with `takesAllRows`, the whole array, so a consumer has to
 * check the flag before it binds. Components behind `defineAsyncComponent` load at their first
 * render, while those imported directly load together with this module. A lookup in `listKinds`
 * can give `undefined`, which the caller has to handle.
 */
import { type Component, defineAsyncComponent } from 'vue'
import GoodsCardList from '@/features/goods/GoodsCardList.vue'
import DemandCard from '@/features/homemaking/demands/DemandCard.vue'
import ProviderCard from '@/features/homemaking/ProviderCard.vue'
import ServiceCard from '@/features/homemaking/ServiceCard.vue'

interface ListKind {
  component: Component
  /** The component's prop for one row or, with `takesAllRows`, for all rows. */
  prop: string
  takesAllRows?: true
  /** A field of the list's response that the component also needs. */
  responseField?: string
  /**
   * Fixed props besides the rows, so that one component can serve several types.
   */
  props?: object
}

/**
 * The name needn't equal the key of the list: `tvfightgroup` also passes 'fight'.
 */
const goods = (styleName: string): ListKind => ({
  component: GoodsCardList,
  prop: 'items',
  takesAllRows: true,
  props: { styleName, style: { padding: 'var(--s3) var(--s3) 0' } },
})
/**
 * Each call makes its own wrapper, so to Vue `house`, `house2` and `house3` are different
 * components, although they share one imported module.
 */
const house = (type: string): ListKind => ({
  component: defineAsyncComponent(() => import('@/features/houses/rows/HouseRow.vue')),
  prop: 'house',
  props: { type },
})
const StoreRow = defineAsyncComponent(() => import('@/features/stores/StoreRow.vue'))

/** Components for the rows of each list type. Rows of an unknown type aren't shown. */
export const listKinds: Record<string, ListKind | undefined> = {
  store: { component: StoreRow, prop: 'store' },
  storeInFull: { component: StoreRow, prop: 'store', props: { detailed: true } },
  rush: goods('rush'),
  groupon: goods('groupon'),
  coupon: goods('coupon'),
  fight: goods('fight'),
  tvfightgroup: goods('fight'),
  bargain: goods('bargain'),
  halfcard: {
    component: defineAsyncComponent(() => import('@/features/goods/DiscountStores.vue')),
    prop: 'cards',
    takesAllRows: true,
  },
  package: {
    component: defineAsyncComponent(() => import('@/features/goods/GiftPacks.vue')),
    prop: 'packs',
    takesAllRows: true,
  },
  consumption: {
    component: defineAsyncComponent(() => import('@/features/goods/PointsGoodsList.vue')),
    prop: 'goods',
    takesAllRows: true,
  },
  activity: {
    component: defineAsyncComponent(() => import('@/features/activities/ActivityCards.vue')),
    prop: 'activities',
    takesAllRows: true,
  },
  pocket: { component: defineAsyncComponent(() => import('@/features/posts/card/PostCard.vue')), prop: 'post' },
  house: house('1'),
  house2: house('2'),
  house3: house('3'),
  dating: {
    component: defineAsyncComponent(() => import('@/features/dating/MemberGrid.vue')),
    prop: 'members',
    takesAllRows: true,
    responseField: 'university',
  },
  housekeep: { component: ProviderCard, prop: 'provider' },
  housekeep2: { component: DemandCard, prop: 'demand' },
  housekeep3: { component: ServiceCard, prop: 'service' },
  recruit: { component: defineAsyncComponent(() => import('@/features/jobs/JobCard.vue')), prop: 'job' },
}
